/*
 * Shows a character's numbers on three tabs and the quick slots on a fourth. init makes the slots
 * first, then the tabs and the dots; show stores the character and draws the open page through
 * showPage, which the tabs call as well. The numbers come from the PAGES table, where each entry
 * joins a caption to a function that reads and writes out one value, so a statistic is added or
 * moved there and not in the drawing code.
 */
#include "growth/StatisticsPanel.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/TextFormat.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

constexpr Size PANEL{160, 55};
constexpr Size TAB{23, 18};
constexpr Size ROW{73, 14};
constexpr int ROWS = 3;  // in each of two columns

struct Statistic {
    const char* caption;  // a text's key, but for HP and MP
    std::string (*read)(const Character& character);
};

// Turns a getter into a plain function at compile time, which fits the pointer in Statistic and
// lets PAGES be constexpr.
template <int (Character::*GET)() const>
std::string whole(const Character& character) {
    return std::to_string((character.*GET)());
}
// Like whole, for getters that give a fraction: 12.34 becomes "12.3%".
template <float (Character::*GET)() const>
std::string percent(const Character& character) {
    return formatText("%.1f%%", (character.*GET)());
}

// The first three entries of a page fill the left column from the top, the other three the right
// one. The last page has only five, so its sixth caption is null and showPage skips it. Critical
// damage has a reader of its own that cuts off the fraction: 150.9 becomes "150%".
constexpr Statistic PAGES[][2 * ROWS] = {
    {{"0055", whole<&Character::getStr>},
     {"0056", whole<&Character::getWis>},
     {"HP", whole<&Character::getHp>},
     {"0057", whole<&Character::getAgi>},
     {"0058", whole<&Character::getVit>},
     {"MP", whole<&Character::getMp>}},
    {{"0448", whole<&Character::getAttack>},
     {"0449", whole<&Character::getPhysicalDefence>},
     {"0450", whole<&Character::getMagicDefence>},
     {"0451", percent<&Character::getCriticalChance>},
     {"0452",
      [](const Character& character) { return std::to_string(static_cast<int>(character.getCriticalDamage())) + "%"; }},
     {"0453", percent<&Character::getAvoid>}},
    {{"0454", whole<&Character::getAttackSpeed>},
     {"0455", whole<&Character::getCastSpeed>},
     {"0456", whole<&Character::getMoveSpeed>},
     {"0457", whole<&Character::getHpRecovery>},
     {"0458", whole<&Character::getMpRecovery>}},
};

Node* makeRow(const Statistic& statistic, const Character& character) {
    constexpr float MARGIN = 5;
    NinePatch* row = NinePatch::create("box_general.png", {ROW.width - 1, ROW.height - 1});
    row->setColor(BLACK);
    row->setOpacity(50);
    const float middle = row->getHeight() / 2;
    Label* value = makeLabel(statistic.read(character), 8, WHITE, {}, FONT_NUMBER);
    addAt(row, value, {row->getWidth() - MARGIN, middle}, ANCHOR_RIGHT);
    // A caption of four characters is looked up as a text's key, a shorter one such as "HP" is
    // shown as it is. A plain caption must therefore not have four characters.
    const std::string caption = statistic.caption;
    Label* name = makeLabel(caption.size() == 4 ? text(caption) : caption, 7, COLOR_GOLD);
    // The value is made first because the name gets what is left: in a row 72 wide, a value of 20
    // leaves 72 - 10 - 20 - 3 = 39.
    fitWidth(name, row->getWidth() - 2 * MARGIN - value->getWidth() - 3);
    addAt(row, name, {MARGIN, middle}, ANCHOR_LEFT);
    return row;
}

ItemPlaces* makeQuickSlots(TapItem onTap) {
    constexpr float STEP = ITEM_ICON_SIZE.width + 2;
    std::vector<ItemPlace> places;
    for (int slot = 0; slot < StatisticsPanel::QUICK_SLOTS; ++slot)
        places.push_back({{STEP * static_cast<float>(slot), 0}, "USE", ""});
    ItemPlaces* slots = ItemPlaces::create(places, 1, std::move(onTap));
    // Four steps without the gap after the last slot, so that the row has its true width when it
    // is centred in the panel.
    slots->setContentSize({StatisticsPanel::QUICK_SLOTS * STEP - 2, ITEM_ICON_SIZE.height});
    return slots;
}

}  // namespace

