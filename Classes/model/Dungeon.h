#pragma once

#include "engine/base/Types.h"
#include "model/Record.h"

namespace game {

class Dungeon : public Record {
public:
    enum Mark { MARK_DIFFICULTY, MARK_HONOR };

    static Dungeon* create(const JsonView& json = {});
    // Copies a dungeon without its rewards and monsters, and not enabled.
    static Dungeon* clone(const Dungeon& other);
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setImgNo(int no) { _imgNo = no; }
    int getImgNo() const { return _imgNo; }
    // A downloaded picture: the battlefield's halves "left" and "right", or a small view.
    static std::string getMapFile(int imgNo, const std::string& kind);
    void setName(const std::string& name) { _name = name; }
    const std::string& getPlainName() const { return _name; }
    std::string getName() const { return markName(_name); }
    // A name, the dungeon's or of one of its monsters, with a mark behind it when the dungeon is for heroes.
    std::string markName(const std::string& name) const;
    // The difficulty: "NORMAL" or "HERO".
    void setDifficulty(const std::string& difficulty) { _difficulty = difficulty; }
    const std::string& getDifficulty() const { return _difficulty; }
    std::string getDifficultyName() const;
    void setChapter(int chapter) { _chapter = chapter; }
    int getChapter() const { return _chapter; }
    std::string getChapterName() const;
    int getOriginalLevel() const { return _orgLv; }
    void setRequiredLevel(int level) { _reqLv = level; }
    int getRequiredLevel() const { return _reqLv; }
    void setRequiredFatigue(int fatigue) { _reqFatigue = fatigue; }
    int getRequiredFatigue() const { return _reqFatigue; }
    void setBossNo(int monsterNo) { _bossNo = monsterNo; }
    int getBossNo() const { return _bossNo; }
    // Whether it is the challenge of the day.
    void setChallenge(bool challenge) { _isChallenge = challenge; }
    bool isChallenge() const { return _isChallenge; }
    // Whether it can be played.
    bool isEnabled() const { return _isEnabled; }
    // What clearing the dungeon brings, and what more as the challenge of the day.
    const JsonDocument& getReward() const { return _reward; }
    const JsonDocument& getChallengeReward() const { return _challengeReward; }
    void setMonsters(const std::string& levelList) { _monsters = parseLevelList(levelList); }
    const std::vector<int>& getMonsters() const { return _monsters; }

    bool hasDifficulty(const std::string& difficulty) const { return _difficulty == difficulty; }
    bool isInChapter(int chapter) const { return _chapter == chapter; }
    bool requiresLevel(int level) const { return _reqLv == level; }
    bool isAmong(const std::string& difficulty, int chapter, int level) const {
        return hasDifficulty(difficulty) && isInChapter(chapter) && requiresLevel(level);
    }

    // The dungeon's place on the map of its chapter.
    Vec2 getPosition() const;
    // The atlas frame of the dungeon's icon; empty when there is none.
    std::string getIconFileName(int mark) const;

private:
    int _no = 0;
    int _imgNo = 0;
    std::string _name = "error";
    std::string _difficulty = "error";
    int _chapter = 0;
    int _orgLv = 0;
    int _reqLv = 0;
    int _reqFatigue = 0;
    int _bossNo = 0;
    bool _isChallenge = false;
    bool _isEnabled = false;
    JsonDocument _reward;
    JsonDocument _challengeReward;
    std::vector<int> _monsters;
};

}  // namespace game
