#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

class RVKControlButton;

// The event that a ranking is about: its picture, name and days, and a button to what it pays. It says so when there is
// none.
class EventBanner : public Node {
public:
    static constexpr Size SIZE{333, 48};

    // Puts the banner on top of a page's frame. `idleNote` stands under "no event is running".
    static EventBanner* addTo(Node* frame, const std::string& idleNote = {});
    bool init(const std::string& idleNote);

    // The "eventInfo" of a reply; null leaves the event that was shown last.
    void show(const JsonView& eventInfo);
    bool isRunning() const { return _event["e_no"].asInt() > 0; }

private:
    void showEvent();
    void showIdle();
    void addPicture(Node* picture);
    void addLines(Vec2 middle, Vec2 anchor, float width, const std::string& title, const std::string& note);

    std::string _idleNote;
    JsonDocument _event;
    Node* _content = nullptr;
};

// Opens the rewards of a ranking, from the "reward" of its reply.
RVKControlButton* makeRewardButton(const JsonView& reward);

}  // namespace game
