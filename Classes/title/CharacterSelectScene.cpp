/*
 * Shows the player's characters page by page and leads on to creating, deleting, buying a slot or
 * entering the village. ask requests the page in _page, onCharacters stores the answer, and makeUi
 * rebuilds the slots from it and ends in checkChapter, which gives touches back if the chapters
 * needed are installed. _selectedSlot counts within the page, while a character's slot number
 * counts over all pages, with _page * SLOTS between them. refusesNow keeps actions apart while a
 * reply is due, and _isEntering stops them once the way to the village has begun.
 */
#include "title/CharacterSelectScene.h"

#include <algorithm>

#include "constants/ScreenSizes.h"
#include "core/ChatWindow.h"
#include "core/MusicFade.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Settings.h"
#include "market/CashLayer.h"
#include "model/Character.h"
#include "model/Job.h"
#include "model/Player.h"
#include "network/CharacterSelectRequests.h"
#include "network/NetworkManager.h"
#include "network/VillageRequests.h"
#include "social/RecommenderLayer.h"
#include "title/CharacterCreateLayer.h"
#include "title/CharacterSlot.h"
#include "title/EnterGameLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/NotificationManager.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/ZOrders.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr int TAG_CHAPTERS = 5013;
constexpr int TAG_CREATE = 6005;

constexpr float SLOT_DISTANCE = 140;
// The heroes' feet, the greeting above them, and how high a slot is, on a screen of the design's height.
constexpr float GROUND = 80;
constexpr float GREETING = 34;
constexpr float SLOT_HEIGHT = 178;
constexpr float SLIDE_SECONDS = 0.3f;
constexpr float SLIDE_PERIOD = 3;
// Longer than SLIDE_SECONDS, so the old slots have left the screen before an answer can replace
// them.
constexpr float PAGE_PAUSE = 0.5f;

}  // namespace

void CharacterSelectScene::comeBack() {
    Scene* next = scene();
    // startEntering faded the music out, so the volume is set back before the tune starts.
    SoundManager::setMusicVolume(1);
    SoundManager::playSound(CHANNEL_BGM, "bgm_intro.mp3", true);
    Director::getInstance()->replaceScene(next);
}

void CharacterSelectScene::build() {
    // Until the characters are here.
    setTouchEnabled(false);
    TextureCache::getInstance()->removeAll();
    // A stored page below 0 is taken as 0. The stored slot counts within that page, and one that
    // is not above 0 leaves _selectedSlot as it was.
    _page = std::max(0, Settings::getInstance()->getInt("characterSelectPage"));
    if (const int recent = Settings::getInstance()->getInt("recentEnterSlotNo", -1); recent > 0) _selectedSlot = recent;
    makeBg();
    player().removeAllInvitations();
    ChatWindow::show(false);
    ChatWindow::forgetLines();
}

// The answer that was lost may have been the page, or have changed it.
void CharacterSelectScene::ask() {
    // Once the player is on the way to the village, a new answer would rebuild the slots during
    // the fade, so nothing is asked.
    if (_isEntering) return;
    startWaiting(this, KEY_GET_USER_CHARACTERS);
    request::getUserCharacters(_page);
}

void CharacterSelectScene::onExit() {
    _narration.stop();
    Screen::onExit();
}

// --- What it shows ---

void CharacterSelectScene::makeBg() {
    _background = coverScreen(this);
    const Size size = _background->getContentSize();
    // Low screens keep the ground, not the middle: the heroes stand on it.
    const float sunk = getSunk();
    addAt(_background, Sprite::create("intro_bg1.jpg"), {size.width / 2, -sunk}, ANCHOR_BOTTOM, -1);

    struct Leaf {
        const char* picture;
        bool isLeft;
        int zOrder;
    };
    constexpr Leaf LEAVES[] = {{"intro_leaf1.png", true, 201},
                               {"intro_leaf2.png", true, 200},
                               {"intro_leaf3.png", false, 201},
                               {"intro_leaf4.png", false, 200}};
    for (const auto& [name, isLeft, zOrder] : LEAVES) {
        Sprite* leaf = Sprite::create(name);
        addAt(_background, leaf,
              {isLeft ? leaf->getWidth() * 0.3f - 2 * sunk : size.width - leaf->getWidth() * 0.1f + 2 * sunk,
               leaf->getHeight() / 2 - 2 * sunk},
              ANCHOR_CENTER, zOrder);
    }
    makeArrows();
    makeBottomBox();
}

