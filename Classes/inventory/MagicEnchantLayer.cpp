/*
 * Puts the magic of a recipe on a piece of equipment, for gold or diamonds. The equipment has to
 * come first; a recipe added to it is at first only asked about, and the server's terms then bring
 * the recipe, its magic, the prices and the materials together. From then on draw offers the start
 * button, which leads through the choice of payment to the request, and the reply ends in
 * finishUpgrade. Other equipment, or putting back, drops the recipe, and the work can't start
 * until new terms arrive.
 */
#include "inventory/MagicEnchantLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "model/GameData.h"
#include "network/EnchantRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Price.h"

namespace game {
namespace {

constexpr float MAGIC_WIDTH = 118;

// The highest grade of recipes in a smithy of that grade.
int getRecipeCap(int smithyGrade) {
    // Grade 1 gives 2 and grade 4 gives 5; a grade outside 1 to 4, such as 0 or 5, falls back to
    // 1.
    return smithyGrade >= 1 && smithyGrade <= 4 ? smithyGrade + 1 : 1;
}

// Empty for a number that the game does not know.
std::string describeMagic(int magicNo) {
    const MagicEnchantInfo* magic = gameData().findMagicEnchant(magicNo);
    return magic ? text("0559", magic->meName, magic->meDesc) : "";
}

Node* makeMagicLine(const std::string& words) {
    return makeParagraph(words, 8, COLOR_SKY_BLUE, MAGIC_WIDTH);
}

}  // namespace

bool MagicEnchantLayer::wantsItem(const Item& item) const {
    return item.getType() == "EQUIP" || item.getType() == "RECIPE";
}

bool MagicEnchantLayer::takeItem(Item* item) {
    if (item->getType() == "RECIPE") return takeRecipe(*item);
    if (item->getType() != "EQUIP") return refuse(text("0163"));
    // The old recipe was checked against the part of the former item, so it must not stay beside a
    // new one.
    _recipe = nullptr;
    setItem(item);
    return true;
}

// Checks the recipe against the equipment and the smithy, then asks for its terms. True means only
// that the question was sent: _recipe stays as it was until onTerms gets the answer.
bool MagicEnchantLayer::takeRecipe(const Item& recipe) {
    if (!getItem()) return refuse(text("0161"));
    if (recipe.getPart() != getItem()->getPart()) return refuse(text("0162"));
    if (recipe.getGrade() > getRecipeCap(getSmithyGrade())) return refuse(text("0625", recipe.getGradeName()));
    request::getMagicEnchantInfo(getItem()->getRNo(), recipe.getRNo());
    return true;
}

// The recipe counts as taken only once its terms have come, because _recipe is empty before that.
std::vector<TakenItem> MagicEnchantLayer::getTakenItems() const {
    std::vector<TakenItem> taken = SmithyPage::getTakenItems();
    if (_recipe) taken.push_back({.rNo = _recipe->getRNo()});
    return taken;
}

void MagicEnchantLayer::putBack() {
    _recipe = nullptr;
    SmithyPage::putBack();
}

// --- What it shows ---

void MagicEnchantLayer::draw() {
    Item* item = getItem();
    if (!item) {
        addItem(text("0037"), {});
    } else {
        const std::string magic = describeMagic(item->getMagicEnchant());
        addItem({}, {makeMagicLine(magic.empty() ? text("0298") : magic)});
    }
    // Without a recipe there are no materials, result or price to show, so the page ends here with
    // empty places and no start button.
    if (!item || !_recipe) {
        addPlace(addArrow("arrow1_2.png"), 0.28f, "item/item_default_recipe.png", text("0297"));
        addEmptyPreview();
        return;
    }
    addMaterials(_recipe, text("0297"));
    addPreview(*item, item->getName(), {makeMagicLine(describeMagic(_magicNo))});
    addStartButton(
        text("0299"), [this] { onClickStart(); }, hasMaterials());
}

// --- What the player does ---

void MagicEnchantLayer::onClickStart() {
    // Checked again at the press, so that the payments never open while materials are lacking.
    if (!hasMaterials()) {
        refuse(text("0304"));
        return;
    }
    // An offer in the currency that the recipe does not take is closed but keeps its callback, so
    // a press on it still reaches choosePayment, which tells the player why. With Currency::None
    // both offers are closed.
    const auto offer = [this](const char* picture, const char* title, const char* note, Currency currency,
                              int64_t price) {
        return Payment{.picture = picture,
                       .title = text(title),
                       .note = text(note),
                       .currency = currency,
                       .price = price,
                       .isClosed = _currency != currency,
                       .onChoose = [this, currency, price] { choosePayment(currency, price); }};
    };
    openPayments({offer("icon_wand1.png", "0300", "0301", Currency::Gold, _goldPrice),
                  offer("icon_wand2.png", "0302", "0303", Currency::Diamond, _diamondPrice)});
}

void MagicEnchantLayer::choosePayment(Currency currency, int64_t price) {
    const bool isGold = currency == Currency::Gold;
    if (_currency != currency) {
        // The words depend on the currency that was pressed, not on the one that the recipe takes.
        refuse(text(isGold ? "0305" : "0306"));
        return;
    }
    if (refusesWithout(currency, price)) return;
    // Gold starts the work at once; diamonds are confirmed by one more question first.
    if (isGold) {
        addMagic();
        return;
    }
    askAboutItem({.message = text("0307"),
                  .label1 = text("0004"),
                  .currency = Currency::Diamond,
                  .amount = price,
                  .onButton2 = [this] { addMagic(); },
                  .asker = this});
}

void MagicEnchantLayer::addMagic() {
    // Item and recipe are looked at again because the player may have changed them while the
    // payments or the question were open. They stand before beginUpgrade, so that no upgrade is
    // begun with one of them missing.
    if (getItem() && _recipe && beginUpgrade(KEY_MAGIC_ENCHANT_ITEM, Upgrade::Magic))
        request::magicEnchantItem(getItem()->getRNo(), _recipe->getRNo());
}

// --- Replies ---

void MagicEnchantLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<MagicEnchantLayer> REPLIES[] = {
        {KEY_GET_MAGIC_ENCHANT_INFO, &MagicEnchantLayer::onTerms},
        {KEY_MAGIC_ENCHANT_ITEM, &MagicEnchantLayer::onAdded, &MagicEnchantLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

void MagicEnchantLayer::onTerms(const ServerMessage& message) {
    // The item may have gone back into the bag, or another have come.
    if (!getItem() || !message.mayAnswer("rNo", getItem()->getRNo())) return;
    const JsonView recipe = message["recipeInfo"];
    // Built from the reply and not from the item that the player chose, so recipe, magic and
    // prices come from the same answer.
    _recipe = Item::create(recipe);
    _magicNo = recipe["me_no"].asInt();
    _goldPrice = message["goldPrice"].asInt64();
    _diamondPrice = message["diamondPrice"].asInt64();
    _currency = readCurrency(message["priceType"]);
    // The equipment stays the same; setting it again hands over the materials that this recipe
    // needs.
    setItem(getItem(), readRecords<Item>(recipe["materialList"]));
}

void MagicEnchantLayer::onAdded(const ServerMessage& message) {
    finishUpgrade({.item = Item::create(message["itemInfo"])});
}

}  // namespace game
