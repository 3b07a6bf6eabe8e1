/*
 * Previews the fring in an egg with its price, then hatches it for gold. An egg goes first to
 * takeItem(), which asks the server about it; onSummonInfo() brings preview and price and only
 * then sets the item. After the player agrees, summon() opens the result screen and sends the
 * request, and onSummoned() hands the answer to that screen.
 */
#include "fring/FringSummonLayer.h"

#include <utility>

#include "core/Texts.h"
#include "fring/FringIcon.h"
#include "fring/FringResultLayer.h"
#include "network/FringRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"

namespace game {

bool FringSummonLayer::takeItem(Item* item) {
    if (!wantsItem(*item)) return refuse(text("0914"));
    // The egg waits in `_asked` and becomes the page's item when its answer comes.
    _asked = item;
    request::getSummonInfo(item->getRNo());
    return true;
}

// --- What it shows ---

std::string FringSummonLayer::getTitle() const {
    return text("0900");
}

// Draws one of three states: no egg yet, an egg with its price but no preview, or the whole page
// with the start button.
void FringSummonLayer::draw() {
    addItem(text("0901"), {}, "item/item_default_fring.png");
    if (!getItem()) {
        addArrow("arrow1.png", text("0902"));
        addEmptyPreview();
        return;
    }
    Node* arrow = addArrow("arrow2.png");
    addAt(arrow, makeLabel(text("0904"), 9), centreOf(arrow) + Vec2{0, 13});
    addAt(arrow, makePriceTag(Currency::Gold, _price), centreOf(arrow));
    if (!_preview) {
        addEmptyPreview();
        return;
    }
    Label* level = makeLabel("LV 1", 9, WHITE, SHADOW_SMALL, FONT_NUMBER);
    Label* grade = makeLabel(_preview->getGradeName(), 8, _preview->getGradeColor());
    addRow(PREVIEW_Y, makeFringIcon(*_preview), {makeLabel(_preview->getName(), 9), sideBySide({level, grade}, 6)});
    addStartButton(text("0903"), [this] { onClickSummon(); });
}

// --- The work ---

void FringSummonLayer::onClickSummon() {
    if (refusesWithout(Currency::Gold, _price)) return;
    askAboutItem({.message = text("0905"),
                  .label1 = text("0004"),
                  .currency = Currency::Gold,
                  .amount = _price,
                  .onButton2 = [this] { summon(); },
                  .asker = this,
                  .item = getItem()});
}

void FringSummonLayer::summon() {
    // The wait is started last, so a missing egg or preview can't leave the page waiting for a
    // request that is never sent.
    if (!getItem() || !_preview || !startWaiting(this, KEY_SUMMON)) return;
    // The screen has to be open before the answer comes, since onSummoned() looks for it.
    openOutcome(FringResultLayer::create({.deed = FringDeed::Summon,
                                          .fring = _preview,
                                          .item = getItem(),
                                          .onClose = [this] { onOutcomeClosed(); },
                                          .asker = this}));
    request::summonFring(getItem()->getRNo());
}

// --- Replies ---

void FringSummonLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<FringSummonLayer> REPLIES[] = {
        {KEY_GET_SUMMON_INFO, &FringSummonLayer::onSummonInfo},
        {KEY_SUMMON, &FringSummonLayer::onSummoned, &FringSummonLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

void FringSummonLayer::onSummonInfo(const ServerMessage& message) {
    // Drops an answer that comes when no egg is asked about, or that doesn't fit the egg asked
    // about last.
    if (!_asked || !message.mayAnswer("rNo", _asked->getRNo())) return;
    if (const JsonView info = message["summonInfo"]) _preview = Fring::create(info);
    read(message.json(), "summonPrice", _price);
    setItem(std::exchange(_asked, nullptr));
}

void FringSummonLayer::onSummoned(const ServerMessage&) {
    // An empty outcome is enough, as the screen already has egg and fring in its options.
    if (auto* result = dynamic_cast<FringResultLayer*>(getOutcome())) result->showOutcome({});
    _preview = nullptr;
    finish();
}

}  // namespace game
