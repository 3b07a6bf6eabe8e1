/*
 * Builds the card of one item: heading, summary, requirements, description, details and price from
 * top to bottom. init makes the parts first and measures them, gives the details what room is
 * left, and then sizes the panel and its frame to the result. Details that don't fit are put into
 * a scroll view, which reports back to the panel so that the mark for more can come and go. The
 * options hold bare pointers, so the caller has to keep the items alive.
 */
#include "inventory/ItemPanel.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "inventory/ItemDetails.h"
#include "model/Character.h"
#include "model/Item.h"
#include "model/Me.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 8;
constexpr float MARGIN = 15;
// 180 less 15 on both sides leaves 150 for the parts.
constexpr float INNER_WIDTH = ItemPanel::WIDTH - 2 * MARGIN;
constexpr float GAP = 6;
constexpr float HEADING_HEIGHT = 17;  // stands on the frame
constexpr float PADDING = 13;
constexpr float MIN_DETAILS_HEIGHT = 30;
constexpr float ICON_GAP = 7.5f;
constexpr float SUMMARY_WIDTH = INNER_WIDTH - ITEM_ICON_SIZE.width - ICON_GAP;
constexpr Size TALK_BUTTON{70, 22};

// At both ends of a line.
Node* spread(Node* left, Node* right, float width) {
    // The line is as tall as the taller of the two, and both are centred on it. Nothing keeps them
    // from overlapping if they are too wide together.
    Node* line = Node::create();
    line->setContentSize({width, std::max(left->getHeight(), right->getHeight())});
    addAt(line, left, {0, line->getHeight() / 2}, ANCHOR_LEFT);
    addAt(line, right, {width, line->getHeight() / 2}, ANCHOR_RIGHT);
    return line;
}

}  // namespace

ItemPanel* ItemPanel::create(ItemPanelOptions options) {
    return make<ItemPanel>(std::move(options));
}

bool ItemPanel::init(ItemPanelOptions options) {
    // Has to come first, because item() and the methods that make the parts read the options.
    _options = std::move(options);
    std::vector<Node*> parts{makeSummary()};
    if (item().getType() == "EQUIP") parts.push_back(makeReqLevelJob());
    const std::string desc = item().getDesc()["desc"].asText();
    if (!desc.empty()) parts.push_back(makeParagraph(desc, FONT_SIZE, COLOR_CREAM, INNER_WIDTH));
    // Details belong before the price but can be measured against the rest only when all other
    // parts exist, so their place is noted now and filled later.
    const size_t detailsPlace = parts.size();
    parts.push_back(makePrice());
    if (_options.type == ITEM_INFO_AUCTION && !isWorn())
        parts.push_back(makeParagraph(text("0563", item().getOwnerName()), FONT_SIZE, COLOR_YELLOW, INNER_WIDTH));

    if (Node* details = makeItemDetails(item(), _options.worn, INNER_WIDTH)) {
        // Each part takes its height and one gap. With a maximum of 312, 312 - 17 - 26 leaves 269,
        // and three parts of 120 in total with three gaps of 6 bring that down to 131.
        float room = _options.maxHeight - HEADING_HEIGHT - 2 * PADDING;
        for (const Node* part : parts) room -= part->getHeight() + GAP;
        // Some details stay readable even when the other parts use up the room; the panel may then
        // grow beyond maxHeight.
        room = std::max(room, MIN_DETAILS_HEIGHT);
        if (details->getHeight() > room) details = makeScrolling(details, room);
        parts.insert(parts.begin() + static_cast<ptrdiff_t>(detailsPlace), details);
    }

    Node* content = oneBelowAnother(parts, GAP);
    setContentSize({WIDTH, content->getHeight() + 2 * PADDING + HEADING_HEIGHT});
    // Needs the size set just before, and goes in ahead of the content so that it lies behind it.
    makeFrame();
    addAt(this, content, {MARGIN, PADDING}, ANCHOR_BOTTOM_LEFT);
    addAt(this, makeHeading(), {WIDTH / 2, getHeight() - HEADING_HEIGHT / 2});
    return Node::init();
}

Node* ItemPanel::makeScrolling(Node* details, float height) {
    // Details of 200 in a view of 131 hide 69.
    const float hidden = details->getHeight() - height;
    auto* view = ScrollView::create({INNER_WIDTH, height}, details);
    view->setDirection(ScrollDirection::Vertical);
    view->setDelegate(this);
    Node* frame = Node::create();
    frame->setContentSize(view->getContentSize());
    frame->addChild(view);
    // Set before the offset is, so that a scroll report caused by that finds the mark.
    _moreMark = addAt(frame, Sprite::create("order2.png"), {INNER_WIDTH, 0}, ANCHOR_BOTTOM_RIGHT);
    // The offset counts from the bottom, where 0 shows the end of the details. Minus the hidden
    // height shows their beginning.
    view->setContentOffset({0, -hidden});
    return frame;
}

void ItemPanel::scrollViewDidScroll(ScrollView* details) {
    // Near the end the offset comes close to 0, and the mark goes when less than about one unit is
    // hidden. The view reports to the panel before the mark exists, hence the test for null.
    if (_moreMark) _moreMark->setVisible(details->getContentOffset().y < -1);
}

