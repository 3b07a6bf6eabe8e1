/*
 * Shows what a building gives at its present grade and, below the highest grade, what the next one
 * gives and costs, and orders the upgrade. build() looks the structure up once; showGrades() then
 * draws everything into one content node, which it replaces on each call. A price button leads
 * through askToPay() to a question, and the answer to that to the request. Replies arrive in
 * onNetworkCallback(): an upgrade closes the menu, a new structure list drops the open question
 * and draws the grades again.
 */
#include "village/StructureInfoLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "network/VillageRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/ShortMessages.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

constexpr float CENTRE = ListPage::SIZE.width / 2 - 4;
constexpr float BOX_WIDTH = 345;
constexpr float BOX_LEFT = CENTRE - BOX_WIDTH / 2;
constexpr Rect ONLY_GRADE{{BOX_LEFT, 65}, {BOX_WIDTH, 130}};
constexpr Rect THIS_GRADE{{BOX_LEFT, 173}, {BOX_WIDTH, 64}};
constexpr Rect NEXT_GRADE{{BOX_LEFT, 48}, {BOX_WIDTH, 106}};
// The lower box ends at 48 + 106 = 154 and the upper one begins at 173, so the arrow sits in the
// middle of that gap.
constexpr Vec2 ARROW{CENTRE, 163};
constexpr Size COSTS{2 * CENTRE - 15, 40};

constexpr float PICTURE_WIDTH = 90;
constexpr float MARGIN = 4;
constexpr float TEXT_MARGIN = 10;

// Large buildings are drawn as high as their box.
void addBuilding(Node* box, const std::string& picture) {
    const Vec2 place{PICTURE_WIDTH / 2, box->getHeight() / 2};
    Sprite* glow = addAt(box, Sprite::create("bg_light.png"), place);
    glow->setScale((box->getHeight() - MARGIN) / glow->getHeight());
    Sprite* building = addAt(box, Sprite::create(picture), place);
    if (!building) return;
    // The scale stops at 1, so small pictures are not blown up. A picture 164 wide is halved to
    // the 82 that the margins leave, unless its height asks for less still.
    building->setScale(std::min({1.0f, (PICTURE_WIDTH - 2 * MARGIN) / building->getWidth(),
                                 (box->getHeight() - 2 * MARGIN) / building->getHeight()}));
}

}  // namespace

void StructureInfoLayer::build() {
    makeFrame(text("0035"));
    // The page must stand inside a MenuLayer by now, since the structure's number comes from
    // there. If no structure is found, the page keeps just its frame.
    _structure = player().findStructure(MenuLayer::around(this)->getStructureNo());
    showGrades();
}

void StructureInfoLayer::showGrades() {
    if (!_structure) return;
    // The boxes, the arrow and the price strip all hang on _content, so removing it clears them
    // and leaves the frame alone.
    if (_content) _content->removeFromParent();
    _content = addAt(getFrame(), Node::create(), {}, ANCHOR_BOTTOM_LEFT);
    const int grade = _structure->getGrade();
    if (grade >= _structure->getMaxGrade()) {
        addGrade(ONLY_GRADE, grade, text("0551", grade));
        return;
    }
    addGrade(THIS_GRADE, grade, text("0551", grade));
    addAt(_content, Sprite::create("arrow3.png"), ARROW);
    addGrade(NEXT_GRADE, grade + 1, text("0552", grade + 1));
    addCosts();
}

