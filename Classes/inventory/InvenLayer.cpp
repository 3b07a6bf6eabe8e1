/*
 * Shows the character's bag and keeps it in step with the server and with the page beside it. What
 * the player does leads to requests, and their replies come back through onNetworkCallback(),
 * which corrects the table or asks for the whole list anew. showChange() then tells the page and
 * marks the slots of the items it has taken. The page is used through _taker, which is null when
 * it takes no items. _hand, _overlay and _isHandingOver hold what is under way, and onReconnect()
 * clears all three.
 */
#include "inventory/InvenLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "inventory/ItemActions.h"
#include "lib/Numbers.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/StructureNo.h"
#include "network/AuctionRequests.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/EnchantRequests.h"
#include "network/FringRequests.h"
#include "network/GambleRequests.h"
#include "network/NetworkManager.h"
#include "network/PostRequests.h"
#include "network/ShopRequests.h"
#include "network/StorageRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"
#include "toolkit/Price.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size PANEL{185.5f, 265};

// The menu of an item that the page beside the bag takes, of one to use up, and of any other.
struct BagMenu {
    int structureNo;
    QuickMenuKind wanted;
    QuickMenuKind consumable;
    QuickMenuKind other;
};

constexpr BagMenu MENUS[] = {
    {STRUCTURE_CHARACTER, MENU_GEAR_BESIDE_CHARACTER, MENU_CONSUMABLE_BESIDE_CHARACTER, MENU_GOODS_BESIDE_CHARACTER},
    {STRUCTURE_STORAGE, MENU_GOODS, MENU_CONSUMABLE, MENU_GOODS},
    {STRUCTURE_SHOP, MENU_GOODS, MENU_CONSUMABLE, MENU_GOODS},
    {STRUCTURE_GAMBLE, MENU_WANTED, MENU_CONSUMABLE, MENU_GOODS},
    {STRUCTURE_BLACKSMITH, MENU_WANTED, MENU_CONSUMABLE_BESIDE_SMITHY, MENU_NOT_WANTED},
    {STRUCTURE_AUCTION, MENU_BESIDE_AUCTION, MENU_CONSUMABLE_BESIDE_AUCTION, MENU_BESIDE_AUCTION},
    {STRUCTURE_FRING, MENU_FRING_FOOD, MENU_CONSUMABLE_BESIDE_FRINGS, MENU_GOODS_BESIDE_FRINGS},
};
// The -1 is never compared: this menu stands outside MENUS and is taken when the search there
// finds nothing.
constexpr BagMenu BESIDE_ANYTHING_ELSE{-1, MENU_GOODS, MENU_CONSUMABLE, MENU_GOODS};

// What changes the bag, too. Whoever has asked for it may have gone with their page by then.
constexpr std::string_view CHANGES[] = {
    KEY_BUY_SHOP_ITEM,       KEY_BUY_GAMBLE_ITEM,       KEY_GET_BATTLE_REWARD_ITEM, KEY_GET_EXPLORE_REWARD_ITEM,
    KEY_REGISTER_DEVIL_CUBE, KEY_TAKEOUT_DEVIL_CUBE,    KEY_RECEIVE_POST,           KEY_SEND_POST,
    KEY_REGISTRATION_ITEM,   KEY_ENCHANT_ITEM,          KEY_ENCHANT_ITEM_BY_TICKET, KEY_MAGIC_ENCHANT_ITEM,
    KEY_TRANSCEND_ITEM,      KEY_GET_DISASSEMBLE_VALUE, KEY_SYNTHESIS_ITEM,         KEY_SUMMON,
    KEY_FEED_FRING,          KEY_MATERIAL_EXCHANGE,     KEY_EQUIP_EXCHANGE};

}  // namespace

bool InvenLayer::init(int structureNo) {
    _structureNo = structureNo;
    setContentSize({HALF_WIDTH, SIZE.height});
    return ListPage::init();
}

InvenLayer::~InvenLayer() {
    // The page may outlive the bag and points back to it. _page still holds the page at this
    // moment, so _taker can be used.
    if (_taker) _taker->_bag = nullptr;
}

void InvenLayer::build() {
    NinePatch* panel = NinePatch::create("popup6 copy.png", PANEL);
    addAt(this, panel, {1, 0}, ANCHOR_BOTTOM_LEFT);
    addTitleStrip(panel, text("0025"), "title_bg2.png");
    _table =
        ItemTableLayer::addTo(panel, {.look = ItemTableLook::Bag,
                                      .chooseMenu = [this](const Item& item) { return chooseMenu(item); },
                                      .onAction = [this](ItemAction action, Item* item) { act(action, item, _table); },
                                      .getHand = [this] { return &_hand; },
                                      .onClickUnlock = [this] { addInvenSlot(); }});
    // Hidden until onList() has brought the first items, so that no empty bag is shown while the
    // server is asked.
    _table->setVisible(false);
    makeAutoCleanButton();
}