// How far the picture's lower edge lies below the screen's.
float CharacterSelectScene::getSunk() const {
    // A background 40 lower than the design gives 10: the picture and the ground then lie 10
    // deeper. At the design's height it is 0.
    return (DESIGN_SIZE.height - _background->getHeight()) / 4;
}

void CharacterSelectScene::makeArrows() {
    const auto add = [this](const char* picture, float x, int direction) {
        RVKControlButton* arrow = RVKControlButton::create(picture, {24, 24});
        arrow->onClick([this, direction] { turnPage(direction); });
        arrow->setVisible(false);
        addAt(_background, arrow, {x, _background->getHeight() / 2}, ANCHOR_CENTER, 202);
        return arrow;
    };
    _leftArrow = add("arrow6_2.png", 27, -1);
    _rightArrow = add("arrow6.png", _background->getWidth() - 27, 1);
}

void CharacterSelectScene::makeBottomBox() {
    Sprite* box = Sprite::create("intro_button_bg.png");
    addAt(_background, box, {_background->getWidth() / 2, -box->getHeight() / 2}, ANCHOR_CENTER, 210);
    _bottomBox = box;
    const auto add = [box](const char* picture, Size size, const char* label, float x, std::function<void()> onClick) {
        addAt(box,
              makeButton({.picture = picture,
                          .size = size,
                          .text = text(label),
                          .fontSize = 11,
                          .font = FONT_BOLD,
                          .onClick = std::move(onClick)}),
              {box->getWidth() * x, box->getHeight() * 0.58f});
    };
    add("intro_button1.png", {75, 33}, "0012", 0.233f, [this] { askToDelete(); });
    add("intro_button2.png", {138, 33}, "0011", 0.658f, [this] { startEntering(); });
}

