/*
 * Shows a row for each fighter of a battle, with face, name and damage, and then either the
 * arena's verdict or the item won. Arena records are handed in, so build() makes the list at once;
 * for other battles ask() sends for them and onRecords makes it. _list is null until then and so
 * tells whether the records are in. The list works on _records by address, which is why blocking
 * someone changes the record there and then reloads the list. The block button leads through a
 * question to the request, and onBlocked handles the reply.
 */
#include "battle/result/BattleRewardRecordPopup.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/ChatWindow.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "growth/CharacterPopup.h"
#include "lib/Numbers.h"
#include "model/Me.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

enum ChatPlace { CHAT_BESIDE_POPUP = 1, CHAT_AFTER_POPUP = 3 };

// The other values matter as well: 0 can be blocked, and anything else gets a message instead.
constexpr int BLOCKED = 1;  // the relation

constexpr int ROWS_IN_VIEW = 5;
// The least height of a row, used when five rows would not fit at that height.
constexpr float LOWEST_ROW = 44;

// The columns of a row.
constexpr float FACE_X = 25;
// The numbers are measured from the row's left edge. A separator stands GAP before DAMAGE_LEFT and
// REST_LEFT, at 150 and 210.
constexpr float EMBLEM_X = 54;
constexpr float NAME_LEFT = 67;
constexpr float DAMAGE_LEFT = 155;
constexpr float REST_LEFT = 215;
constexpr float GAP = 5;
constexpr Size BLOCK_BUTTON{72, 27};

}  // namespace

bool BattleRewardRecordPopup::init(int clearNo) {
    // Set before Popup::init(), since ask() needs the number. The arena's init does the same with
    // its records, which build() reads.
    _clearNo = clearNo;
    return Popup::init();
}

bool BattleRewardRecordPopup::init(std::vector<BattleRecord> records) {
    _isArena = true;
    _records = std::move(records);
    return Popup::init();
}

void BattleRewardRecordPopup::build() {
    const Size visible = Director::getInstance()->getVisibleSize();
    makePanel({.size = {visible.width * 0.8f, visible.height - 15}, .picture = "popup4.png", .title = text("0368")});
    // Otherwise the panel stays empty until onRecords.
    if (_isArena) makeList();
}

void BattleRewardRecordPopup::ask() {
    // Nothing is asked once a list exists, which covers the arena too.
    if (!_list) request::getBattleRewardList(_clearNo);
}

void BattleRewardRecordPopup::onEnter() {
    Popup::onEnter();
    // The chat window changes its place while the popup is on screen; onExit must undo this
    // however the popup is closed.
    ChatWindow::moveTo(CHAT_BESIDE_POPUP);
}

void BattleRewardRecordPopup::onExit() {
    ChatWindow::moveTo(CHAT_AFTER_POPUP);
    Popup::onExit();
}

void BattleRewardRecordPopup::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<BattleRewardRecordPopup> REPLIES[] = {
        {KEY_GET_BATTLE_REWARD_LIST, &BattleRewardRecordPopup::onRecords},
        {KEY_ADD_BLACK_CHARACTER, &BattleRewardRecordPopup::onBlocked},
    };
    answer(this, REPLIES, message);
}

void BattleRewardRecordPopup::onRecords(const ServerMessage& message) {
    // A repeated reply must not replace the records beneath a list that already shows them, nor
    // add a second list.
    if (_list) return;
    _records = readBattleRecords(message["rewardList"]);
    makeList();
}

// --- The rows ---

void BattleRewardRecordPopup::makeList() {
    const Size size{getPanel()->getWidth() - 30, getPanel()->getHeight() - 40};
    // The list receives the address of _records, so the vector has to stay a member and live as
    // long as the list. Five rows share the height unless that makes them lower than 44: a list
    // 265 high gives (265 - 8) / 5 = 51.4, one 180 high would give 34.4 and so gets 44, and fewer
    // rows are in view.
    _list =
        addListBox(getPanel(), {{15, 15}, size}, ListBox::Framed, &_records,
                   {.makeRow = [this](const BattleRecord& record, RowPlace place) { return makeRecord(record, place); },
                    .rowHeight = std::max(LOWEST_ROW, (size.height - 8) / ROWS_IN_VIEW)});
}

Node* BattleRewardRecordPopup::makeRecord(const BattleRecord& record, RowPlace place) {
    const bool isMine = isMe(*record.character);
    Node* row = makeListRow(place, isMine ? "list_bg7_2.png" : "list_bg7.png");
    // The number is copied, so a click does not depend on the record. In the arena _clearNo is
    // still 0.
    const auto onClickFace = [this, no = record.character->getNo()] { showCharacter({.no = no, .clearNo = _clearNo}); };
    addAt(row, makeFaceButton(*record.character, onClickFace, record.isOwner), {FACE_X, row->getHeight() / 2});
    addName(row, record);
    addSeparator(row, DAMAGE_LEFT - GAP);
    addDamage(row, record);
    addSeparator(row, REST_LEFT - GAP);
    // The arena has neither items nor blocking; the verdict takes the room of both.
    if (_isArena) {
        addVerdict(row, record);
        return row;
    }
    if (!isMine) addBlackListButton(row, record);
    addItem(row, record, isMine);
    return row;
}

