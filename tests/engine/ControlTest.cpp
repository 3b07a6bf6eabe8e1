/*
 * Drives buttons, sliders and edit boxes with simulated touches and typing, and compares the
 * events they report with an expected list. The button fixture hooks a handler to each control
 * event, the slider test collects the reported values, and the edit box fixture hands its boxes a
 * delegate that logs into one list. Touches go in stage coordinates, so the expected results
 * depend on the sizes and positions set in the tests.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/control/Button.h"
#include "engine/control/EditBox.h"
#include "engine/control/Slider.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ButtonTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        button = Button::create({}, {40, 20});
        button->setPosition(100, 100);
        // Indexed by the value of ControlEvent, so the names must stand in the order of that enum.
        // A new event needs a name here, since a missing entry would be null and the handler
        // builds a string from it.
        static constexpr const char* NAMES[CONTROL_EVENT_COUNT] = {"down",  "inside",     "outside", "enter", "exit",
                                                                   "click", "up outside", "cancel",  "value"};
        for (int i = 0; i < CONTROL_EVENT_COUNT; ++i) {
            button->setHandler(static_cast<ControlEvent>(i), [this, i] { events.emplace_back(NAMES[i]); });
        }
        scene()->addChild(button);
    }

    Button* button = nullptr;
    std::vector<std::string> events;
};

TEST_F(ButtonTest, TellsWhatTheFingerDoes) {
    tap({100, 100});
    EXPECT_THAT(events, ElementsAre("down", "click"));
    events.clear();
    // The button is 40 wide around x = 100 and ends at 120, so 121 is just beside it.
    tap({121, 100});
    EXPECT_THAT(events, IsEmpty());

    finger().touchBegan(0, {100, 100});
    // Crossing the edge reports only the crossing: 101 is "inside", 200 "exit", 201 "outside", 102
    // "enter" and the second 200 "exit". Lifting the finger out there gives "up outside" and no
    // click.
    for (const float x : {101.0f, 200.0f, 201.0f, 102.0f, 200.0f}) finger().touchMoved(0, {x, 100});
    finger().touchEnded(0, {200, 100});
    EXPECT_THAT(events, ElementsAre("down", "inside", "exit", "outside", "enter", "exit", "up outside"));
}

TEST_F(ButtonTest, EnabledAndTakingTouchesAreTwoSwitchesAndTheProgramPressesInAnyState) {
    button->setEnabled(false);
    EXPECT_EQ(button->getState(), ControlState::Disabled);
    tap(button);
    button->setEnabled(true);
    // Refusing touches leaves the state Normal, while disabling changes it. Either one is enough
    // to keep a tap from being reported.
    button->setTouchEnabled(false);
    EXPECT_EQ(button->getState(), ControlState::Normal);
    tap(button);
    EXPECT_THAT(events, IsEmpty());
    button->setEnabled(false);
    button->setVisible(false);
    // Disabled, hidden and closed to touches, the button still clicks, and reports nothing but the
    // click.
    button->press();
    EXPECT_THAT(events, ElementsAre("click"));
}

TEST_F(ButtonTest, GrowsWhileItIsHeldAndReturnsToItsOwnSize) {
    button->setScale(0.5f);
    finger().touchBegan(0, {100, 100});
    run(0.1f);
    EXPECT_FLOAT_EQ(button->getScale(), 0.55f);
    finger().touchEnded(0, {100, 100});
    step();
    // The held size is 1.1 times the button's own, 0.5 * 1.1 = 0.55. Pressed while still
    // shrinking, it must reckon from 0.5 and not from the size it has at that moment, or it would
    // grow with each quick tap.
    finger().touchBegan(0, {100, 100});  // again, before it is back
    run(0.1f);
    EXPECT_FLOAT_EQ(button->getScale(), 0.55f);
    // Disabling a held button ends the touch with "cancel", so lifting the finger afterwards adds
    // no event, and the size goes back to 0.5.
    button->setEnabled(false);
    finger().touchEnded(0, {100, 100});
    run(0.1f);
    EXPECT_FLOAT_EQ(button->getScale(), 0.5f);
    EXPECT_EQ(events.back(), "cancel");
}

TEST_F(ButtonTest, PassesOpacityAndColourToItsParts) {
    const auto expectPassed = [](const Node* part) {
        EXPECT_EQ(part->getOpacity(), 100);
        EXPECT_EQ(part->getColor(), (Color3B{255, 0, 0}));
    };
    button->setTitle("before");
    button->setPicture(ControlState::Normal, NinePatch::create());
    button->addChild(Node::create(), 0, 7);
    button->setOpacity(100);
    button->setColor({255, 0, 0});
    // This picture arrives after opacity and colour were set, so the button has to hand its
    // present values to a part when it joins.
    button->setPicture(ControlState::Disabled, NinePatch::create());
    expectPassed(button->getTitleLabel());
    expectPassed(button->getPicture(ControlState::Normal));
    expectPassed(button->getPicture(ControlState::Disabled));
    EXPECT_EQ(button->findChild(7)->getOpacity(), 255) << "what others hang on it keeps its own";
}

TEST_F(ButtonTest, MayLeaveTheStageInItsOwnClick) {
    Node* popup = Node::create();
    scene()->addChild(popup);
    button->removeFromParent();
    popup->addChild(button);
    // Takes the place of the logging click handler, so "closed" appears where "click" would. The
    // popup leaves the scene with the button inside it while the button is still reporting its
    // click.
    button->onClick([this, popup] {
        popup->removeFromParent();
        events.emplace_back("closed");
    });
    tap({100, 100});
    EXPECT_THAT(events, ElementsAre("down", "closed"));
    tap({100, 100});
    EXPECT_THAT(events, ElementsAre("down", "closed"));
}

class SliderTest : public EngineTest {};

TEST_F(SliderTest, FollowsTheFingerWithinItsRange) {
    Slider* slider =
        make<Slider>(Sprite::createEmpty({100, 10}), Sprite::createEmpty({100, 10}), Sprite::createEmpty({20, 20}));
    std::vector<float> values;
    slider->setRange(0, 200);
    // The track is 100 wide around x = 100, so it runs from 50 to 150. With a range of 200, x =
    // 110 gives (110 - 50) / 100 * 200 = 120. 300 lies beyond the end and gives 200, and 310
    // changes nothing, so it is not reported.
    slider->setHandler(ControlEvent::ValueChanged, [&] { values.push_back(slider->getValue()); });
    slider->setPosition(100, 100);
    scene()->addChild(slider);
    finger().touchBegan(0, {100, 100});
    finger().touchMoved(0, {110, 100});
    finger().touchMoved(0, {300, 100});
    finger().touchMoved(0, {310, 100});
    finger().touchEnded(0, {310, 100});
    EXPECT_THAT(values, ElementsAre(100, 120, 200));
    // Measured within the slider, where 100 is the right end of the track.
    EXPECT_EQ(slider->getThumb()->getPositionX(), 100);
    tap({100, 125});
    EXPECT_EQ(values.size(), 3u);
}

// Logs a change as the new text itself, so texts and the begin, end and return marks share one
// ordered list.
struct EditBoxLog : EditBoxDelegate {
    void editBoxEditingDidBegin(EditBox*) override { events.emplace_back("begin"); }
    void editBoxEditingDidEnd(EditBox*) override { events.emplace_back("end"); }
    void editBoxTextChanged(EditBox*, const std::string& text) override { events.push_back(text); }
    void editBoxReturn(EditBox*) override { events.emplace_back("return"); }
    std::vector<std::string> events;
};

class EditBoxTest : public EngineTest {
protected:
    EditBox* add(EditBoxOptions options) {
        // Set here for all boxes, so callers name only the options their test is about.
        options.size = {100, 20};
        EditBox* box = EditBox::create(options);
        box->setPosition(100, 100);
        box->setDelegate(&log);
        scene()->addChild(box);
        return box;
    }

    void TearDown() override {
        // The boxes hold a pointer to log, so they leave the stage while it still exists.
        scene()->removeAllChildren();
        EngineTest::TearDown();
    }

    EditBoxLog log;
};

TEST_F(EditBoxTest, TakesWhatIsTyped) {
    EditBox* box = add({.maxLength = 4});
    tap(box);
    ASSERT_EQ(EditBox::getOpenBox(), box);
    // The line break is dropped, which leaves "a한", and deleting then takes away a whole
    // character, not one byte of it.
    box->insertText("a\n한");
    box->deleteBackward();
    // The limit counts characters, not bytes: "a" is there already, so three more fit and the rest
    // is cut off. The "y" that follows finds the box full and reports no change.
    box->insertText("é漢字🐉x");
    EXPECT_EQ(box->getText(), "aé漢字");
    box->insertText("y");
    box->deleteBackward();
    // Text set by the program is not reported to the delegate, so the log goes straight on to
    // "end".
    box->setText("set by the program");
    box->pressReturn();
    EXPECT_EQ(EditBox::getOpenBox(), nullptr);
    EXPECT_THAT(log.events, ElementsAre("begin", "a한", "a", "aé漢字", "aé漢", "end", "return"));
}

TEST_F(EditBoxTest, KeepsWhatIsStillBeingComposed) {
    EditBox* box = add({.maxLength = 2, .returnKey = ReturnKey::Send});
    box->open();
    box->setComposition("ㅎ");
    box->insertText("하");
    box->setComposition("늘");
    // What is being composed is not part of the text yet. The tap elsewhere finishes the box and
    // takes it in.
    EXPECT_EQ(box->getText(), "하");
    tap({300, 300});
    EXPECT_EQ(box->getText(), "하늘");

    box->open();
    box->setComposition("색");
    // Closing would take in the composed character too, but both places are filled.
    box->close();
    EXPECT_EQ(box->getText(), "하늘") << "no longer than allowed";

    // One that never reached the stage takes its watch along.
    EditBox::create({.size = {10, 10}})->open();
    step();
    EXPECT_EQ(EditBox::getOpenBox(), nullptr);
    tap({300, 300});
}

TEST_F(EditBoxTest, OneBoxIsOpenAtATimeAndATapElsewhereFinishes) {
    struct Case {
        ReturnKey key;
        std::vector<std::string> events;
    };
    // A tap elsewhere ends editing with either key, but only Done counts it as a return. Send does
    // not, so that a stray tap sends nothing.
    for (const Case& c : {Case{ReturnKey::Done, {"begin", "end", "return"}}, Case{ReturnKey::Send, {"begin", "end"}}}) {
        log.events.clear();
        EditBox* box = add({.returnKey = c.key});
        box->open();
        tap({300, 300});
        EXPECT_EQ(log.events, c.events);
        box->removeFromParent();
    }
    EditBox* one = add({});
    EditBox* two = add({});
    one->open();
    two->open();
    EXPECT_FALSE(one->isOpen());
    scene()->removeAllChildren();
    EXPECT_EQ(EditBox::getOpenBox(), nullptr);
}

}  // namespace
}  // namespace engine
