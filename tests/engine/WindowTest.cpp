/*
 * Checks the way from the window system to the stage: events are pushed into the SDL queue as if a
 * user had caused them, a frame handles them, and a listener or an edit box shows what arrived.
 * The listener writes touches with their finger number and rounded stage position, so one string
 * compares kind, order and place. The window is shared through SDL, so a test that resizes it or
 * opens a box puts that right before it ends.
 */
#include <SDL2/SDL.h>

#include <string>

#include "engine/control/EditBox.h"
#include "engine/platform/Application.h"
#include "support/RenderTest.h"

namespace engine {
namespace {

// Writes down what it hears.
class WindowListener : public Layer {
public:
    std::string heard;

    bool init() override {
        setTouchEnabled(true);
        // Needed to hear about several fingers at the same time.
        setTouchMode(TouchMode::AllAtOnce);
        setKeyEnabled(true);
        return Layer::init();
    }
    bool onTouchBegan(Touch* touch) override {
        write("down", touch);
        return true;
    }
    void onTouchMoved(Touch* touch) override { write("move", touch); }
    void onTouchEnded(Touch* touch) override { write("up", touch); }
    void onTouchCancelled(Touch* touch) override { write("cancel", touch); }
    void onKeyReleased(int key) override { heard += "key " + std::to_string(key) + "; "; }

    // Empties the log too, so each check sees just the events since the last one.
    std::string take() { return std::exchange(heard, {}); }

private:
    void write(const char* what, const Touch* touch) {
        const Vec2 place = touch->getLocation();
        heard += std::string(what) + std::to_string(touch->getId()) + " " + std::to_string(std::lround(place.x)) + "," +
                 std::to_string(std::lround(place.y)) + "; ";
    }
};

class Program : public Application {
public:
    std::string heard;

    bool applicationDidFinishLaunching() override { return true; }
    void applicationDidEnterBackground() override { heard += "background "; }
    void applicationWillEnterForeground() override { heard += "foreground "; }
};

class WindowTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        _listener = make<WindowListener>();
        scene()->addChild(_listener);
        runFrame(FRAME);
    }

    // Takes window pixels counted from the top, while the stage counts points from the bottom.
    static void mouse(Uint32 type, int x, int y, Uint8 button = SDL_BUTTON_LEFT) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = button;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
    }
    // SDL gives finger positions as fractions of the window, from 0 to 1 and from the top.
    static void finger(Uint32 type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }
    static void key(SDL_Keycode code) {
        for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
            SDL_Event event{};
            event.type = type;
            event.key.keysym.sym = code;
            SDL_PushEvent(&event);
        }
    }
    static void type(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The text field of the event has a fixed size; a longer text would be cut, but still ends
        // with a zero.
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    }
    static void window(Uint8 what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
    }

    std::string hear() {
        runFrame(FRAME);
        return _listener->take();
    }

private:
    RefPtr<WindowListener> _listener;
};

