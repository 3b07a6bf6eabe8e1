/*
 * Runs the page that enchants equipment, either for materials and a payment or with a ticket.
 * Normally, taking an item asks the server for terms; in ticket mode the item is placed without a
 * request, and the ticket taken next asks for them. Both replies go through showTerms(), which
 * stores chances, prices and the item as it will be, and draw() offers a start once that preview
 * exists. Starting leads through payments and questions to one of two requests, whose replies both
 * end in finishUpgrade().
 */
#include "inventory/EnchantLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "model/GameData.h"
#include "network/EnchantRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int FIRST_TICKET = 200;
constexpr int LAST_TICKET = 214;

// From these levels on, a failure may cost a level, or the item.
constexpr int RISKY_LEVEL = 3;
constexpr int DEADLY_LEVEL = 6;

// Both ends of the range count, so 200 and 214 are tickets. The type is tested too, as equipment
// may have a number in the same range.
bool isTicket(const Item& item) {
    return item.getType() == "ETC" && item.getNo() >= FIRST_TICKET && item.getNo() <= LAST_TICKET;
}

// What a smithy of that grade can enchant up to.
int getLevelCap(int smithyGrade) {
    constexpr int NO_CAP = 99;
    // Grade 1 gives 3, grade 2 gives 6 and grade 3 gives 9; other values, 0 included, give 99.
    return smithyGrade >= 1 && smithyGrade <= 3 ? 3 * smithyGrade : NO_CAP;
}

}  // namespace

// --- What it takes ---

bool EnchantLayer::wantsItem(const Item& item) const {
    return item.getType() == "EQUIP" || isTicket(item);
}

bool EnchantLayer::takeItem(Item* item) {
    const int cap = getLevelCap(getSmithyGrade());
    // Reaching the cap is enough to be refused: a smithy of grade 2 turns away an item at level 6.
    if (item->getEnchant() >= cap) return refuse(text("0624", cap));
    if (isTicket(*item)) return takeTicket(item);
    if (item->getType() != "EQUIP") return refuse(text(_usesTicket && getItem() ? "0682" : "0159"));
    if (item->getEnchant() >= gameData().getGameConfig().maxEnchantLevel) return refuse(text("0160"));
    if (_usesTicket) {
        // Ticket and preview belong to the item they were asked for, so both go before another is
        // placed. No request is sent here, as the terms depend on the ticket still to come.
        _after = _ticket = nullptr;
        setItem(item);
    } else {
        request::getEnchantInfo(item->getRNo());
    }
    return true;
}

bool EnchantLayer::takeTicket(Item* ticket) {
    if (!_usesTicket) return refuse(text("0681"));
    if (!getItem()) return refuse(text("0161"));
    // Neither is kept here; onTicketTerms() finds the ticket again by its number when the answer
    // comes.
    request::getEnchantTicketInfo(getItem()->getRNo(), ticket->getRNo());
    return true;
}

std::vector<TakenItem> EnchantLayer::getTakenItems() const {
    std::vector<TakenItem> taken = SmithyPage::getTakenItems();
    if (_ticket) taken.push_back({.name = _ticket->getName(), .count = 1});
    return taken;
}

void EnchantLayer::putBack() {
    // Cleared before the base class runs, so that a redraw from there finds no old preview.
    _after = _ticket = nullptr;
    SmithyPage::putBack();
}

const char* EnchantLayer::findTicketObstacle() const {
    // Needs both the item and _after. From level 5 to 7 the gain is 2 and the result null; 5 to 5
    // gives 0688, and 5 to 3 gives 0687.
    const int gain = _after->getEnchant() - getItem()->getEnchant();
    return gain > 0 ? nullptr : gain == 0 ? "0688" : "0687";
}

// --- What it shows ---

void EnchantLayer::draw() {
    Item* item = getItem();
    Node* icon = addItem(text("0036"), item ? std::vector{describeAbility(*item)} : std::vector<Node*>{});
    if (item) {
        const int durability = item->getEnchantDurability();
        const int full = gameData().getGameConfig().maxEnchantDurability;
        addAt(icon,
              makeLabel(std::to_string(durability) + "/" + std::to_string(full), 9,
                        durability < full ? COLOR_PINK : WHITE, SHADOW_MEDIUM, FONT_NUMBER),
              {icon->getWidth() / 2 + 0.5f, 2}, ANCHOR_BOTTOM, 99);
    }
    if (item && _after) {
        if (_ticket) {
            addMaterials(_ticket, _ticket->getName());
        } else {
            addMaterials();
        }
        addPreview(*_after, _after->getName(), {describeAbility(*_after)});
        // With a ticket only the gain counts, without one only the materials. onClickStart() makes
        // the same test again and tells the player the reason.
        addStartButton(
            text("0299"), [this] { onClickStart(); }, _ticket ? !findTicketObstacle() : hasMaterials());
    } else {
        drawEmptyArrow();
        addEmptyPreview();
    }
    addSwitch(text("0673"), _usesTicket, [this] { onClickTicketBtn(); });
}

void EnchantLayer::drawEmptyArrow() {
    if (_usesTicket) {
        addPlace(addArrow("arrow1.png"), 0.5f, "item/item_default_recipe.png", text("0673"));
    } else {
        addPlace(addArrow("arrow1_2.png"), 0.5f, "item/item_default_material.png", text("0977"));
    }
}

// --- What the player does ---

