/*
 * Runs the screen on which frings are sent to dungeons: a world map, a list of frings beside it
 * and a popup over the map. The first list from the server unfolds the map. Touching a dungeon or
 * a fring goes through lookAt(), and onDetail() turns the answer into a plan, opens the popup if
 * needed and hands it over. _frings holds all that the server named, _shown the part the list
 * displays, and refresh() derives the second from the first and from the popup. It has to follow
 * each change to either.
 */
#include "fring/FringManagementLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "fring/AdventureTime.h"
#include "fring/FringDetailPopup.h"
#include "fring/FringGrowth.h"
#include "fring/FringIcon.h"
#include "fring/FringSigns.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "network/FringRequests.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Vec2 MAP_CORNER{10, 17};
constexpr int SHADE = 127;  // over the map, until the server has answered
constexpr Rect LIST{270, 17, 94, 198};
constexpr float ROW_HEIGHT = 55;
constexpr Size SLOT_BUTTON{120, 22};

constexpr int OVERDUE = 10;  // seconds until the server is asked where a fring is

// Whether something else has been looked at since the answer that has just come was asked for.
bool isOutdated() {
    // Asked while an answer is being handled: if another of the same kind is still due, the
    // present one belongs to an earlier touch.
    return NetworkManager::getInstance()->isAnswerDue(KEY_GET_FRING_DETAIL);
}

}  // namespace

void FringManagementLayer::build() {
    makeFrame(text("0862"));
    // A closed map holds the place until onFringInfo() brings the first frings.
    _foldedMap = addAt(getFrame(), Sprite::create("map_frame.png"), MAP_CORNER, ANCHOR_BOTTOM_LEFT);
    addAt(_foldedMap, makeLabel(text("0863"), 10), centreOf(_foldedMap));
    makeFringList();
    makeSlotButton();
    // Ticks once a second, which lets checkReturns() count its calls as seconds.
    schedule("returns", 1, [this](float) { checkReturns(); });
}

void FringManagementLayer::ask() {
    request::getFringInfo();
}

// --- The map ---

void FringManagementLayer::makeMap() {
    // Runs once, as onFringInfo() calls it only while _map is null; afterwards there is no folded
    // map left to remove.
    std::exchange(_foldedMap, nullptr)->removeFromParent();
    _map = WorldMap::create(
        {.describeDungeon = [this](const Dungeon& dungeon) { return describeForFrings(dungeon, _frings); },
         .onTouchDungeon = [this](int dungeonNo) { onTouchDungeon(dungeonNo); }});
    addAt(getFrame(), _map, MAP_CORNER, ANCHOR_BOTTOM_LEFT, 1);
}

void FringManagementLayer::setMapDimmed(bool isDimmed) {
    // The old shade goes first, so that dimming twice does not lay two over each other. Needs _map
    // as soon as something is to be dimmed.
    if (_shade) std::exchange(_shade, nullptr)->removeFromParent();
    if (isDimmed) _shade = addAt(_map, ColorLayer::create({BLACK, SHADE}, WorldMap::SIZE), {}, ANCHOR_BOTTOM_LEFT, 2);
}

// --- Frings ---

void FringManagementLayer::makeFringList() {
    // The list reads _shown, not _frings, so that refresh() can narrow it without forgetting
    // anyone.
    _fringList = addListBox(getFrame(), LIST, ListBox::Framed, &_shown,
                            {.makeRow = [this](const auto& fring, RowPlace place) { return makeRow(*fring, place); },
                             .onTouchRow = [this](const auto& fring) { onTouchFring(*fring); },
                             .rowHeight = ROW_HEIGHT});
    _listTitle = addAt(getFrame(), makeLabel(text("0864"), 8), {LIST.minX() + 5, LIST.maxY() + 2}, ANCHOR_BOTTOM_LEFT);
}

