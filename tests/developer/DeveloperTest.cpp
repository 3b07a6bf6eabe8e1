/*
 * Opens the developer's screens the way a developer does, with a key and a tap on an entry, and
 * closes them with the back key. The key reaches the list through doors(), so the fixture must
 * fill that door before a test and empties it afterwards. The last test also plays the server,
 * letting a request succeed once and fail once.
 */
#include "core/Doors.h"
#include "developer/DeveloperScreens.h"
#include "developer/EffectTestLayer.h"
#include "developer/LargeRequestLayer.h"
#include "developer/MemoryTestLayer.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

class DeveloperTest : public EmptyScreenTest {
protected:
    void SetUp() override {
        EmptyScreenTest::SetUp();
        doors().developerScreens = DeveloperScreens::open;
    }

    void TearDown() override {
        doors().developerScreens = nullptr;
        EmptyScreenTest::TearDown();
    }

    // Opens the list, gives it a second, taps the entry with this caption and tells whether a node
    // of type S is now on the stage. Whatever was chosen, the list itself has to be gone.
    template <class S>
    bool opens(const char* caption) {
        handleDeveloperKey();
        run(1);
        tap(findText(root, caption));
        EXPECT_FALSE(root->findChild<DeveloperScreens>()) << caption;
        return root->findChild<S>() != nullptr;
    }
};

TEST_F(DeveloperTest, AKeyLeadsToTheDevelopersScreensAndBack) {
    // Pressing the key twice must not stack two lists, so a single back key has to clear the
    // stage.
    handleDeveloperKey();
    handleDeveloperKey();
    handleBackKey();
    EXPECT_FALSE(root->findChild<DeveloperScreens>()) << "it was open twice";
    ASSERT_TRUE(opens<EffectTestLayer>("Battle effects"));
    handleBackKey();
    EXPECT_FALSE(root->findChild<EffectTestLayer>());
    ASSERT_TRUE(opens<MemoryTestLayer>("Memory"));
    tap(Vec2{100, 100});
    handleBackKey();
    EXPECT_FALSE(root->findChild<MemoryTestLayer>());
}

TEST_F(DeveloperTest, TheTimerRunsUntilItIsChosenAgain) {
    // The same entry starts the timer in the first round and ends it in the second. The result of
    // opens() is not used, because a line that is still fading would count as a Label too.
    for (const bool isRunning : {true, false}) {
        opens<Label>("Timer");
        run(3);  // until the last line has faded
        EXPECT_EQ(root->findChild<Label>() != nullptr, isRunning);
    }
}

TEST_F(DeveloperTest, ALargeRequestIsInNobodysWayAndSaysWhyItFailed) {
    int clicksBelow = 0;
    // Lies below the request's screen and counts the taps that come through, one in each round.
    RVKControlButton* below = makeButton({.size = {50, 50}, .onClick = [&] { ++clicksBelow; }});
    below->setPosition(50, 50);
    root->addChild(below);
    // The refusal comes second because its Alert stays on the stage and would spoil the check for
    // the successful round.
    for (const bool isRefused : {false, true}) {
        ASSERT_TRUE(opens<LargeRequestLayer>("Large request"));
        tap(below);
        EXPECT_EQ(lastKey(), "getDummyData");
        if (isRefused) {
            refuse("getDummyData", "too much");
        } else {
            answer("getDummyData");
        }
        EXPECT_FALSE(root->findChild<LargeRequestLayer>());
        EXPECT_EQ(root->findChild<Alert>() != nullptr, isRefused);
    }
    EXPECT_EQ(clicksBelow, 2);
}

}  // namespace
}  // namespace game