void InvenLayer::ask() {
    reload();
}

void InvenLayer::onExit() {
    _hand.letGo();
    // The overlay hangs on the root of the screens and not on this node, so it would stay behind
    // when the bag goes.
    removeOverlay();
    ListPage::onExit();
}

void InvenLayer::reload() {
    request::getInvenList();
}

void InvenLayer::reloadTables() const {
    reload();
    if (const int storageNo = getStorageNo()) request::getStorageItemList(storageNo);
}

// --- The page beside it ---

void InvenLayer::setPage(Node* page) {
    _hand.letGo();
    // This has to happen while _page still holds the old page. The assignment below may release
    // it, and _taker would then point to nothing.
    if (_taker) _taker->_bag = nullptr;
    _page = page;
    // Null for a page that isn't an ItemTaker, and for no page at all; the other methods check for
    // that.
    _taker = dynamic_cast<ItemTaker*>(page);
    if (_taker) _taker->_bag = this;
    showChange();
}

std::vector<ItemTableLayer*> InvenLayer::getTables() const {
    std::vector<ItemTableLayer*> tables{_table};
    if (ItemTableLayer* other = _taker ? _taker->getItemTable() : nullptr) tables.push_back(other);
    return tables;
}

int InvenLayer::getStorageNo() const {
    const ItemTableLayer* storage = _taker ? _taker->getItemTable() : nullptr;
    return storage ? storage->getItems().getPageNo() : 0;
}

void InvenLayer::refresh() {
    std::vector<TakenItem> taken;
    if (_taker) taken = _taker->getTakenItems();
    // The page need not list an item that the server is still asked about, so its slot is marked
    // from here meanwhile.
    if (_isHandingOver) taken.push_back({.rNo = _handedRNo});
    // Tidying up is off while any item is taken. This must be read before the next line moves the
    // list away.
    _autoClean->setEnabled(taken.empty());
    _table->setTakenItems(std::move(taken));
    _table->refresh();
}

void InvenLayer::showChange() {
    // The page comes first, since its taken items may change with the bag, and refresh() asks it
    // for them.
    if (_taker) _taker->onBagChanged();
    refresh();
}

bool InvenLayer::handOver(Item* item, const Vec2* point) {
    // Only what lies in the bag can be handed over; an item of the storage's table ends here.
    if (!_taker || !_table->getItems().find(item->getRNo())) return false;
    const Node* area = _taker->getDropArea();
    // A drop needs an area that contains its point. An item offered from a menu has no point and
    // skips this.
    if (point && (!area || !area->containsStagePoint(*point))) return false;
    if (refusesWhileBusy()) return false;
    _handedRNo = item->getRNo();
    const bool isTaken = point ? _taker->takeDrop(item, *point) : _taker->takeItem(item);
    // A request that is under way right after the page took the item is read as the page's own.
    // The item then stays marked until onNetworkCallback() finds nothing loading any more. Without
    // a request, marking it is left to getTakenItems().
    _isHandingOver = isTaken && NetworkManager::getInstance()->isLoading();
    refresh();
    return isTaken;
}

// --- What the player does ---

QuickMenuKind InvenLayer::chooseMenu(const Item& item) const {
    const auto* found = std::ranges::find(MENUS, _structureNo, &BagMenu::structureNo);
    const BagMenu& menu = found == std::end(MENUS) ? BESIDE_ANYTHING_ELSE : *found;
    // The page's wish goes before the item's type. Beside the smithy a wanted consumable gets
    // MENU_WANTED, one that isn't wanted MENU_CONSUMABLE_BESIDE_SMITHY, and anything else
    // MENU_NOT_WANTED.
    if (_taker && _taker->wantsItem(item)) return menu.wanted;
    return item.getType() == "CONSUME" ? menu.consumable : menu.other;
}

void InvenLayer::act(ItemAction action, Item* item, ItemTableLayer* from) {
    switch (action) {
        case ItemAction::Sell:
            askToSell(this, item);
            break;
        case ItemAction::Move:
            startMove(item, from);
            break;
        // Both leave it to the page what taking the item means.
        case ItemAction::Equip:
        case ItemAction::Register:
            handOver(item);
            break;
        case ItemAction::Use:
            _use.ask(item);
            break;
        default:
            break;
    }
}

