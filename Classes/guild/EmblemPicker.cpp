/*
 * Lets the player put an emblem together from a list of items, sorted into tabs by type.
 * `_options` holds the items and the emblem so far, while `_rows` holds only indexes into those
 * items, from which the list view makes its slots. A tap on a slot ends in choose(), which either
 * reports a locked item or changes the emblem, tells the owner and draws the slots again. The
 * owner hears of changes through onChoose and can open a bought part with unlock().
 */
#include "guild/EmblemPicker.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

// These two are positions in `TABS` and must move with its entries.
constexpr int COLOR_TAB = 4;
constexpr int SPECIAL_TAB = 5;
struct Tab {
    const char* nameKey;
    const char* type;  // none for the colours
};
constexpr Tab TABS[] = {{"0273", "SHAPE"}, {"0274", "FRAME"}, {"0275", "PATTERN"},
                        {"0276", "SIGIL"}, {"0277", nullptr}, {"0278", "SPECIAL"}};
struct ColorList {
    const char* titleKey;
    const char* type;
};
constexpr ColorList COLOR_LISTS[] = {{"0285", "FRAME_COLOR"}, {"0286", "PATTERN_COLOR"}, {"0287", "SIGIL_COLOR"}};

constexpr Size TAB{50, 21};
constexpr float MARGIN = 4;
constexpr size_t COLUMNS = 4;
constexpr float SLOT = 37;
constexpr float ROW_HEIGHT = 40;
constexpr float HEADING_HEIGHT = 15;
constexpr float PICTURE = 28;
constexpr int COVER = 110;  // over what is not chosen
constexpr Size NOTE{SLOT - 6, 10};
constexpr int SHADE = 170;  // below a note

}  // namespace

bool EmblemPicker::init(EmblemPickerOptions options) {
    _options = std::move(options);
    setContentSize(SIZE);
    addAt(this, NinePatch::create("guild_bg.png", SIZE), centreOf(this));
    std::vector<std::string> names;
    for (const Tab& tab : TABS) names.push_back(text(tab.nameKey));
    // The special emblems are the last tab, so dropping it leaves the other positions valid.
    if (_options.guildNo == 0) names.pop_back();
    // An emblem that is special opens on its own tab, because turning to any other tab clears
    // `special`.
    const int first = _options.emblem.special > 0 ? SPECIAL_TAB : 0;
    _tabs = TabBar::create({.labels = names,
                            .chosen = first,
                            .onChoose = [this](int tab) { onClickTab(tab); },
                            .size = TAB,
                            .gap = 4,
                            .isColumn = true,
                            .picture = "button16.png",
                            .chosenPicture = "button16_2.png"});
    addAt(this, _tabs, {MARGIN, SIZE.height - 2 * MARGIN}, ANCHOR_TOP_LEFT, 1);

    // The list starts at 8 + 50 = 58 and is 222 - 58 - 4 = 160 wide, which gives four columns of
    // 40 for slots of 37.
    const float left = 2 * MARGIN + TAB.width;
    // The list view gets the address of `_rows`, so refresh() changes that vector in place and
    // then has to call reloadData().
    _list = ListView::create<Row>(
        {SIZE.width - left - MARGIN, SIZE.height - 2 * MARGIN}, &_rows,
        {.makeRow = [this](const Row& row, RowPlace place) { return makeRow(row, place); },
         .isHeading = [](const Row&) { return true; },
         .getRowHeight = [](const Row& row, float) { return row.heading.empty() ? ROW_HEIGHT : HEADING_HEIGHT; }});
    addAt(this, _list, {left, MARGIN}, ANCHOR_BOTTOM_LEFT, 1);
    // Needs both `_tabs` and `_list`, so it comes after them.
    refresh();
    return Node::init();
}

void EmblemPicker::unlock(int itemNo) {
    // The rows hold indexes and stay valid when an owner changes. Only the slots have to be drawn
    // again, without the lock.
    for (EmblemItem& item : _options.items)
        if (item.no == itemNo) item.ownerNo = _options.guildNo;
    _list->reloadData(true);
}

// Whoever turns from the special emblems to the parts gets the emblem that they make.
void EmblemPicker::onClickTab(int tab) {
    if (tab != SPECIAL_TAB && _options.emblem.special > 0) {
        // The codes of the other parts were kept while the special emblem was chosen, so clearing
        // this one field brings them back. It happens before refresh(), whose slots mark what the
        // emblem holds.
        _options.emblem.special = 0;
        _options.onChoose(_options.emblem);
    }
    refresh();
}