void StructureInfoLayer::addGrade(Rect place, int grade, const std::string& title) {
    NinePatch* box = addAt(_content, NinePatch::create("list_bg3.png", place.size), place.origin, ANCHOR_BOTTOM_LEFT);
    addBuilding(box,
                grade > _structure->getGrade() ? _structure->getNextImageFileName() : _structure->getImageFileName());

    const Size size{place.size.width - PICTURE_WIDTH - MARGIN, place.size.height - 2 * MARGIN};
    NinePatch* panel = addAt(box, NinePatch::create("list_bg3_2.png", size),
                             {place.size.width - MARGIN, place.size.height / 2}, ANCHOR_RIGHT);
    const auto& descriptions = _structure->getDescList();
    // Descriptions begin with grade 1 at index 0, so grade 3 reads index 2. Grade 0 is held at
    // index 0 too, and a grade beyond the list gets an empty text.
    const auto index = static_cast<size_t>(std::max(grade - 1, 0));
    addAt(panel,
          oneBelowAnother({makeLabel(title, 10, COLOR_CHARCOAL, {}, FONT_BOLD),
                           Label::create({.text = index < descriptions.size() ? descriptions[index] : "",
                                          .size = 9,
                                          .color = COLOR_CHARCOAL,
                                          .box = {size.width - 2 * TEXT_MARGIN, 0},
                                          .align = HAlign::Left})},
                          4),
          {TEXT_MARGIN, size.height / 2}, ANCHOR_LEFT);
}

// The cost of a step stands under the grade that it starts from.
void StructureInfoLayer::addCosts() {
    const auto& costs = _structure->getCostList();
    // Unlike the descriptions, costs are indexed by the grade itself: at grade 3, costs[3] is the
    // price of reaching grade 4. Without an entry there is no strip, and so no way to buy.
    const auto grade = static_cast<size_t>(std::max(_structure->getGrade(), 0));
    if (grade >= costs.size()) return;
    const auto& [gold, diamond] = costs[grade];
    NinePatch* strip = addAt(_content, NinePatch::create("list_bg3_3 copy.png", COSTS), {CENTRE, 4}, ANCHOR_BOTTOM);
    addAt(strip, makeLabel(text("0034") + ":", 8.5f, COLOR_YELLOW), {TEXT_MARGIN, COSTS.height / 2}, ANCHOR_LEFT);
    // The callback runs long after this method has returned, so it takes copies of both amounts
    // instead of referring to the list.
    addAt(strip,
          makePriceChoice({.picture = "button3.png", .size = {90, 24}}, gold, diamond,
                          [this, gold = gold, diamond = diamond](Currency currency, const RefPtr<Control>& button) {
                              askToPay(currency, currency == Currency::Gold ? gold : diamond, button);
                          }),
          {COSTS.width - TEXT_MARGIN, COSTS.height / 2}, ANCHOR_RIGHT);
}

void StructureInfoLayer::askToPay(Currency currency, int64_t price, const RefPtr<Control>& button) {
    // The price serves the question only; the request names the structure and the currency. The
    // question is kept in _question so that onGrades() can take it away. The callback holds its
    // own reference to the button, which showGrades() may have removed from the page by the time
    // the player agrees.
    _question = Alert::show({.message = text(currency == Currency::Gold ? "0618" : "0619"),
                             .label1 = text("0004"),
                             .currency = currency,
                             .amount = price,
                             .onButton2 =
                                 [this, currency, button] {
                                     if (startWaiting(this, KEY_UPGRADE_STRUCTURE, button))
                                         request::upgradeStructure(_structure->getNo(), currency);
                                 },
                             .asker = this});
}

void StructureInfoLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<StructureInfoLayer> REPLIES[] = {
        {KEY_UPGRADE_STRUCTURE, &StructureInfoLayer::onUpgraded},
        {KEY_GET_STRUCTURE_LIST, &StructureInfoLayer::onGrades, &StructureInfoLayer::ignore},
    };
    answer(this, REPLIES, message);
}

// The menu makes room for the village, which celebrates.
void StructureInfoLayer::onUpgraded(const ServerMessage& message) {
    if (!_structure || !message.mayAnswer("structureNo", _structure->getNo())) return;
    showSpeech(COLOR_YELLOW, _structure->getName(), text("0620"));
    // This comes last, because the page lies inside the menu that is being closed.
    MenuLayer::around(this)->close();
}

// An upgrade whose answer was lost may have been paid for: its price must not stand here any longer.
void StructureInfoLayer::onGrades(const ServerMessage&) {
    // The member is emptied first, while the temporary reference keeps the question alive through
    // its removal. A second list then finds nothing to remove.
    if (_question) std::exchange(_question, nullptr)->removeFromParent();
    showGrades();
}

}  // namespace game