void BattleRewardRecordPopup::addName(Node* row, const BattleRecord& record) {
    const Character& character = *record.character;
    const float middle = row->getHeight() / 2;
    addAt(row, makeEmblem(character.getGuild(), 20), {EMBLEM_X, middle});

    Label* name = record.relation == BLOCKED ? makeLabel(character.getName(), 10, COLOR_CHARCOAL, {})
                                             : makeLabel(character.getName(), 10);
    // The name may fill 155 - 10 - 67 = 78, which ends it GAP before the separator.
    fitWidth(name, DAMAGE_LEFT - 2 * GAP - NAME_LEFT);
    addAt(row, name, {NAME_LEFT, middle + 8}, ANCHOR_LEFT);
    addAt(row, makeLabel("LV " + std::to_string(character.getLevel()), 10, COLOR_CREAM, SHADOW_SMALL, FONT_NUMBER),
          {NAME_LEFT, middle - 8}, ANCHOR_LEFT);
}

void BattleRewardRecordPopup::addDamage(Node* row, const BattleRecord& record) {
    // The middle between the separators at 150 and 210, that is 180; the number may be 50 wide.
    const float x = (DAMAGE_LEFT + REST_LEFT - 2 * GAP) / 2;
    const float middle = row->getHeight() / 2;
    addAt(row, makeLabel(text("0333"), 9.5f, COLOR_CHARCOAL, {}), {x, middle + 8});
    Label* damage = makeLabel(withCommas(record.damage), 10, WHITE, SHADOW_SMALL, FONT_NUMBER);
    fitWidth(damage, REST_LEFT - DAMAGE_LEFT - 2 * GAP);
    addAt(row, damage, {x, middle - 8});
}

void BattleRewardRecordPopup::addBlackListButton(Node* row, const BattleRecord& record) {
    // The closure holds its own copy of the record, with the relation as it was when the row was
    // made. A change shows only after the list has been reloaded.
    RVKControlButton* button =
        makeButton({.picture = "button2.png", .size = BLOCK_BUTTON, .text = text("0732"), .onClick = [this, record] {
                        onClickBlackListBtn(record);
                    }});
    button->setPicture(ControlState::Disabled, "button1.png");
    button->setTitleColor(ControlState::Disabled, COLOR_SILVER);
    // Only a blocked character disables the button. With another relation it can be clicked, and
    // the click explains itself through a message.
    button->setEnabled(record.relation != BLOCKED);
    addAt(row, button, {REST_LEFT, row->getHeight() / 2}, ANCHOR_LEFT);
}

// The player's own item has the room of the button for its name.
void BattleRewardRecordPopup::addItem(Node* row, const BattleRecord& record, bool isMine) {
    // The player's own row has no button, so its item starts at 215 instead of 215 + 72 + 5 = 292.
    const float left = isMine ? REST_LEFT : REST_LEFT + BLOCK_BUTTON.width + GAP;
    const float right = row->getWidth() - GAP;
    const float middle = row->getHeight() / 2;
    if (!record.item) {
        Label* none = makeLabel(text(isMine ? "0446" : "0731"), 9, COLOR_CHARCOAL, {});
        fitWidth(none, right - left);
        addAt(row, none, {(left + right) / 2, middle});
        return;
    }
    Node* picture = makeStretchableItemIcon(*record.item, true, true);
    picture->setScale(0.85f);
    // The colours of the grades need a dark ground.
    if (isMine)
        addAt(row, NinePatch::create("search_bg.png", {right - left + 2, row->getHeight() - 8}), {left - 2, middle},
              ANCHOR_LEFT);
    // The scale is not part of getWidth(), so it is multiplied in here.
    const float width = picture->getWidth() * 0.85f;
    // The anchor is on the left, so centring takes half the width off: between 292 and 395 a
    // picture 40 wide starts at 323.5.
    addAt(row, picture, {isMine ? left : (left + right - width) / 2, middle}, ANCHOR_LEFT);
    if (!isMine) return;
    Label* name = makeParagraph(record.item->getName(), 9, record.item->getGradeColor(), right - left - width - GAP);
    addAt(row, name, {left + width + GAP, middle}, ANCHOR_LEFT);
}

void BattleRewardRecordPopup::addVerdict(Node* row, const BattleRecord& record) {
    std::vector<Node*> parts{record.isWinner ? makeLabel("WINNER!!", 15, COLOR_GOLD, SHADOW_LARGE, FONT_NUMBER)
                                             : makeLabel("LOSER!!", 15, COLOR_LIGHT_GREY, SHADOW_LARGE, FONT_NUMBER)};
    if (record.isAi) parts.push_back(makeLabel("[AI]", 10, COLOR_CHARCOAL, {}));
    Node* verdict = sideBySide(parts, GAP);
    // Leaves GAP in all beside the verdict, which is centred between REST_LEFT and the row's end.
    fitWidth(verdict, row->getWidth() - REST_LEFT - GAP);
    addAt(row, verdict, {(REST_LEFT + row->getWidth()) / 2, row->getHeight() / 2});
}

// --- What a row leads to ---

void BattleRewardRecordPopup::onClickBlackListBtn(const BattleRecord& record) {
    if (record.relation != 0) {
        showMessage(text("0730"));
        return;
    }
    // The answer comes later, when the row may be gone, so number and name are copied. The request
    // goes out only if startWaiting agrees.
    askPlayer(this, text("0729"), [this, no = record.character->getNo(), name = record.character->getName()] {
        if (startWaiting(this, KEY_ADD_BLACK_CHARACTER)) request::addBlackCharacter(no, name);
    });
}

// Here or on a sheet that was opened from here.
void BattleRewardRecordPopup::onBlocked(const ServerMessage& message) {
    // The number is taken from the question that was sent, not from the reply's own data. A
    // character that is not in this list is passed over.
    const int no = message.asked("blackCNo").asInt();
    const auto blocked =
        std::ranges::find_if(_records, [no](const BattleRecord& record) { return record.character->getNo() == no; });
    if (blocked == _records.end()) return;
    blocked->relation = BLOCKED;
    showMessage(message.getText());
    _list->reloadData(true);
}

}  // namespace game
