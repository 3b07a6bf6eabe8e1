#pragma once

#include <functional>
#include <string>

#include "core/Game.h"
#include "engine/control/TableView.h"

namespace engine {
class Label;
class NinePatch;
}  // namespace engine

namespace game {

inline constexpr float LIST_ROW_HEIGHT = 43;

struct ListOptions {
    Size size;  // follows the box of a list that stands in one
    std::function<int()> count;
    // Row 0 is the first one, `width` that of its place. What it returns is centred there, and shrinks a little under
    // the finger.
    std::function<Node*(int index, float width)> makeRow;
    std::function<void(int index)> onTouchRow;
    // The height of all rows or, with the function, of each. In a horizontal list it is their width.
    float rowHeight = LIST_ROW_HEIGHT;
    std::function<float(int index, float width)> getRowHeight;
    std::string emptyText;  // in the middle while there are no rows
    ScrollDirection direction = ScrollDirection::Vertical;
};

// The list of every screen: reads from its top, and asks its screen for the rows in view only.
class ListView : public TableView, private TableViewDelegate {
public:
    static ListView* create(ListOptions options);

    bool init(ListOptions options);

    void setEmptyText(const std::string& text);

private:
    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell, Vec2 point) override;
    void tableCellHighlight(TableView* table, TableViewCell* cell) override;
    void tableCellUnhighlight(TableView* table, TableViewCell* cell) override;

    ListOptions _options;
    Label* _emptyLabel = nullptr;
};

enum class ListBox { Plain, Framed };
// Sinks a box into a panel and puts a list in it; `place` is the box's. The list's parent is the box.
ListView* addListBox(Node* panel, Rect place, ListBox look, ListOptions options);

// --- What rows are made of ---

// The usual background, a point lower than the row's place.
NinePatch* makeListRow(float width, const std::string& picture = "list_bg7.png", float height = LIST_ROW_HEIGHT - 1);
// A thin upright line between two parts of a row.
void addSeparator(Node* row, float x);
// The last row while the server is asked for more.
Node* makeWaitingRow(float width);

}  // namespace game
