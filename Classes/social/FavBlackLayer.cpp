/*
 * Shows two lists of characters kept by the server, one behind each tab, and lets the player
 * remove characters from them. The chosen tab selects an entry of KINDS, and that entry decides
 * which list is asked for, which texts and row layout appear, and which removal reply changes the
 * list. Choosing a tab only sends a request. The answer refills _entries, and refresh() then
 * redraws the rows and the count. A removal goes through a question to the player, a request and a
 * reply before the entry leaves _entries.
 */
#include "social/FavBlackLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

constexpr Size PANEL{320, 260.5f};
// 286 wide and 200.5 high; the space left above it in the panel holds the title, the tabs and the
// count.
constexpr Rect LIST{{17, 14}, {PANEL.width - 34, PANEL.height - 60}};
constexpr Size TAB{45, 24};
constexpr float ROW_HEIGHT = 45;
constexpr Size REMOVE_BUTTON{46, 28};
constexpr float GAP = 5;

constexpr float PRESENCE_LEFT = 156;

}  // namespace

// What differs between the two lists.
struct FavBlackLayer::Kind {
    int type;  // for the server
    const char* icon;
    const char* emptyText;
    const char* question;
    // When true, a row gets a presence column, and the name has to end at PRESENCE_LEFT instead of
    // at the remove button.
    bool showsPresence;
    const char* removeKey;
    const char* removedNo;
    void (*remove)(int no, const std::string& name);
};

// The order is that of the tabs: getKind() uses the index of the chosen tab, and makeTabs() takes
// the icons by the same index.
const FavBlackLayer::Kind FavBlackLayer::KINDS[] = {
    {2, "star2.png", "0378", "0572", true, KEY_DELETE_FAV_CHARACTER, "favCNo", request::deleteFavCharacter},
    {4, "star3.png", "0736", "0737", false, KEY_DELETE_BLACK_CHARACTER, "blackCNo", request::deleteBlackCharacter},
};

bool FavBlackLayer::init(std::function<void()> closed) {
    _closed = std::move(closed);
    return Popup::init();
}

void FavBlackLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0571")});
    // The tabs come before the list because makeRow() reads the chosen tab through getKind().
    makeTabs();
    // The list box gets the address of _entries, so a change to the vector needs a refresh() to be
    // seen.
    _list = addListBox(getPanel(), LIST, ListBox::Framed, &_entries,
                       {.makeRow = [this](const Entry& entry, RowPlace place) { return makeRow(entry, place); },
                        .lastFirst = true,
                        .rowHeight = ROW_HEIGHT});
    _countLabel = addAt(getPanel(), makeLabel("", 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
                        {LIST.maxX() - GAP, LIST.maxY() + GAP}, ANCHOR_BOTTOM_RIGHT);
}

void FavBlackLayer::onClickClose() {
    removeFromParent();
    if (_closed) _closed();
}

// --- What it shows ---

const FavBlackLayer::Kind& FavBlackLayer::getKind() const {
    return KINDS[_tabs->getChosen()];
}

void FavBlackLayer::makeTabs() {
    // Two empty labels make two tabs without words; the icons are laid over them below. Their
    // number must match KINDS.
    _tabs = TabBar::create({.labels = {"", ""},
                            .onChoose = [this](int) { ask(); },
                            .size = TAB,
                            .gap = 2,
                            .picture = "button14.png",
                            .chosenPicture = "button14_2.png"});
    addAt(getPanel(), _tabs, {LIST.minX() + 3, LIST.maxY() + 3}, ANCHOR_BOTTOM_LEFT);
    for (int i = 0; i < 2; ++i) {
        RVKControlButton* tab = _tabs->getTab(i);
        addAt(tab, Sprite::create(KINDS[i].icon), centreOf(tab), ANCHOR_CENTER, 1)->setScale(0.7f);
    }
}

Node* FavBlackLayer::makeRow(const Entry& entry, RowPlace place) {
    const Kind& kind = getKind();
    // A row 286 wide puts the button at 286 - 10 - 46 = 230. The presence then starts at 161 and
    // may be 230 - 5 - 161 = 64 wide.
    const float removeLeft = place.width - 2 * GAP - REMOVE_BUTTON.width;
    NinePatch* row =
        makeCharacterRow(*entry.character, place,
                         {.number = place.index + 1, .nameEnd = kind.showsPresence ? PRESENCE_LEFT : removeLeft});
    const float middle = row->getHeight() / 2;
    if (kind.showsPresence) {
        addSeparator(row, PRESENCE_LEFT);
        const float left = PRESENCE_LEFT + GAP;
        addAt(row, makePresence(entry.presence, removeLeft - GAP - left), {left, middle}, ANCHOR_LEFT);
    }
    // The button holds its own reference to the character, so a click still finds it after
    // _entries has been refilled.
    addAt(row,
          makeButton({.picture = "button18.png",
                      .size = REMOVE_BUTTON,
                      .text = text("0012"),
                      .fontSize = 8,
                      .onClick = [this, kept = entry.character] { offerToRemove(*kept); }}),
          {removeLeft, middle}, ANCHOR_LEFT);
    return row;
}

void FavBlackLayer::refresh() {
    _list->setEmptyText(text(getKind().emptyText));
    _list->reloadData();
    // Reads like "3/50" for three entries where the configuration allows fifty.
    _countLabel->setText(std::to_string(_entries.size()) + "/" +
                         std::to_string(gameData().getGameConfig().favMaxCount));
}

// --- What the player does ---

void FavBlackLayer::ask() {
    request::getFavList(getKind().type);
}

void FavBlackLayer::offerToRemove(const Character& character) {
    // The list may change while the question is open, so number and name are copied. The kind can
    // be held by reference because it lies in the static KINDS. The request goes out only if
    // startWaiting() agrees.
    askPlayer(this, text(getKind().question, character.getName()),
              [this, &kind = getKind(), no = character.getNo(), name = character.getName()] {
                  if (startWaiting(this, kind.removeKey)) kind.remove(no, name);
              });
}

// --- What the server answers ---

void FavBlackLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<FavBlackLayer> REPLIES[] = {
        {KEY_GET_FAV_LIST, &FavBlackLayer::onList},
        {KEY_DELETE_FAV_CHARACTER, &FavBlackLayer::onRemoved},
        {KEY_DELETE_BLACK_CHARACTER, &FavBlackLayer::onRemoved},
    };
    answer(this, REPLIES, message);
}

// After a quick change from the first tab to the second, the answer with type 2 may arrive while
// type 4 is chosen; it is dropped. An answer that names no type is taken for the chosen list.
void FavBlackLayer::onList(const ServerMessage& message) {
    // The player may have gone on to the other list.
    if (message["type"].asInt(getKind().type) != getKind().type) return;
    _entries.clear();
    for (const JsonView& entry : message["favList"])
        _entries.push_back({Character::create(entry), Presence::read(entry)});
    refresh();
}

void FavBlackLayer::onRemoved(const ServerMessage& message) {
    // A removal from the list that is not shown leaves _entries alone, since that list is asked
    // for again when its tab is chosen. The server's text is shown in either case.
    if (message.is(getKind().removeKey)) {
        const int no = message[getKind().removedNo].asInt();
        std::erase_if(_entries, [no](const Entry& entry) { return entry.character->getNo() == no; });
        refresh();
    }
    showError(message.getText());
}

}  // namespace game
