#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Value.h"
#include "lib/Game.h"
#include "model/Dungeon.h"

namespace game {

class Attribute;
class Effect;
class Job;
class JobSkin;
class MonsterKind;
class OptAbil;
class Skill;
class Terrain;

struct GuildSkillInfo {
    int gsNo = 0;
    std::string gsName;
    int gsLevel = 0;
    std::string gsDesc;
};

struct MagicEnchantInfo {
    int meNo = 0;
    int meGrade = 0;
    int iNo = 0;
    std::string meName;
    std::string meDesc;
    std::string mePart;
    std::string meMaterial;
};

struct ChannelInfo {
    int channelNo = 0;
    std::string channelName;
    std::string channelType;
};

struct ChapterInfo {
    int no = 0;
    std::string name;
    std::string desc;
    std::string reqLv;
};

struct HotTimeInfo {
    std::string key;
    std::string type;
    std::string title;
};

struct FreeDiamondGame {
    int number = 0;
    int cnt = 0;
    int isNew = 0;
    std::string name;
    std::string id;
    std::string img;
    std::string url;
    bool isReceived = false;
};

// The game's limits and prices, and the challenge of the day.
struct GameConfig {
    int invenSlotCnt = 0;
    int storageSlotCnt = 0;
    int shopSlotCnt = 0;
    int addInvenSlotPrice = 0;
    int createGuildPrice = 0;
    int maxEnchantLevel = 0;
    int maxEnchantDurability = 0;
    int maxDailyMissionCnt = 0;
    int guildRecruitDiamondCnt = 0;
    int favMaxCount = 0;
    int resetSkillDiamondCnt = 0;
    int discountResetSkill = 0;  // percent; the village's clock keeps it
    int fringFinNow = 0;
    int addFringSlotDiamondCnt = 0;
    int fringReleaseDiamondCnt = 0;
    RefPtr<Dungeon> todayChallengeDungeon;
    Value todayReward;
};

// Records in the order of the document, with the place of the first one of each number.
template <class T>
class NumberedList {
public:
    template <class GetNumber>
    void set(std::vector<RefPtr<T>> records, GetNumber getNumber) {
        _records = std::move(records);
        _places.clear();
        for (size_t i = 0; i < _records.size(); ++i)
            if (_records[i]) _places.try_emplace(getNumber(*_records[i]), i);
    }
    const std::vector<RefPtr<T>>& all() const { return _records; }
    T* find(int number) const {
        const auto place = _places.find(number);
        return place == _places.end() ? nullptr : _records[place->second].get();
    }

private:
    std::vector<RefPtr<T>> _records;
    std::unordered_map<int, size_t> _places;
};

// The reference lists of the game-data document. They are set at game entry and read everywhere; before that they are
// empty and nothing is found in them.
class GameData {
public:
    static constexpr int FRING_KINDS = 5;

    GameData();
    ~GameData();

    void setCharacterExpList(std::vector<int64_t> list) { _characterExp = std::move(list); }
    const std::vector<int64_t>& getCharacterExpList() const { return _characterExp; }
    void setGuildExpList(std::vector<int64_t> list) { _guildExp = std::move(list); }
    const std::vector<int64_t>& getGuildExpList() const { return _guildExp; }
    // The experience that frings of a kind need for each level; kinds go from 1 to 5.
    void setFringExpList(std::vector<int64_t> list, int kind);
    const std::vector<int64_t>& getFringExpList(int kind) const;

    void setCfgJobList(std::vector<RefPtr<Job>> list);
    void setCfgJobSkinList(std::vector<RefPtr<JobSkin>> list);
    void setCfgSkillList(std::vector<RefPtr<Skill>> list);
    void setCfgAttributeList(std::vector<RefPtr<Attribute>> list);
    void setCfgOptAbilList(std::vector<RefPtr<OptAbil>> list);
    void setCfgDungeonList(std::vector<RefPtr<Dungeon>> list);
    void setCfgMonsterKindList(std::vector<RefPtr<MonsterKind>> list);
    void setCfgEffectList(std::vector<RefPtr<Effect>> list);
    void setCfgTerrainList(std::vector<RefPtr<Terrain>> list);
    const std::vector<RefPtr<Job>>& getCfgJobList() const { return _jobs.all(); }
    const std::vector<RefPtr<JobSkin>>& getCfgJobSkinList() const { return _jobSkins.all(); }
    const std::vector<RefPtr<Skill>>& getCfgSkillList() const { return _skills.all(); }
    const std::vector<RefPtr<Attribute>>& getCfgAttributeList() const { return _attributes; }
    const std::vector<RefPtr<OptAbil>>& getCfgOptAbilList() const { return _optAbils.all(); }
    const std::vector<RefPtr<Dungeon>>& getCfgDungeonList() const { return _dungeons.all(); }
    const std::vector<RefPtr<MonsterKind>>& getCfgMonsterKindList() const { return _monsters.all(); }
    const std::vector<RefPtr<Effect>>& getCfgEffectList() const { return _effects.all(); }
    const std::vector<RefPtr<Terrain>>& getCfgTerrainList() const { return _terrains.all(); }