bool ItemPanel::isWorn() const {
    // A slot number below 0 means worn; makePrice tells 0 apart from the rest as well.
    return item().getSlotNo() < 0;
}

void ItemPanel::makeFrame() {
    // The frame leaves the top strip free for the heading.
    const Size size{WIDTH, getHeight() - HEADING_HEIGHT};
    // The frame of a worn item gets a half transparent black layer behind it.
    if (isWorn()) addChild(ColorLayer::create({BLACK, 127}, size));
    addAt(this, NinePatch::create(isWorn() ? "popup1_frame.png" : "popup2.png", size), {}, ANCHOR_BOTTOM_LEFT);
}

Node* ItemPanel::makeHeading() const {
    Label* title = makeLabel(text(isWorn() ? "0554" : "0553"), 9.5f, isWorn() ? COLOR_YELLOW : WHITE);
    RVKControlButton* talk = makeButton({.size = TALK_BUTTON, .onClick = _options.onClickTalk});
    Sprite* icon = Sprite::create("icon_chat.png");
    icon->setScale(0.7f);
    addCaptionRow(talk, {icon, makeLabel(text("0932"), 9.5f, COLOR_SPRING_GREEN)}, 2);
    return spread(title, talk, INNER_WIDTH);
}

// The icon, and beside it the name, what kind of item it is and whose. Short texts share the last line.
Node* ItemPanel::makeSummary() const {
    Label* name = makeParagraph(item().getName(), FONT_SIZE, item().getGradeColor(), SUMMARY_WIDTH);
    Node* kind = makeKind();
    Node* binding = makeBinding();
    // Both texts and a gap between them have to fit beside the icon. Otherwise kind and binding
    // get a line each, with an empty node on the left to push them to the right edge.
    const bool shareLine = binding->getWidth() + GAP + kind->getWidth() <= SUMMARY_WIDTH;
    Node* lines =
        shareLine
            ? spread(binding, kind, SUMMARY_WIDTH)
            : oneBelowAnother(
                  {spread(Node::create(), kind, SUMMARY_WIDTH), spread(Node::create(), binding, SUMMARY_WIDTH)}, 1);
    Node* summary = Node::create();
    // At least as tall as the icon. Name and lines hang at top and bottom, so any spare height
    // falls between them.
    summary->setContentSize({INNER_WIDTH, std::max(ITEM_ICON_SIZE.height, name->getHeight() + 2 + lines->getHeight())});
    const float top = summary->getHeight();
    const float left = INNER_WIDTH - SUMMARY_WIDTH;
    addAt(summary, makeItemIcon(item(), false, true), {0, top}, ANCHOR_TOP_LEFT);
    addAt(summary, name, {left, top}, ANCHOR_TOP_LEFT);
    addAt(summary, lines, {left, 0}, ANCHOR_BOTTOM_LEFT);
    return summary;
}

Node* ItemPanel::makeKind() const {
    constexpr std::string_view GRADED[] = {"EQUIP", "RECIPE", "USE", "FRING"};
    // For types outside the list, and for any gamble item, the grade is left out and just the part
    // is named.
    const bool isGraded = std::find(std::begin(GRADED), std::end(GRADED), item().getType()) != std::end(GRADED);
    Label* part = makeLabel(item().getPartName(), FONT_SIZE);
    if (!isGraded || _options.type == ITEM_INFO_GAMBLE) return part;
    return sideBySide({makeLabel(item().getGradeName(), FONT_SIZE, item().getGradeColor()), part}, 2);
}

Node* ItemPanel::makeBinding() const {
    const bool isBound = item().isBound();
    // Later choices override earlier ones: bound to its owner beats the gamble text, which beats
    // the plain binding name.
    std::string words = item().getBindingName();
    if (_options.type == ITEM_INFO_GAMBLE) words = text("0555");
    if (item().isBoundToOwner()) words = text("0556");
    Label* binding = makeLabel(words, FONT_SIZE, isBound && !item().isUnidentified() ? COLOR_PALE_YELLOW : WHITE);
    // The note about auctions appears just for an item that is not bound and still can't be
    // auctioned.
    if (isBound || item().canBeAuctioned()) return binding;
    return sideBySide({binding, makeLabel("(" + item().getAuctionText() + ")", 7.5f)}, 2);
}

Node* ItemPanel::makeReqLevelJob() const {
    // Unmet requirements turn coral only for an item not worn, and when there is a character to
    // compare with. Otherwise both texts stay white.
    const bool isForSomebody = !isWorn() && myCharacter();
    const auto colorIf = [=](bool isMet) { return isMet || !isForSomebody ? WHITE : COLOR_CORAL; };
    return spread(makeLabel(item().getRequiredLevelText(), FONT_SIZE, colorIf(myLevel() >= item().getRequiredLevel())),
                  makeLabel(text("0557", item().getUseJobName()), FONT_SIZE, colorIf(item().isForJob(myJobNo()))),
                  INNER_WIDTH);
}

Node* ItemPanel::makePrice() const {
    // Slot number 0 has a caption of its own; worn items and those in other slots share the second
    // one.
    const char* key = item().getSlotNo() == 0 ? "0468" : "0562";
    return spread(makeLabel(text(key), FONT_SIZE), makePriceTag(item().getPriceType(), item().getPrice()), INNER_WIDTH);
}

}  // namespace game
