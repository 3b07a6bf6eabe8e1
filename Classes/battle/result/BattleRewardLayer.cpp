/*
 * Runs the closing scene of a battle as a chain of steps: the result arrives, a sound plays, the
 * crystal shows, then the panel with its banner and view. A defeat brings the buttons at once; a
 * victory outside the arena puts up a chest, whose touch asks for the rewards. _chestState goes
 * from None through Waiting and Asked to Open, and the handlers use it to drop replies that come
 * out of turn. With a full bag the rewards are fetched from a second list, and a shop opens after
 * they are shown.
 */
#include "battle/result/BattleRewardLayer.h"

#include <algorithm>
#include <utility>

#include "battle/result/BattleRewardRecordPopup.h"
#include "battle/result/ResultCrystal.h"
#include "battle/result/ResultEffects.h"
#include "battle/result/ResultView.h"
#include "battle/result/RewardStrip.h"
#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "market/RewardShopLayer.h"
#include "model/Me.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RewardChest.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

using ClearType = BattleResult::ClearType;

constexpr int DIM = 125;
constexpr int DIM_BEHIND_SHOP = 153;
constexpr int Z_SHOP_COVER = 100;
enum ZOrder { Z_CHEST = 5, Z_ITEMS = 6, Z_BANNER = 30 };  // on the panel

constexpr float MUSIC_REST = 1;  // between the battle and the crystal

constexpr Vec2 OK_PLACE{ResultView::SIZE.width / 2, 25};
// The button is 50 wide and placed by its centre, so 12 + 25 leaves a margin of 12 to the panel's
// right edge.
constexpr Vec2 RECORD_PLACE{ResultView::SIZE.width - 12 - 25, 25};
constexpr float ITEM_ROOM = 24;  // half of what the main item takes

}  // namespace

bool BattleRewardLayer::init(ClearType type, const JsonView& reply) {
    // The type and the arena's result are stored before Popup::init(), so that build() and ask()
    // find them whenever the base class calls them.
    _type = type;
    _clearNo = reply["clearNo"].asInt();
    if (type == ClearType::Arena) {
        const Character* me = myCharacter();
        const JsonView users = reply["arenaUserList"];
        // Without a character of the player's own, -1 stands in for its number.
        _result = readArenaResult(users, me ? me->getNo() : -1);
        _arenaRecords = readArenaRecords(users);
    }
    return Popup::init();
}

void BattleRewardLayer::build() {
    takeBackKey(this);
    _stage = coverScreen(this, DIM);
    // The arena's result came with the reply that opened this layer, so there is nothing to wait
    // for.
    if (_type == ClearType::Arena) showResult(_result);
}

// Picks the request that fits how far the scene has come: a touched chest wants its rewards, a
// missing character means that the result has not arrived. In between, and in the arena, nothing
// is asked.
void BattleRewardLayer::ask() {
    if (_chestState == Chest::Asked) {
        request::getBattleReward(_clearNo);
    } else if (_type == ClearType::Dungeon && !_result.character) {
        request::getBattleResult(_clearNo);
    } else if (_type == ClearType::Altar && !_result.character) {
        request::getAltarResult(_clearNo);
    }
}

void BattleRewardLayer::onExit() {
    SoundManager::stopSound(CHANNEL_EFFECT);
    Popup::onExit();
}

void BattleRewardLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<BattleRewardLayer> REPLIES[] = {
        {KEY_GET_BATTLE_RESULT, &BattleRewardLayer::onResult, &BattleRewardLayer::onNoResult},
        {KEY_GET_ALTAR_RESULT, &BattleRewardLayer::onResult, &BattleRewardLayer::onNoResult},
        {KEY_GET_BATTLE_REWARD, &BattleRewardLayer::onReward, &BattleRewardLayer::onNoReward},
        {KEY_GET_BATTLE_REWARD_INVEN_LIST, &BattleRewardLayer::onRewardInvenList,
         &BattleRewardLayer::onNoRewardInvenList},
    };
    answer(this, REPLIES, message);
}

// --- The result ---

void BattleRewardLayer::onResult(const ServerMessage& message) {
    // The character doubles as the mark that a result is in; a second reply must not start the
    // scene again.
    if (!_result.character) showResult(readBattleResult(_type, message.json()));
}

// Nothing to see, but the player must get home.
void BattleRewardLayer::onNoResult(const ServerMessage& message) {
    if (_result.character) return;
    showRefusal(message);
    // There is no panel yet, so the button goes on the stage itself. The check keeps repeated
    // refusals from piling up buttons.
    if (!_okButton) addOkButton(_stage, Vec2{_stage->getWidth() / 2, _stage->getHeight() / 4});
}

