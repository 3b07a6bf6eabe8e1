/*
 * Runs a guide that types its pages over a dimmed screen. show checks the setting and puts the
 * layer on the root, init fetches the pages, and build lays out the parts and schedules the first
 * page. From then on a timer and the player's touches drive typePage, typeOn and finishPage, with
 * _state telling which of them a touch leads to. One key per kind finds both the pages and the
 * setting.
 */
#include "toolkit/DescriptionLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Utf8.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "model/Character.h"
#include "model/Me.h"
#include "network/BingoRequests.h"
#include "toolkit/CheckBox.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr struct {
    int kind;
    const char* key;  // of its pages and of its setting
} GUIDES[] = {
    {GUIDE_TEMPORARY_SHOP, "TEMPSHOP"},
    {GUIDE_CHARACTER, "characterInfoGuide"},
    {GUIDE_STORAGE, "storageGuide"},
    {GUIDE_SHOP, "shopGuide"},
    {GUIDE_GAMBLE, "gambleGuide"},
    {GUIDE_ENCHANT, "enchantGuide"},
    {GUIDE_GUILD, "guildGuide"},
    {GUIDE_HONOR, "honorGuide"},
    {GUIDE_ACHIEVEMENT, "achievementGuide"},
    {GUIDE_POST, "postGuide"},
    {GUIDE_AUCTION, "auctionGuide"},
    {GUIDE_DUNGEON_LOBBY, "dungeonLobbyGuide"},
    {GUIDE_BATTLE, "BattleGuide"},
    {GUIDE_ROOM, "RoomGuide"},
    {GUIDE_CHANNEL, "ChannelGuide"},
    {GUIDE_VILLAGE, "VillageGuide"},
};

constexpr int DIM = 125;
constexpr Size BOX{300, 90};
constexpr Vec2 BOX_OFFSET{40, 0};  // right of the middle, where the character stands
constexpr Vec2 TEXT_MARGIN{20, 12};
constexpr float TEXT_WIDTH = 250;
constexpr Vec2 CHARACTER_PLACE{80, 10};
constexpr float CHARACTER_SCALE = 1.3f;
constexpr int CHARACTER_OPACITY = 196;

constexpr float ENTRY_SECONDS = 0.7f;
constexpr float FADE_SECONDS = 0.5f;
constexpr float TYPE_SECONDS = 0.1f;
constexpr int CHARACTERS_A_TICK = 3;

void fadeInAfterEntry(Node* node) {
    node->setOpacity(0);
    node->runAction(action::sequence({action::delay(ENTRY_SECONDS), action::fadeIn(FADE_SECONDS)}));
}

}  // namespace

std::string DescriptionLayer::getSettingKey(int kind) {
    const auto* guide = std::ranges::find(GUIDES, kind, [](const auto& row) { return row.kind; });
    return guide == std::end(GUIDES) ? "" : guide->key;
}

DescriptionLayer* DescriptionLayer::show(int kind, int zOrder) {
    Screen* root = screens().getRoot();
    // Null comes back without a root, for a guide that was ticked away and for one that could not
    // be created, so a caller has to check before using the result.
    if (!root || Settings::getInstance()->getBool(getSettingKey(kind))) return nullptr;
    DescriptionLayer* guide = create(kind);
    if (guide) root->addChild(guide, zOrder);
    return guide;
}

DescriptionLayer* DescriptionLayer::create(int kind) {
    return make<DescriptionLayer>(kind);
}

bool DescriptionLayer::init(int kind) {
    _key = getSettingKey(kind);
    _pages = texts().getList(_key);
    setTag(TAG);
    // A guide without pages fails here, before the screen is set up. typeOn relies on this when it
    // reads _pages[0].
    return !_pages.empty() && Screen::init();
}

// The order matters: the other parts are children of _dim, and the check box takes its place from
// _box. Until the first page starts, _state stays Opening and touches do nothing.
void DescriptionLayer::build() {
    _dim = coverScreen(this, DIM);
    addCharacter();
    addTextBox();
    addCheckBox();
    scheduleOnce("first page", ENTRY_SECONDS, [this](float) { typePage(); });
}

void DescriptionLayer::onExit() {
    Screen::onExit();
    // The village shows its attendance board once its guide is gone.
    if (_key == getSettingKey(GUIDE_VILLAGE)) request::getBingoInfo();
}

