/*
 * Shows an item as a plate with its icon on the left and lines of text on the right, or an empty
 * slot with a prompt when there is none. Both forms of show end in setContent, which replaces the
 * whole picture, so nothing of the previous item remains. A tap on the icon opens a menu, and
 * taking the item out is reported to the owner through onTakeOut; the plate does not empty itself.
 */
#include "inventory/ItemPlate.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "engine/render/Sprite.h"
#include "inventory/QuickMenu.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float ICON_X = 0.14f * ItemPlate::SIZE.width;
// The icon is centred on ICON_X, so the text starts half an icon further on, plus a margin of 5.
constexpr float TEXT_X = ICON_X + ITEM_ICON_SIZE.width / 2 + 5;
constexpr float TEXT_WIDTH = ItemPlate::SIZE.width - TEXT_X - 5;
constexpr float LARGEST_GAP = 7;
constexpr int PALE = 96;

}  // namespace

NinePatch* ItemPlate::makePlate(const char* picture, Node* icon, const std::vector<Node*>& lines) {
    NinePatch* plate = NinePatch::create(picture, SIZE);
    addAt(plate, icon, {ICON_X, SIZE.height / 2}, ANCHOR_CENTER, 1);
    // Leaving here also keeps the gap below from being divided by zero lines.
    if (lines.empty()) return plate;
    float height = 0;
    for (Node* line : lines) {
        // Comes before measuring, since fitting may change the scale that the height depends on.
        fitWidth(line, TEXT_WIDTH);
        height += line->getHeight() * line->getScale();
    }
    // Spare height is shared out among the lines: for two lines, 10 gives a gap of 5, 30 would
    // give 15 and is cut to 7, and too little room gives 0.
    const float gap = std::clamp((SIZE.height - 8 - height) / static_cast<float>(lines.size()), 0.0f, LARGEST_GAP);
    addAt(plate, oneBelowAnother(lines, gap), {TEXT_X, SIZE.height / 2}, ANCHOR_LEFT);
    return plate;
}

Node* ItemPlate::makeSlot(const char* picture) {
    Node* slot = makeEmptyItemFrame();
    // If the picture can't be loaded, the empty frame is used alone.
    if (Sprite* pale = createSpriteFromWritablePath(picture)) {
        pale->setOpacity(PALE);
        addAt(slot, pale, centreOf(slot));
    }
    return slot;
}

bool ItemPlate::init(ItemPlateOptions options) {
    // The options must be in place before show(nullptr), which reads the prompt and the slot's
    // picture.
    _options = std::move(options);
    setContentSize(SIZE);
    show(nullptr);
    return Node::init();
}

void ItemPlate::show(Item* item) {
    if (!item) {
        Node* slot = _options.slotPicture ? makeSlot(_options.slotPicture) : makeEmptyItemFrame();
        setContent(slot, {makeParagraph(_options.prompt, 8, COLOR_PALE_SILVER, TEXT_WIDTH)});
        return;
    }
    show(item, {makeLabel(item->getName(), 10, item->getGradeColor()), makeLabel(item->getTypeName(), 8)});
}

// Needs an item, unlike the form above. The icon is returned so that the caller can work on it
// further.
Node* ItemPlate::show(Item* item, const std::vector<Node*>& lines) {
    RVKControlButton* button = makeButton({.size = ITEM_ICON_SIZE});
    // The button's handler holds a reference, so the item lives at least as long as it can be
    // tapped.
    button->onClick([this, kept = RefPtr<Item>(item)](const RefPtr<Control>& control) { openMenu(kept, control); });
    Node* icon = addAt(button, makeItemIcon(*item, true, true), centreOf(button));
    setContent(button, lines);
    return icon;
}

void ItemPlate::setContent(Node* icon, const std::vector<Node*>& lines) {
    if (_content) _content->removeFromParent();
    _content = addAt(this, makePlate("list_bg3.png", icon, lines), {}, ANCHOR_BOTTOM_LEFT);
}

// On the page, where it covers what lies around the plate.
void ItemPlate::openMenu(Item* item, const Node* icon) {
    // The plate must have a parent by the time its icon is tapped.
    QuickMenu::open(getParent(), {.type = MENU_ON_WORK_SCREEN,
                                  .item = item,
                                  .slot = getStageRect(icon),
                                  // The plate may go with the item.
                                  .onAction = [onTakeOut = _options.onTakeOut](ItemAction action) {
                                      // Other actions of the menu are not reported to the plate's
                                      // owner.
                                      if (action == ItemAction::TakeOut) onTakeOut();
                                  }});
}

}  // namespace game