void EmblemPicker::refresh() {
    _rows.clear();
    // The colour tab has no type of its own. This branch keeps its null pointer away from
    // listKind(), which compares it with a string.
    if (_tabs->getChosen() == COLOR_TAB) {
        for (const auto& [titleKey, type] : COLOR_LISTS) {
            _rows.push_back({text(titleKey), {}});
            listKind(type);
        }
    } else {
        listKind(TABS[_tabs->getChosen()].type);
    }
    _list->reloadData();
}

void EmblemPicker::listKind(const char* type) {
    // Counts only the items of this type. Starting at 0 makes the first match open a new row, so
    // items never land in a heading's row. Six matches open rows at 0 and 4, which then hold four
    // and two items.
    size_t column = 0;
    for (size_t index = 0; index < _options.items.size(); ++index) {
        if (_options.items[index].type != type) continue;
        if (column++ % COLUMNS == 0) _rows.push_back({});
        _rows.back().items.push_back(static_cast<int>(index));
    }
}

Node* EmblemPicker::makeRow(const Row& row, RowPlace place) {
    Node* line = Node::create();
    line->setContentSize({place.width, place.height});
    // A row with a heading shows nothing else, and an empty heading marks a row of items.
    if (!row.heading.empty()) {
        addAt(line, makeLabel(row.heading, 8, COLOR_CREAM), {2, place.height / 2}, ANCHOR_LEFT);
        return line;
    }
    float x = 0;
    for (const int index : row.items) {
        addAt(line, makeSlot(index), {x, place.height / 2}, ANCHOR_LEFT);
        x += place.width / COLUMNS;
    }
    return line;
}

Node* EmblemPicker::makeSlot(int index) {
    const EmblemItem& item = _options.items[static_cast<size_t>(index)];
    // The callback takes the index and looks the item up again when it is clicked.
    RVKControlButton* slot =
        makeButton({.picture = "emblem_bg3.png", .size = {SLOT, SLOT}, .onClick = [this, index] { choose(index); }});
    const Vec2 middle = centreOf(slot);
    // The layers from here up are the picture at 1, the frame or cover at 2, the lock and the
    // note's shade at 3, and the note at 4.
    addAt(slot, item.draw(PICTURE), middle, ANCHOR_CENTER, 1);
    if (item.isIn(_options.emblem)) {
        addAt(slot, NinePatch::create("item_selected.png", {SLOT + 4, SLOT + 4}), middle, ANCHOR_CENTER, 2);
    } else {
        NinePatch* cover = NinePatch::create("item_cover.png", {SLOT - 2, SLOT - 2});
        cover->setColor(BLACK);
        cover->setOpacity(COVER);
        addAt(slot, cover, middle, ANCHOR_CENTER, 2);
    }
    // Stays null for free parts and for all colours, which are neither locked nor owned.
    Node* note = nullptr;
    if (item.isLockedFor(_options.guildNo)) {
        addAt(slot, Sprite::create("lock1.png"), {SLOT - 7, SLOT - 9}, ANCHOR_CENTER, 3)->setScale(0.5f);
        Sprite* diamond = makeCurrencyIcon(Currency::Diamond);
        diamond->setScale(0.5f);
        note = sideBySide({diamond, makeLabel(std::to_string(item.price), 8, WHITE, SHADOW_MEDIUM, FONT_NUMBER)}, 1);
    } else if (item.isOwnedBy(_options.guildNo)) {
        note = makeLabel(text("0284"), 7, COLOR_LEAF_GREEN, SHADOW_MEDIUM);
    }
    if (!note) return slot;
    addAt(slot, ColorLayer::create({BLACK, SHADE}, NOTE), {middle.x, 8}, ANCHOR_CENTER, 3);
    addAt(slot, note, {middle.x, 8}, ANCHOR_CENTER, 4);
    return slot;
}

void EmblemPicker::choose(int index) {
    const EmblemItem& item = _options.items[static_cast<size_t>(index)];
    // A locked item leaves the emblem as it is. The owner may offer the item for sale.
    if (item.isLockedFor(_options.guildNo)) {
        _options.onLocked(item);
        return;
    }
    _options.emblem = item.putInto(_options.emblem);
    _options.onChoose(_options.emblem);
    // Moves the frame to the new choice and the cover to the old one.
    _list->reloadData(true);
}

}  // namespace game
