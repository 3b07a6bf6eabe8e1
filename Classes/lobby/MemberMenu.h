#pragma once

#include <functional>
#include <utility>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class RVKControlButton;

// What can be done with a member of the party: a strip that comes out from under their card.
class MemberMenu : public Node {
public:
    static constexpr Size SIZE{200, 36};

    struct Actions {
        std::function<void()> showCharacter;
        std::function<void()> toggleFavorite;
        std::function<void()> remove;
    };
    // Which of them there are, and how it looks.
    struct State {
        bool isOpen = false;
        bool isFavorite = false;
        bool isMe = false;
        bool isRemovable = false;
    };

    static MemberMenu* create(Actions actions) { return make<MemberMenu>(std::move(actions)); }
    bool init(Actions actions);

    void show(const State& state);

private:
    RVKControlButton* _info = nullptr;
    RVKControlButton* _remove = nullptr;
    RVKControlButton* _favorite = nullptr;
};

}  // namespace game