Node* FringManagementLayer::makeRow(const Fring& fring, RowPlace place) const {
    constexpr float MARGIN = 4;
    const bool isSelected = fring.getRNo() == _selected;
    NinePatch* row = makeListRow(place, isSelected ? "list_bg7_2.png" : "list_bg7.png");
    const Size size = row->getContentSize();
    // What the words in the strip may fill: a row 94 wide leaves 94 - 8 - 4 = 82.
    const float room = size.width - 2 * MARGIN - 4;

    Node* icon = addAt(row, makeFringIcon(fring, isSelected), {MARGIN, size.height - MARGIN}, ANCHOR_TOP_LEFT, 3);
    icon->setScale(0.65f);
    const float left = MARGIN + icon->getWidth() * 0.65f + 3;
    Label* name = addAt(row, makeLabel(fring.getName(), 7.5f), {left, size.height - MARGIN - 1}, ANCHOR_TOP_LEFT);
    fitWidth(name, size.width - left - MARGIN);
    // The x is the middle of the scaled icon. For an icon 40 wide, left is 4 + 26 + 3 = 33 and the
    // middle (33 + 1) / 2 = 17, which is 4 + 13.
    addAt(row, makeLevelTag(fring, 6), {(left + MARGIN - 3) / 2, size.height - MARGIN - icon->getHeight() * 0.65f},
          ANCHOR_BOTTOM, 4);
    Node* grade = makeGradeTag(fring, 6.5f);
    fitWidth(grade, size.width - MARGIN - left);
    addAt(row, grade, {left, size.height - MARGIN - 18}, ANCHOR_LEFT);

    NinePatch* strip = NinePatch::create("box_general.png", {size.width - 2 * MARGIN, 20});
    strip->setColor(COLOR_NEAR_BLACK);
    strip->setOpacity(75);
    addAt(row, strip, {size.width / 2, MARGIN}, ANCHOR_BOTTOM, 2);
    // The strip has three forms: ready at home, away with the time left, and away but complete.
    // The last two also name the dungeon.
    if (!fring.isAdventuring()) {
        Label* ready = makeLabel(text("0917"), 7);
        fitWidth(ready, room);
        addAt(row, ready, {size.width / 2, MARGIN + 10}, ANCHOR_CENTER, 4);
        return row;
    }
    const Dungeon* dungeon = gameData().findDungeon(fring.getDungeonNo());
    // A dungeon the game data does not know leaves the line empty instead of breaking the row.
    Label* where = makeLabel(dungeon ? dungeon->getName() : "", 6.5f);
    fitWidth(where, room);
    addAt(row, where, {size.width / 2, MARGIN + 14.5f}, ANCHOR_CENTER, 4);
    Label* when = fring.isComplete() ? makeLabel(text("0867"), 7, COLOR_LEAF_GREEN, SHADOW_SMALL, FONT_BOLD)
                                     : makeTimeLabel(fring, 7, room);
    addAt(row, when, {size.width / 2, MARGIN + 5.5f}, ANCHOR_CENTER, 4);
    return row;
}

// Beside a dungeon stand those who could go there; beside a fring that is away or looked at alone, only itself.
void FringManagementLayer::refresh() {
    const Fring* seen = _popup ? _popup->getFring() : nullptr;
    // Dungeon number 0 stands for no dungeon, so the popup then shows the fring by itself.
    const bool isSeenAlone = seen && (seen->isAdventuring() || _popup->getDungeonNo() == 0);
    _shown.clear();
    std::ranges::copy_if(_frings, std::back_inserter(_shown), [&](const auto& fring) {
        // Without a popup all frings pass. With a dungeon in the popup only those at home pass,
        // and with a fring seen alone only the one with its number.
        return isSeenAlone ? fring->getRNo() == seen->getRNo() : !_popup || !fring->isAdventuring();
    });
    // The hint is for a player without frings; a list that is empty only because of the filter
    // stays blank.
    _fringList->setEmptyText(_frings.empty() ? text("0870") : "");
    _fringList->reloadData(true);
    // Counts all frings, not just the ones the list shows at the moment.
    _listTitle->setText(text("0864") + " " + std::to_string(_frings.size()));
    _slotLabel->setText(text("0865") + ": " + std::to_string(checkFring()) + " / " + std::to_string(_slotCount));
    _slotLabel->setColor(hasFreeSlot() ? WHITE : COLOR_CORAL);
    // The map must exist by now, which is why onFringInfo() makes it before it refreshes.
    _map->refresh();
}

// The number of frings that are away, set against the slots on the button, as in "2 / 3".
int FringManagementLayer::checkFring() const {
    return static_cast<int>(std::ranges::count_if(_frings, [](const auto& fring) { return fring->isAdventuring(); }));
}

void FringManagementLayer::keepFring(Fring* fring) {
    // Compared by number, because the server's answer is read into a new object. One that is not
    // in the list is not added.
    const auto known = std::ranges::find_if(_frings, [=](const auto& one) { return one->getRNo() == fring->getRNo(); });
    if (known != _frings.end()) *known = fring;
}

