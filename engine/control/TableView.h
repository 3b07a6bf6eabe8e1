#pragma once

#include <vector>

#include "engine/control/ScrollView.h"

namespace engine {

class TableView;

// A row of a table. It is made anew whenever it scrolls into view.
class TableViewCell : public Node {
public:
    static TableViewCell* create();

    int getIndex() const { return _index; }

private:
    friend class TableView;
    int _index = -1;
};

// What the table asks its owner, which outlives it, and tells it.
class TableViewDelegate : public ScrollViewDelegate {
public:
    virtual int numberOfCellsInTableView(TableView* table) = 0;
    virtual Size tableCellSizeForIndex(TableView* table, int index) = 0;
    virtual TableViewCell* tableCellAtIndex(TableView* table, int index) = 0;

    // A cell was touched at a point, which counts from the cell's lower-left corner.
    virtual void tableCellTouched(TableView*, TableViewCell*, Vec2) {}
    virtual void tableCellHighlight(TableView*, TableViewCell*) {}
    virtual void tableCellUnhighlight(TableView*, TableViewCell*) {}
};

enum class TableFill { BottomUp, TopDown };

// A list that builds only the rows in view. Row 0 is the lowest unless it fills from the top.
class TableView : public ScrollView {
public:
    static TableView* create(TableViewDelegate* delegate, Size viewSize,
                             ScrollDirection direction = ScrollDirection::Vertical,
                             TableFill order = TableFill::BottomUp);

    bool init(TableViewDelegate* delegate, Size viewSize, ScrollDirection direction, TableFill order);

    // Asks for everything again and builds the rows in view at once.
    void reloadData(bool keepOffset = false);
    // The cell of a row, or null when the row is not in view.
    TableViewCell* cellAtIndex(int index) const;
    Rect getCellRect(int index) const;
    const std::vector<RefPtr<TableViewCell>>& getVisibleCells() const { return _visible; }

    void setContentSize(Size size) override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

protected:
    TableView() = default;
    void didScroll() override;
    int indexAt(Vec2 containerPoint) const;

private:
    bool isVertical() const { return getDirection() != ScrollDirection::Horizontal; }
    int getCellCount() const { return static_cast<int>(_edges.size()) - 1; }
    int indexAtDistance(float distance) const;
    // The offset that shows the upper end, or the left one.
    Vec2 getStart() const;
    void measure();
    void showVisibleCells();
    void build(int index);
    void remove(TableViewCell* cell);
    void unhighlight();

    TableViewDelegate* _tableDelegate = nullptr;
    TableFill _fillOrder = TableFill::BottomUp;
    std::vector<float> _edges{0};  // where each row begins, counted from row 0, and where the last one ends
    std::vector<RefPtr<TableViewCell>> _visible;
    RefPtr<TableViewCell> _touched;
    bool _building = false;
};

}  // namespace engine
