/*
 * Builds a popup that explains one page in coloured rows of text. init() settles the page and its
 * text, build() makes the panel and the title, and addRows() cuts the text at its line breaks.
 * readRow() then colours a row by the marks in it and after it, and divide() parts it at a bracket
 * or a colon. The pieces are only views into the text, so addRows() copies them into labels before
 * it moves on.
 */
#include "inventory/EnchantPopup.h"

#include <algorithm>
#include <string>
#include <vector>

#include "constants/Colours.h"
#include "constants/ScreenSizes.h"
#include "core/Texts.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// Heights are parts of the screen, with a correction in points.
struct Page {
    const char* title;
    float height;
    float more;
};
constexpr Page PAGES[] = {
    {"0325", 0.8f, 5}, {"0326", 0.45f, -3}, {"0327", 0.55f, 10}, {"0328", 0.65f, -7}, {"0979", 0.65f, -7}};
constexpr float WIDTH = 0.65f;

constexpr float BOX_Y = 15;
constexpr float FONT_SIZE = 8.5f;
constexpr float GAP = 9.5f;

struct Piece {
    std::string_view text;
    Color3B color;
};

// What follows a colon stands out, the more so the more it calls out.
Color3B getColorOfValue(std::string_view value) {
    // One '!' gives ice blue and two give sky blue; none, or more than two, stays white. The marks
    // themselves are shown, too.
    const auto calls = std::ranges::count(value, '!');
    return calls == 1 ? COLOR_ICE_BLUE : calls == 2 ? COLOR_SKY_BLUE : WHITE;
}

// A mark at the very start counts as absent, so the piece before a dividing mark is never empty.
bool has(size_t place) {
    return place != std::string_view::npos && place > 0;
}

// Divides a row into what it is about, what stands in brackets and what follows the colon.
std::vector<Piece> divide(std::string_view row, Color3B color) {
    const size_t bracket = row.find('(');
    const size_t colon = row.find(':');
    if (!has(bracket) && !has(colon)) return {{row, color}};
    if (!has(colon)) return {{row.substr(0, bracket), color}, {row.substr(bracket), COLOR_OCHRE}};
    if (has(bracket) && bracket < colon) {
        // "Rate (max) : 5!" has its bracket at 5 and its colon at 11, which gives "Rate ",
        // "(max)", " : " and "5!". The white piece brings its own spaces, so those around the
        // colon are skipped. In a row that ends with its colon, colon + 2 lies past the end, where
        // substr() would throw.
        const std::string_view value = row.substr(std::min(row.size(), colon + 2));
        return {{row.substr(0, bracket), color},
                {row.substr(bracket, std::max(bracket, colon - 1) - bracket), COLOR_OCHRE},
                {" : ", WHITE},
                {value, getColorOfValue(value)}};
    }
    const std::string_view value = row.substr(colon + 1, has(bracket) ? bracket - colon - 1 : std::string_view::npos);
    std::vector<Piece> pieces{{row.substr(0, colon + 1), color}, {value, getColorOfValue(value)}};
    if (has(bracket)) pieces.push_back({row.substr(bracket), COLOR_OCHRE});
    return pieces;
}

// `rest` begins with the row, and looks ahead: a heading stands above rows with a dash, a warning has the last star.
std::vector<Piece> readRow(std::string_view row, std::string_view rest) {
    const auto isAhead = [&](char mark) {
        // This finds the first mark only, so a row that holds one itself has none ahead, even if
        // more follow.
        const size_t place = rest.find(mark);
        return place != std::string_view::npos && place > row.size();
    };
    // Of the rows "Tips", "- a" and "* b", the first has both marks ahead and becomes a gold
    // heading, the second has only the star ahead and is beige, and the third is coral.
    const bool isHeading = isAhead('-');
    const Color3B color = !isAhead('*') ? COLOR_CORAL : isHeading ? COLOR_GOLD : COLOR_BEIGE;
    return isHeading ? std::vector<Piece>{{row, color}} : divide(row, color);
}

}  // namespace

bool EnchantPopup::init(int tab, bool showsSecondText) {
    // Tab 0 becomes 1 and tab 9 becomes 5, so build() can index PAGES without a check.
    _tab = std::clamp(tab, 1, static_cast<int>(std::size(PAGES)));
    // Tab 2 has text 1 as its own and text 2 as its second.
    _textNo = showsSecondText ? _tab : _tab - 1;
    return Popup::init();
}

void EnchantPopup::build() {
    const Page& page = PAGES[_tab - 1];
    const Size size{WIDTH * DESIGN_SIZE.width, page.height * DESIGN_SIZE.height + page.more};
    makePanel({.size = size, .picture = "popup4.png"});
    const Size box{size.width - 30, size.height - 45};
    for (const char* picture : {"popup_box.png", "popup_box_frame.png"})
        addAt(getPanel(), NinePatch::create(picture, box), {size.width / 2 - 1, BOX_Y}, ANCHOR_BOTTOM);
    addAt(getPanel(), makeLabel(text(page.title), 9.5f, COLOR_GOLD, SHADOW_LARGE), {15, BOX_Y + box.height + 5},
          ANCHOR_BOTTOM_LEFT);
    addRows(texts().getFromList("HowtoEnchant", _textNo));
}

void EnchantPopup::addRows(std::string_view description) {
    const float width = getPanel()->getWidth() - 40;
    std::vector<Node*> rows;
    // A row counts once a line break ends it, so the last row needs one as well.
    for (size_t end; (end = description.find('\n')) != std::string_view::npos; description.remove_prefix(end + 1)) {
        if (end == 0) {
            Node* gap = Node::create();
            gap->setContentSize({width, GAP});
            rows.push_back(gap);
            continue;
        }
        std::vector<Node*> labels;
        for (const auto& [words, color] : readRow(description.substr(0, end), description))
            labels.push_back(makeLabel(std::string(words), FONT_SIZE, color, SHADOW_LARGE));
        rows.push_back(sideBySide(labels, 0));
        fitWidth(rows.back(), width);
    }
    addAt(getPanel(), oneBelowAnother(rows, 0), {20, getPanel()->getHeight() - 40}, ANCHOR_TOP_LEFT, 100);
}

}  // namespace game
