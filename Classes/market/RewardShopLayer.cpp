/*
 * Keeps a shelf of waiting rewards in step with the server and remembers which of them have left
 * it. Each reward exists twice: as the item itself, and as a clone that carries the reward's
 * number and its slot on the shelf. Both a full list and the answer to a single taking pass
 * through moveTaken, which collects the items that are gone; refresh then redraws the shelf. When
 * the menu closes, the collected items go to the caller.
 */
#include "market/RewardShopLayer.h"

#include <algorithm>
#include <array>
#include <utility>

#include "core/SoundManager.h"
#include "core/Texts.h"
#include "model/StructureNo.h"
#include "network/DungeonLobbyRequests.h"
#include "network/FringRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/ZOrders.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

// Until they are there, nobody knows what the player has got.
constexpr std::array ANSWERS = {KEY_GET_BATTLE_REWARD_INVEN_LIST, KEY_EXPLORE_REWARD_INVEN_LIST,
                                KEY_GET_BATTLE_REWARD_ITEM, KEY_GET_EXPLORE_REWARD_ITEM};

}  // namespace

Node* RewardShopLayer::open(RewardSource source, int no, Closed closed) {
    const RefPtr<RewardShopLayer> shop = make<RewardShopLayer>(source, no);
    // The callback holds a reference to the shop, so the list of taken rewards can still be read
    // when the menu closes.
    const auto tellTaken = [shop, closed = std::move(closed)] {
        if (closed) closed(shop->getTakenRewards());
    };
    return MenuLayer::create({.structureNo = STRUCTURE_SHOP,
                              .page = shop,
                              .farewell = text("0550"),
                              .refusesToClose = [] { return std::ranges::any_of(ANSWERS, refusesUntilAnswered); },
                              .closed = tellTaken});
}

bool RewardShopLayer::init(RewardSource source, int no) {
    // Set before the base class starts up, because ask() chooses its request by these two.
    _source = source;
    _no = no;
    return ShopPage::init();
}

void RewardShopLayer::build() {
    makeShelf({.title = text("0149"), .menu = MENU_REWARD_SHOP});
    DescriptionLayer::show(GUIDE_TEMPORARY_SHOP, Z_GUIDE);
}

void RewardShopLayer::ask() {
    if (_source == RewardSource::Battle) {
        request::getBattleRewardInvenList(_no);
    } else {
        request::exploreRewardInvenList(_no);
    }
}

void RewardShopLayer::onClickBuy(Item* item) {
    // On the shelf this is the number of the reward, not the item's own.
    askPlayer(this, text("0617", item->getName()), [this, no = item->getRNo()] { take(no); });
}

void RewardShopLayer::take(int rewardNo) {
    const bool isFromBattle = _source == RewardSource::Battle;
    // The key has to belong to the request that follows, as its reply is what ends the waiting.
    // While an answer is still due, a second taking is dropped here.
    if (!startWaiting(this, isFromBattle ? KEY_GET_BATTLE_REWARD_ITEM : KEY_GET_EXPLORE_REWARD_ITEM)) return;
    if (isFromBattle) {
        request::getBattleRewardItem(rewardNo);
    } else {
        request::getExploreRewardItem(rewardNo, _no);
    }
}

// --- Replies ---

void RewardShopLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<RewardShopLayer> REPLIES[] = {
        {KEY_GET_BATTLE_REWARD_INVEN_LIST, &RewardShopLayer::onRewards},
        {KEY_EXPLORE_REWARD_INVEN_LIST, &RewardShopLayer::onRewards},
        {KEY_GET_BATTLE_REWARD_ITEM, &RewardShopLayer::onTaken},
        {KEY_GET_EXPLORE_REWARD_ITEM, &RewardShopLayer::onTaken},
    };
    answer(this, REPLIES, message);
}

void RewardShopLayer::onRewards(const ServerMessage& message) {
    const JsonView list = message["rewardList"];
    // A reward that was on the shelf but is missing from the new list counts as taken: with 11, 12
    // and 13 on the shelf and 11 and 13 in the list, 12 is moved. This must come before the shelf
    // is cleared. On the first list the shelf is still empty, so nothing is moved.
    moveTaken([&list](const Reward& reward) {
        for (const JsonView entry : list)
            if (entry["rewardNo"].asInt() == reward.onShelf->getRNo()) return false;
        return true;
    });
    _rewards.clear();
    for (const JsonView entry : list) {
        Item* item = Item::create(entry);
        item->setPrice(0);
        // The clone takes the shelf's numbers so that the original keeps its own, for it is the
        // original that the caller receives in the end.
        Item* onShelf = Item::clone(*item);
        onShelf->setRNo(entry["rewardNo"].asInt());
        // The size before the insertion gives slots 1, 2, 3 and so on.
        onShelf->setSlotNo(static_cast<int>(_rewards.size()) + 1);
        _rewards.push_back({item, onShelf});
    }
    refresh();
}

void RewardShopLayer::onTaken(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    moveTaken(
        [no = message.asked("rewardNo").asInt()](const Reward& reward) { return reward.onShelf->getRNo() == no; });
    refresh();
}

void RewardShopLayer::moveTaken(const std::function<bool(const Reward&)>& isTaken) {
    // Items are saved before their rewards are erased. The test runs twice for a reward, so it
    // must give the same answer both times.
    for (const Reward& reward : _rewards)
        if (isTaken(reward)) _taken.push_back(reward.item);
    std::erase_if(_rewards, isTaken);
}

void RewardShopLayer::refresh() {
    std::vector<RefPtr<Item>> goods;
    // Slots are not numbered anew, so a taken reward leaves a gap until the next full list.
    for (const Reward& reward : _rewards) goods.push_back(reward.onShelf);
    fillShelf(goods);
}

}  // namespace game
