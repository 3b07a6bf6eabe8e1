/*
 * Works the battle's controls with simulated touches and passing time. The skill bar and the item
 * bar are tried by themselves, with callbacks that write down what they ask for. The other tests
 * mostly start a whole battle layer and look at its panels, at the map or at the reports sent to
 * the other players. Delays matter throughout, so the run() calls between touches belong to what
 * is tested.
 */
#include <gmock/gmock.h>

#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleButton.h"
#include "battle/hud/BattlePartyLayer.h"
#include "battle/hud/BattleQuickSlotLayer.h"
#include "battle/hud/BattleSkillLayer.h"
#include "battle/hud/BattleSymbolLayer.h"
#include "battle/hud/PartyBox.h"
#include "battle/hud/UnitBox.h"
#include "battle/scene/BattleHud.h"
#include "constants/RelayTypes.h"
#include "lib/Duration.h"
#include "model/GameData.h"
#include "support/game/BattleTest.h"

namespace game {
namespace {

using Holding = BattleSetup::Holding;

class BattleHudTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        // These three skills become the three buttons of the bar in this order, so that button 1
        // stands for skill 12.
        gameData().setSkills(readRecords<Skill>(JsonDocument::parse(R"([{"skill_no": 11, "skill_type": "ACTIVE"},
                {"skill_no": 12, "skill_type": "ACTIVE"}, {"skill_no": 13, "skill_type": "ACTIVE"}])")));
    }
    void TearDown() override {
        BattleTest::TearDown();
        gameData().setSkills({});
    }

    // Looks at direct children only and keeps their order. What lies deeper has to be reached
    // through its own parent.
    template <class T>
    static std::vector<T*> findAll(const Node* parent) {
        std::vector<T*> found;
        for (const auto& child : parent->getChildren())
            if (auto* match = dynamic_cast<T*>(child.get())) found.push_back(match);
        return found;
    }

    // The two bars by themselves, and what they ask for.
    BattleSkillLayer* showSkills() {
        // The log tells the callbacks apart: "use" with the number for a click, "tell" for a long
        // touch and "end" when the touch is over.
        return place(BattleSkillLayer::create(
            {.onClickSkill = [this](Skill* skill) { asked.push_back("use " + std::to_string(skill->getNo())); },
             .beginLongTouch = [this](Skill*, Vec2) { asked.push_back("tell"); },
             .endLongTouch = [this] { asked.push_back("end"); }}));
    }
    // Replaces the battle with one whose only player carries these items, and does so before the
    // bar is made. The end of a touch isn't logged here, unlike with the skills.
    BattleQuickSlotLayer* showItems(const std::vector<Holding>& items) {
        battle = BattleSetup{.players = {{.items = items}}}.start();
        auto* bar = place(BattleQuickSlotLayer::create(
            {.onClickQuickSlot = [this](Item* item) { asked.push_back("use " + std::to_string(item->getSlotNo())); },
             .beginLongTouch = [this](Item*, Vec2) { asked.push_back("tell"); },
             .endLongTouch = [] {}}));
        run(0.3f);  // it folds in
        return bar;
    }
    template <class T>
    static T* place(T* bar) {
        bar->setPosition(200, 100);
        return show(bar);
    }
    static std::vector<BattleButton*> slotsOf(const BattleQuickSlotLayer* bar) {
        // The slots lie inside a colour layer and not directly on the bar, so that layer is looked
        // up first.
        return findAll<BattleButton>(bar->findChild<ColorLayer>());
    }

    void tapEach(const std::vector<BattleButton*>& buttons) {
        for (const BattleButton* button : buttons) tap(button);
    }