void InvenLayer::startMove(Item* item, ItemTableLayer* from) {
    if (item->getCount() < 2) {
        _hand.choosePlaceFor(from, item, 1);
        return;
    }
    // The popup answers later, when the bag may have left the stage or a new list may have
    // replaced the items. The references keep all three alive until then, and isRunning() tells
    // whether the bag is still shown. A count of 0 moves nothing.
    const auto move = [bag = RefPtr<InvenLayer>(this), item = RefPtr<Item>(item),
                       from = RefPtr<ItemTableLayer>(from)](int64_t count) {
        if (count > 0 && bag->isRunning()) bag->_hand.choosePlaceFor(from, item, static_cast<int>(count));
    };
    openPopup(QuantityInputPopup::create({.item = item, .onClose = move}));
}

void InvenLayer::addInvenSlot() {
    // Read once, so that the price on the alert is also the one checked when its button is
    // pressed.
    const int64_t price = gameData().getGameConfig().addInvenSlotPrice;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_door.mp3");
    // At a price of 50 the purse must hold 51. The purse is checked before startWaiting(), so that
    // nobody waits for a request that is never sent.
    Alert::show({.message = text("0167"),
                 .label1 = text("0002"),
                 .currency = Currency::Diamond,
                 .amount = price,
                 .onButton2 =
                     [this, price] {
                         // The last diamond stays in the purse.
                         if (!refusesWithout(Currency::Diamond, addSafely(price, int64_t{1})) &&
                             startWaiting(this, KEY_ADD_INVEN_SLOT))
                             request::addInvenSlot();
                     },
                 .asker = this});
}

// --- Tidying up ---

void InvenLayer::makeAutoCleanButton() {
    constexpr Size SIZE{34.5f, 35};
    _autoClean =
        makeButton({.picture = "button_rearrange.png", .size = SIZE, .onClick = [this] { onClickAutoCleanBtn(); }});
    // The button hangs two levels above the table, so build() has to put the table in its place
    // first.
    addAt(_table->getParent()->getParent(), _autoClean, {12, PANEL.height - 15}, ANCHOR_CENTER, 50);
}

void InvenLayer::onClickAutoCleanBtn() {
    _hand.letGo();
    askPlayer(this, text("0943"), [this] {
        // No request is sent in this case, so no overlay may appear either: there would be no
        // reply to take it away.
        if (!startWaiting(this, KEY_AUTO_CLEAN_INVEN)) return;
        // The overlay lasts through two requests: onTidied() asks for the new list, and onList()
        // takes the overlay down. A refusal, the timeout, a reconnect and leaving the page remove
        // it, too.
        _overlay = LoadingLayer::show(screens().getRoot(), text("0942"), NetworkManager::REPLY_TIMEOUT,
                                      [this] { removeOverlay(); });
        request::autoCleanInven();
    });
}

void InvenLayer::removeOverlay() {
    // The field is emptied before the node is removed, so a further call from any of those places
    // does nothing.
    if (_overlay) std::exchange(_overlay, nullptr)->removeFromParent();
}

// --- Replies ---

void InvenLayer::onNetworkCallback(const ServerMessage& message) {
    // An entry names the handler of a success and, where there is one, of a refusal. The two
    // exchanges have neither, as their success reloads the bag through CHANGES.
    static constexpr Reply<InvenLayer> REPLIES[] = {
        {KEY_GET_INVEN_LIST, &InvenLayer::onList, &InvenLayer::onListRefused},
        {KEY_INVEN_MOVE_ITEM, &InvenLayer::onMoved, &InvenLayer::onMoveRefused},
        {KEY_STORAGE_MOVE_ITEM, &InvenLayer::onMoved, &InvenLayer::onMoveRefused},
        {KEY_SELL_INVEN_ITEM, &InvenLayer::onSold},
        {KEY_EQUIP_ITEM, &InvenLayer::onWorn},
        {KEY_RELEASE_ITEM, &InvenLayer::onTakenOff},
        {KEY_ADD_QUICK_SLOT, &InvenLayer::onMadeReady},
        {KEY_REMOVE_QUICK_SLOT, &InvenLayer::onTakenBack},
        {KEY_ADD_INVEN_SLOT, &InvenLayer::onSlotsAdded},
        {KEY_AUTO_CLEAN_INVEN, &InvenLayer::onTidied, &InvenLayer::onNotTidied},
        {KEY_USE_CONSUME_ITEM, &InvenLayer::onUsed, &InvenLayer::onNotUsed},
        {KEY_MATERIAL_EXCHANGE},
        {KEY_EQUIP_EXCHANGE},
    };
    answer(this, REPLIES, message);
    const bool isChanged = message.isSuccess() && std::ranges::find(CHANGES, message.getKey()) != std::end(CHANGES);
    // Sales and moves are not among the CHANGES, because their handlers correct the tables
    // themselves. A page that keeps its outcome holds the reload back.
    if (isChanged && !(_taker && _taker->keepsOutcome())) reload();
    // Checked after reload(), so that a request started there can keep the item marked for as long
    // as it is loading.
    if (_isHandingOver && !NetworkManager::getInstance()->isLoading()) {
        _isHandingOver = false;
        refresh();
    }
}

