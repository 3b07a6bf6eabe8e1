/*
 * Plays random touches and typing on a stage whose callbacks randomly change the stage itself. The
 * handlers and delegate methods lead to disturb(), which picks a node and removes, hides,
 * reschedules or extends it, often while that node or one of its parents is still in the middle of
 * a call. makeNode() supplies new nodes whose callbacks lead back to disturb(), so the disorder
 * feeds itself. There are no expectations on values: a run passes when it gets through without a
 * crash or a sanitizer report.
 */
#include <vector>

#include "engine/action/Action.h"
#include "engine/control/Button.h"
#include "engine/control/EditBox.h"
#include "engine/control/Slider.h"
#include "engine/control/TableView.h"
#include "engine/render/Sprite.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

// Whatever callbacks do to the stage from inside, nothing that is gone may be called. The sanitizers watch.
class DisorderTest : public EngineTest, protected TableViewDelegate, protected EditBoxDelegate {
protected:
    // Changes something about a node that may be the one whose call is running.
    void disturb() {
        // May be the scene itself, or the node whose callback led here.
        Node* node = anyNode();
        // Cases 0 to 14 take one number each and the default takes 15 to 19, so a quarter of all
        // calls add a node and make up for the removals.
        switch (randomInt(0, 19)) {
            case 0:
                node->removeFromParent();
                break;
            case 1:
                // With false the node goes but keeps its actions, which have to bear being left
                // off the stage.
                node->removeFromParent(false);
                break;
            case 2:
                node->removeAllChildren();
                break;
            case 3:
                node->stopAllActions();
                break;
            case 4:
                node->unscheduleAll();
                break;
            case 5:
                node->setZOrder(randomInt(-2, 2));
                break;
            case 6:
                // Three times in four the node ends up visible, so the stage does not go dark and
                // stop taking touches.
                node->setVisible(randomInt(0, 3) > 0);
                break;
            case 7:
                node->setTouchEnabled(randomInt(0, 3) > 0);
                break;
            case 8:
                director()->replaceScene(Scene::create());
                break;
            case 9:
                // Runs after the present callback. It captures the fixture and not the node, which
                // may be gone by then.
                director()->post([this] { disturb(); });
                break;
            case 10:
                node->schedule("disturb", {.interval = 0.03f, .repeat = 1}, [this](float) { disturb(); });
                break;
            case 11:
                // After 0.02 s the first branch disturbs the stage and then removes the node,
                // while the second may still be blinking and calling disturb().
                node->runAction(action::together({
                    action::sequence({action::delay(0.02f), action::call([this] { disturb(); }), action::removeSelf()}),
                    action::repeat(action::sequence({action::blink(0.01f, 2), action::call([this] { disturb(); })}), 3),
                }));
                break;
            case 12:
                if (auto* control = dynamic_cast<Control*>(node)) control->setEnabled(randomInt(0, 3) > 0);
                break;
            case 13:
                if (auto* scroll = dynamic_cast<ScrollView*>(node)) scroll->setContentOffset(anyPoint(), true);
                break;
            case 14:
                finger().touchCancelled(randomInt(0, 2));
                break;
            default:
                node->addChild(makeNode(), randomInt(-1, 1));
                break;
        }
    }

    Node* anyNode() {
        Node* node = scene();
        // Goes one level down with a chance of four in five and stops early otherwise, or at a
        // node without children. The scene itself is thus picked one time in five, and each time
        // when it is empty.
        while (node->getChildrenCount() > 0 && randomInt(0, 4) > 0) {
            node = node->getChildren()[static_cast<size_t>(randomInt(0, node->getChildrenCount() - 1))];
        }
        return node;
    }

