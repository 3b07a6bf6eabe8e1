#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/model/Combatant.h"
#include "core/PictureSheet.h"

namespace game {

// How a combatant looks: a figure that acts in eight directions.
class Figure : public Combatant {
public:
    enum Motion { WAIT, WALK, DIE, REVIVAL, NORMAL_ATTACK, CAST, SKILL1, SKILL2 };
    static constexpr int FRAMES = 9;

    Sprite* getBody() const { return _body; }
    // Plays a motion in the current direction. Each time takes some seconds; waits and casts have a pace of their own.
    void play(Motion motion, float seconds = 0);
    // Takes the pose of one who has been dead before.
    void lieDead();

protected:
    Figure() = default;
    ~Figure() override;

    // The sheets of a figure in the writable directory: "skin" or "monster", how its pictures' names begin, its number.
    void loadSheets(const std::string& folder, const std::string& prefix, int no);
    // Likewise, but one a frame. `done` keeps the figure alive until then.
    void loadSheetsInTurn(const std::string& folder, const std::string& prefix, int no, std::function<void()> done);
    void makeBody(bool dead);

    RefPtr<Sprite> _body;

private:
    // How many directions have pictures of their own; the other three are mirrored.
    static constexpr int DRAWN_DIRECTIONS = 5;

    // Takes the names of a figure's pictures, and tells those of its sheets.
    std::vector<std::string> nameSheets(const std::string& folder, const std::string& prefix, int no);
    void loadLastOf(std::vector<std::string> sheets, std::function<void()> done);
    std::string getFrameName(Motion motion, int frame) const;
    // Mirrors the body where the direction has no pictures of its own.
    void turnBody();

    // How the pictures' names begin, such as "character_12_".
    std::string _prefix;
    std::vector<RefPtr<PictureSheet>> _sheets;
};

}  // namespace game
