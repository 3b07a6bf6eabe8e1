/*
 * Shows a popup with the talk about a kind of item: its icons, comments in one of two orders, and
 * a field to write in. List requests carry the order and a limit that grows by ten; `onComments`
 * reads both back from the question to tell whether the answer still fits and whether it starts
 * the list anew. The list reads `_comments` by pointer, so changes to them are followed by
 * `showPage` or `reloadData`. Likes and deletions are made in `_comments` directly, while a
 * written comment asks for the first page again.
 */
#include "inventory/ItemTalkLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "core/WordFilter.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "lib/TypedText.h"
#include "model/Character.h"
#include "model/Me.h"
#include "network/ItemTalkRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

constexpr float WIDTH = 426;
constexpr float MARGIN = 13;

// Below the panel's upper edge.
constexpr float ITEM_LINE = 30;
constexpr float SEPARATOR = 54;
constexpr float TITLE_LINE = 67.5f;
constexpr float LIST_TOP = 79;

constexpr float ICON_STEP = 20;  // of the same item in its five grades
// Ends at 13 + 342 = 355, 3 short of the write button, whose left edge is at 426 - 13 - 55 = 358.
constexpr Size INPUT{WIDTH - 84, 21};
constexpr Size WRITE_BUTTON{55, 22};
constexpr int MAX_LENGTH = 100;
constexpr int ENGLISH_SERVER = 1;
constexpr int PAGE = 10;

// Of a row.
constexpr float ROW_HEIGHT = 24;
constexpr float WRITER_X = 8;
constexpr float TEXT_X = 75;
// In a row of 400, the text ends at 75 + 262 = 337 at most, and 2 + 14 for the delete button reach
// 353, where the like button begins: 400 - 3 - 44.
constexpr float TEXT_WIDTH = 262;
constexpr float TEXT_SIZE = 7.5f;
constexpr Size LIKE_BUTTON{44, 20};
constexpr Size DELETE_BUTTON{14, 14};

bool isMine(const std::string& writer) {
    const Character* character = myCharacter();
    return character && character->getName() == writer;
}

// Both `getRowHeight` and `makeRow` use it, so the height measured is the height drawn.
Label* makeTalk(const std::string& talk) {
    return makeParagraph(talk, TEXT_SIZE, WHITE, TEXT_WIDTH);
}

}  // namespace

bool ItemTalkLayer::init(const Item& item) {
    _item = Item::clone(item);
    // The copy no longer knows whether the item is identified.
    _reqLevel = item.getRequiredLevelText();
    // From here on the copy stands for the kind of item, not for one player's piece; the requests
    // that use it send its number alone.
    _item->setGrade(1);
    _item->setOwnerNo(0);
    _item->setEnchant(0);
    _item->setMagicEnchant(0);
    return Popup::init();
}

// The panel has to exist before the parts that are placed on it, and `onEnter` needs the field
// made here.
void ItemTalkLayer::build() {
    coverScreen(this, 255);
    makePanel({.size = {WIDTH, Director::getInstance()->getVisibleSize().height - 10},
               .picture = "popup2.png",
               .dims = false});
    makeItem();
    makeUi();
    makeInput();
    makeList();
}

void ItemTalkLayer::onEnter() {
    Popup::onEnter();
    _input->setDelegate(this);
}

void ItemTalkLayer::onExit() {
    // Taken off before the popup leaves the stage, so the field does not call one that has left.
    _input->setDelegate(nullptr);
    Popup::onExit();
}

// --- What it shows ---

void ItemTalkLayer::makeItem() {
    const float y = getPanel()->getHeight() - ITEM_LINE;
    const bool isEquipment = _item->getType() == "EQUIP";
    // This copy goes through the grades, so `_item` keeps grade 1, whose colour the name gets.
    const RefPtr<Item> shown = Item::clone(*_item);
    float x = MARGIN + ITEM_ICON_SIZE.width / 2;
    for (int grade = 1; grade <= (isEquipment ? Item::MAX_GRADE : 1); ++grade) {
        shown->setGrade(grade);
        Node* icon = addAt(getPanel(), makeItemIcon(*shown, false, false), {x, y}, ANCHOR_CENTER, 10 - grade);
        removeCantEquipCover(icon);
        x += ICON_STEP;
    }
    // The loop ends one step past the last icon's centre. Going back that step and adding half an
    // icon and 8 starts the text 8 to the right of the last icon, with one icon as with several.
    x += ITEM_ICON_SIZE.width / 2 - ICON_STEP + 8;
    Label* name = makeLabel(_item->getName(), 10, _item->getGradeColor(), SHADOW_SMALL, FONT_BOLD);
    std::vector<Node*> facts;
    const auto addFact = [&facts](const std::string& fact) {
        facts.push_back(makeLabel(fact, 9.5f, COLOR_SILVER, SHADOW_SMALL, FONT_BOLD));
    };
    addFact(_item->getTypeName());
    addFact(_item->getBindingName());
    if (isEquipment) addFact(_reqLevel);
    Node* line = sideBySide(facts, 15);
    for (Node* node : {static_cast<Node*>(name), line}) fitWidth(node, WIDTH - x - 2 * MARGIN);
    addAt(getPanel(), name, {x, y + 8}, ANCHOR_LEFT);
    addAt(getPanel(), line, {x, y - 8}, ANCHOR_LEFT);
}

