/*
 * Shows a guild's emblem with one more part in it and sends the request to buy that part. init()
 * puts the part into a copy of the emblem, build() draws this preview above the part and its
 * price, and the price button sends the part's number. The answer comes back through
 * onNetworkCallback() to onAnswer(), which handles success and refusal alike.
 */
#include "guild/BuyEmblemLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"

namespace game {
namespace {

constexpr Size PANEL{190, 230};
constexpr Size PREVIEW{100, 92};
constexpr float EMBLEM_HEIGHT = 74;
constexpr Size PART{150, 48};
constexpr Size BUY{100, 25};

}  // namespace

bool BuyEmblemLayer::init(EmblemItem item, const Emblem& emblem) {
    _item = std::move(item);
    // `item` has been moved from by now, so the emblem has to be made with `_item`. build() reads
    // both members.
    _emblem = _item.putInto(emblem);
    return Popup::init();
}

void BuyEmblemLayer::build() {
    NinePatch* panel = makePanel({.size = PANEL, .picture = "popup4.png"});
    const float x = PANEL.width / 2;
    addAt(panel, makeLabel(text("0289"), 9, COLOR_CREAM), {x, PANEL.height - 18});
    NinePatch* preview = addAt(panel, NinePatch::create("guild_bg.png", PREVIEW), {x, PANEL.height - 28}, ANCHOR_TOP);
    Sprite* emblem = addAt(preview, makeEmblemPicture(_emblem), centreOf(preview));
    // Scales by height alone and so keeps the proportions: a picture 148 high gets the scale 0.5.
    emblem->setScale(EMBLEM_HEIGHT / emblem->getHeight());

    NinePatch* part = addAt(panel, NinePatch::create("info_bg.png", PART), {x, 50}, ANCHOR_BOTTOM);
    Sprite* slot = addAt(part, Sprite::create("emblem_bg3.png"), {6, PART.height / 2}, ANCHOR_LEFT);
    slot->setScale(0.8f);
    // The part is a child of the slot and shrinks with it, from 36 to 28.8.
    addAt(slot, _item.draw(36), centreOf(slot));
    addAt(part, makeLabel(_item.getKindName(), 10, WHITE, SHADOW_MEDIUM), {56, PART.height / 2}, ANCHOR_LEFT);

    addAt(panel,
          makePriceButton({.picture = "button3.png",
                           .size = BUY,
                           .onClick =
                               [this](const RefPtr<Control>& button) {
                                   if (startWaiting(this, KEY_BUY_EMBLEM, button)) request::buyEmblem(_item.no);
                               }},
                          Currency::Diamond, _item.price),
          {x, 30});
}

void BuyEmblemLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<BuyEmblemLayer> REPLIES[] = {
        {KEY_BUY_EMBLEM, &BuyEmblemLayer::onAnswer, &BuyEmblemLayer::onAnswer},
    };
    answer(this, REPLIES, message);
}

void BuyEmblemLayer::onAnswer(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    if (message.isRefused()) {
        showRefusal(message);
        return;
    }
    showMessage(text("0290"));
    // An answer that belongs to another part leaves this popup open.
    if (message.mayAnswer("emblemNo", _item.no)) removeFromParent();
}

}  // namespace game
