/*
 * Shows items in a sideways list on a small panel and lets it glide slowly when they don't fit.
 * The strip owns the items, and the list makes its pictures from them through makeItem. Once the
 * kept items are known, the list is reloaded and the pictures are made anew, with a cross on those
 * that were not kept.
 */
#include "battle/result/RewardStrip.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "engine/render/DrawNode.h"
#include "engine/render/NinePatch.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/ListView.h"

namespace game {
namespace {

constexpr Size VIEW{116, 33};
constexpr float CELL_WIDTH = 35;
constexpr float ITEM_SCALE = 0.9f;

constexpr const char* GLIDE = "glide";
constexpr float GLIDE_SPEED = 10;  // points a second

}  // namespace

bool RewardStrip::init(std::vector<RefPtr<Item>> items, std::string emptyText) {
    // The items must be in the member first, since the list is given its address and not a copy.
    _items = std::move(items);
    setContentSize(SIZE);
    addAt(this, NinePatch::create("info_bg.png", SIZE), centreOf(this));
    _list = addAt(this,
                  ListView::create(VIEW, &_items,
                                   {.makeRow = [this](const auto& item, RowPlace) { return makeItem(*item); },
                                    .rowHeight = CELL_WIDTH,
                                    .emptyText = std::move(emptyText),
                                    .direction = ScrollDirection::Horizontal}),
                  {(SIZE.width - VIEW.width) / 2, (SIZE.height - VIEW.height) / 2}, ANCHOR_BOTTOM_LEFT);
    // Three items take 105 of the 116 points and stand still; four take 140, and the 24 too many
    // glide past in about 2.4 seconds.
    if (CELL_WIDTH * static_cast<float>(_items.size()) > VIEW.width)
        schedule(GLIDE, 0, [this](float dt) { glide(dt * GLIDE_SPEED); });
    return Node::init();
}

void RewardStrip::setKeptItems(const std::vector<RefPtr<Item>>& kept) {
    // Must be stored before the reload, because makeItem reads it.
    _kept = kept;
    _list->reloadData(true);
}

Node* RewardStrip::makeItem(const Item& item) const {
    Node* picture = makeItemIcon(item, true, false);
    picture->setScale(ITEM_SCALE);
    // Until setKeptItems is called nothing is crossed out. An empty list of kept items is
    // different: it crosses out everything.
    if (_kept && !isKept(item, *_kept)) crossOut(picture);
    return picture;
}

void RewardStrip::glide(float distance) {
    const float end = _list->getMinimumOffset().x;
    // The offset falls from 0 into the negative as the list moves left, so the larger value is the
    // one that stops at the end.
    const float x = std::max(end, _list->getContentOffset().x - distance);
    if (!_list->isDragging()) _list->setContentOffset({x, 0});
    // A drag ends the gliding for good, as nothing starts it again.
    if (_list->isDragging() || x <= end) unschedule(GLIDE);
}

bool isKept(const Item& item, const std::vector<RefPtr<Item>>& kept) {
    return std::any_of(kept.begin(), kept.end(),
                       [&item](const auto& other) { return other->getSlotNo() == item.getSlotNo(); });
}

void crossOut(Node* picture) {
    constexpr Color4B STROKE{COLOR_RED, 178};
    constexpr float MARGIN = 4.5f;
    constexpr float WIDTH = 2;
    const Size size = picture->getContentSize();
    DrawNode* cross = DrawNode::create();
    cross->drawLine({MARGIN, MARGIN}, {size.width - MARGIN, size.height - MARGIN}, WIDTH, STROKE);
    cross->drawLine({MARGIN, size.height - MARGIN}, {size.width - MARGIN, MARGIN}, WIDTH, STROKE);
    // As a child of the picture the cross shares its scale, and the high order keeps it on top.
    picture->addChild(cross, 100);
}

}  // namespace game
