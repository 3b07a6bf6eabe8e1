/*
 * Shows up to four deals in a row, each as a card with a box of terms below it. The list is
 * requested in ask, and its reply reaches onDeals, which replaces the stored deals, updates the
 * player's count of waiting deals and builds all the cards anew. How a card looks depends on
 * whether its deal is open and on where it stands relative to the open one. Clicking an open deal
 * leads to the detail popup, which is given a callback that requests the list again.
 */
#include "market/DealOfDevilLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/render/ParticleSystem.h"
#include "market/DealDetailLayer.h"
#include "model/Player.h"
#include "network/GambleRequests.h"
#include "toolkit/ItemButton.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{414, 260.5f};
constexpr size_t DEALS = 4;
constexpr float FIRST_X = 59;
constexpr float STEP = 98;
constexpr Size CARD{90, 139};
constexpr float CARD_Y = PANEL.height - 100;
constexpr Size TERMS{88, 64};
constexpr float TERMS_Y = PANEL.height - 207;
// One past the last index a deal can have, so it can't be mistaken for a real position.
constexpr size_t NONE = DEALS;

}  // namespace

void DealOfDevilLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0952")});
    // The cards hang from a node of their own, so that onDeals can clear them without touching the
    // panel or its title.
    _cards = addAt(getPanel(), Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
}

void DealOfDevilLayer::ask() {
    request::getDealOfDevilList();
}

void DealOfDevilLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<DealOfDevilLayer> REPLIES[] = {{KEY_GET_DEAL_OF_DEVIL_LIST, &DealOfDevilLayer::onDeals}};
    answer(this, REPLIES, message);
}

void DealOfDevilLayer::onDeals(const ServerMessage& message) {
    _deals.clear();
    // Entries beyond the fourth are dropped, as the row has four places.
    for (const JsonView entry : message["devilShopList"])
        if (_deals.size() < DEALS) _deals.push_back(DevilDeal::read(entry));
    size_t openIndex = NONE;
    // If several deals are open, the last one counts; if none is, the value stays NONE.
    for (size_t index = 0; index < _deals.size(); ++index)
        if (_deals[index].isOpen) openIndex = index;
    // The village's button says whether the devil waits.
    player().devilCompleteCount = static_cast<int>(std::ranges::count_if(
        _deals, [](const DevilDeal& deal) { return deal.isOpen && deal.isTimeValid && deal.isCountValid; }));
    // Comes after the new count is stored, so that a refresh can already read it.
    screens().refreshNews();
    _cards->removeAllChildren();
    for (size_t index = 0; index < _deals.size(); ++index) addCard(index, openIndex);
}

void DealOfDevilLayer::addCard(size_t index, size_t openIndex) {
    const DevilDeal& deal = _deals[index];
    const float x = FIRST_X + STEP * static_cast<float>(index);
    // An open deal's background goes by its position, so index 2 takes devil_bg3.png; closed deals
    // share devil_bg5.png.
    const int look = deal.isOpen ? static_cast<int>(index) + 1 : 5;
    RVKControlButton* card =
        makeButton({.picture = "devil_bg" + std::to_string(look) + ".png", .size = CARD, .onClick = [this, &deal] {
                        onClickDevilBtn(deal);
                    }});
    addAt(_cards, card, {x, CARD_Y});
    if (deal.isOpen) {
        addAt(card, makeDevilFire(deal, 0.6f), centreOf(card) - Vec2{0, 30});
        addAt(card, ParticleSystem::create("fireash.plist"), centreOf(card) + Vec2{0, 5})->setScale(0.4f);
    }
    const float inside = CARD.width - 18;
    Label* title = makeLabel(deal.title, 11.5f, deal.isOpen ? COLOR_CREAM : COLOR_SILVER, SHADOW_LARGE, FONT_BOLD);
    fitWidth(title, inside);
    addAt(card, title, {CARD.width / 2, CARD.height - 20}, ANCHOR_CENTER, 2);
    addAt(card, makeItemIcon(*deal.reward, true, false), {CARD.width / 2, CARD.height - 84}, ANCHOR_CENTER, 2);
    Label* name = makeLabel(deal.reward->getName(), 9, deal.reward->getGradeColor(), SHADOW_MEDIUM);
    fitWidth(name, inside);
    addAt(card, name, {CARD.width / 2, CARD.height - 112}, ANCHOR_CENTER, 2);

    RVKControlButton* terms = makeButton({.size = TERMS, .onClick = [this, &deal] { onClickDevilBtn(deal); }});
    addAt(terms, makeTerms(index, openIndex), centreOf(terms));
    addAt(_cards, terms, {x, TERMS_Y});
    // The arrow stands halfway to the next place, at x 108 after the first card. The fourth place
    // has none after it.
    if (index + 1 < DEALS)
        addAt(_cards, Sprite::create("arrow_gray.png"), {x + STEP / 2, TERMS_Y}, ANCHOR_CENTER, 1)->setScale(0.6f);
}

// What is to be done for the open deal; whether another one is over or still locked.
Node* DealOfDevilLayer::makeTerms(size_t index, size_t openIndex) const {
    NinePatch* box = NinePatch::create("box_devil.png", TERMS);
    const DevilDeal& deal = _deals[index];
    if (deal.isOpen) {
        const float width = TERMS.width - 11;
        const auto addLine = [&](const char* caption, GaugeLayer* gage, float y) {
            Label* label = makeLabel(text(caption), 8, COLOR_CREAM);
            fitWidth(label, width);
            addAt(box, label, {TERMS.width / 2, y});
            addAt(box, gage, {TERMS.width / 2, y - 12});
        };
        addLine("0983", deal.makeClearGauge(width), TERMS.height - 10);
        addLine("0962", deal.makeTimeGauge(width), TERMS.height - 36);
    } else if (openIndex != NONE && index < openIndex) {
        // A closed deal before the open one counts as finished. The check against NONE matters:
        // NONE is 4, so without it every closed deal would read as complete while no deal is open.
        addAt(box, makeLabel("COMPLETE!", 11, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER), centreOf(box) + Vec2{0, 8});
        Label* note = makeLabel(index == 0 ? text("0982") : "-", 8.5f, COLOR_SILVER);
        fitWidth(note, TERMS.width - 8);
        addAt(box, note, centreOf(box) - Vec2{0, 10});
    } else {
        // Closed deals after the open one end up here, and so do all of them when none is open.
        Sprite* lock = addAt(box, Sprite::create("lock1.png"), centreOf(box));
        if (lock) lock->setScale(0.8f);
    }
    return box;
}

void DealOfDevilLayer::onClickDevilBtn(const DevilDeal& deal) {
    if (!deal.isOpen) {
        showItemDetails(deal.reward);
        return;
    }
    // The callback holds a counted reference, so the layer still exists when it runs; isRunning
    // then keeps a layer that has left the screen from sending a request.
    openPopup(DealDetailLayer::create(deal, [layer = RefPtr<DealOfDevilLayer>(this)] {
        if (layer->isRunning()) request::getDealOfDevilList();
    }));
}

}  // namespace game
