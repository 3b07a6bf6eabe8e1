#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/control/TableView.h"
#include "lib/Game.h"

namespace engine {
class Label;
class NinePatch;
}  // namespace engine

namespace game {

inline constexpr float LIST_ROW_HEIGHT = 43;

// Where a row stands.
struct RowPlace {
    int index = 0;  // from the top
    float width = 0;
    float height = 0;
};

// How a list shows entries of a type.
template <class Entry>
struct ListOptions {
    // Makes the row of an entry. It is centred in its place, and shrinks a little under the finger.
    std::function<Node*(const Entry& entry, RowPlace place)> makeRow;
    std::function<void(const Entry& entry)> onTouchRow;
    // Says which entries only head others; they take no touch.
    std::function<bool(const Entry& entry)> isHeading;
    // Runs when the reader comes to the end of what has been sent; see `showPage`.
    std::function<void()> askForMore;
    bool lastFirst = false;  // the last entry stands on top
    // The height of all rows or, with the function, of each. In a horizontal list it is their width.
    float rowHeight = LIST_ROW_HEIGHT;
    std::function<float(const Entry& entry, float width)> getRowHeight;
    std::string emptyText;  // in the middle while there are no rows
    ScrollDirection direction = ScrollDirection::Vertical;
};

// The list of every screen. It reads a vector of its screen from the top and makes the rows in view only. After a
// change the screen calls `reloadData()`, or `reloadData(true)` to keep the reader's place.
class ListView : public TableView, private TableViewDelegate {
public:
    template <class Entry>
    static ListView* create(Size size, const std::vector<Entry>* entries, ListOptions<Entry> options);

    using Count = std::function<int()>;
    bool init(Size size, Count count, ListOptions<int> options);

    // Shows what the server has sent of a long list. The first page is read from its top, a further one keeps the
    // reader's place. While there is more, a row at the end says so, and the list asks for it when that row is reached.
    void showPage(bool isFirst, bool hasMore);

    void setEmptyText(const std::string& text);

private:
    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell, Vec2 point) override;
    void tableCellHighlight(TableView* table, TableViewCell* cell) override;
    void tableCellUnhighlight(TableView* table, TableViewCell* cell) override;

    int entryAt(int row) const { return _options.lastFirst ? _shownCount - 1 - row : row; }
    bool isOutdated();
    bool takesTouch(const TableViewCell* cell);
    Node* makeWaitingRow(RowPlace place);

    Count _count;
    ListOptions<int> _options;  // of the entries' numbers
    int _shownCount = 0;
    bool _hasMore = false;
    Label* _emptyLabel = nullptr;
};

enum class ListBox { Plain, Framed };
// Sinks a box into a panel and puts a list in it; `place` is the box's. The list's parent is the box.
template <class Entry>
ListView* addListBox(Node* panel, Rect place, ListBox look, const std::vector<Entry>* entries,
                     ListOptions<Entry> options);

// --- What rows are made of ---

// The usual background of a row, a little smaller than the row's place.
NinePatch* makeListRow(RowPlace place, const std::string& picture = "list_bg7.png");
// A thin upright line between two parts of a row.
void addSeparator(Node* row, float x);

// --- Templates ---

Size getListSize(Size box, ListBox look);
ListView* putInBox(Node* panel, Rect place, ListBox look, ListView* list);

template <class Entry>
ListView* ListView::create(Size size, const std::vector<Entry>* entries, ListOptions<Entry> options) {
    const auto at = [entries](int no) -> const Entry& { return (*entries)[static_cast<size_t>(no)]; };
    ListOptions<int> byNumber{.askForMore = std::move(options.askForMore),
                              .lastFirst = options.lastFirst,
                              .rowHeight = options.rowHeight,
                              .emptyText = std::move(options.emptyText),
                              .direction = options.direction};
    byNumber.makeRow = [at, make = std::move(options.makeRow)](int no, RowPlace place) { return make(at(no), place); };
    if (options.onTouchRow)
        byNumber.onTouchRow = [at, touch = std::move(options.onTouchRow)](int no) { touch(at(no)); };
    if (options.isHeading)
        byNumber.isHeading = [at, ask = std::move(options.isHeading)](int no) { return ask(at(no)); };
    if (options.getRowHeight)
        byNumber.getRowHeight = [at, measure = std::move(options.getRowHeight)](int no, float width) {
            return measure(at(no), width);
        };
    return make<ListView>(
        size, [entries] { return static_cast<int>(entries->size()); }, std::move(byNumber));
}

template <class Entry>
ListView* addListBox(Node* panel, Rect place, ListBox look, const std::vector<Entry>* entries,
                     ListOptions<Entry> options) {
    return putInBox(panel, place, look, ListView::create(getListSize(place.size, look), entries, std::move(options)));
}

}  // namespace game
