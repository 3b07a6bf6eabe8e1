#pragma once

#include <string>
#include <vector>

#include "core/Screen.h"

namespace engine {
class Label;
class NinePatch;
class Sprite;
}  // namespace engine

namespace game {

// Numbered as the buildings, where a building has one.
enum GuideKind {
    GUIDE_TEMPORARY_SHOP = -1,
    GUIDE_CHARACTER = 0,
    GUIDE_STORAGE = 1,
    GUIDE_SHOP = 2,
    GUIDE_GAMBLE = 3,
    GUIDE_ENCHANT = 4,
    GUIDE_GUILD = 5,
    GUIDE_HONOR = 6,
    GUIDE_ACHIEVEMENT = 7,
    GUIDE_POST = 8,
    GUIDE_AUCTION = 9,
    GUIDE_DUNGEON_LOBBY = 10,
    GUIDE_BATTLE = 6666,
    GUIDE_ROOM = 7777,
    GUIDE_CHANNEL = 8888,
    GUIDE_VILLAGE = 9999,
};

// The guide of a first visit: the player's character comes in and tells about the screen, page by page. A touch
// finishes the page or turns it; after the last one the guide leaves.
class DescriptionLayer : public Screen {
public:
    // The back key first removes the root layer's child of this tag.
    static constexpr int TAG = 87021491;

    // Opens the guide on the root layer, unless the player has chosen not to see it again.
    static DescriptionLayer* show(int kind, int zOrder);
    static DescriptionLayer* create(int kind);
    // The setting that keeps a guide away; empty for a kind without one.
    static std::string getSettingKey(int kind);

    bool init(int kind);

    void onExit() override;
    void onTouchEnded(Touch* touch) override;

protected:
    void build() override;

private:
    enum class State { Opening, Typing, Waiting };

    void addCharacter();
    void addTextBox();
    void addCheckBox();
    void typePage();
    void typeOn();
    void finishPage();

    Node* _dim = nullptr;
    NinePatch* _box = nullptr;
    Label* _narration = nullptr;
    Sprite* _nextMark = nullptr;
    std::string _key;
    std::vector<std::string> _pages;
    size_t _page = 0;
    size_t _typedBytes = 0;
    State _state = State::Opening;
};

}  // namespace game
