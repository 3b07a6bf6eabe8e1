#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Types.h"
#include "lib/ServerTime.h"
#include "model/Record.h"

namespace game {

// A companion of the player's character: a little spirit that grows up and goes on adventures by itself.
class Fring : public Record {
public:
    static constexpr int MAX_LEVEL = 30;
    static constexpr int MAX_GRADE = 5;

    static Fring* create(const JsonView& json = {});
    static Fring* clone(const Fring& other) { return copyRecord(other); }
    // What the server doesn't mention stays as it is.
    void setJsonData(const JsonView& json);

    // The server's number of this companion.
    int getRNo() const { return _rNo; }
    // The number of its kind; none is an empty place.
    int getNo() const { return _no; }
    int getImgNo() const { return _imgNo; }
    const std::string& getName() const { return _name; }
    int getLevel() const { return _level; }
    bool isGrown() const { return _level >= MAX_LEVEL; }
    int64_t getExp() const { return _exp; }
    int getGrade() const { return _grade; }
    // The chapter where it feels at home, and succeeds more often.
    int getSpecialChapter() const { return _specialChapter; }
    int getCoolTime() const { return _coolTime; }  // in seconds

    // --- The adventure ---
    // Whether it is away, or back with a reward that waits.
    bool isAdventuring() const { return isComplete() || _adventureNo > 0; }
    bool isComplete() const { return _complete == 1; }
    int getAdventureNo() const { return _adventureNo; }
    int getDungeonNo() const { return _dungeonNo; }
    // When the fring's adventure ends; nothing while it is at home.
    std::optional<ServerTime> getEndTime() const { return _endTime; }
    // How long that is, in the server's words as it last told of the fring.
    const std::string& getRemainTime() const { return _remainTime; }
    // How an adventure went whose reward is collected; a win unless the server says otherwise.
    bool hasFailed() const { return _success == 0; }

    // --- How it is shown ---
    std::string getImageFileName() const;
    Color3B getGradeColor() const;
    std::string getGradeName() const;
    // Where each level of its grade begins, from the first one on.
    const std::vector<int64_t>& getExpList() const;

private:
    int _imgNo = 0;
    int _rNo = 0;
    int _dungeonNo = 0;
    int _no = 0;
    int _level = 0;
    int64_t _exp = 0;
    int _grade = 0;
    int _specialChapter = 0;
    int _success = -1;
    int _adventureNo = 0;
    std::string _name;
    std::string _remainTime;
    std::optional<ServerTime> _endTime;
    int _coolTime = 0;
    int _complete = 0;
};

}  // namespace game