void ItemTalkLayer::makeUi() {
    const float top = getPanel()->getHeight();
    addAt(getPanel(), ColorLayer::create({COLOR_SILVER, 128}, {WIDTH - 2 * MARGIN, 1}), {WIDTH / 2, top - SEPARATOR});
    addAt(getPanel(), sideBySide({Sprite::create("icon_chat.png"), makeLabel(text("0932"), 10, COLOR_SPRING_GREEN)}, 3),
          {MARGIN, top - TITLE_LINE}, ANCHOR_LEFT);
    // The tab's index is used as the order, so the labels have to stay in the sequence of the
    // order values.
    _tabs = addAt(getPanel(),
                  TabBar::create({.labels = {text("0933"), text("0934")},
                                  .onChoose = [this](int order) { chooseOrder(order); },
                                  .size = {70, 18},
                                  .fontSize = 9}),
                  {WIDTH - MARGIN, top - TITLE_LINE}, ANCHOR_RIGHT);
}

void ItemTalkLayer::makeInput() {
    constexpr float Y = 25;
    _input = addAt(getPanel(), makeTextField(INPUT, text("0935"), MAX_LENGTH, 8), {MARGIN, Y}, ANCHOR_LEFT);
    _writeButton = addAt(getPanel(),
                         makeButton({.picture = "button3s.png",
                                     .size = WRITE_BUTTON,
                                     .text = text("0936"),
                                     .onClick = [this] { onClickWriteBtn(); }}),
                         {WIDTH - MARGIN, Y}, ANCHOR_RIGHT);
    _writeButton->setPicture(ControlState::Disabled, "button1s.png");
}

void ItemTalkLayer::makeList() {
    constexpr float BOTTOM = 40;
    const Rect place{MARGIN, BOTTOM, WIDTH - 2 * MARGIN, getPanel()->getHeight() - LIST_TOP - BOTTOM};
    // `_limit` changes only with an answer, so asking twice before it comes asks for the same
    // page.
    _list = addListBox(getPanel(), place, ListBox::Plain, &_comments,
                       {.makeRow = [this](const Comment& comment, RowPlace row) { return makeRow(comment, row); },
                        .askForMore = [this] { askForPage(_limit + PAGE); },
                        .rowHeight = ROW_HEIGHT,
                        .getRowHeight = getRowHeight,
                        .emptyText = text("0073")});
}

float ItemTalkLayer::getRowHeight(const Comment& comment, float) {
    // A text 30 high makes a row of 36; one of up to 18 stays at 24.
    return std::max(ROW_HEIGHT, makeTalk(comment.text)->getHeight() + 6);
}

Node* ItemTalkLayer::makeRow(const Comment& comment, RowPlace place) {
    const auto stripe = static_cast<uint8_t>(place.index % 2 == 0 ? 35 : 2);
    Node* row = ColorLayer::create({WHITE, stripe}, {place.width, place.height});
    const float middle = row->getHeight() / 2;
    // Copied for the buttons, as the comment itself may move or go when `_comments` changes.
    const int no = comment.no;
    const bool isOwn = isMine(comment.writer);
    Label* writer = makeLabel(comment.writer, 9, isOwn ? COLOR_GOLD : COLOR_CREAM);
    fitWidth(writer, TEXT_X - WRITER_X - 4);
    addAt(row, writer, {WRITER_X, middle}, ANCHOR_LEFT);
    Label* talk = addAt(row, makeTalk(comment.text), {TEXT_X, middle}, ANCHOR_LEFT);
    if (isOwn) {
        RVKControlButton* erase = makeButton(
            {.picture = "bannerClose.png", .size = DELETE_BUTTON, .onClick = [this, no] { onClickDeleteBtn(no); }});
        erase->getPicture(ControlState::Normal)->setInsets({});  // it stays round
        // The text's lower edge plus half the letter size: with the middle at 18 and a text 30
        // high, 18 - 15 + 3.75 = 6.75.
        const float lastLine = middle - talk->getHeight() / 2 + TEXT_SIZE / 2;
        addAt(row, erase, {TEXT_X + talk->getTextEnd().x + 2, lastLine}, ANCHOR_LEFT);
    }
    RVKControlButton* like = makeButton({.size = LIKE_BUTTON, .onClick = [this, no] { onClickLikeBtn(no); }});
    Sprite* star = Sprite::create("star2.png");
    star->setScale(0.5f);
    addCaptionRow(like, {star, makeLabel(std::to_string(comment.likes), TEXT_SIZE, WHITE, SHADOW_SMALL, FONT_NUMBER)},
                  3);
    addAt(row, like, {row->getWidth() - 3, middle}, ANCHOR_RIGHT);
    return row;
}

