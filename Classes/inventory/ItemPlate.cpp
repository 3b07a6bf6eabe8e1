#include "inventory/ItemPlate.h"

#include "constants/Colours.h"
#include "engine/render/Sprite.h"
#include "inventory/QuickMenu.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float ICON_X = 5;
constexpr float TEXT_X = ICON_X + Item::ICON_SIZE.width + 6;
constexpr float TEXT_WIDTH = ItemPlate::SIZE.width - TEXT_X - 5;
constexpr float MIDDLE = ItemPlate::SIZE.height / 2;

}  // namespace

bool ItemPlate::init(const std::string& prompt, std::function<void()> onTakeOut) {
    _prompt = prompt;
    _onTakeOut = std::move(onTakeOut);
    setContentSize(SIZE);
    addAt(this, NinePatch::create("list_bg3.png", SIZE), {}, ANCHOR_BOTTOM_LEFT);
    show(nullptr);
    return Node::init();
}

void ItemPlate::show(Item* item) {
    if (_content) _content->removeFromParent();
    _content = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    if (!item) {
        addAt(_content, Item::getEmptyImage_withFrame(), {ICON_X, MIDDLE}, ANCHOR_LEFT);
        addAt(_content, makeParagraph(_prompt, 8, COLOR_PALE_SILVER, TEXT_WIDTH), {TEXT_X, MIDDLE}, ANCHOR_LEFT);
        return;
    }
    RVKControlButton* icon = makeButton({.size = Item::ICON_SIZE});
    icon->onClick([this, kept = RefPtr<Item>(item)](Control* button) { openMenu(kept, button); });
    addAt(icon, item->getItemImage(true, true), centreOf(icon));
    addAt(_content, icon, {ICON_X + Item::ICON_SIZE.width / 2, MIDDLE});
    Label* name = makeLabel(item->getName(), 10, item->getGradeColor());
    Label* type = makeLabel(item->getTypeName(), 8);
    for (Label* line : {name, type}) fitWidth(line, TEXT_WIDTH);
    addAt(_content, name, {TEXT_X, MIDDLE + 1}, ANCHOR_BOTTOM_LEFT);
    addAt(_content, type, {TEXT_X, MIDDLE - 3}, ANCHOR_TOP_LEFT);
}

// On the page, where it covers what lies around the plate.
void ItemPlate::openMenu(Item* item, const Node* icon) {
    QuickMenu::open(
        getParent(),
        {.type = MENU_ON_WORK_SCREEN, .item = item, .slot = getStageRect(icon), .onAction = [this](ItemAction action) {
             if (action == ItemAction::TakeOut) _onTakeOut();
         }});
}

}  // namespace game
