#pragma once

#include <functional>
#include <vector>

#include "model/Player.h"
#include "toolkit/Popup.h"

namespace game {

// Announces a badge that the player has just earned, and offers to share the news.
class BadgeAlertLayer : public Popup {
public:
    // Runs when the popup has left.
    using Closed = std::function<void(bool shared)>;

    static BadgeAlertLayer* create(BadgeNotice notice, Closed closed = {});
    // Makes one for each badge that waits. What was earned first comes last, to lie on top.
    static std::vector<Node*> createAll(const Closed& closed = {});

    bool init(BadgeNotice notice, Closed closed);

protected:
    void build() override;

private:
    void makeUi();
    void makeButtons();
    void close(bool share);

    BadgeNotice _notice;
    Closed _closed;
};

}  // namespace game
