#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "battle/model/Cell.h"
#include "core/PictureSheet.h"
#include "engine/render/Sprite.h"

namespace engine {
class Action;
}

namespace game {

// Where a unit looks: clockwise on the screen, beginning upwards. Stepping that way adds `STEPS[direction]`.
using Direction = int;
inline constexpr std::array<Cell, 8> STEPS{{{1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}}};

enum class kUnitState { Wait, Walk, Dead, Revival, NormalAttack, Cast, Skill };

// A figure that acts in eight directions, and the battlefield's isometric grid.
class AnimationProtocol {
public:
    enum Group { WAIT, WALK, DIE, REVIVAL, NORMAL_ATTACK, CAST, SKILL1, SKILL2, GROUP_COUNT };
    static constexpr int FRAMES = 9;
    // How many directions have pictures of their own; the other three are mirrored.
    static constexpr int DRAWN_DIRECTIONS = 5;

    virtual ~AnimationProtocol();

    Direction getDirection() const { return _direction; }
    void setDirection(Direction direction) { _direction = direction; }
    Sprite* getBodySprite() const { return _bodySprite; }

    // These build an animation for a direction; durations are of the whole animation.
    Action* getAnimateForWait(Direction direction) const;
    Action* getAnimateForWalk(Direction direction, float duration) const;
    Action* getAnimateForDie(Direction direction, float duration) const;
    Action* getAnimateForRevival(Direction direction, float duration) const;
    Action* getAnimateForNormalAttack(Direction direction, float duration) const;
    Action* getAnimateForCast(Direction direction) const;
    Action* getAnimateForSkill1(Direction direction, float duration) const;
    Action* getAnimateForSkill2(Direction direction, float duration) const;

    // These play an animation on the body, in the current direction.
    void animationForWait();
    void animationForWalk(float duration);
    void animationForDie(float duration);
    void animationForRevival(float duration);
    void animationForNormalAttack(float duration);
    void animationForCast();
    void animationForSkill1(float duration);
    void animationForSkill2(float duration);
    // The pose of one who has been dead before.
    void animationForDied();

    // --- The grid ---
    // The middle of a cell, on the battle's map.
    static Vec2 getPositionAtIndex(Cell cell);
    static Cell getIndexAtPosition(Vec2 point);
    // The cell whose middle is nearest, as a finger means it; none outside of the battlefield.
    static Cell getTouchedCell(Vec2 point);
    // Where a unit looks as it steps to the next cell, by what is seen on the screen.
    static Direction getWalkDirection(Direction current, Cell from, Cell to);
    // Likewise, for a way on the screen.
    static Direction getWalkDirection(Direction current, Vec2 way);
    // Where a unit looks to face a target. It turns only when the target leaves the band of cells that it covers.
    static Direction getDirection(Direction current, Cell from, Cell to, int tolerance);
    static Direction convertMirrorDirection(Direction direction);

protected:
    AnimationProtocol() = default;

    // The sheets of a figure in the writable directory: "skin" or "monster", how its pictures' names begin, its number.
    void loadSheets(const std::string& folder, const std::string& prefix, int no);
    // Likewise, but decodes them beside the frames. `done` keeps the figure alive until then.
    void loadSheetsAhead(const std::string& folder, const std::string& prefix, int no, std::function<void()> done);
    void makeBody(bool dead);

    RefPtr<Sprite> _bodySprite;

private:
    // Takes the names of a figure's pictures, and tells those of its sheets.
    std::vector<std::string> nameSheets(const std::string& folder, const std::string& prefix, int no);
    void loadLastOf(std::vector<std::string> sheets, std::function<void()> done);
    std::string getFrameName(Group group, Direction direction, int frame) const;
    Action* animate(Group group, Direction direction, float delayPerFrame) const;
    void play(Action* animation);
    // Mirrors the body where the direction has no pictures of its own.
    void turnBody();

    // How the pictures' names begin, such as "character_12_".
    std::string _prefix;
    std::vector<RefPtr<PictureSheet>> _sheets;
    Direction _direction = 1;
};

}  // namespace game