void FringManagementLayer::deleteFring(int rNo) {
    // _shown keeps its reference until the next refresh().
    std::erase_if(_frings, [rNo](const auto& fring) { return fring->getRNo() == rNo; });
}

// A fring whose time is over is not back before the server says so.
void FringManagementLayer::checkReturns() {
    const bool isOverdue = std::ranges::any_of(
        _shown, [](const auto& fring) { return !fring->isComplete() && getTimeLeft(*fring) == ServerTime{0}; });
    // The count moves on only in seconds in which a shown fring is overdue. The first nine return
    // here; the tenth asks and starts again from 0.
    if (!isOverdue || ++_secondsOverdue < OVERDUE) return;
    _secondsOverdue = 0;
    // With a fring in the popup, asking for its details renews both popup and list; otherwise the
    // whole list is fetched.
    if (const Fring* fring = _popup ? _popup->getFring() : nullptr) {
        lookAt("FRING", fring->getRNo());
    } else {
        ask();
    }
}

// Nobody knows what became of the last request.
void FringManagementLayer::onReconnect() {
    // closePopup() touches the map, which is not there if the connection broke before the first
    // list came.
    if (_map) closePopup();
    ask();
}

// --- Slots ---

void FringManagementLayer::makeSlotButton() {
    RVKControlButton* button =
        makeButton({.picture = "fring_bg.png", .size = SLOT_BUTTON, .onClick = [this] { onClickPlusBtn(); }});
    _slotLabel = addAt(button, makeLabel(text("0865") + ": - / -", 9), centreOf(button));
    // Sits over the middle of the map's lower edge; the 10 keeps it above the map, which is added
    // later with 1.
    addAt(getFrame(), button, MAP_CORNER + Vec2{WorldMap::SIZE.width / 2, 2}, ANCHOR_CENTER, 10);
}

void FringManagementLayer::onClickPlusBtn() {
    // Taken once, so the price in the question is also the one checked when the player agrees.
    const int64_t price = gameData().getGameConfig().addFringSlotDiamonds;
    Alert::show({.message = text("0866"),
                 .label1 = text("0004"),
                 .currency = Currency::Diamond,
                 .amount = price,
                 .onButton2 =
                     [this, price] {
                         // The diamonds are checked first, so waiting does not begin for a
                         // purchase that is refused.
                         if (!refusesWithout(Currency::Diamond, price) && startWaiting(this, KEY_ADD_FRING_SLOT))
                             request::addFringSlot();
                     },
                 .asker = this});
}

// --- What is looked at ---

void FringManagementLayer::onTouchDungeon(int dungeonNo) {
    // While the popup is open the dungeon is settled, and only the fring beside it can be changed
    // through the list.
    if (!_popup && !refusesWhileBusy()) lookAt("DUNGEON", dungeonNo);
}

void FringManagementLayer::onTouchFring(const Fring& fring) {
    // The selected fring is already on show, so touching it again would only repeat the request.
    if (fring.getRNo() == _selected || refusesWhileBusy()) return;
    if (!_popup) {
        lookAt("FRING", fring.getRNo());
    } else if (fring.isAdventuring()) {
        // With a popup open, a touch means choosing a fring for its dungeon, and one that is away
        // cannot be chosen.
        showError(text("0868"));
    } else if (_popup->getFring() && _popup->getFring()->isAdventuring()) {
        // The fring on show is itself on its way, so no other can take its place.
        showError(text("0869"));
    } else {
        // Asks for the same dungeon with this fring, which brings the rates for the new pair.
        lookAt("DUNGEON", _popup->getDungeonNo(), fring.getRNo());
    }
}

void FringManagementLayer::lookAt(const char* type, int no, int fringRNo) {
    // onDetail() accepts an answer only while this is set, and closePopup() clears it, so an
    // answer that comes after closing does not open the popup again.
    _isAsking = true;
    // An open popup stays as it is until the answer replaces its plan; only the bare map is
    // dimmed.
    if (!_popup) setMapDimmed(true);
    request::getFringDetail(type, no, fringRNo);
}

void FringManagementLayer::closePopup() {
    if (_popup) std::exchange(_popup, nullptr)->removeFromParent();
    // Drops interest in any details still on their way.
    _isAsking = false;
    setMapDimmed(false);
    // -1 means that no fring is selected; it must be set before refresh(), which redraws the rows.
    _selected = -1;
    refresh();
}

// --- Replies ---

