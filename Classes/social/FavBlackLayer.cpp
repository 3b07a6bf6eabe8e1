#include "social/FavBlackLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "engine/render/Sprite.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

constexpr Size PANEL{320, 260.5f};
constexpr Rect LIST{{17, 14}, {PANEL.width - 34, PANEL.height - 60}};
constexpr Size TAB{45, 24};
constexpr float ROW_HEIGHT = 45;
constexpr Size REMOVE_BUTTON{46, 28};
constexpr float GAP = 5;

constexpr float PRESENCE_LEFT = 156;
constexpr float LAMP_SCALE = 0.5f;

// Places with a name of their own, among the numbered channels.
constexpr int ALTAR_CHANNEL = 4;
constexpr int CHALLENGE_CHANNEL = 5;

std::string describePlace(int channelNo) {
    if (channelNo < 1) return text("0231");
    if (channelNo == ALTAR_CHANNEL) return text("0173");
    if (channelNo == CHALLENGE_CHANNEL) return text("0101");
    return text("0573", channelNo);
}

}  // namespace

// What differs between the two lists.
struct FavBlackLayer::Kind {
    int type;  // for the server
    const char* icon;
    const char* emptyText;
    const char* question;
    Color3B nameColor;
    bool showsPresence;
    const char* removeKey;
    const char* removedNo;
    void (*remove)(int no, const std::string& name);
};

const FavBlackLayer::Kind FavBlackLayer::KINDS[] = {
    {2, "star2.png", "0378", "0572", WHITE, true, KEY_DELETE_FAV_CHARACTER, "favCNo",
     NetworkManager::deleteFavCharacter},
    {4, "star3.png", "0736", "0737", COLOR_RED, false, KEY_DELETE_BLACK_CHARACTER, "blackCNo",
     NetworkManager::deleteBlackCharacter},
};

bool FavBlackLayer::init(std::function<void()> closed) {
    _closed = std::move(closed);
    return Popup::init();
}

void FavBlackLayer::build() {
    makePanel({.size = PANEL, .title = text("0571")});
    makeTabs();
    _list = addListBox(getPanel(), LIST, ListBox::Framed, &_entries,
                       {.makeRow = [this](const Entry& entry, RowPlace place) { return makeRow(entry, place); },
                        .lastFirst = true,
                        .rowHeight = ROW_HEIGHT});
    _countLabel = addAt(getPanel(), makeLabel("", 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
                        {LIST.maxX() - GAP, LIST.maxY() + GAP}, ANCHOR_BOTTOM_RIGHT);
    askForList();
}

void FavBlackLayer::onEnter() {
    Popup::onEnter();
    DataManager::entireChatLayerVisible(false);
}

void FavBlackLayer::onExit() {
    Popup::onExit();
    DataManager::entireChatLayerVisible(true);
}

void FavBlackLayer::onClickClose() {
    removeFromParent();
    _closed();
}

// --- What it shows ---

const FavBlackLayer::Kind& FavBlackLayer::getKind() const {
    return KINDS[_tabs->getChosen()];
}

void FavBlackLayer::makeTabs() {
    _tabs = TabBar::create({.labels = {"", ""},
                            .onChoose = [this](int) { askForList(); },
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
    const Character& character = *entry.character;
    NinePatch* row = makeListRow(place);
    const float middle = row->getHeight() / 2;
    addAt(row, makeLabel(std::to_string(place.index + 1) + ".", 10, COLOR_CHARCOAL, {}, FONT_NUMBER), {13, middle});
    addAt(row, makeFace(character), {24, middle}, ANCHOR_LEFT);

    const float left = 24 + FACE_SIZE.width + GAP;
    Label* name = makeLabel(character.getName(), 9, getKind().nameColor);
    const float removeLeft = row->getWidth() - GAP - REMOVE_BUTTON.width;
    fitWidth(name, (getKind().showsPresence ? PRESENCE_LEFT : removeLeft) - left - GAP);
    addAt(row, name, {left, middle + 2}, ANCHOR_BOTTOM_LEFT);
    addAt(row, makeLabel("LV " + std::to_string(character.getLv()), 9, WHITE, SHADOW_SMALL, FONT_NUMBER),
          {left, middle - 2}, ANCHOR_TOP_LEFT);
    if (getKind().showsPresence) addPresence(row, entry, removeLeft - GAP);
    addAt(row,
          makeButton({.picture = "button18.png",
                      .size = REMOVE_BUTTON,
                      .text = text("0012"),
                      .fontSize = 8,
                      .onClick = [this, kept = entry.character] { offerToRemove(*kept); }}),
          {removeLeft, middle}, ANCHOR_LEFT);
    return row;
}

void FavBlackLayer::addPresence(Node* row, const Entry& entry, float right) {
    addSeparator(row, PRESENCE_LEFT);
    const float left = PRESENCE_LEFT + GAP;
    const float middle = row->getHeight() / 2;
    Sprite* lamp = Sprite::create(entry.isOnline ? "channel_green.png" : "channel_grey.png");
    lamp->setScale(LAMP_SCALE);
    Label* state = makeLabel(entry.isOnline ? "ONLINE" : "OFFLINE", 8, entry.isOnline ? WHITE : COLOR_SILVER,
                             SHADOW_SMALL, FONT_NUMBER);
    Node* line = sideBySide({lamp, state}, 2);
    fitWidth(line, right - left);
    addAt(row, line, {(left + right) / 2, middle + 2}, ANCHOR_BOTTOM);
    Label* place = makeLabel(entry.isOnline ? describePlace(entry.channelNo) : entry.accessTime, 8,
                             !entry.isOnline        ? COLOR_LIGHT_GREY
                             : entry.channelNo >= 1 ? COLOR_YELLOW
                                                    : WHITE);
    fitWidth(place, right - left);
    addAt(row, place, {(left + right) / 2, middle - 2}, ANCHOR_TOP);
}

void FavBlackLayer::refresh() {
    _list->setEmptyText(text(getKind().emptyText));
    _list->reloadData();
    _countLabel->setText(std::to_string(_entries.size()) + "/" +
                         std::to_string(DataManager::getInstance()->getCfgGameConfig().favMaxCount));
}

// --- What the player does ---

void FavBlackLayer::askForList() {
    NetworkManager::getFavList(getKind().type);
}

void FavBlackLayer::offerToRemove(const Character& character) {
    askPlayer(this, text(getKind().question, character.getName()),
              [remove = getKind().remove, no = character.getNo(), name = character.getName()] {
                  if (!refusesWhileBusy()) remove(no, name);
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

void FavBlackLayer::onList(const ServerMessage& message) {
    // The player may have gone on to the other list.
    if (message["type"].asInt(getKind().type) != getKind().type) return;
    _entries.clear();
    for (const JsonView& entry : message["favList"])
        _entries.push_back({Character::create(entry), entry["is_online"].asInt() == 1, entry["access_time"].asText(),
                            entry["channelNo"].asInt()});
    refresh();
}

void FavBlackLayer::onRemoved(const ServerMessage& message) {
    if (message.is(getKind().removeKey)) {
        const int no = message[getKind().removedNo].asInt();
        std::erase_if(_entries, [no](const Entry& entry) { return entry.character->getNo() == no; });
        refresh();
    }
    ErrorAlert::getInstance()->showErrorAlert(message.getText());
}

}  // namespace game