// The bag is asked for as it is now, whatever was under way.
void InvenLayer::onReconnect() {
    // The reply that would have ended the handing over may never come now, so the mark is taken
    // off here.
    _isHandingOver = false;
    _hand.letGo();
    removeOverlay();
    ask();
}

void InvenLayer::onList(const ServerMessage& message) {
    // A move that is under way is left alone; otherwise the hand lets go before the slots are
    // replaced.
    if (!_hand.isMoving()) _hand.letGo();
    removeOverlay();
    ItemSlots items(gameData().getGameConfig().invenSlotCount, myNo());
    items.read(message["invenItemList"]);
    _table->setOpenCount(message["slotCnt"].asInt());
    _table->setItems(std::move(items));
    _table->setVisible(true);
    showChange();
}

// A list counts whatever else the server says.
void InvenLayer::onListRefused(const ServerMessage& message) {
    // A refusal that brings a list is treated like a success, and its message is not shown.
    if (message["invenItemList"]) {
        onList(message);
    } else {
        removeOverlay();
        showRefusal(message);
    }
}

void InvenLayer::onMoved(const ServerMessage& message) {
    // The hand is told of the move only if it awaits this very reply. If either call says no, the
    // tables can't be corrected from here and are fetched again.
    if (_hand.awaits(message) && _hand.onMoved(message["rNo"].asInt())) {
        showChange();
    } else {
        // Nobody was waiting for it any more, or the menu that it came out of was older than another change.
        reloadTables();
    }
}

void InvenLayer::onMoveRefused(const ServerMessage& message) {
    // Only the move that the hand is waiting for is undone on the screen; a late refusal of
    // another one just shows its message.
    if (_hand.awaits(message)) _hand.flyBack();
    if (_structureNo == STRUCTURE_STORAGE) {
        showRefusal(message);
    } else {
        showError(message["msg"].asText());
    }
}

void InvenLayer::onSold(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_sell.mp3");
    for (const JsonView entry : message["sellItemList"]) {
        const RefPtr<Item> item = Item::create(entry);
        showSpeech(item->getGradeColor(), text("0490", item->getName(), message["sellCount"].asInt()),
                   message["msg"].asText());
        // The item may have been sold out of the bag or out of the storage beside it, so both
        // tables are corrected. The count is what remains, not what went: 3 sold of 10 arrive as
        // 7.
        for (ItemTableLayer* table : getTables()) {
            table->getItems().setCount(item->getRNo(), message["remainCount"].asInt());
            table->refresh();
        }
    }
    showChange();
}

void InvenLayer::onWorn(const ServerMessage& message) {
    // When the reply doesn't name the item, the number from the request counts. A swap takes two
    // steps: the new piece leaves the bag here, and onTakenOff() puts in the one that it replaced.
    _table->getItems().remove(message["equipedItem"]["r_no"].asInt(message.asked("rNo").asInt()));
    onTakenOff(message);
}

void InvenLayer::onTakenOff(const ServerMessage& message) {
    // Putting gear on and filling a quick slot end here, too. Without a released item, only the
    // display is renewed.
    if (const JsonView item = message["releaseItem"]) _table->getItems().add(Item::create(item));
    showChange();
}

void InvenLayer::onMadeReady(const ServerMessage& message) {
    _table->getItems().remove(message.asked("rNo").asInt());
    onTakenOff(message);
}

void InvenLayer::onTakenBack(const ServerMessage& message) {
    _table->getItems().put(Item::create(message["itemInfo"]));
    showChange();
}

void InvenLayer::onSlotsAdded(const ServerMessage& message) {
    showMessage(text("0166"));
    // The reply gives the new total and not the number of slots added, just as the list does.
    _table->setOpenCount(message["slotCnt"].asInt());
    _table->refresh();
}

void InvenLayer::onTidied(const ServerMessage&) {
    showSpeech(COLOR_YELLOW, text("0944"), "");
    reload();
}

void InvenLayer::onNotTidied(const ServerMessage& message) {
    // No list follows a refusal, so onList() won't take the overlay away.
    removeOverlay();
    showRefusal(message);
}

void InvenLayer::onUsed(const ServerMessage& message) {
    _use.onUsed(message);
}

// The item may have gone meanwhile.
void InvenLayer::onNotUsed(const ServerMessage& message) {
    showError(message["msg"].asText());
    reload();
}

}  // namespace game