void BattleRewardLayer::showResult(BattleResult result) {
    _result = std::move(result);
    SoundManager::stopSound(CHANNEL_BGM);
    SoundManager::playSound(CHANNEL_EFFECT, _result.isWon() ? "fx_win.mp3" : "fx_lose.mp3");
    scheduleOnce("showCrystal", MUSIC_REST, [this](float) { showCrystal(); });
}

void BattleRewardLayer::showCrystal() {
    showResultCrystal(_stage, _result.isWon(), [this] { showPanel(); });
}

void BattleRewardLayer::showPanel() {
    SoundManager::playSound(CHANNEL_BGM, "bgm_world2.mp3", true);
    makePanel({.size = ResultView::SIZE, .picture = "popup5.png", .dims = false, .closeButton = false});
    // The banner stands out above; a low screen has no room for both.
    const float room = (_stage->getHeight() - ResultView::SIZE.height) / 2;
    // Moves the panel down by the free room above it, but by 7 at most: a room of 20 gives 7, a
    // room of 3 gives 3, and a panel taller than the stage stays where it is.
    getPanel()->setPositionY(getPanel()->getPositionY() - std::clamp(room, 0.0f, 7.0f));
    addBanner();
    _view = createResultView(_result, [this] {
        // After a defeat the buttons are added below without waiting for the view, so a later call
        // must not add a second pair.
        if (!_okButton) addButtons();
    });
    getPanel()->addChild(_view);

    const bool isArena = _type == ClearType::Arena;
    if (_result.isWon()) {
        // With a chest the buttons wait until showRewards; a won arena has no chest and gets them
        // through the view's callback.
        if (!isArena) addChest();
        return;
    }
    addButtons();
    if (isArena) return;
    Label* consolation = makeLabel(text("0360"), 9, COLOR_SILVER);
    fitWidth(consolation, _view->getRewardBox().size.width - 10);
    fadeInLater(addAt(getPanel(), consolation, centreOf(_view->getRewardBox()), ANCHOR_CENTER, Z_ITEMS), 0, 0.3f);
}

// Unrolls over the panel's upper edge.
void BattleRewardLayer::addBanner() {
    Node* banner = makeResultBanner(_result.isWon());
    banner->setScale(0.75f);
    addAt(getPanel(), banner, {ResultView::SIZE.width / 2, ResultView::SIZE.height}, ANCHOR_CENTER, Z_BANNER);
    unfold(banner, 0.25f, "fx_button02.mp3");
    // Waits until the banner has unfolded, then lets it sink by 15.
    banner->runAction(action::sequence({action::delay(0.75f), action::moveBy(0.25f, {0, -15})}));
}

// --- The chest ---

void BattleRewardLayer::addChest() {
    _chestState = Chest::Waiting;
    _chest = makeRewardChest([this] {
        // The state changes before the request goes out, because onReward ignores a reply unless
        // the chest is Asked. It also makes ask() repeat this request.
        _chestState = Chest::Asked;
        request::getBattleReward(_clearNo);
        _view->onChestTouched();
    });
    addAt(getPanel(), _chest, centreOf(_view->getRewardBox()), ANCHOR_CENTER, Z_CHEST);
}

void BattleRewardLayer::onReward(const ServerMessage& message) {
    if (_chestState != Chest::Asked) return;
    const JsonView rewards = message["rewardList"];
    // No list together with this flag means that the bag is full. The chest stays Asked until the
    // second list has come.
    if (!rewards && message["isInvenOpen"].asInt() == 1) {
        _isBagFull = true;
        request::getBattleRewardInvenList(_clearNo);
        return;
    }
    readRewards(rewards, false);
    openItemBox();
}

void BattleRewardLayer::onNoReward(const ServerMessage& message) {
    if (_chestState != Chest::Asked) return;
    showRefusal(message);
    // The box opens after a refusal too, with no items, because showRewards is what brings the
    // buttons.
    openItemBox();
}

void BattleRewardLayer::onRewardInvenList(const ServerMessage& message) {
    // The shop beside the full bag asks again after a break, and no longer hears of what has been taken.
    if (_chestState == Chest::Open) return;
    readRewards(message["rewardList"], true);
    showRewardsInBag();
}

void BattleRewardLayer::onNoRewardInvenList(const ServerMessage& message) {
    showRefusal(message);
    showRewardsInBag();
}

void BattleRewardLayer::showRewardsInBag() {
    // Both conditions are needed: the list may open the box only if onReward has sent for it, and
    // only once.
    if (_isBagFull && _chestState == Chest::Asked) openItemBox();
}