void CharacterSelectScene::makeUi() {
    // The old slots go first, also those that slideOut has moved off the screen, so a pointer to a
    // slot does not outlast this call.
    for (CharacterSlot*& slot : _slots) {
        if (slot) slot->removeFromParent();
        slot = nullptr;
    }
    const Size size = _background->getContentSize();
    const float ground = GROUND - getSunk();
    // With 166 left between the ground and the greeting the slots shrink to 166 / 178, about 0.93;
    // more room than 178 does not enlarge them.
    const float scale = std::min(1.0f, (size.height - GREETING - ground) / SLOT_HEIGHT);
    for (int number = 1; number <= SLOTS; ++number) {
        Character* character = findCharacter(number);
        using State = CharacterSlot::State;
        // A character wins over the count. With one open slot and no characters, slot 1 is empty,
        // 2 is for sale and what follows is locked.
        const State state = character                  ? State::Taken
                            : number <= _openSlots     ? State::Empty
                            : number == _openSlots + 1 ? State::ForSale
                                                       : State::Locked;
        CharacterSlot* slot = CharacterSlot::create(state, character, [this, number] { onClickSlot(number); });
        slot->setScale(scale);
        // Slot 2 stands in the middle and its neighbours 140 to either side. The height is scaled
        // from the ground up, so the feet stay on it at a smaller scale too.
        const Vec2 place{size.width / 2 + SLOT_DISTANCE * static_cast<float>(number - 2),
                         ground + (DESIGN_SIZE.height / 2 - GROUND) * scale};
        slot->setPosition(place);
        // After turnPage the slots come in from the side the new page lies on: direction 1 starts
        // them one width to the right. With 0 they stand in place at once.
        if (_slideDirection != 0) {
            slot->setPositionX(place.x + static_cast<float>(_slideDirection) * size.width);
            slot->runAction(action::ease(Ease::ElasticOut, action::moveTo(SLIDE_SECONDS, place), SLIDE_PERIOD));
        }
        _background->addChild(slot, 10);
        _slots[static_cast<size_t>(number - 1)] = slot;
    }
    // Used up, or a later rebuild, say after a deletion, would slide again.
    _slideDirection = 0;

    if (!_pageLabel) {
        _pageLabel = makeLabel("", 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
        addAt(_background, _pageLabel, {size.width / 2, size.height * 0.15f}, ANCHOR_CENTER, 203);
    }
    _pageLabel->setText("PAGE\n" + std::to_string(_page + 1) + " / " + std::to_string(_maxPage));
    // An answer may arrive under an open creation popup, which keeps the arrows hidden.
    showArrows(!findChild<CharacterCreateLayer>());
    // A slot without a character must not be passed on here, since selectSlot would open the
    // creation popup for it.
    if (getSelected()) {
        selectSlot(_selectedSlot);
    } else {
        _selectedSlot = -1;
        showBottomBox(false);
    }
    checkChapter();
}

void CharacterSelectScene::slideOut() {
    // Against the direction: turning to the next page pushes the old slots out to the left. They
    // stay in _slots until makeUi removes them.
    const float way = static_cast<float>(-_slideDirection) * _background->getWidth();
    for (CharacterSlot* slot : _slots) {
        if (!slot) continue;
        slot->setTouchable(false);
        slot->setSelected(false);
        slot->runAction(action::ease(Ease::ElasticIn, action::moveBy(SLIDE_SECONDS, {way, 0}), SLIDE_PERIOD));
    }
}

void CharacterSelectScene::showBottomBox(bool shown) {
    // A box 100 high has its centre at -50 when hidden and at 20 when risen, with 70 of it
    // showing.
    const float hidden = -_bottomBox->getHeight() / 2;
    const float risen = hidden + _bottomBox->getHeight() * 0.7f;
    const auto moveTo = [this](float y) {
        return action::ease(Ease::BounceInOut, action::moveTo(0.25f, {_bottomBox->getPositionX(), y}));
    };
    _bottomBox->stopAllActions();
    // One that is up already dips, to say that it now means another character.
    if (shown && _bottomShown) {
        _bottomBox->runAction(action::sequence({moveTo(hidden), moveTo(risen)}));
    } else {
        _bottomBox->runAction(moveTo(shown ? risen : hidden));
    }
    _bottomShown = shown;
    if (!_pageLabel) return;
    _pageLabel->stopAllActions();
    _pageLabel->runAction(shown ? action::fadeOut(0.5f) : action::fadeIn(0.5f));
}

void CharacterSelectScene::showArrows(bool shown) {
    _leftArrow->setVisible(shown);
    _rightArrow->setVisible(shown);
}

// --- What the player does ---

void CharacterSelectScene::onTouchEnded(Touch* touch) {
    for (int number = 1; number <= SLOTS; ++number) {
        const CharacterSlot* slot = _slots[static_cast<size_t>(number - 1)];
        if (!slot || !slot->isFigureAt(touch->getLocation())) continue;
        // A figure already chosen is left alone, as another click would start its voice again.
        if (!slot->isSelected()) onClickSlot(number);
        return;
    }
}

void CharacterSelectScene::onClickSlot(int slot) {
    if (_isEntering) return;
    switch (_slots[static_cast<size_t>(slot - 1)]->getState()) {
        case CharacterSlot::State::ForSale:
            unlockSlot();
            break;
        case CharacterSlot::State::Locked:
            showError(text("0403"));
            break;
        default:
            selectSlot(slot);
    }
}

// An empty slot is not marked: _selectedSlot becomes -1 and the creation popup opens. A taken one
// is marked, heard if its job is known, and raises the bottom box.
void CharacterSelectScene::selectSlot(int slot) {
    _narration.stop();
    for (int number = 1; number <= SLOTS; ++number)
        _slots[static_cast<size_t>(number - 1)]->setSelected(number == slot && findCharacter(number));
    const Character* character = findCharacter(slot);
    _selectedSlot = character ? slot : -1;
    if (!character) {
        createCharacterIn(slot);
        return;
    }
    if (character->getJob()) _narration.play(*character->getJob());
    showBottomBox(true);
}

void CharacterSelectScene::createCharacterIn(int slot) {
    // A popup for another slot gives way, so there is one at a time. The new one's slot number
    // counts over all pages: with 3 slots to a page, slot 2 on _page 1 would be 5.
    removeChildByTag(TAG_CREATE);
    addChild(CharacterCreateLayer::create({.slotNo = _page * SLOTS + slot,
                                           .onCreated = [this](Character* character) { onCreated(character); },
                                           .onClose = [this] { showArrows(true); }}),
             Z_POPUP, TAG_CREATE);
    showBottomBox(false);
    showArrows(false);
}

void CharacterSelectScene::onCreated(Character* character) {
    _characters.emplace_back(character);
    // The number over all pages is turned back into one within the page; makeUi then finds the
    // character and selects it without asking the server again.
    _selectedSlot = character->getSlotNo() - _page * SLOTS;
    makeUi();
}

// Returns true when the action must not go ahead. The three requests named here change or replace
// the characters and slots; with none of them due, refusesWhileBusy decides.
bool CharacterSelectScene::refusesNow() const {
    if (!isWaiting(KEY_REMOVE_CHARACTER) && !isWaiting(KEY_ADD_CHARACTER_SLOT) && !isWaiting(KEY_GET_USER_CHARACTERS))
        return refusesWhileBusy();
    showError(text("0147"));
    return true;
}

void CharacterSelectScene::turnPage(int direction) {
    if (_isEntering || refusesNow()) return;
    _narration.stop();
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button02.mp3");
    showArrows(false);
    showBottomBox(false);
    _slideDirection = direction;
    // Adding _maxPage keeps the sum from going negative: from page 0 of 4, direction -1 gives 3,
    // and from 3 direction 1 gives 0. _maxPage must not be 0, which onCharacters sees to.
    _page = (_page + direction + _maxPage) % _maxPage;
    _selectedSlot = -1;
    slideOut();
    setTouchEnabled(false);
    scheduleOnce("page", PAGE_PAUSE, [this](float) { ask(); });
}

void CharacterSelectScene::unlockSlot() {
    // Each slot costs more than the last.
    if (refusesNow()) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_door.mp3");
    Alert::show({.message = text("0401", player().getDiamond()),
                 .label1 = text("0002"),
                 .currency = Currency::Diamond,
                 .amount = _addSlotPrice,
                 .onButton2 = [this] { buySlot(); },
                 .onClose =
                     [this] {
                         showArrows(true);
                         if (getSelected()) showBottomBox(true);
                     },
                 .asker = this});
    showBottomBox(false);
    showArrows(false);
}

void CharacterSelectScene::buySlot() {
    // Having exactly the price is enough. Waiting begins before the request, and nothing is sent
    // if it does not begin.
    if (player().getDiamond() >= _addSlotPrice) {
        if (startWaiting(this, KEY_ADD_CHARACTER_SLOT)) request::addCharacterSlot(_page);
        return;
    }
    // The shop opens with what it offers today.
    Alert::show({.message = text("0142"),
                 .label1 = text("0143"),
                 .onButton1 =
                     [this] {
                         // Remembers why the badges are asked for; without it onPurchaseInfo
                         // ignores the answer.
                         _wantsShop = true;
                         request::getBadgeInfo("purchase");
                     },
                 .asker = this,
                 .picture = makeCurrencyIcon(Currency::Diamond)});
}

void CharacterSelectScene::askToDelete() {
    const Character* character = getSelected();
    if (_isEntering || !character || refusesNow()) return;
    Alert::show({.message = text("0402", character->getName(), character->getLevel()),
                 .label1 = text("0002"),
                 .label2 = text("0648"),
                 .onButton2 =
                     [this, slotNo = character->getSlotNo()] {
                         if (!startWaiting(this, KEY_REMOVE_CHARACTER)) return;
                         // The number was copied when the question was put, so a later change of
                         // selection cannot switch the character. onRemoved needs it, as it takes
                         // nothing from the reply.
                         _deletedSlotNo = slotNo;
                         request::removeCharacter(slotNo);
                     },
                 .asker = this});
}

void CharacterSelectScene::startEntering() {
    if (_isEntering || !getSelected() || refusesNow()) return;
    _narration.stop();
    player().forgetGuildPeople();
    showArrows(false);
    _isEntering = true;
    // The RefPtr keeps the character alive during the fade, even if _characters is replaced
    // meanwhile.
    fadeOutMusic(this, [this, character = RefPtr<Character>(getSelected())] { enterVillage(character); });
}

void CharacterSelectScene::enterVillage(Character* character) {
    player().setCharacter(character);
    // build reads both settings back to return to this place; the slot counts within the page.
    Settings::getInstance()->setInt("recentEnterSlotNo", _selectedSlot);
    Settings::getInstance()->setInt("characterSelectPage", _page);
    Settings::getInstance()->flush();
    Director::getInstance()->replaceScene(VillageScene::scene());
}

void CharacterSelectScene::onKeyReleased(int keyCode) {
    MainScreen::onKeyReleased(keyCode);
    if (keyCode == KEY_HOME) NetworkManager::getInstance()->disconnect();
}

// --- Replies ---

Character* CharacterSelectScene::findCharacter(int slot) const {
    // slot counts within the page, so the page's share is added before comparing. Null means that
    // the slot holds no character.
    for (const auto& character : _characters)
        if (character->getSlotNo() == _page * SLOTS + slot) return character;
    return nullptr;
}

void CharacterSelectScene::onNetworkCallback(const ServerMessage& message) {
    // A third entry is the handler for a refusal. The badges have one handler for both outcomes,
    // so that a refusal clears _wantsShop too.
    static constexpr Reply<CharacterSelectScene> REPLIES[] = {
        {KEY_GET_USER_CHARACTERS, &CharacterSelectScene::onCharacters, &CharacterSelectScene::onNoCharacters},
        {KEY_REMOVE_CHARACTER, &CharacterSelectScene::onRemoved},
        {KEY_ADD_CHARACTER_SLOT, &CharacterSelectScene::onSlotAdded},
        {KEY_GET_BADGE_INFO, &CharacterSelectScene::onPurchaseInfo, &CharacterSelectScene::onPurchaseInfo},
    };
    answer(this, REPLIES, message);
}

void CharacterSelectScene::onNoCharacters(const ServerMessage& message) {
    showArrows(true);
    showRefusal(message);
}

void CharacterSelectScene::onCharacters(const ServerMessage& message) {
    if (!_welcomed) {
        _welcomed = true;
        notify(text("0404", Settings::getInstance()->getText("userId")));
    }
    _addSlotPrice = message["addSlotPrice"].asInt64();
    // At least 1, as turnPage divides by it.
    _maxPage = std::max(1, message["maxCharacterPage"].asInt());
    _openSlots = message["slotCnt"].asInt();
    _characters = readRecords<Character>(message["characters"]);
    // The new character is here, though the connection was lost before the answer.
    if (auto* popup = findChild<CharacterCreateLayer>(); popup && findCharacter(popup->getSlotNo() - _page * SLOTS)) {
        // The popup goes before makeUi, which then shows the arrows and selects the new character.
        _selectedSlot = popup->getSlotNo() - _page * SLOTS;
        popup->removeFromParent();
    }
    makeUi();
    // Comes after makeUi, which would show the arrows again. A repeated answer finds the layer and
    // adds no second one.
    if (const JsonView code = message["isRecommenderWrite"]; code && !findChild<RecommenderLayer>()) {
        showArrows(false);
        addChild(RecommenderLayer::create(code.asText(), [this] { showArrows(true); }), Z_POPUP);
    }
}

void CharacterSelectScene::onRemoved(const ServerMessage&) {
    std::erase_if(_characters, [this](const auto& character) { return character->getSlotNo() == _deletedSlotNo; });
    // The setting counts within a page, the deleted number over all pages, so the page's share
    // comes off first.
    if (Settings::getInstance()->getInt("recentEnterSlotNo", -1) == _deletedSlotNo - _page * SLOTS) {
        Settings::getInstance()->setInt("recentEnterSlotNo", -1);
        Settings::getInstance()->flush();
    }
    makeUi();
}

void CharacterSelectScene::onSlotAdded(const ServerMessage&) {
    notify(text("0405"));
    // The count of open slots and the next price come with the page, so it is loaded again.
    ask();
}

void CharacterSelectScene::onPurchaseInfo(const ServerMessage& message) {
    // The same name answers other questions, too.
    if (!_wantsShop || message["fringCompleteCnt"]) return;
    // Cleared before the refusal is looked at, so a later answer cannot open the shop unasked.
    _wantsShop = false;
    if (message.isRefused()) return;
    CashLayer::open();
}

// The packs of chapters that a character has opened must be here before they set out.
void CharacterSelectScene::checkChapter() {
    // Without a setting chapter 1 counts as installed, so characters who have opened nothing
    // further need no download.
    const int installed = Settings::getInstance()->getInt("chapter", 1);
    int lastOpen = 1;
    for (const auto& character : _characters) lastOpen = std::max(lastOpen, character->getLastOpenChapter());
    if (lastOpen <= installed) {
        setTouchEnabled(true);
        return;
    }
    if (findChild(TAG_CHAPTERS) || findChild<EnterGameLayer>()) return;
    // With 2 installed and 5 as the last open one, downloadChapters(3, 3) asks for 3, 4 and 5.
    // This path does not turn touches on.
    Alert* offer =
        Alert::show({.message = text("0406"),
                     .label1 = text("0082"),
                     .onClose = [installed, lastOpen] { downloadChapters(installed + 1, lastOpen - installed); },
                     .asker = this});
    if (offer) offer->setTag(TAG_CHAPTERS);
}

void CharacterSelectScene::downloadChapters(int first, int count) {
    NetworkManager::getInstance()->setState(NetworkManager::RETURN_ROOM);
    EnterGameLayer* entry = EnterGameLayer::create();
    // The layer is told its chapters before it is added. It hangs on the root and not on this
    // scene, so it does not depend on the scene staying.
    entry->prepareChapterDownload(first, count);
    screens().getRoot()->addChild(entry, Z_LOADING);
}

}  // namespace game