void FringManagementLayer::onNetworkCallback(const ServerMessage& message) {
    // The deeds done in the popup share onChanged(), since the popup has its own
    // onNetworkCallback() to show their results.
    static constexpr Reply<FringManagementLayer> REPLIES[] = {
        {KEY_GET_FRING_INFO, &FringManagementLayer::onFringInfo},
        {KEY_ADD_FRING_SLOT, &FringManagementLayer::onSlotAdded},
        {KEY_EXPLORE_FRING, &FringManagementLayer::onChanged},
        {KEY_FINISH_NOW, &FringManagementLayer::onChanged},
        {KEY_UPGRADE_FRING, &FringManagementLayer::onChanged},
        {KEY_EXPLORE_REWARD, &FringManagementLayer::onChanged, &FringManagementLayer::ignore},
        {KEY_GET_FRING_DETAIL, &FringManagementLayer::onDetail, &FringManagementLayer::onNoDetail},
    };
    answer(this, REPLIES, message);
}

void FringManagementLayer::onFringInfo(const ServerMessage& message) {
    _frings = readRecords<Fring>(message["fringList"]);
    // Must come before refresh(), which uses the map.
    if (!_map) makeMap();
    read(message.json(), "fring_slotCnt", _slotCount);
    refresh();
}

void FringManagementLayer::onSlotAdded(const ServerMessage& message) {
    read(message.json(), "fring_slotCnt", _slotCount);
    refresh();
    showMessage(text("0871"));
}

// The popup shows what becomes of its fring, unless the player has closed it or looks at another one.
void FringManagementLayer::onChanged(const ServerMessage& message) {
    // Otherwise nothing on this screen would take up the fring's new state, so the list is fetched
    // again.
    if (!_popup || !_popup->isMeant(message)) ask();
}

// The order of the two checks matters: an outdated answer returns before _isAsking is cleared, so
// the newer one is still accepted. If dungeon A and then B are asked for, A's answer is dropped
// and B's opens the popup.
void FringManagementLayer::onDetail(const ServerMessage& message) {
    // The player may have closed the popup meanwhile, or touched something else.
    if (isOutdated() || !std::exchange(_isAsking, false)) return;
    // Starts from the plan on show, so an answer without fringInfo keeps the fring that stands
    // there.
    FringPlan plan = _popup ? _popup->getPlan() : FringPlan{};
    read(message.json(), "dNo", plan.dungeonNo);
    read(message.json(), "successRate", plan.successRate);
    read(message.json(), "defaultRate", plan.defaultRate);
    if (const JsonView info = message["fringInfo"]) {
        plan.fring = Fring::create(info);
        // Puts the new record into the list as well, so that popup and row do not tell different
        // things.
        keepFring(plan.fring);
    }
    // Whoever is away is seen where it is; who was chosen for a dungeon stays beside it.
    if (plan.fring && plan.fring->isAdventuring()) plan.dungeonNo = plan.fring->getDungeonNo();
    // Set before the plan is moved into the popup below, after which its fring can no longer be
    // read here.
    _selected = plan.fring ? plan.fring->getRNo() : -1;
    setMapDimmed(false);
    // Made once and then kept: later answers only hand it a new plan, until closePopup() takes it
    // away.
    if (!_popup) {
        _popup = FringDetailPopup::create({.hasFreeSlot = [this] { return hasFreeSlot(); },
                                           .onChange = [this](int rNo) { lookAt("FRING", rNo); },
                                           .onUpgrade =
                                               [this](Fring* fring) {
                                                   keepFring(fring);
                                                   refresh();
                                               },
                                           .onRelease =
                                               [this](int rNo) {
                                                   // Deleted first, because closePopup() ends in
                                                   // refresh(), which then rebuilds the list without
                                                   // this fring.
                                                   deleteFring(rNo);
                                                   closePopup();
                                               },
                                           .onClose = [this] { closePopup(); }});
        addAt(_map, _popup, centreOf(_map), ANCHOR_CENTER, 2);
    }
    // Comes before refresh(), which reads the popup's fring and dungeon to decide who is listed.
    _popup->show(std::move(plan));
    refresh();
}

void FringManagementLayer::onNoDetail(const ServerMessage& message) {
    showRefusal(message);
    // The refusal is shown in any case, but while a newer request is under way its flag and the
    // shade must stay.
    if (isOutdated()) return;
    _isAsking = false;
    setMapDimmed(false);
}

}  // namespace game