    Node* makeNode() {
        Node* node = nullptr;
        // Buttons take 4 to 8, five of nine numbers, since they report the most kinds of touch
        // events.
        switch (randomInt(0, 8)) {
            case 0:
                node = TableView::create(this, {200, 200});
                break;
            case 1: {
                EditBox* box = EditBox::create({.size = {200, 100}});
                box->setDelegate(this);
                node = box;
                break;
            }
            case 2: {
                ScrollView* view = ScrollView::create({200, 200});
                view->setContainerSize({500, 500});
                view->setZoomLimits(0.5f, 2);
                view->setDelegate(this);
                // Calls itself for the content. Another scroll view comes up only one time in
                // nine, so the nesting soon ends: three more levels have a chance of 1 in 729.
                view->getContainer()->addChild(makeNode());
                node = view;
                break;
            }
            case 3: {
                Slider* slider = make<Slider>(Sprite::createEmpty({200, 50}), Sprite::createEmpty({200, 50}),
                                              Sprite::createEmpty({50, 50}));
                slider->setHandler(ControlEvent::ValueChanged, [this] { disturb(); });
                node = slider;
                break;
            }
            default:
                node = makeButton();
                break;
        }
        node->setPosition(anyPoint());
        return node;
    }

    Node* makeButton() {
        Button* button = Button::create({}, {120, 120});
        // One touch can bring several events, each of which may remove the button before the next
        // is due.
        for (int i = 0; i < CONTROL_EVENT_COUNT; ++i) {
            button->setHandler(static_cast<ControlEvent>(i), [this] { disturb(); });
        }
        return button;
    }

    // Used for nodes and touches alike, so that fingers often land on something.
    static Vec2 anyPoint() { return {static_cast<float>(randomInt(0, 480)), static_cast<float>(randomInt(0, 320))}; }

    void editBoxEditingDidBegin(EditBox*) override { disturb(); }
    void editBoxEditingDidEnd(EditBox*) override { disturb(); }
    void editBoxTextChanged(EditBox*, const std::string&) override { disturb(); }
    void editBoxReturn(EditBox*) override { disturb(); }

    // 30 cells of 30 units make 900 against a view of 200, so most cells lie outside and scrolling
    // keeps exchanging them.
    int numberOfCellsInTableView(TableView*) override { return 30; }
    Size tableCellSizeForIndex(TableView*, int) override { return {200, 30}; }
    TableViewCell* tableCellAtIndex(TableView*, int) override {
        TableViewCell* cell = TableViewCell::create();
        // This button has no handlers. It is there to compete with the cell and the table for the
        // touch.
        cell->addChild(Button::create({}, {60, 60}));
        return cell;
    }
    void tableCellTouched(TableView*, TableViewCell*, Vec2) override { disturb(); }
    void tableCellHighlight(TableView*, TableViewCell*) override { disturb(); }
    void tableCellUnhighlight(TableView*, TableViewCell*) override { disturb(); }
    void scrollViewDidZoom(ScrollView*) override { disturb(); }
    void scrollViewDidScroll(ScrollView* view) override {
        // Reloads the table from within its own scroll callback. The view is not used after that,
        // since the call may have changed what it holds.
        if (auto* table = dynamic_cast<TableView*>(view); table && randomInt(0, 20) == 0) table->reloadData(true);
        // One time in 21 only: scrolling reports often, and disturb() can itself set off more
        // scrolling.
        if (randomInt(0, 20) == 0) disturb();
    }
};

TEST_F(DisorderTest, CallbacksMayChangeAnythingAtAnyTime) {
    for (uint32_t seed = 1; seed <= 200; ++seed) {
        SCOPED_TRACE(seed);
        // Each of the 200 runs has its own seed, which the trace names when something fails.
        seedRandom(seed);
        showScene(Scene::create());
        for (int frame = 0; frame < 300; ++frame) {
            // Refills by one node per frame, also after disturb() has emptied or replaced the
            // scene.
            if (scene()->getChildrenCount() < 5) scene()->addChild(makeNode());
            const int id = randomInt(0, 2);
            // Touches are not paired: a finger may move or end without having begun, or begin
            // twice, and half of the turns are moves.
            switch (randomInt(0, 3)) {
                case 0:
                    finger().touchBegan(id, anyPoint());
                    break;
                case 1:
                    finger().touchEnded(id, anyPoint());
                    break;
                default:
                    finger().touchMoved(id, anyPoint());
                    break;
            }
            // Asked for anew in each frame, since a box may have closed or vanished in the last
            // one. About one time in ten return is pressed instead of typing.
            if (EditBox* box = EditBox::getOpenBox()) randomInt(0, 9) > 0 ? box->insertText("a") : box->pressReturn();
            step();
        }
    }
}

}  // namespace
}  // namespace engine
