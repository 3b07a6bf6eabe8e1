#include "inventory/TranscendenceLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "network/EnchantRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int LOWEST_LEVEL = 7;

}  // namespace

bool TranscendenceLayer::wantsItem(const Item& item) const {
    return item.getType() == "EQUIP";
}

bool TranscendenceLayer::takeItem(Item* item) {
    if (!wantsItem(*item) || item->getPart() == "RUNE") return refuse(text("0972"));
    if (item->getEnchant() < LOWEST_LEVEL) return refuse(text("0971", LOWEST_LEVEL));
    request::transcendInfo(item->getRNo());
    return true;
}

void TranscendenceLayer::draw() {
    Item* item = getItem();
    if (!item) {
        addItem(text("0978"), {});
        addPlace(addArrow("arrow1.png"), 0.5f, "item/item_default_material.png", text("0977"));
        addEmptyPreview();
        return;
    }
    addItem({}, {describeAbility(*item)});
    addMaterials();
    const int gain = _after->getBaseAbility() - item->getBaseAbility();
    addPreview(*_after, _after->getName(),
               {sideBySide({describeAbility(*_after), makeLabel(formatText("(+%d)", gain), 10, COLOR_LEAF_GREEN)}, 3)});
    addStartButton(
        text("0975"), [this] { onClickStart(); }, hasMaterials());
}

void TranscendenceLayer::onClickStart() {
    if (!hasMaterials()) {
        refuse(text("0304"));
        return;
    }
    askAboutItem({.message = text("0976"),
                  .label1 = text("0004"),
                  .label2 = text("0975"),
                  .onButton2 =
                      [this] {
                          if (getItem() && beginUpgrade(KEY_TRANSCEND_ITEM, Upgrade::Transcend))
                              request::transcendItem(getItem()->getRNo());
                      },
                  .asker = this});
}

// --- Replies ---

void TranscendenceLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<TranscendenceLayer> REPLIES[] = {
        {KEY_TRANSCEND_INFO, &TranscendenceLayer::onTerms},
        {KEY_TRANSCEND_ITEM, &TranscendenceLayer::onTranscended, &TranscendenceLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

void TranscendenceLayer::onTerms(const ServerMessage& message) {
    _after = Item::create(message["afterItem"]);
    setItem(Item::create(message["beforeItem"]), readRecords<Item>(message["materialList"]));
}

void TranscendenceLayer::onTranscended(const ServerMessage& message) {
    finishUpgrade({.item = Item::create(message["afterItem"])});
}

}  // namespace game
