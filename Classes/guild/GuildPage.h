#pragma once

#include "model/Me.h"
#include "toolkit/ListPage.h"

namespace game {

// A page of the guild's building. Whoever is taken into a guild, or thrown out of it, while a page is open finds the
// building as it is for them now.
class GuildPage : public ListPage {
public:
    void onNotification(const ServerMessage& message) override;
    void onReconnect() override;
    void refreshNews() override;

protected:
    GuildPage() = default;

    // For a page of members only: says so to everybody else.
    void needsGuild();
    // A ribbon across the page.
    void addHeading(float y, const std::string& text);
    // A dim line above the list, flush left.
    Label* addNote(float y, const std::string& text = {});

private:
    void leaveWithGuild();

    int _guildNo = myGuildNo();  // whose building it was as the page opened
};

// What opens over a page of the building and hides it, until its own button closes it.
class GuildOverlay : public GuildPage {
public:
    void onEnter() override;
    // The page below leaves the building for both.
    void onNotification(const ServerMessage&) override {}
    void refreshNews() override {}
    void onReconnect() override { ask(); }

protected:
    static constexpr Size BUTTON{75, 27};
    static constexpr float BUTTON_Y = 24;
    // Below the heading.
    static constexpr Rect PANEL{{14, 42}, {345, 180}};

    void makeOverlay(const std::string& title, const std::string& heading);
};

// Puts it over a page that has none yet.
template <class Overlay>
Overlay* openOver(Node* page, Overlay* overlay) {
    if (page->findChild<GuildOverlay>()) return nullptr;
    page->addChild(overlay, 100);
    return overlay;
}

// Closes the building's menu; `reopens` enters the building again.
void leaveGuildBuilding(const Node* page, bool reopens);

}  // namespace game
