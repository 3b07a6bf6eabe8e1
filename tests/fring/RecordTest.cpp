/*
 * Checks the fring's record and its helpers without opening a screen: how partial replies are
 * merged into a record, how odd kinds and grades are shown, and how the time left becomes words
 * and a price. The tests use the plain fixture for its JSON and for the prices in its settings.
 */
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "fring/AdventureTime.h"
#include "fring/FringIcon.h"
#include "fring/FringTest.h"
#include "model/Fring.h"

namespace game {
namespace {

// Merges a reply into an existing record, the way later news about a fring arrives, instead of
// creating a new one.
void update(Fring& fring, const char* json) {
    fring.setJsonData(JsonDocument::parse(json));
}

TEST_F(FringTest, KeepsWhatTheServerDoesNotMention) {
    const RefPtr<Fring> one = Fring::create(JsonDocument::parse(fring(4, away(2) + R"(, "remainTime": "15 min")")));
    // A name of null counts as not mentioned, so "Fring4" stays. The level is given as a word to
    // show that a wrong type does no harm to the rest.
    update(*one, R"({"is_complete": 1, "f_name": null, "f_level": "x"})");
    EXPECT_TRUE(one->isComplete());
    EXPECT_EQ(one->getRemainTime(), "15 min");
    EXPECT_EQ(one->getName(), "Fring4");
    EXPECT_EQ(one->getDungeonNo(), 2);
    // is_success has not been sent yet, and its absence must not be read as a defeat.
    EXPECT_FALSE(one->hasFailed());
    update(*one, R"({"is_success": 0, "adv_no": 0, "end_date": ""})");
    EXPECT_TRUE(one->hasFailed());
    // adv_no is 0 by now, but is_complete from the first update still stands, so the fring is not
    // free for a new adventure.
    EXPECT_TRUE(one->isAdventuring()) << "its reward waits";
    // Unlike the name above, the end date was mentioned this time, so the old one is given up.
    EXPECT_FALSE(one->getEndTime());
}

TEST_F(FringTest, ShowsAnyKindAndGrade) {
    // Goes beyond both ends of the known grades, and uses the same numbers as kinds. An icon must
    // come out each time.
    for (const int grade : {-1, 0, 1, 5, 9}) {
        const RefPtr<Fring> one =
            Fring::create(JsonDocument::parse(fring(1, formatText(R"(, "f_grade": %d, "f_no": %d)", grade, grade))));
        EXPECT_TRUE(makeFringIcon(*one, true));
        // The grade is held between 0 and 5 for the colour: -1 is painted like 0, and 9 like 5.
        EXPECT_EQ(one->getGradeColor(), Item::getGradeColor(grade < 0 ? 0 : std::min(grade, 5)));
    }
    // A record made without any JSON must still have a picture and a grade name to show.
    const RefPtr<Fring> none = Fring::create();
    EXPECT_EQ(none->getImageFileName(), "item_default_use.png");
    EXPECT_EQ(none->getGradeName(), "-");
}

TEST_F(FringTest, TellsTheTimeAndItsPrice) {
    constexpr int DAY = 24 * 60 * 60;
    // Minutes are rounded down, and each ten of them begun costs 10. 659 seconds are 10 minutes
    // and cost 10; 660 are 11 minutes and cost 20. A day and 300 seconds are 1445 minutes, 145
    // tens, so 1450. Less than a minute is free, and a time already past reads like 0.
    const struct {
        ServerTime seconds;
        std::string words;
        int price;
    } cases[] = {
        {-5, text("0872"), 0},       {0, text("0872"), 0},           {59, text("0873"), 0},
        {599, text("0874", 9), 10},  {600, text("0874", 10), 10},    {659, text("0874", 10), 10},
        {660, text("0874", 11), 20}, {3600, text("0875", 1, 0), 60}, {DAY + 300, text("0876", 1, 0, 5), 1450},
    };
    for (const auto& [seconds, words, price] : cases) {
        EXPECT_EQ(describeTimeLeft(seconds), words) << seconds;
        EXPECT_EQ(getFinishPrice(seconds), price) << seconds;
    }
}

}  // namespace
}  // namespace game