    // A record by its number, or null.
    Job* getJobAtNo(int no) const { return _jobs.find(no); }
    JobSkin* getJobSkinAtNo(int no) const { return _jobSkins.find(no); }
    Skill* getSkill(int no) const { return _skills.find(no); }
    OptAbil* getOptAbilAtNo(int no) const { return _optAbils.find(no); }
    Dungeon* getDungeon(int no) const { return _dungeons.find(no); }
    MonsterKind* getMonsterKind(int no) const { return _monsters.find(no); }
    // An effect by its number. Numbers above the length of the list are refused, even where a record has them.
    Effect* getEffect(int no) const;
    Terrain* getTerrain(int no) const;
    std::vector<RefPtr<Dungeon>> getDungeonListInChapter(const std::string& difficulty, int chapter) const;

    void setCfgGuildSkillList(std::vector<GuildSkillInfo> list) { _guildSkills = std::move(list); }
    const std::vector<GuildSkillInfo>& getCfgGuildSkillList() const { return _guildSkills; }
    void setCfgMagicEnchantList(std::vector<MagicEnchantInfo> list) { _magicEnchants = std::move(list); }
    const std::vector<MagicEnchantInfo>& getCfgMagicEnchantList() const { return _magicEnchants; }
    const MagicEnchantInfo* getMagicEnchant(int meNo) const;
    void setCfgChannelInfoList(std::vector<ChannelInfo> list) { _channels = std::move(list); }
    const std::vector<ChannelInfo>& getCfgChannelInfoList() const { return _channels; }
    const ChannelInfo* getCfgChannelInfo(int channelNo) const;
    void setCfgChapterList(std::vector<ChapterInfo> list) { _chapters = std::move(list); }
    const std::vector<ChapterInfo>& getCfgChapterList() const { return _chapters; }
    // Empty for a chapter that isn't known.
    std::string getChapterName(int chapter) const;
    void setHotTimeList(std::vector<HotTimeInfo> list) { _hotTimes = std::move(list); }
    const std::vector<HotTimeInfo>& getHotTimeList() const { return _hotTimes; }
    void setGameListForFreeDia(std::vector<FreeDiamondGame> list) { _freeDiamondGames = std::move(list); }
    std::vector<FreeDiamondGame>& getGameListForFreeDia() { return _freeDiamondGames; }

    void setCfgGameConfig(GameConfig config) { _config = std::move(config); }
    // The game's settings, shared and writable.
    GameConfig& getCfgGameConfig() { return _config; }
    Dungeon* getTodayChallengeDungeon() const { return _config.todayChallengeDungeon; }

private:
    std::vector<int64_t> _characterExp;
    std::vector<int64_t> _guildExp;
    std::array<std::vector<int64_t>, FRING_KINDS> _fringExp;
    NumberedList<Job> _jobs;
    NumberedList<JobSkin> _jobSkins;
    NumberedList<Skill> _skills;
    std::vector<RefPtr<Attribute>> _attributes;
    NumberedList<OptAbil> _optAbils;
    NumberedList<Dungeon> _dungeons;
    NumberedList<MonsterKind> _monsters;
    NumberedList<Effect> _effects;
    NumberedList<Terrain> _terrains;
    std::vector<GuildSkillInfo> _guildSkills;
    std::vector<MagicEnchantInfo> _magicEnchants;
    std::vector<ChannelInfo> _channels;
    std::vector<ChapterInfo> _chapters;
    std::vector<HotTimeInfo> _hotTimes;
    std::vector<FreeDiamondGame> _freeDiamondGames;
    GameConfig _config;
};

GameData& gameData();

}  // namespace game
