#pragma once

#include "engine/control/TableView.h"
#include "lib/Game.h"

namespace game {

// Follows a finger on the table, for instance to drag something out of a row. Further ones don't count meanwhile.
class RVKTableViewDelegate : public TableViewDelegate {
public:
    // `cell` is the row under the finger, or null.
    virtual void tableOnTouchBegan(Touch* touch, TableViewCell* cell) = 0;
    virtual void tableOnTouchMoved(Touch* touch) = 0;
    // The finger was lifted. This follows "cell touched", if it was a tap.
    virtual void tableOnTouchEnded(Touch* touch) = 0;
    // The touch was taken away. Whatever it dragged goes back.
    virtual void tableOnTouchCancelled(Touch* touch) = 0;
    // Whether something is being dragged: the table then stands still under the finger.
    virtual bool isDragging() = 0;
};

class RVKTableView : public TableView {
public:
    static RVKTableView* create(RVKTableViewDelegate* delegate, Size viewSize, TableFill order = TableFill::TopDown);

    bool init(RVKTableViewDelegate* delegate, Size viewSize, TableFill order);

    // The row below what is being dragged, which is shown 20 points above the finger. Null when there is none.
    TableViewCell* findTouchedCell(const Touch* touch) const;

    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    void onExit() override;

private:
    TableViewCell* cellAt(Vec2 stagePoint) const;

    RVKTableViewDelegate* _touchDelegate = nullptr;
    RefPtr<Touch> _followed;
};

}  // namespace game
