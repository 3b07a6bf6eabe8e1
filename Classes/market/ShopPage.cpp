/*
 * Provides what shop pages share: a shelf beside the bag, purchase and sale dialogues, and the
 * message about what was bought. A derived page calls makeShelf while it is built and fillShelf
 * when its goods arrive; a choice on the shelf comes back to it through onClickBuy.
 */
#include "market/ShopPage.h"

#include <algorithm>

#include "core/SoundManager.h"
#include "core/Texts.h"
#include "inventory/ItemActions.h"
#include "model/GameData.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int SLOTS_AT_LEAST = 20;

}  // namespace

void ShopPage::makeShelf(const Shelf& options) {
    makeFrame(options.title, HALF_WIDTH);
    _shelf = ItemTableLayer::addTo(getFrame(), {.look = options.look,
                                                .chooseMenu = [menu = options.menu](const Item&) { return menu; },
                                                .onAction =
                                                    [this](ItemAction action, Item* item) {
                                                        if (action == ItemAction::Buy) onClickBuy(item);
                                                    },
                                                .infoType = options.infoType});
    // Shows empty slots while the goods are on their way.
    fillShelf({});
}

void ShopPage::fillShelf(const std::vector<RefPtr<Item>>& goods) {
    // The configured number of slots counts only above 20: 12 gives 20, 32 gives 32.
    ItemSlots slots(std::max(SLOTS_AT_LEAST, gameData().getGameConfig().shopSlotCount));
    for (const auto& item : goods) slots.put(item);
    _shelf->setItems(std::move(slots));
}

bool ShopPage::takeDrop(Item* item, Vec2) {
    askToSell(this, item, true);
    // The drop counts as accepted even though the player has yet to answer the question.
    return true;
}

void ShopPage::askToBuy(Item* item, const std::function<void(int count)>& buy) {
    // The qualifier is needed: without it the name would mean this method, which hides the free
    // function.
    game::askToBuy(this, item, countInBag(*item), buy);
}

void ShopPage::showBought(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    for (const JsonView entry : message["buyItemList"]) {
        const RefPtr<Item> item = Item::create(entry);
        // An answer without a count is taken to mean one piece.
        showSpeech(item->getGradeColor(), text("0490", item->getName(), message["count"].asInt(1)), message.getText());
    }
}

}  // namespace game
