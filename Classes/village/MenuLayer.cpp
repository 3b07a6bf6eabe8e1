/*
 * Shows a building's menu: a frame with tabs, a left page for the chosen tab and a right half that
 * several tabs can share. It opens either by structure number, with tabs and what else that kind
 * of menu has, or around one ready page with the bag beside it. Opening a tab replaces the left
 * page, keeps or replaces the right half and links the two. Closing slides the parts out under a
 * cover that takes the touches, then removes the layer and reports it.
 */
#include "village/MenuLayer.h"

#include <algorithm>
#include <utility>

#include "core/ChatWindow.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "platform/JNIManager.h"
#include "toolkit/Alert.h"
#include "toolkit/CountBubble.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/WalletBar.h"
#include "toolkit/ZOrders.h"
#include "village/MenuPages.h"

namespace game {
namespace {

constexpr float SLIDE_SECONDS = 0.25f;
constexpr float TAB_DELAY = 0.05f;  // one after the other
constexpr Size EXIT{32.5f, 32.5f};

constexpr Size TAB{42.5f, 43.5f};
constexpr Size INFO_TAB{28.5f, 29};
constexpr float TAB_STEP = 45;

enum Tag { TAG_ICON = 301, TAG_NEWS = 302 };

// Beside the tabs, at the foot of the page.
constexpr Size HELP{18, 18};
constexpr Vec2 HELP_PLACE{71, 32};

constexpr int Z_COVER = 1000;

constexpr float ROOM_FOR_BAR = 25;  // below the frame; on a low screen both are drawn smaller

Action* slideTo(Vec2 place) {
    return action::ease(Ease::BounceInOut, action::moveTo(SLIDE_SECONDS, place));
}

}  // namespace

// Gives null for a structure number without a menu, so callers must expect that. build() relies on
// this check when it dereferences the kind.
MenuLayer* MenuLayer::create(MenuOptions options) {
    if (!options.page && !findMenuKind(options.structureNo)) return nullptr;
    return make<MenuLayer>(std::move(options));
}

MenuLayer* MenuLayer::around(const Node* page) {
    for (Node* node = page->getParent(); node; node = node->getParent())
        if (auto* menu = dynamic_cast<MenuLayer*>(node)) return menu;
    return nullptr;
}

bool MenuLayer::init(MenuOptions options) {
    _options = std::move(options);
    return Screen::init();
}

void MenuLayer::build() {
    makeFrame();
    if (_options.page) {
        // The page is handed over once, and the option is cleared. This way in makes no tabs, so
        // refreshNews() finds nothing to do.
        setLeft(std::exchange(_options.page, nullptr));
        setRight(makeBag);
        slide(true);
        return;
    }
    const MenuKind& kind = *findMenuKind(_options.structureNo);
    // A negative tab stands for the kind's first one, and asking for that one by number counts the
    // same. The guide can show only in these cases.
    const bool isFirstPage = _options.tab < 0 || _options.tab == kind.firstTab;
    refreshTabs();
    if (kind.makeHelp) addHelp(kind.makeHelp);
    if (kind.sound) SoundManager::playSound(CHANNEL_EFFECT, kind.sound);
    if (kind.chatPreset >= 0) ChatWindow::moveTo(kind.chatPreset);
    // The tab buttons must exist by now, as openTab() marks the chosen one, and the pages must
    // exist before slide() can move them.
    openTab(isFirstPage ? kind.firstTab : _options.tab);
    slide(true);
    if (isFirstPage && wantsGuide(_options.structureNo)) DescriptionLayer::show(_options.structureNo, Z_GUIDE);
}

void MenuLayer::onExit() {
    if (!screens().isRoomOpen()) ChatWindow::moveTo(0);
    Screen::onExit();
}

// --- Frame and tabs ---

void MenuLayer::makeFrame() {
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    const Size visible = Director::getInstance()->getVisibleSize();
    if (_options.dims) coverScreen(this, 127);
    _frame = Node::create();
    _frame->setContentSize(SIZE);
    // Fits the frame and 25 units below it on the screen. For a frame 300 high and a screen of
    // 260, the scale is 260 / 325 = 0.8 and the centre lies at 175 * 0.8 = 140, so the frame's top
    // just meets the screen's at 260.
    const float scale = std::min(1.0f, visible.height / (SIZE.height + ROOM_FOR_BAR));
    const float centre = std::max(visible.height / 2, (ROOM_FOR_BAR + SIZE.height / 2) * scale);
    _frame->setScale(scale);
    addAt(this, _frame, {origin.x + visible.width / 2, origin.y + centre}, ANCHOR_CENTER, 1);

    _exit = makeButton({.picture = "exit.png", .size = EXIT, .onClick = [this] { onClickClose(); }});
    addAt(_frame, _exit, {SIZE.width - EXIT.width / 2 + 2, SIZE.height - EXIT.height / 2}, ANCHOR_CENTER, 100);
    _exit->setOpacity(0);
    _exit->runAction(action::fadeIn(SLIDE_SECONDS));
    takeBackKey(_exit);
}

void MenuLayer::addHelp(Node* (*makeHelp)(int tab)) {
    // _tab is read at the click and not now, so one button can open the help for whichever tab is
    // shown then.
    _help = makeButton(
        {.picture = "btn_info3.png", .size = HELP, .onClick = [this, makeHelp] { openPopup(makeHelp(_tab)); }});
    addAt(_frame, _help, HELP_PLACE, ANCHOR_CENTER, 99);
    _help->setOpacity(0);
    _help->runAction(action::sequence({action::delay(SLIDE_SECONDS), action::fadeIn(SLIDE_SECONDS)}));
}

void MenuLayer::refreshTabs() {
    for (const Tab& tab : _tabs) tab.button->removeFromParent();
    _tabs.clear();
    const std::vector<MenuTab> tabs = listMenuTabs(_options.structureNo);
    const int count = static_cast<int>(tabs.size());
    for (int index = 0; index < count; ++index) {
        const auto& [no, label, icon, color] = tabs[static_cast<size_t>(index)];
        const bool isInfo = index == 0;
        const Size size = isInfo ? INFO_TAB : TAB;
        RVKControlButton* button = makeButton({.size = size, .onClick = [this, no = no] { onClickTab(no); }});
        // The small info tab comes first. The others stand 45 apart: the second is 65 below the
        // frame's top, the third 110.
        const Vec2 place{isInfo ? 5 + size.width / 2 : 4 + size.width / 2,
                         isInfo ? SIZE.height - 22 : SIZE.height - 20 - TAB_STEP * static_cast<float>(index)};
        addAt(_frame, button, {place.x, SIZE.height + size.height / 2}, ANCHOR_CENTER, 99);
        // The last tab comes down first: of four, it waits 0.05 seconds and the first waits 0.2.
        button->runAction(
            action::sequence({action::delay(TAB_DELAY * static_cast<float>(count - index)), slideTo(place)}));
        // In place of a page about the character, the achievements of the device's store.
        if (isInfo && _options.structureNo == STRUCTURE_CHARACTER) button->setVisible(player().hasAccount());
        Label* name = nullptr;
        if (!isInfo) {
            name = makeLabel(label, 7.5f, color, SHADOW_SMALL);
            fitWidth(name, size.width - 8);
            addAt(button, name, {size.width / 2 + 1, size.height / 4}, ANCHOR_CENTER, 2);
        }
        // An empty icon marks the info tab, whose name label is null; showChosenTab() must skip it
        // before it sets the label's colour.
        _tabs.push_back({no, isInfo ? "" : icon, button, name, color});
    }
    showChosenTab();
    refreshNews();
}

void MenuLayer::showChosenTab() {
    for (const auto& [no, icon, button, name, color] : _tabs) {
        const bool isChosen = no == _tab;
        if (icon.empty()) {
            const std::string file = _options.structureNo == STRUCTURE_CHARACTER ? "btn_ahievements" : "btn_info";
            button->setPicture(ControlState::Normal, file + (isChosen ? "2.png" : ".png"));
            continue;
        }
        button->setPicture(ControlState::Normal, isChosen ? "btn_menu2.png" : "btn_menu.png");
        // On the bright ground only white can be read.
        name->setColor(isChosen ? WHITE : color);
        // The old icon must go first, or icons would pile up with each change of tab. If no sprite
        // can be made, the tab keeps just its name.
        button->removeChildByTag(TAG_ICON);
        Sprite* picture = Sprite::create(icon + (isChosen ? "_on.png" : ".png"));
        if (!picture) continue;
        picture->setTag(TAG_ICON);
        addAt(button, picture, {TAB.width / 2 + 1, TAB.height * 0.6f}, ANCHOR_CENTER, 1);
    }
}

void MenuLayer::refreshNews() {
    // A changed number of tabs calls for new buttons. refreshTabs() then comes back here with
    // equal numbers to set the marks. While the menu closes, a rebuild would bring the tabs back
    // in.
    if (!_isClosing && !_tabs.empty() && listMenuTabs(_options.structureNo).size() != _tabs.size()) {
        refreshTabs();
        return;
    }
    for (const auto& [no, icon, button, name, color] : _tabs) {
        button->removeChildByTag(TAG_NEWS);
        const int count = countNews(_options.structureNo, no);
        if (count == 0) continue;
        CountBubble* bubble = CountBubble::create(count);
        bubble->setScale(0.85f);
        bubble->setTag(TAG_NEWS);
        addAt(button, bubble, {button->getWidth() - 5, button->getHeight() - 5}, ANCHOR_CENTER, 999);
    }
}

void MenuLayer::setTabsEnabled(bool enabled) {
    for (const Tab& tab : _tabs) tab.button->setTouchEnabled(enabled);
}

// --- Pages ---

void MenuLayer::onClickTab(int tab) {
    if (refusesWhileBusy()) return;
    // This tab opens no page, and _tab stays as it was, so the tab chosen before remains marked.
    if (_options.structureNo == STRUCTURE_CHARACTER && tab == 0) {
        Player::setSignedInToGPGS(true);
        JNI::JNIManager::showGPGSAchievement();
    } else {
        openTab(tab);
    }
}

void MenuLayer::openTab(int tab) {
    if (tab == _tab) return;
    _tab = tab;
    showChosenTab();
    // A server may name more tabs than this version of the game knows.
    const MenuPage* page = findMenuPage(_options.structureNo, tab);
    if (!page) return;
    setLeft(page->makeLeft(tab));
    setRight(page->makeRight);
    if (_help) _help->setVisible(tab != 0);
    if (findMenuKind(_options.structureNo)->showsWallet || page->showsWallet) {
        showWallet();
    } else {
        hideWallet();
    }
}

void MenuLayer::setLeft(Node* page) {
    if (_left) _left->removeFromParent();
    _left = addAt(_frame, page, {COLUMN, 0}, ANCHOR_BOTTOM_LEFT);
}

void MenuLayer::setRight(MakeRight makeRight) {
    // Tabs with the same maker share one right half, which keeps its state when the left page
    // changes. The link is made anew each time because the left page is new, so setLeft() must
    // come first.
    if (makeRight != _makeRight) {
        if (_right) _right->removeFromParent();
        _right = makeRight ? addAt(_frame, makeRight(_options.structureNo), {COLUMN + HALF, 0}, ANCHOR_BOTTOM_LEFT)
                           : nullptr;
        _makeRight = makeRight;
    }
    if (_right) linkToBag(_left, _right);
}

void MenuLayer::slide(bool isIn) {
    for (Node* page : {_left, _right}) {
        if (!page) continue;
        const Vec2 shown{page->getPositionX(), 0};
        const Vec2 hidden{shown.x, page->getHeight()};
        if (isIn) page->setPosition(hidden);
        page->runAction(slideTo(isIn ? shown : hidden));
    }
}

// --- What the player owns ---

void MenuLayer::showWallet() {
    // The bar belongs to the layer and not to the scaled frame, so its place and scale are worked
    // out here. Half a column right of the frame's middle is the middle of the area beside the
    // tabs.
    if (!_wallet)
        _wallet = WalletBar::addTo(this, _frame->getBoundingBox().midX() + COLUMN / 2 * _frame->getScale(),
                                   _frame->getScale());
}

void MenuLayer::hideWallet() {
    // The pointer is cleared first, so a later showWallet() makes a new bar instead of counting on
    // the leaving one.
    if (_wallet) std::exchange(_wallet, nullptr)->leave();
}

void MenuLayer::refreshWallet() {
    if (_wallet) _wallet->refresh();
}

// --- Leaving ---

void MenuLayer::onClickClose() {
    // With a farewell, refusesToClose is asked only once the player has answered; without one it
    // isn't asked at all.
    if (_options.farewell.empty()) {
        leave();
    } else {
        askPlayer(this, _options.farewell, [this] {
            if (!_options.refusesToClose || !_options.refusesToClose()) leave();
        });
    }
}

// The building falls silent, but not the button.
void MenuLayer::leave() {
    close();
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
}

void MenuLayer::close() {
    if (_isClosing) return;
    _isClosing = true;
    // What is on its way out takes no more orders.
    const Director* director = Director::getInstance();
    addAt(this, Button::create({}, director->getVisibleSize()), director->getVisibleOrigin(), ANCHOR_BOTTOM_LEFT,
          Z_COVER);
    SoundManager::stopSound(CHANNEL_EFFECT);
    for (RVKControlButton* button : {_exit, _help})
        if (button) button->runAction(action::fadeOut(SLIDE_SECONDS / 2));
    float delay = 0;
    for (const Tab& tab : _tabs) {
        const Vec2 away{tab.button->getPositionX(), SIZE.height + tab.button->getHeight() / 2};
        tab.button->runAction(action::sequence({action::delay(delay), slideTo(away)}));
        delay += TAB_DELAY;
    }
    slide(false);
    hideWallet();
    runAction(action::sequence({action::delay(SLIDE_SECONDS), action::call([this] {
                                    // Moved out first, because removeFromParent() may destroy this
                                    // layer together with its options. The callback thus runs when
                                    // the menu is already gone from its parent.
                                    const auto closed = std::move(_options.closed);
                                    removeFromParent();
                                    if (closed) closed();
                                })}));
}

}  // namespace game