void BattleRewardLayer::readRewards(const JsonView& rewards, bool isFromBag) {
    _mainItem = nullptr;
    _items.clear();
    for (const JsonView reward : rewards) {
        RefPtr<Item> item = Item::create(reward);
        // The list from the bag is taken in its order, the first item being the main one;
        // otherwise the reward itself says so. If the second of three is primary, a dungeon keeps
        // the first and third in _items, the altar all three.
        const bool isMain = isFromBag ? !_mainItem : reward["isPrimary"].asInt() == 1;
        if (isMain) _mainItem = item;
        // The altar has no place for a large picture.
        if (!isMain || _type == ClearType::Altar) _items.push_back(std::move(item));
    }
}

void BattleRewardLayer::openItemBox() {
    _chestState = Chest::Open;
    _view->onChestOpened();
    showRewards();
}

void BattleRewardLayer::showRewards() {
    removeRewardChest(_chest);
    if (_mainItem && _type != ClearType::Altar) showMainItem();
    addButtons();
    const Rect box = _view->getRewardBox();
    _strip = addAt(getPanel(), RewardStrip::create(_items, _mainItem ? "" : text("0446")),
                   {centreOf(box).x, box.origin.y + 4}, ANCHOR_BOTTOM, Z_ITEMS);
    popIn(_strip);
    // This comes last because closeTempShop marks the strip and the main picture, which must exist
    // by then.
    if (_isBagFull) showMessage(this, text("0367"), [this] { openTempShop(); });
}

void BattleRewardLayer::showMainItem() {
    const Rect box = _view->getRewardBox();
    const float y = box.origin.y + box.size.height - ITEM_ROOM;
    _mainPicture =
        addAt(getPanel(), makeItemIcon(*_mainItem, true, true), {box.origin.x + ITEM_ROOM, y}, ANCHOR_CENTER, Z_ITEMS);
    popIn(_mainPicture);
    // The picture's centre lies 24 from the left edge, so the name starts at 48. In a box 200 wide
    // it gets 200 - 48 - 5 = 147.
    const float left = box.origin.x + 2 * ITEM_ROOM;
    Label* name =
        makeParagraph(_mainItem->getName(), 8.5f, _mainItem->getGradeColor(), box.origin.x + box.size.width - left - 5);
    popIn(addAt(getPanel(), name, {left, y}, ANCHOR_LEFT, Z_ITEMS));
}

void BattleRewardLayer::openTempShop() {
    // The cover lives as long as the shop; the callback takes it away before the items are marked.
    Node* cover = coverScreen(this, DIM_BEHIND_SHOP, Z_SHOP_COVER);
    const auto closed = [this, cover](const std::vector<RefPtr<Item>>& kept) {
        cover->removeFromParent();
        closeTempShop(kept);
    };
    openPopup(RewardShopLayer::open(RewardSource::Battle, _clearNo, closed));
}

void BattleRewardLayer::closeTempShop(const std::vector<RefPtr<Item>>& kept) {
    // At the altar _mainPicture stays null, and the main item is marked in the strip with the
    // others.
    if (_mainPicture && !isKept(*_mainItem, kept)) crossOut(_mainPicture);
    _strip->setKeptItems(kept);
}

// --- The way home ---

void BattleRewardLayer::addButtons() {
    addOkButton(getPanel(), OK_PLACE);
    RVKControlButton* record = makeButton(
        {.picture = "button3.png", .size = {50, 25}, .text = text("0368"), .onClick = [this] { onClickRecordBtn(); }});
    record->setStaysFlat(true);
    popIn(addAt(getPanel(), record, RECORD_PLACE, ANCHOR_CENTER, Z_ITEMS));
}

void BattleRewardLayer::addOkButton(Node* parent, Vec2 place) {
    // Other methods read _okButton as the sign that the player can leave: the back key clicks it,
    // and the view's callback adds no buttons if it is set.
    _okButton =
        makeButton({.picture = "button3.png", .size = {88, 28}, .text = text("0001"), .fontSize = 10, .onClick = [] {
                        request::finishBattle();
                    }});
    _okButton->setStaysFlat(true);
    popIn(addAt(parent, _okButton, place, ANCHOR_CENTER, Z_ITEMS));
}

void BattleRewardLayer::onClickRecordBtn() {
    // The arena's popup gets its own copy of the records; for other battles the popup asks for
    // them by number.
    openPopup(_type == ClearType::Arena ? BattleRewardRecordPopup::create(_arenaRecords)
                                        : BattleRewardRecordPopup::create(_clearNo));
}

// With a button the key acts as "OK". While a chest still waits, it shows an error instead of
// leaving; before that it does nothing.
void BattleRewardLayer::onBackKey() {
    if (_okButton) {
        _okButton->click();
    } else if (_chestState != Chest::None) {
        showError(text("0473"));
    }
}

}  // namespace game