// --- What it asks ---

void ItemTalkLayer::ask() {
    askForPage(PAGE);
}

// The old comments stay in view until the first page of the new order arrives.
void ItemTalkLayer::chooseOrder(int order) {
    _order = order;
    ask();
}

void ItemTalkLayer::askForPage(int limit) {
    request::getItemTalkList(_item->getNo(), _order, limit);
}

void ItemTalkLayer::onClickWriteBtn() {
    if (_input->getText().empty()) return;
    // The words are filtered before the language check, and the filtered text is what is sent.
    const std::string talk = hideForbiddenWords(_input->getText());
    if (Settings::getInstance()->getInt("serverNo") == ENGLISH_SERVER && !isEnglish(talk)) {
        showError(text("0937"));
        return;
    }
    // Asks only if `startWaiting` agrees; the text stays in the field until `onWritten` empties
    // it.
    if (startWaiting(this, KEY_WRITE_ITEM_TALK, _writeButton)) request::writeItemTalk(_item->getNo(), talk);
}

void ItemTalkLayer::onClickLikeBtn(int no) {
    if (startWaiting(this, KEY_LIKE_ITEM_TALK)) request::likeItemTalk(no);
}

void ItemTalkLayer::onClickDeleteBtn(int no) {
    askPlayer(this, text("0938"), [this, no] {
        if (startWaiting(this, KEY_DELETE_ITEM_TALK)) request::deleteItemTalk(no);
    });
}

// --- What it does with the answers ---

void ItemTalkLayer::onNetworkCallback(const ServerMessage& message) {
    // What fails leaves all as it was, to be tried again.
    static constexpr Reply<ItemTalkLayer> REPLIES[] = {
        {KEY_GET_ITEM_TALK_LIST, &ItemTalkLayer::onComments, &ItemTalkLayer::ignore},
        {KEY_WRITE_ITEM_TALK, &ItemTalkLayer::onWritten, &ItemTalkLayer::ignore},
        {KEY_LIKE_ITEM_TALK, &ItemTalkLayer::onLiked, &ItemTalkLayer::ignore},
        {KEY_DELETE_ITEM_TALK, &ItemTalkLayer::onDeleted, &ItemTalkLayer::ignore},
    };
    answer(this, REPLIES, message);
}

void ItemTalkLayer::onComments(const ServerMessage& message) {
    // The player may have chosen the other order meanwhile.
    if (message.asked("type") != Value(_order)) return;
    // Taken from the question, so it belongs to this answer even if another request is under way.
    _limit = message.asked("limit").asInt();
    const bool isFirstPage = _limit == PAGE;
    if (isFirstPage) _comments.clear();
    const JsonView page = message["getItemTalkList"];
    // Counted after the clearing. With 10 comments shown, a page of 10 with one repeated makes 19,
    // and there may be more; with all 10 repeated the list is at its end.
    const size_t before = _comments.size();
    for (const JsonView entry : page) {
        const int no = entry["t_no"].asInt();
        // New comments push others onto the next page.
        if (find(no) != _comments.end()) continue;
        _comments.push_back({no, entry["c_name"].asText(), entry["talk"].asText(), entry["like_cnt"].asInt()});
    }
    // A page that brings nothing new is the last one, however long it is.
    const bool hasMore = page.size() >= PAGE && _comments.size() > before;
    _list->setEmptyText(text("0939"));
    _list->showPage(isFirstPage, hasMore);
}

void ItemTalkLayer::onWritten(const ServerMessage&) {
    _input->setText("");
    // The tab and the order are set together so that they agree.
    _tabs->setChosen(ORDER_NEWEST);
    chooseOrder(ORDER_NEWEST);
}

// The count goes up here without asking the server again; a comment that is no longer listed is
// passed over in silence.
void ItemTalkLayer::onLiked(const ServerMessage& message) {
    const auto comment = find(message.asked("tNo").asInt());
    if (comment == _comments.end()) return;
    ++comment->likes;
    showChange(text("0940"));
}

void ItemTalkLayer::onDeleted(const ServerMessage& message) {
    const auto comment = find(message.asked("tNo").asInt());
    if (comment == _comments.end()) return;
    _comments.erase(comment);
    showChange(text("0941"));
}

// Gives the end when there is none. The place may be void after the next `push_back` or `erase`,
// so it is to be used at once.
ItemTalkLayer::Place ItemTalkLayer::find(int no) {
    return std::find_if(_comments.begin(), _comments.end(), [no](const Comment& comment) { return comment.no == no; });
}

void ItemTalkLayer::showChange(const std::string& words) {
    _list->reloadData(true);
    showSpeech(COLOR_PALE_YELLOW, words, "");
}

}  // namespace game
