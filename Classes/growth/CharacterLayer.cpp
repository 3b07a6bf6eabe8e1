/*
 * Runs the page of the player's own character in two forms set by _tab: with skills, where a tap
 * on worn gear only looks it up, or beside the bag, where items are put on and taken back. Drops
 * and menu choices only send requests; the sheet changes when the reply reaches its handler
 * through onNetworkCallback(). For a USE item onItemLifted() has to come before takeDrop(), since
 * it brings up the quick slots in which the drop is looked for.
 */
#include "growth/CharacterLayer.h"

#include "core/ChatWindow.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "inventory/ItemActions.h"
#include "inventory/ItemInfoPopup.h"
#include "inventory/QuickMenu.h"
#include "model/Character.h"
#include "model/Me.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ExplanationLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int CHAT_BESIDE = 1;

// Says what has been put on or off.
void tellOf(const JsonView& json, const char* key) {
    // A reply may name only an item put on or only one taken off; the one that is absent is passed
    // over in silence.
    if (!json) return;
    const RefPtr<Item> item = Item::create(json);
    showSpeech(item->getGradeColor(), item->getName(), text(key));
}

}  // namespace

bool CharacterLayer::init(int tab) {
    // Set before the base is initialised, because build(), ask() and describeSheet() all choose by
    // it.
    _tab = tab;
    return ListPage::init();
}

void CharacterLayer::build() {
    setContentSize({_tab == BESIDE_BAG ? HALF_WIDTH : SIZE.width, SIZE.height});
    ChatWindow::moveTo(CHAT_BESIDE);
    _sheet = addAt(this, CharacterSheet::create(describeSheet()), {4, 0}, ANCHOR_BOTTOM_LEFT);
    // Until an item is lifted the whole sheet takes drops.
    _dropArea = _sheet;
    RVKControlButton* help = makeButton({.picture = "button_definition.png", .size = {34.5f, 35}, .onClick = [] {
                                             openPopup(ExplanationLayer::create());
                                         }});
    help->setScale(0.8f);
    addAt(_sheet, help, {_sheet->getWidth() - (_tab == BESIDE_BAG ? 20 : 50), _sheet->getHeight() - 13}, ANCHOR_CENTER,
          50);
}

void CharacterLayer::ask() {
    // Without a character of one's own there is no number to ask by, but the skills are still
    // requested.
    if (const Character* me = myCharacter()) request::getCharacterDetail(me->getNo());
    if (_tab == WITH_SKILLS) request::getCharacterSkillInfo();
}

SheetOptions CharacterLayer::describeSheet() {
    if (_tab == WITH_SKILLS) return {.onTapWorn = [](Item* item, Rect) { lookUpItem(item); }, .showsSkills = true};
    // Ties the key that is waited for to the request that takes the item back, so worn gear and
    // quick slots share openMenu(). The two must match, as KEY_RELEASE_ITEM does with releaseItem.
    const auto offer = [this](const char* key, void (*takeBack)(int rNo)) {
        return [=, this](Item* item, Rect place) { openMenu(item, place, key, takeBack); };
    };
    return {.onTapWorn = offer(KEY_RELEASE_ITEM, request::releaseItem),
            .onTapReady = offer(KEY_REMOVE_QUICK_SLOT, request::removeQuickSlot)};
}

// --- What is put on ---

bool CharacterLayer::wantsItem(const Item& item) const {
    return item.getType() == "EQUIP" || item.getType() == "USE";
}

void CharacterLayer::onItemLifted(const Item& item) {
    const bool isUsed = item.getType() == "USE";
    // The slots are brought up first, so that the next line can make them the drop area.
    if (isUsed) _sheet->showQuickSlots();
    // The two branches have different pointer types, and the cast gives them a common one.
    _dropArea = isUsed ? static_cast<const Node*>(_sheet->getQuickSlots()) : _sheet;
}

bool CharacterLayer::takeItem(Item* item) {
    return equipItem(*item);
}

