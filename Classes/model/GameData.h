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

class Talent;
class Effect;
class Job;
class JobSkin;
class MonsterKind;
class ItemOption;
class Skill;
class Terrain;

struct GuildSkillInfo {
    int no = 0;
    std::string name;
    int level = 0;
    std::string desc;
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
    int invenSlotCount = 0;
    int storageSlotCount = 0;
    int shopSlotCount = 0;
    int64_t addInvenSlotPrice = 0;
    int64_t createGuildPrice = 0;
    int maxEnchantLevel = 0;
    int maxEnchantDurability = 0;
    int maxDailyMissionCount = 0;
    int64_t guildRecruitDiamonds = 0;
    int favMaxCount = 0;
    int64_t resetSkillDiamonds = 0;
    int resetSkillDiscount = 0;       // percent; the village's clock keeps it
    int64_t fringFinishDiamonds = 0;  // for each part of the time by which a fring comes back early
    int64_t addFringSlotDiamonds = 0;
    int64_t fringReleaseDiamonds = 0;  // what letting one go brings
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

    void setJobs(std::vector<RefPtr<Job>> list);
    void setJobSkins(std::vector<RefPtr<JobSkin>> list);
    void setSkills(std::vector<RefPtr<Skill>> list);
    void setTalents(std::vector<RefPtr<Talent>> list);
    void setItemOptions(std::vector<RefPtr<ItemOption>> list);
    void setDungeons(std::vector<RefPtr<Dungeon>> list);
    void setMonsterKinds(std::vector<RefPtr<MonsterKind>> list);
    void setEffects(std::vector<RefPtr<Effect>> list);
    void setTerrains(std::vector<RefPtr<Terrain>> list);
    const std::vector<RefPtr<Job>>& getJobs() const { return _jobs.all(); }
    const std::vector<RefPtr<JobSkin>>& getJobSkins() const { return _jobSkins.all(); }
    const std::vector<RefPtr<Skill>>& getSkills() const { return _skills.all(); }
    const std::vector<RefPtr<Talent>>& getTalents() const { return _talents; }
    const std::vector<RefPtr<ItemOption>>& getItemOptions() const { return _itemOptions.all(); }
    const std::vector<RefPtr<Dungeon>>& getDungeons() const { return _dungeons.all(); }
    const std::vector<RefPtr<MonsterKind>>& getMonsterKinds() const { return _monsters.all(); }
    const std::vector<RefPtr<Effect>>& getEffects() const { return _effects.all(); }
    const std::vector<RefPtr<Terrain>>& getTerrains() const { return _terrains.all(); }

    // A record by its number, or null.
    Job* findJob(int no) const { return _jobs.find(no); }
    JobSkin* findJobSkin(int no) const { return _jobSkins.find(no); }
    Skill* findSkill(int no) const { return _skills.find(no); }
    ItemOption* findItemOption(int no) const { return _itemOptions.find(no); }
    Dungeon* findDungeon(int no) const { return _dungeons.find(no); }
    MonsterKind* findMonsterKind(int no) const { return _monsters.find(no); }
    // An effect by its number. Numbers above the length of the list are refused, even where a record has them.
    Effect* findEffect(int no) const;
    Terrain* findTerrain(int no) const;
    std::vector<RefPtr<Dungeon>> getDungeonsInChapter(const std::string& difficulty, int chapter) const;

    void setGuildSkills(std::vector<GuildSkillInfo> list) { _guildSkills = std::move(list); }
    const std::vector<GuildSkillInfo>& getGuildSkills() const { return _guildSkills; }
    void setMagicEnchants(std::vector<MagicEnchantInfo> list) { _magicEnchants = std::move(list); }
    const std::vector<MagicEnchantInfo>& getMagicEnchants() const { return _magicEnchants; }
    const MagicEnchantInfo* findMagicEnchant(int meNo) const;
    void setChannels(std::vector<ChannelInfo> list) { _channels = std::move(list); }
    const std::vector<ChannelInfo>& getChannels() const { return _channels; }
    const ChannelInfo* findChannel(int channelNo) const;
    void setChapters(std::vector<ChapterInfo> list) { _chapters = std::move(list); }
    const std::vector<ChapterInfo>& getChapters() const { return _chapters; }
    // The name of a chapter; empty for one that isn't known.
    std::string getChapterName(int chapter) const;
    void setHotTimes(std::vector<HotTimeInfo> list) { _hotTimes = std::move(list); }
    const std::vector<HotTimeInfo>& getHotTimes() const { return _hotTimes; }
    void setFreeDiamondGames(std::vector<FreeDiamondGame> list) { _freeDiamondGames = std::move(list); }
    std::vector<FreeDiamondGame>& getFreeDiamondGames() { return _freeDiamondGames; }

    void setGameConfig(GameConfig config) { _config = std::move(config); }
    // The game's settings, shared and writable.
    GameConfig& getGameConfig() { return _config; }
    Dungeon* getTodayChallengeDungeon() const { return _config.todayChallengeDungeon; }

private:
    std::vector<int64_t> _characterExp;
    std::vector<int64_t> _guildExp;
    std::array<std::vector<int64_t>, FRING_KINDS> _fringExp;
    NumberedList<Job> _jobs;
    NumberedList<JobSkin> _jobSkins;
    NumberedList<Skill> _skills;
    std::vector<RefPtr<Talent>> _talents;
    NumberedList<ItemOption> _itemOptions;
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