    std::vector<std::string> asked;
};

TEST_F(BattleHudTest, ASkillRestsAfterItsUse) {
    battle = BattleSetup().start();
    BattleSkillLayer* bar = showSkills();
    const auto buttons = findAll<BattleButton>(bar);
    ASSERT_EQ(buttons.size(), 3u);
    tap(buttons[1]);
    EXPECT_EQ(asked, (std::vector<std::string>{"use 12", "end"}));
    asked.clear();
    // Blocks the button for a moment. After 0.4 seconds a tap still brings only "end", and after
    // 0.8 seconds the skill can be used again.
    bar->limitTouch(12);
    run(0.4f);
    tap(buttons[1]);
    EXPECT_EQ(asked, (std::vector<std::string>{"end"}));
    run(0.4f);
    tap(buttons[1]);
    // The "end" of the blocked tap is still in the log, and the new tap adds "use 12" and "end".
    EXPECT_EQ(asked.size(), 3u);

    asked.clear();
    // The cool time is found by its key, SKILL followed by the number. Only 0.4 of the 5 seconds
    // have passed when the button is tapped.
    battle->addCoolTime({.key = "SKILL12", .coolTime = 5, .wholeTime = 5});
    run(0.4f);
    tap(buttons[1]);
    EXPECT_EQ(asked, (std::vector<std::string>{"end"}));
}

TEST_F(BattleHudTest, HoldingAButtonTellsWhatItDoesAndStillUsesIt) {
    battle = BattleSetup().start();
    const Vec2 button = centreOf(findAll<BattleButton>(showSkills())[0]);
    finger().touchBegan(0, button);
    run(0.2f);
    // After 0.2 seconds the description appears while the finger is still down.
    EXPECT_EQ(asked, (std::vector<std::string>{"tell"}));
    lift(button);
    // Lifting the finger on the button adds the use and the end to the "tell", so a long touch
    // doesn't cost the player the skill.
    ASSERT_EQ(asked.size(), 3u);
    EXPECT_EQ(asked[2], "end");

    asked.clear();
    run(0.4f);
    finger().touchBegan(0, button);
    // Moving 90 upwards leaves the button. That calls off the use as well as the description, even
    // though enough time passes afterwards.
    finger().touchMoved(0, button + Vec2{0, 90});
    lift(button + Vec2{0, 90});
    run(0.2f);
    EXPECT_EQ(asked, (std::vector<std::string>{"end"}));
}

TEST_F(BattleHudTest, PotionsOfOneKindRestTogetherAndARuneAsItIsMade) {
    // Slots -100, -102 and -103 share group 1, but the last one has a count of 0.
    BattleQuickSlotLayer* bar = showItems({{.slot = -100, .group = 1},
                                           {.slot = -101, .group = 2},
                                           {.slot = -102, .group = 1},
                                           {.slot = -103, .count = 0, .group = 1},
                                           {.slot = -9, .group = 7}});
    bar->beginCoolTime(-100);
    bar->beginCoolTime(-9);
    const auto secondsOf = [this](const char* key) {
        const CoolTime* coolTime = battle->findCoolTime(key);
        // Gives 0 when there is no cool time under this key.
        return coolTime ? coolTime->wholeTime : 0;
    };
    EXPECT_EQ(secondsOf("-100"), 10);
    EXPECT_EQ(secondsOf("-101"), 0);
    // The second potion of group 1 rests for 10 seconds as well, though only the first was used.
    // The empty slot -103 gets no cool time, and item -9 has its own 20 seconds.
    EXPECT_EQ(secondsOf("-102"), 10);
    EXPECT_EQ(secondsOf("-103"), 0);
    EXPECT_EQ(secondsOf("-9"), 20);
    tapEach(slotsOf(bar));
    // Slot -101 is the only one that neither rests nor is empty.
    EXPECT_EQ(asked, (std::vector<std::string>{"use -101"}));
}

TEST_F(BattleHudTest, ADoubleTapUsesOneItem) {
    BattleQuickSlotLayer* bar = showItems({{.slot = -100}});
    const auto slots = slotsOf(bar);
    // The second tap on the item comes too early and is ignored, and slot 1 holds nothing that
    // could be used.
    tapEach({slots[0], slots[0], slots[1]});
    run(0.4f);
    tap(slots[0]);
    EXPECT_EQ(asked, (std::vector<std::string>{"use -100"}));
    // 0.4 seconds were not enough for a second use, but after one more second the item answers
    // again.
    run(1);
    tap(slots[0]);
    EXPECT_EQ(asked.size(), 2u);
    // Waiting once more makes sure that it is the hero's death that prevents the use, and not the
    // pause after the last one.
    run(1);
    hero(0)->setState(UnitState::Dead);
    tap(slots[0]);
    EXPECT_EQ(asked.size(), 2u);
}

TEST_F(BattleHudTest, ThePartyListShowsTheOthersOnce) {
    start({.players = std::vector<BattleSetup::Player>(3), .opponents = {{}, {.hp = 0}}});
    BattlePartyLayer* party = layer->getHud().getBattlePartyLayer();
    // The layer already has its list from the start, so this second call must replace the boxes
    // and not double them.
    layer->getHud().makePartyLayer({0, 1, 2});
    std::vector<int> slots;
    for (const PartyBox* box : findAll<PartyBox>(party)) slots.push_back(box->getUnit()->getId().no);
    // The player's own slot 0 is missing. The opponents have slots 5 and 6, and the one without
    // hit points is listed too.
    EXPECT_EQ(slots, (std::vector<int>{1, 2, 5, 6}));

    // Two newcomers in a row are both announced.
    layer->getHud().makePartyLayer({});
    // The second call names no newcomers, yet the two announcements must outlast the rebuilt list.
    // They vanish by themselves within six seconds.
    EXPECT_EQ(findAll<Label>(party).size(), 2u);
    run(6);
    EXPECT_TRUE(findAll<Label>(party).empty());
}

TEST_F(BattleHudTest, ATouchBesideAMessageReachesNothingBelow) {
    // Centred at 240:160 with a size of 480 by 320, the button lies below the panel wherever that
    // opens.
    auto* below = show(Button::create({}, {480, 320}));
    below->setPosition(240, 160);
    below->onClick([this] { asked.push_back("below"); });
    auto* symbols = place(BattleSymbolLayer::create({100, [](const std::string&) {}}));
    symbols->toggle();
    run(0.5f);
    const auto* panel = symbols->findChild<Sprite>();
    // A point two units inside the panel's corner, where there is only its margin. It is converted
    // to stage coordinates while the panel is open, so it can be tapped again after the panel has
    // closed.
    const Vec2 margin = panel->convertToStageSpace({panel->getWidth() - 2, 2});
    tap(margin);
    EXPECT_THAT(asked, testing::IsEmpty());
    symbols->toggle();
    run(0.5f);
    tap(margin);
    // The same tap now reaches the button, which shows that it was the open panel that held it
    // back.
    EXPECT_EQ(asked.size(), 1u);
}

TEST_F(BattleHudTest, TheDeadLookThroughOtherEyesInAnArena) {
    start({.players = std::vector<BattleSetup::Player>(2), .opponents = {{.cell = {20, 30}}}});
    // Steps first, so that the map has followed the current view before its position is read.
    const auto mapAt = [this] {
        step();
        return layer->getMap()->getPosition();
    };
    const Vec2 mine = mapAt();
    hero(0)->setState(UnitState::Dead);
    // Slot 5 is the opponent at 20:30. Tapping the own face box afterwards brings the view back to
    // the player's hero.
    layer->getHud().onClickPartyBtn(5);
    EXPECT_NE(mapAt(), mine);
    layer->getHud().onClickFaceBox(layer->getHud().getMyUnitBox());
    EXPECT_EQ(mapAt(), mine);
}

TEST_F(BattleHudTest, AFallenTargetIsLetGoOnceItHasFaded) {
    start({.monsters = {{.no = 101}, {.no = 102}}});
    layer->getHud().makeTargetBox(monster(102));
    layer->getMonsterActions().die(monster(102));
    // After 4 seconds the fallen monster is still the target, and after 9 seconds in all it has
    // been let go.
    run(4);
    EXPECT_EQ(layer->getHud().getTargetBoxUnit(), monster(102));
    run(5);
    EXPECT_FALSE(layer->getHud().getTargetBoxUnit());
}

TEST_F(BattleHudTest, TheAggroPanelFollowsTheChosenMonsterAndTheFinger) {
    start({.players = std::vector<BattleSetup::Player>(2), .monsters = {{.no = 101}, {.no = 102}}});
    BattleAggroLayer* aggro = layer->getHud().getBattleAggroLayer();
    const auto panel = [aggro] { return aggro->findChild<NinePatch>(); };
    EXPECT_FALSE(panel()->isVisible());
    layer->getHud().makeTargetBox(monster(102));
    EXPECT_TRUE(panel()->isVisible());
    // Choosing a hero must not close the panel, so the player can help a friend and still watch
    // the monster.
    layer->getHud().makeTargetBox(hero(1));  // a friend in need
    EXPECT_TRUE(panel()->isVisible());

    const Vec2 before = panel()->getPosition();
    const RefPtr<Touch> touch = new Touch(0, centreOf(panel()));
    // The touch is created with a reference of its own. Giving that up leaves the RefPtr as the
    // only holder.
    touch->release();
    aggro->onTouchBeganEvent(touch);
    // The finger has to rest on the panel for a moment before it can drag it.
    run(0.2f);
    touch->moveTo(touch->getLocation() + Vec2{-100, -40});
    aggro->onTouchMovedEvent(touch);
    EXPECT_TRUE(aggro->onTouchEndedEvent(touch));
    EXPECT_EQ(panel()->getPosition(), before + Vec2(-100, -40));
    // Building the layer again must keep the place to which the player has dragged the panel.
    layer->getHud().makeAggroLayer();
    EXPECT_EQ(panel()->getPosition(), before + Vec2(-100, -40));

    // This touch begins beside the panel, so the layer reports it as not its own.
    touch->moveTo({1, 1});
    aggro->onTouchBeganEvent(touch);
    EXPECT_FALSE(aggro->onTouchEndedEvent(touch));
    layer->getHud().removeTargetBox();
    EXPECT_FALSE(panel()->isVisible());
}

TEST_F(BattleHudTest, OthersAreToldOfSymbolsItemsAndRevivals) {
    start({.players = {{.items = {{.slot = -101, .count = 3}}}}});
    layer->getHud().onClickFaceBox(layer->getHud().getMyUnitBox());
    layer->getHud().onClickSymbol("help");
    ASSERT_EQ(reports(TYPE_SYMBOL).size(), 1u);
    EXPECT_EQ(reports(TYPE_SYMBOL)[0]["symbolType"].asText(), "help");

    layer->getHud().onClickQuickSlot(hero(0)->getCharacter()->getItemList()[0]);
    ASSERT_EQ(reports(TYPE_USE_QUICK_SLOT).size(), 1u);
    EXPECT_EQ(reports(TYPE_USE_QUICK_SLOT)[0]["itemSlotNo"].asInt(), -101);

    layer->getHud().payForRevival();
    EXPECT_EQ(reports(TYPE_REVIVAL).size(), 1u);
    // Whoever has voted for surrender can't pay for a revival. The reports are counted from the
    // start of the battle, so an unchanged 1 means that nothing new was sent.
    hero(0)->setVotesSurrender(true);
    layer->getHud().payForRevival();
    EXPECT_EQ(reports(TYPE_REVIVAL).size(), 1u);
}

TEST_F(BattleHudTest, ATutorialExplainsBeforeThePanelsWork) {
    // The single default item is needed so that there is something to click in the item list.
    start({.players = {{.items = {{}}}}, .isTutorial = true});
    layer->getHud().onClickQuickSlot(hero(0)->getCharacter()->getItemList()[0]);
    layer->getHud().onClickSymbol("go");
    // In a tutorial neither the item nor the symbol may reach the other players at this point.
    EXPECT_TRUE(sent.empty());
}

}  // namespace
}  // namespace game