bool CharacterLayer::takeDrop(Item* item, Vec2 point) {
    if (item->getType() != "USE") return equipItem(*item);
    const int slot = _sheet->getQuickSlots()->findPlace(point);
    // Quick slots are numbered downwards: place 0 is FIRST_QUICK_SLOT and place 2 is
    // FIRST_QUICK_SLOT - 2. A negative place means the drop missed; nothing is sent and false is
    // returned.
    if (slot >= 0) request::addQuickSlot(item->getRNo(), CharacterSheet::FIRST_QUICK_SLOT - slot);
    return slot >= 0;
}

// --- What is taken off ---

void CharacterLayer::openMenu(Item* item, Rect place, const char* key, void (*takeBack)(int rNo)) {
    // Only the number of the item is kept for later, so the action does not depend on the item
    // still being there when the player chooses.
    const auto act = [this, key, takeBack, rNo = item->getRNo()](ItemAction) {
        // What is taken back needs a free slot. This is counted at the moment of choosing, as the
        // bag may have changed since the menu opened.
        if (countFreeSlots() < 1) {
            showError(text("0460"));
            return;
        }
        if (!startWaiting(this, key)) return;
        takeBack(rNo);
    };
    QuickMenu::open(_sheet, {.type = MENU_WORN, .item = item, .slot = place, .onAction = act});
}

// --- Replies ---

void CharacterLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<CharacterLayer> REPLIES[] = {
        {KEY_GET_CHARACTER_DETAIL, &CharacterLayer::onMe},  {KEY_GET_CHARACTER_SKILL_INFO, &CharacterLayer::onSkills},
        {KEY_EQUIP_ITEM, &CharacterLayer::onDressed},       {KEY_RELEASE_ITEM, &CharacterLayer::onUndressed},
        {KEY_ADD_QUICK_SLOT, &CharacterLayer::onMadeReady}, {KEY_REMOVE_QUICK_SLOT, &CharacterLayer::onTakenBack},
    };
    answer(this, REPLIES, message);
}

// What was put on or taken off last may have been heard or not.
void CharacterLayer::onReconnect() {
    // Both are emptied before asking again, so nothing stays on the sheet that the server no
    // longer lists.
    _sheet->undress();
    if (_sheet->getQuickSlots()) _sheet->getQuickSlots()->clear();
    ask();
}

// Others may be looked up from the chat meanwhile.
void CharacterLayer::onMe(const ServerMessage& message) {
    // A search by name also comes back as a character detail. It is told apart by the searchName
    // in its request and left alone here.
    if (message.mayAnswer("cNo", myNo()) && message.asked("searchName").isNull()) onCharacter(message);
}

void CharacterLayer::onCharacter(const ServerMessage& message) {
    _sheet->show(message["character"]);
    _sheet->wear(message["equipList"]);
}

void CharacterLayer::onSkills(const ServerMessage&) {
    if (const Character* me = myCharacter()) _sheet->showSkills(*me);
}

void CharacterLayer::onDressed(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_gear.mp3");
    onCharacter(message);
    // When one piece replaces another, the old one is named first and then the new.
    tellOf(message["releaseItem"], "0461");
    tellOf(message["equipedItem"], "0462");
}

// What is no longer listed has been taken off.
void CharacterLayer::onUndressed(const ServerMessage& message) {
    // Must come before onDressed(), which only puts on what the list contains and would leave the
    // removed piece in view.
    _sheet->undress();
    onDressed(message);
}

void CharacterLayer::onMadeReady(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_gear.mp3");
    _sheet->put(Item::create(message["itemInfo"]));
    // Only a sheet that already has quick slots brings them to the front.
    if (_sheet->getQuickSlots()) _sheet->showQuickSlots();
}

void CharacterLayer::onTakenBack(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_gear.mp3");
    // The item is found by the number that was sent with the request, not by anything in the
    // reply.
    if (_sheet->getQuickSlots()) _sheet->getQuickSlots()->remove(message.asked("rNo").asInt());
}

}  // namespace game