// Without a character or a figure for it the guide simply goes on with the text box. The figure
// starts at a negative x and slides in while it fades to its partial opacity.
void DescriptionLayer::addCharacter() {
    const Character* me = myCharacter();
    Sprite* sprite = me ? makeStandingFigure(me->getJobSkin()) : nullptr;
    if (!sprite) return;
    sprite->setScale(CHARACTER_SCALE);
    sprite->setPosition(-sprite->getWidth() / 2, CHARACTER_PLACE.y);
    sprite->setOpacity(0);
    sprite->runAction(action::together(
        {action::moveTo(ENTRY_SECONDS, CHARACTER_PLACE), action::fadeTo(ENTRY_SECONDS, CHARACTER_OPACITY)}));
    _dim->addChild(sprite);
}

void DescriptionLayer::addTextBox() {
    _box = NinePatch::create("text_bg.png", BOX);
    _box->setPosition(_dim->getWidth() / 2 + BOX_OFFSET.x, _dim->getHeight() / 2 + BOX.height / 2);
    // The box waits at scale 0 until the character has arrived, then grows in 0.2 seconds while
    // its fade takes 0.5.
    _box->setScale(0);
    _box->runAction(action::sequence({action::delay(ENTRY_SECONDS), action::scaleTo(0.2f, 1)}));
    fadeInAfterEntry(_box);
    _dim->addChild(_box);

    _narration = Label::create({.size = 9, .color = COLOR_CHARCOAL, .box = {TEXT_WIDTH, 0}, .align = HAlign::Left});
    // Held by its top left corner, so the text grows downwards from a fixed place as it is typed.
    addAt(_box, _narration, {TEXT_MARGIN.x, BOX.height - TEXT_MARGIN.y}, ANCHOR_TOP_LEFT);

    _nextMark = addAt(_box, Sprite::create("order2.png"), {BOX.width - 16, BOX.height / 2});
    _nextMark->setVisible(false);
    // The flip goes on while the mark is hidden; the page methods switch only its visibility.
    _nextMark->runAction(action::repeatForever(action::flip(FADE_SECONDS, 0, 180)));
}

void DescriptionLayer::addCheckBox() {
    const Vec2 corner = _box->getPosition() + Vec2{BOX.width / 2, -BOX.height / 2};
    // Holds its own copy of the key instead of the layer, so it doesn't depend on the layer's
    // lifetime. The flush stores each change at once.
    const auto remember = [key = _key](bool isTicked) {
        Settings::getInstance()->setBool(key, isTicked);
        Settings::getInstance()->flush();
    };
    // Makes the stored setting agree with the box, which starts unticked, also when the guide was
    // opened through create and not show.
    remember(false);
    RVKControlButton* checkBox = makeCheckBox(false, remember);
    addAt(_dim, checkBox, corner + Vec2{-17, 14});
    fadeInAfterEntry(checkBox);

    Label* caption = makeLabel(text("0574"), 12, COLOR_DARK_GREY, {}, FONT_BOLD);
    addAt(_dim, caption, checkBox->getPosition() - Vec2{15, 0}, ANCHOR_RIGHT);
    fadeInAfterEntry(caption);
}

// --- The pages ---

void DescriptionLayer::typePage() {
    _state = State::Typing;
    _typedBytes = 0;
    _narration->setText("");
    _nextMark->setVisible(false);
    // Runs under the name that finishPage unschedules; the two have to stay the same.
    schedule("type", TYPE_SECONDS, [this](float) { typeOn(); });
}

void DescriptionLayer::typeOn() {
    const std::string& page = _pages[_page];
    // The end is noticed one tick after the last characters appeared. An empty page finishes on
    // its first tick.
    if (_typedBytes == page.size()) {
        finishPage();
        return;
    }
    // Advances by whole UTF-8 characters and counts bytes from what is left, so the cut doesn't
    // fall inside a character. A page of 8 characters shows 1, 4, 7 and 8 of them, and the fifth
    // tick finishes it.
    std::string_view rest = std::string_view(page).substr(_typedBytes);
    const int characters = _typedBytes == 0 ? 1 : CHARACTERS_A_TICK;
    for (int i = 0; i < characters && !rest.empty(); ++i) takeCharacter(rest);
    _typedBytes = page.size() - rest.size();
    _narration->setText(page.substr(0, _typedBytes));
}

// Reached from the timer and from a touch in mid-page, so it stops the timer and sets the whole
// text itself.
void DescriptionLayer::finishPage() {
    unschedule("type");
    _narration->setText(_pages[_page]);
    _nextMark->setVisible(true);
    _state = State::Waiting;
}

void DescriptionLayer::onTouchEnded(Touch*) {
    if (_state == State::Typing) {
        // The touch that completes a page doesn't turn it. _page moves on only in the Waiting
        // state: with two pages it becomes 1 and the second is typed, then 2, which leads to the
        // removal.
        finishPage();
    } else if (_state == State::Waiting && ++_page < _pages.size()) {
        typePage();
    } else if (_state == State::Waiting) {
        removeFromParent();
    }
}

}  // namespace game