void EnchantLayer::onClickTicketBtn() {
    // The mode changes only while the page holds no item, so the player has to take it off first.
    if (getItem()) {
        refuse(text("0683"));
        return;
    }
    _usesTicket = !_usesTicket;
    showError(text(_usesTicket ? "0671" : "0672"));
    redraw();
}

void EnchantLayer::onClickStart() {
    if (_ticket) {
        if (const char* obstacle = findTicketObstacle()) {
            refuse(text(obstacle));
            return;
        }
        // A ticket has a single choice, with no currency or price, and its chance is taken from
        // diamondPercent. Choosing it still asks before the ticket is used.
        openPayments(
            {{.picture = "icon_hammer2.png",
              .title = text("0689"),
              .note = text("0331"),
              .chance = formatText("%.1f%%", _terms.diamondPercent),
              .onChoose = [this] { setQuestion(askPlayer(this, text("0690"), [this] { enchantByTicket(); })); }}});
        return;
    }
    if (!hasMaterials()) {
        refuse(text("0304"));
        return;
    }
    // The handler copies currency and price, because it runs long after offer() has returned.
    const auto offer = [this](const char* picture, const char* title, double percent, Currency currency,
                              int64_t price) {
        return Payment{.picture = picture,
                       .title = text(title),
                       .note = text("0331"),
                       .chance = formatText("%.1f%%", percent),
                       .currency = currency,
                       .price = price,
                       .onChoose = [this, currency, price] { choosePayment(currency, price); }};
    };
    openPayments({offer("icon_hammer1.png", "0330", _terms.goldPercent, Currency::Gold, _terms.gold),
                  offer("icon_hammer2.png", "0332", _terms.diamondPercent, Currency::Diamond, _terms.diamond)});
}

void EnchantLayer::choosePayment(Currency currency, int64_t price) {
    // The item may have left the page while the payments were open, so it is checked before its
    // level is read.
    if (!getItem() || refusesWithout(currency, price)) return;
    const int level = getItem()->getEnchant();
    // Levels 0 to 2 start at once, 3 to 5 ask with 0334, and 6 and above with 0335.
    if (level < RISKY_LEVEL) {
        enchant(currency);
        return;
    }
    askAboutItem({.message = text(level < DEADLY_LEVEL ? "0334" : "0335"),
                  .label1 = text("0004"),
                  .currency = currency,
                  .amount = price,
                  .onButton2 = [this, currency] { enchant(currency); },
                  .asker = this});
}

void EnchantLayer::enchant(Currency currency) {
    if (getItem() && beginUpgrade(KEY_ENCHANT_ITEM, Upgrade::Enchant))
        request::enchantItem(getItem()->getRNo(), currency);
}

void EnchantLayer::enchantByTicket() {
    // putBack() clears the ticket, so both are checked again after the question. The request goes
    // out only once beginUpgrade() agrees.
    if (getItem() && _ticket && beginUpgrade(KEY_ENCHANT_ITEM_BY_TICKET, Upgrade::Enchant))
        request::enchantItemByTicket(getItem()->getRNo(), _ticket->getRNo());
}

// --- Replies ---

void EnchantLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<EnchantLayer> REPLIES[] = {
        {KEY_GET_ENCHANT_INFO, &EnchantLayer::onTerms},
        {KEY_GET_ENCHANT_TICKET_INFO, &EnchantLayer::onTicketTerms},
        {KEY_ENCHANT_ITEM, &EnchantLayer::onEnchanted, &EnchantLayer::onWorkRefused},
        {KEY_ENCHANT_ITEM_BY_TICKET, &EnchantLayer::onEnchanted, &EnchantLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

void EnchantLayer::showTerms(const ServerMessage& message, Item* ticket) {
    // Filled by position, so the values must keep the order of the fields in Terms; two swapped
    // percentages would still compile.
    _terms = {message["goldPercent"].asDouble(), message["diamondPercent"].asDouble(), message["gold"].asInt64(),
              message["diamond"].asInt64()};
    _after = Item::create(message["afterItem"]);
    _ticket = ticket;
    // Comes last, so that what is drawn for the new item finds its terms, preview and ticket in
    // place. The item on the page becomes the one the server described.
    setItem(Item::create(message["beforeItem"]), readRecords<Item>(message["materialList"]));
}

void EnchantLayer::onTerms(const ServerMessage& message) {
    // Null also drops a ticket from earlier terms, which turns draw() and onClickStart() to
    // materials.
    showTerms(message, nullptr);
}

void EnchantLayer::onTicketTerms(const ServerMessage& message) {
    // The item may have gone back into the bag, or another have come.
    Item* ticket = findInBag(message.asked("consumeRNo").asInt());
    if (!ticket || !getItem() || !message.mayAnswer("rNo", getItem()->getRNo())) return;
    showTerms(message, ticket);
    // The terms are shown even when the ticket is of no use; taking things back is left to the
    // message's callback.
    if (const char* obstacle = findTicketObstacle()) showMessage(this, text(obstacle), [this] { putBack(); });
}

void EnchantLayer::onEnchanted(const ServerMessage& message) {
    // BetterItemResult chooses its show by this condition, and isSaved decides there whether the
    // item is mended.
    finishUpgrade({.item = Item::create(message["afterItem"]),
                   .condition = message["condition"].asInt(),
                   .isSaved = message["duraUsed"].asInt() == 1});
}

}  // namespace game
