#include "inventory/SynthesisLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "network/EnchantRequests.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"

namespace game {
namespace {

constexpr const char* ASKS_FIRST = "synthesisCheckBtn";

// Materials up to this one can be combined; of the last one it takes fewer.
constexpr int LAST_MATERIAL = 5;
constexpr int NEEDED = 10;
constexpr int NEEDED_OF_LAST = 3;

bool isGear(const Item& item) {
    return item.getType() == "EQUIP";
}

int countNeeded(const Item& item) {
    return item.getNo() == LAST_MATERIAL ? NEEDED_OF_LAST : NEEDED;
}

// The text that says that there are too few of it; null when there are enough.
const char* findShortage(const Item& item) {
    if (isGear(item) || item.getCount() >= countNeeded(item)) return nullptr;
    return item.getNo() == LAST_MATERIAL ? "0674" : "0145";
}

}  // namespace

bool SynthesisLayer::wantsItem(const Item& item) const {
    return isGear(item) || (item.getType() == "MATERIAL" && item.getNo() <= LAST_MATERIAL);
}

bool SynthesisLayer::takeItem(Item* item) {
    if (!wantsItem(*item)) return refuse(text("0165"));
    if (const char* shortage = findShortage(*item)) return refuse(text(shortage));
    if (refusesWithoutRoom()) return false;
    _asked = item;
    request::getSynthesisInfo(item->getRNo());
    return true;
}

// --- What it shows ---

void SynthesisLayer::draw() {
    if (Item* item = getItem()) {
        std::vector<Node*> notes;
        if (!isGear(*item)) notes.push_back(makeLabel(text("combinedCount", countNeeded(*item)), 9, COLOR_IVORY));
        addItem({}, notes);
        drawTerms(*item);
        addStartButton(text("0137"), [this] {
            if (asksFirst(ASKS_FIRST)) {
                askBeforeStart(text("0851"), [this] { start(); });
            } else {
                start();
            }
        });
    } else {
        addItem(text("0040"), {});
        addArrow("arrow1.png", text("0041"));
        addSecret();
    }
    addQuestionSwitch(ASKS_FIRST);
}

void SynthesisLayer::drawTerms(const Item& item) {
    Node* arrow = addArrow("arrow2.png");
    const Vec2 middle{arrow->getWidth() / 2, arrow->getHeight() / 2};
    addAt(arrow, makeLabel(text(isGear(item) ? "0138" : "0139"), 9), middle + Vec2{0, 13});
    addAt(arrow, isGear(item) ? makePriceTag(Currency::Diamond, _diamonds) : makePriceTag(Currency::Gold, _gold),
          middle);
    if (isGear(item)) {
        Node* icon = addPreview(item, text("0140"), {makeLabel(text("0141"), 9, COLOR_IVORY)});
        addAt(icon, Sprite::create("gamble_qmark.png"), centreOf(icon));
    } else {
        addCandidates(_possible, showItemDetails);
    }
}

// --- The work ---

void SynthesisLayer::start() {
    const RefPtr<Item> item = getItem();
    if (!item || refusesWithout(Currency::Diamond, _diamonds) || refusesWithout(Currency::Gold, _gold)) return;
    if (const char* shortage = findShortage(*item)) {
        refuse(text(shortage));
        return;
    }
    if (beginUpgrade(KEY_SYNTHESIS_ITEM, isGear(*item) ? Upgrade::OptionReset : Upgrade::Synthesis,
                     [this] { retry(); }))
        request::synthesisItem(item->getRNo());
}

void SynthesisLayer::retry() {
    const RefPtr<Item> item = getHeldItem();
    if (item && beginUpgrade(KEY_SYNTHESIS_ITEM, Upgrade::OptionRetry, [this] { retry(); })) {
        request::reSynthesisItem(item->getRNo());
    } else {
        onOutcomeClosed();
    }
}

// --- Replies ---

void SynthesisLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<SynthesisLayer> REPLIES[] = {
        {KEY_GET_SYNTHESIS_INFO, &SynthesisLayer::onTerms},
        {KEY_SYNTHESIS_ITEM, &SynthesisLayer::onDone, &SynthesisLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

void SynthesisLayer::onTerms(const ServerMessage& message) {
    if (!_asked || !message.mayAnswer("rNo", _asked->getRNo())) return;
    _possible = readRecords<Item>(message["materialList"]);
    _gold = message["synthesisPrice"].asInt64();
    _diamonds = message["resetPrice"].asInt64();
    setItem(std::exchange(_asked, nullptr));
}

void SynthesisLayer::onDone(const ServerMessage& message) {
    UpgradeOutcome outcome{.items = readRecords<Item>(message["materialList"]),
                           .isJackpot = message["isJackpot"].asInt() > 0,
                           .discount = message["discount"].asInt(),
                           .retryPrice = message["retryPrice"].asInt64()};
    if (message["afterItem"]) outcome.items = {Item::create(message["beforeItem"]), Item::create(message["afterItem"])};
    finishUpgrade(std::move(outcome));
}

}  // namespace game