TEST_F(WindowTest, TheMouseIsAFingerAndFingersKeepTheirNumbers) {
    mouse(SDL_MOUSEMOTION, 10, 10);
    mouse(SDL_MOUSEBUTTONDOWN, 20, 40);
    mouse(SDL_MOUSEMOTION, 40, 600);
    mouse(SDL_MOUSEBUTTONDOWN, 20, 40, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEBUTTONUP, 40, 620);
    // At 960 by 640 two pixels make one point: 20 / 2 = 10 and (640 - 40) / 2 = 300. The move
    // before the button went down and the right button leave no trace.
    EXPECT_EQ(hear(), "down0 10,300; move0 20,20; up0 20,10; ");

    finger(SDL_FINGERDOWN, 700, 0.5f, 0.5f);
    finger(SDL_FINGERDOWN, 900, 0.25f, 0.25f);
    finger(SDL_FINGERUP, 700, 0.5f, 0.5f);
    finger(SDL_FINGERDOWN, 800, 1, 1);
    finger(SDL_FINGERMOTION, 900, 0, 0);
    // Finger numbers are the lowest ones free: 700 gets 0 and 900 gets 1, and as 700 has been
    // lifted, 800 gets 0 again.
    EXPECT_EQ(hear(), "down0 240,160; down1 120,240; up0 240,160; down0 480,0; move1 0,320; ");
    // Minimising cancels both fingers still down, as their lifting might never be reported.
    window(SDL_WINDOWEVENT_MINIMIZED);
    window(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(hear(), "cancel0 480,0; cancel1 0,320; ");
}

TEST_F(WindowTest, AResizedWindowShowsTheSamePictureBesideBars) {
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 480, 480);
    runFrame(FRAME);
    EXPECT_EQ(director()->getVisibleSize(), (Size{480, 320}));
    // The picture keeps its shape: 480 by 320 in a window of 480 by 480 leaves bars of 80 above
    // and below, so its lower edge is at 400 from the top and its upper one at 80.
    mouse(SDL_MOUSEBUTTONDOWN, 0, 400);
    mouse(SDL_MOUSEBUTTONUP, 480, 80);
    EXPECT_EQ(hear(), "down0 0,0; up0 480,320; ");
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1200, 540);
    runFrame(FRAME);
    // Here the height sets the scale, 540 / 320 = 1.6875. The picture is 810 wide, which leaves
    // (1200 - 810) / 2 = 195 at either side.
    mouse(SDL_MOUSEBUTTONDOWN, 195, 540);
    mouse(SDL_MOUSEBUTTONUP, 1005, 0);
    EXPECT_EQ(hear(), "down0 0,0; up0 480,320; ");
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 960, 640);
    runFrame(FRAME);
    EXPECT_EQ(director()->getVisibleSize(), (Size{480, 320}));
}

TEST_F(WindowTest, KeysReachTheStageOrTheOpenBox) {
    key(SDLK_ESCAPE);
    key(SDLK_HOME);
    key(SDLK_BACKSPACE);
    key(SDLK_RETURN);
    // Three of the four keys come through, each once although it is both pressed and released.
    EXPECT_EQ(hear(), "key 8; key 4176; key 13; ");

    EditBox* box = EditBox::create({.size = {100, 20}});
    scene()->addChild(box);
    box->open();
    runFrame(FRAME);
    EXPECT_TRUE(SDL_IsTextInputActive());
    type("검 a");
    type("b");
    key(SDLK_BACKSPACE);
    key(SDLK_ESCAPE);
    // While the box is open it takes the keys for itself: one deletes the b, the other closes the
    // box, and the stage hears neither.
    EXPECT_EQ(hear(), "");
    EXPECT_EQ(box->getText(), "검 a");
    EXPECT_FALSE(box->isOpen());
    runFrame(FRAME);
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowTest, TabGoesFromFieldToField) {
    EditBox* boxes[3];
    for (EditBox*& box : boxes) scene()->addChild(box = EditBox::create({.size = {100, 20}}));
    boxes[0]->open();
    // All letters and tabs are handled within one frame, so the next box must be open before the
    // following letter is read. After the third box it goes round to the first, which gets a and
    // d.
    for (const char* letter : {"a", "b", "c", "d"}) {
        type(letter);
        key(SDLK_TAB);
    }
    runFrame(FRAME);
    EXPECT_EQ(boxes[0]->getText() + "," + boxes[1]->getText() + "," + boxes[2]->getText(), "ad,b,c");
    // The last tab has opened this box.
    boxes[1]->close();
}

TEST_F(WindowTest, BackgroundAndForegroundComeInTurn) {
    // Being constructed is enough for it to be told; nothing here hands it to the window.
    Program program;
    // Coming back without having been away is ignored, and so is the second minimising.
    window(SDL_WINDOWEVENT_RESTORED);
    window(SDL_WINDOWEVENT_MINIMIZED);
    window(SDL_WINDOWEVENT_MINIMIZED);
    window(SDL_WINDOWEVENT_RESTORED);
    runFrame(FRAME);
    EXPECT_EQ(program.heard, "background foreground ");
}

}  // namespace
}  // namespace engine