bool StatisticsPanel::init(TapItem onTapReady) {
    setContentSize({PANEL.width, PANEL.height + TAB.height});
    _panel = addAt(this, NinePatch::create("info_bg.png", PANEL), {}, ANCHOR_BOTTOM_LEFT);
    // The slots exist only if there is a function for taps; elsewhere a null _quickSlots means
    // that they are locked.
    if (onTapReady) {
        _quickSlots = addAt(_panel, makeQuickSlots(std::move(onTapReady)), centreOf(_panel));
        _quickSlots->setVisible(false);
    }
    // Both look at _quickSlots, so they have to come after it.
    makeTabs();
    makeDots();
    return Node::init();
}

void StatisticsPanel::makeTabs() {
    _tabs = TabBar::create({.labels = {"1", "2", "3", "Q"},
                            .onChoose = [this](int page) { showPage(page); },
                            .size = TAB,
                            .gap = 0,
                            .picture = "btn_toggle_1.png",
                            .chosenPicture = "btn_toggle_2.png"});
    addAt(this, _tabs, {PANEL.width / 2, PANEL.height - 1}, ANCHOR_BOTTOM);
    // The fourth tab is there even when the slots are locked, but then it is disabled and shows
    // the picture set here for that state.
    RVKControlButton* last = _tabs->getTab(QUICK_SLOTS_PAGE);
    last->setPicture(ControlState::Disabled, "btn_toggle_3.png");
    last->setEnabled(_quickSlots != nullptr);
}

void StatisticsPanel::makeDots() {
    std::vector<Node*> dots;
    // Locked slots get no dot, so the dots match the pages that can be opened.
    for (int page = 0; page < (_quickSlots ? 4 : 3); ++page) dots.push_back(Sprite::create("page1.png"));
    _dots = addAt(this, sideBySide(dots, 5), {PANEL.width / 2, 0}, ANCHOR_TOP);
}

// Keeps the open page when the character changes. With null, the last numbers stay in sight,
// because showPage returns at once.
void StatisticsPanel::show(Character* character) {
    _character = character;
    showPage(_page);
}

void StatisticsPanel::showPage(int page) {
    if (!_character) return;
    _page = page;
    _tabs->setChosen(page);
    // Counts along with the children to find the dot of the open page. The cast relies on makeDots
    // putting nothing but sprites into the row.
    int dotNo = 0;
    for (const auto& dot : _dots->getChildren())
        static_cast<Sprite*>(dot.get())->setPicture(dotNo++ == page ? "page2.png" : "page1.png");

    // The pointer is cleared as the node goes, since the page of the quick slots makes no new one
    // and the next call would otherwise remove it twice.
    if (_numbers) std::exchange(_numbers, nullptr)->removeFromParent();
    if (_quickSlots) _quickSlots->setVisible(page == QUICK_SLOTS_PAGE);
    // Has to return before PAGES is read, which has no entry for this page.
    if (page == QUICK_SLOTS_PAGE) return;
    _numbers = Node::create();
    _numbers->setContentSize({2 * ROW.width, ROWS * ROW.height});
    addAt(_panel, _numbers, centreOf(_panel));
    for (int place = 0; place < 2 * ROWS; ++place) {
        if (!PAGES[page][place].caption) continue;
        // The top left corner of a row. Place 4 is in the right column, and 4 % 3 = 1 puts it in
        // the second row, at 14 * (3 - 1) = 28.
        const Vec2 corner{place < ROWS ? 0 : ROW.width, ROW.height * static_cast<float>(ROWS - place % ROWS)};
        addAt(_numbers, makeRow(PAGES[page][place], *_character), corner, ANCHOR_TOP_LEFT);
    }
}

}  // namespace game
