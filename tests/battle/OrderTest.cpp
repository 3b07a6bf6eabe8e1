/*
 * Taps on cells of the map and chooses skills like a player, lets the battle run and checks what
 * the hero does and which reports go out. A touch or choose() passes through the orders to the
 * hero's actions, whose results show in the hero's state, the order mode and the reports gathered
 * in sent. steps() and skillPhases() read those reports, so they cover the time since sent was
 * last cleared. start() has to come before anything else, as it sets the hero that the helpers
 * use. Where another player or the server would act, the tests call the hero actions directly.
 */
#include <algorithm>

#include "battle/model/CellPlaces.h"
#include "battle/rules/Reach.h"
#include "battle/rules/Speeds.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/PlayerOrders.h"
#include "constants/RelayTypes.h"
#include "core/Texts.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/Skill.h"
#include "support/FindText.h"
#include "support/game/BattleTest.h"
#include "support/game/Printers.h"

namespace game {
namespace {

// The player's finger, and what their hero makes of it.
class OrderTest : public BattleTest {
protected:
    // Where the player's hero stands at the start. Many expected cells are counted from here, such
    // as three steps to 47:36.
    static constexpr Cell HOME{50, 36};

    void SetUp() override {
        BattleTest::SetUp();
        const JsonDocument job = JsonDocument::parse(R"({"j_no": 1, "j_attRange": 1})");
        gameData().setJobs({Job::create(job)});
    }
    void TearDown() override {
        BattleTest::TearDown();
        gameData().setJobs({});
    }

    // May be called again within a test; me then points to the hero of the new battle. The short
    // run and the clearing keep reports of the start itself out of what the tests count.
    void start(const BattleSetup& setup = {}) {
        BattleTest::start(setup);
        me = hero(0);
        run(0.1f);
        sent.clear();
    }

    Vec2 pointOf(Cell cell) const { return layer->getMap()->convertToStageSpace(positionOf(cell)); }
    void touch(Cell cell) { tap(pointOf(cell)); }

    // Tests name just the fields that differ, and must name them in the order of declaration. The
    // number is more than a label: with the same targeting, skill 30 waits for a cell to be
    // touched, while skill 6 is cast as soon as it is chosen.
    struct SkillSetup {
        int no = 5;
        std::string targeting = "TARGET";
        std::string targetType = "ENEMY";
        int range = 3;
        int mana = 10;
    };
    // As its button does.
    Skill* choose(const SkillSetup& setup) {
        // The JSON holds what belongs to a level; the rest is set by hand below. Tests that use
        // the skill after time has run keep the result in a RefPtr.
        Skill* skill = Skill::create(JsonDocument::parse(R"({"skill_maxLevel": 1, "skill_descList": [{"lv": 1,
            "castTime": 1, "range": )" + std::to_string(setup.range) +
                                                         R"(, "needMana": )" + std::to_string(setup.mana) + "}]}"));
        skill->setNo(setup.no);
        skill->setLevel(1);
        skill->setTargeting(setup.targeting);
        skill->setTargetType(setup.targetType);
        me->endAi();
        me->setSelectedSkill(skill);
        layer->getOrders().confirmSkill();
        return skill;
    }

    // "x:y" of each cell that the player's hero has entered.
    std::vector<std::string> steps() const {
        std::vector<std::string> cells;
        // The filter leaves out monsters but not other heroes, so an empty list also says that no
        // step of theirs was reported.
        for (const auto& report : reports(TYPE_MOVE))
            if (report["unitType"].asText() == "C")
                cells.push_back(report["targetX"].asText() + ":" + report["targetY"].asText());
        return cells;
    }
    // The skillType values in the order sent, for instance "casting" and then "castCancel" for a
    // broken cast. They aren't sorted by hero.
    std::vector<std::string> skillPhases() const {
        std::vector<std::string> phases;
        for (const auto& report : reports(TYPE_USE_SKILL)) phases.push_back(report["skillType"].asText());
        return phases;
    }
    using Texts = std::vector<std::string>;

    Hero* me = nullptr;
};

TEST_F(OrderTest, ATouchOnTheGroundIsAWayToWalk) {
    start();
    touch({47, 36});
    EXPECT_EQ(me->getState(), UnitState::Walk);
    run(3);
    // The parentheses around Texts are needed: without them the macro would take the commas in the
    // braces for its own.
    EXPECT_EQ(steps(), (Texts{"49:36", "48:36", "47:36"}));
    EXPECT_EQ(me->getState(), UnitState::Wait);
    EXPECT_EQ(me->getCell(), (Cell{47, 36}));

    // A new order holds from the next step on.
    touch({43, 36});
    run(0.1f);
    touch({46, 39});
    // The step to 46:36 has begun and is reported already. From there to 46:39 three steps are
    // left, which is the number expected below.
    sent.clear();
    run(3);
    EXPECT_EQ(me->getCell(), (Cell{46, 39}));
    EXPECT_EQ(steps().size(), 3u);
}

TEST_F(OrderTest, WhatComesIntoTheWayIsWalkedAround) {
    start();
    touch({44, 36});
    // The wall of five cells rises across row 36 after the way has been chosen, so the hero has to
    // find another one while walking.
    for (int y = 34; y <= 38; ++y) battle->setCost({47, y}, BattleGrid::BLOCKED);
    run(6);
    EXPECT_EQ(me->getCell(), (Cell{44, 36}));
    const Texts way = steps();
    EXPECT_EQ(std::count(way.begin(), way.end(), "47:36"), 0);

    // There is no way onto a wall: as far as it goes.
    touch({47, 36});
    run(3);
    EXPECT_EQ(me->getCell(), (Cell{46, 36}));
    EXPECT_EQ(me->getState(), UnitState::Wait);
}

TEST_F(OrderTest, ATouchedEnemyIsFollowedAndStruckWithoutAPause) {
    start();
    touch(monster()->getCell());
    run(4);
    EXPECT_TRUE(isInAttackRange(me, monster()));
    sent.clear();
    const float swing = secondsOfAttack(*me, me->getAttackSpeed(), {});
    // Thirty times the length of one swing: a pause between swings would show as fewer than thirty
    // beginnings. Clearing may fall into the middle of a swing, hence the tolerance of one.
    run(30 * swing);
    const auto swings = reports(TYPE_NORMAL_ATTACK);
    // Counts the reports with st 0 alone, so that a swing with several reports isn't counted
    // twice.
    const auto begun = std::count_if(swings.begin(), swings.end(), [](const auto& r) { return r["st"].asInt() == 0; });
    EXPECT_NEAR(begun, 30, 1);
    EXPECT_EQ(swings.front()["recUnitList"][0]["recNo"].asInt(), BOSS);

    monster()->die();
    sent.clear();
    run(2);
    EXPECT_EQ(me->getState(), UnitState::Wait);
    EXPECT_TRUE(steps().empty());
}

TEST_F(OrderTest, AnEnemyWhoComesTowardsTheHeroIsStruckOnTheWay) {
    start({.monsters = {{.cell = {58, 36}}}});
    touch(monster()->getCell());
    run(0.1f);
    monster()->setCell({53, 36});
    run(1.5f);
    // The hero stops next to the monster's new cell 53:36, instead of walking on towards 58:36,
    // where it stood when touched.
    EXPECT_EQ(me->getCell().x, 52);
    EXPECT_FALSE(reports(TYPE_NORMAL_ATTACK).empty());
}

TEST_F(OrderTest, NobodyFollowsTheDead) {
    start();
    touch(monster()->getCell());
    run(3);
    monster()->die();
    // Moved out of reach, so that a hero who still followed would have to report steps.
    monster()->setCell({62, 36});
    sent.clear();
    run(3);
    EXPECT_TRUE(steps().empty());
    EXPECT_EQ(me->getState(), UnitState::Wait);
    // Not even when the player chooses it on its panel.
    layer->getOrders().choose(monster());
    EXPECT_EQ(me->getState(), UnitState::Wait);

    // One that falls while the hero is on the way is left alone, too.
    start({.monsters = {{.cell = {60, 36}}}});
    touch(monster()->getCell());
    run(0.1f);
    monster()->die();
    run(3);
    // The step begun before the death is finished, and no other follows.
    EXPECT_EQ(steps().size(), 1u);
}

TEST_F(OrderTest, NobodyTakesOrdersOnceTheBattleIsDecided) {
    start();
    // The death goes through the monster actions here, not just through the monster's own die() as
    // in the tests before, so that the battle learns of it.
    layer->getMonsterActions().die(monster());
    touch({47, 36});
    EXPECT_EQ(me->getState(), UnitState::Wait);
}

TEST_F(OrderTest, ATouchedFriendIsOnlyLookedAt) {
    start({.players = {{.cell = HOME}, {.cell = {48, 34}}}});
    touch(hero(1)->getCell());
    run(1);
    // The touch makes the friend the target and shows him in the target box, but sets off neither
    // steps nor blows.
    EXPECT_EQ(me->getTarget(), hero(1));
    EXPECT_EQ(layer->getHud().getTargetBoxUnit(), hero(1));
    EXPECT_EQ(me->getCell(), HOME);
    EXPECT_TRUE(reports(TYPE_NORMAL_ATTACK).empty());
}

TEST_F(OrderTest, TheDeadAndTheProvokedObeyNobody) {
    start();
    Buff* provoked = Buff::create();
    // Key and option are the same, so the buff can be removed by this name further down. It has to
    // be gone before the hero dies, or the second half would not show what death alone prevents.
    provoked->key = provoked->optionKey = "provoke";
    me->getBuffs().addBuff(provoked);
    touch({47, 36});
    EXPECT_EQ(me->getState(), UnitState::Wait);
    me->getBuffs().removeBuff("provoke");
    layer->getHeroActions().die(me);
    touch({47, 36});
    run(2);
    EXPECT_EQ(me->getCell(), HOME);
    EXPECT_TRUE(steps().empty());

    // What is touched on the panels meanwhile isn't done on revival, either.
    Skill* skill = choose({.targeting = "SELF"});
    layer->getHud().onClickSkill(skill);
    layer->getOrders().choose(monster());
    layer->getHeroActions().revive(me, HOME);
    layer->getHud().onClickSkill(skill);
    run(3);
    // Nothing has been cleared since start(), so this covers the whole test, including the touches
    // made while provoked and dead.
    EXPECT_TRUE(steps().empty() && skillPhases().empty() && reports(TYPE_NORMAL_ATTACK).empty());
}

// --- Skills ---

TEST_F(OrderTest, ASkillForTheGroundTakesAMarkedCell) {
    const SkillSetup volley{.no = 30, .targeting = "NON_TARGET"};
    start();
    choose(volley);
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Aiming);
    // Range 3 in each direction makes a square of 7 by 7 cells, the hero's own included.
    EXPECT_EQ(me->getCastBoard().size(), 49u);
    // The text has a placeholder that is filled in on the screen. So the part before the '%' is
    // looked for, without the spaces at its end.
    const std::string question = text("0606").substr(0, text("0606").find('%'));
    const auto isAsked = [&] {
        return findText(scene(), " " + question.substr(0, question.find_last_not_of(' ') + 1));
    };
    choose(volley);
    // Takes one question away after the skill was chosen twice. Had the second choice put up
    // another, it would still be found.
    isAsked()->getParent()->removeFromParent();
    EXPECT_FALSE(isAsked()) << "one question is enough";
    choose(volley);
    run(5);
    EXPECT_TRUE(isAsked()) << "as long as the hero waits";
    touch({48, 37});
    run(0.1f);
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Casting);
    // The cast board marks the cells on offer and is empty once one is taken. What the cast itself
    // marks is on the blast board.
    EXPECT_EQ(me->getCastBoard().size(), 0u);
    ASSERT_EQ(skillPhases(), (Texts{"casting"}));
    EXPECT_EQ(reports(TYPE_USE_SKILL)[0]["targetX"].asInt(), 48);
    EXPECT_EQ(reports(TYPE_USE_SKILL)[0]["targetUnitType"].asText(), "none");

    // The next touch breaks the cast and is an order itself.
    touch({45, 36});
    EXPECT_EQ(skillPhases(), (Texts{"casting", "castCancel"}));
    EXPECT_EQ(me->getState(), UnitState::Walk);
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);
    run(3);

    // Outside of the marks it is an order, too.
    choose(volley);
    // Four rows from row 36, where the range of 3 ends at row 39.
    touch({45, 40});
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);
    EXPECT_EQ(me->getCastBoard().size(), 0u);
    EXPECT_EQ(me->getState(), UnitState::Walk);
}

TEST_F(OrderTest, AnotherTargetChangesNothingAboutTheCast) {
    start({.monsters = {{.cell = {52, 36}}}});
    choose({.no = 30, .targeting = "NON_TARGET"});
    touch({48, 37});
    layer->getOrders().choose(monster());
    EXPECT_EQ(me->getTarget(), monster());
    EXPECT_EQ(me->getState(), UnitState::Cast);
    // The marks stay as long as the cast does; the stun below ends both.
    EXPECT_FALSE(me->getBlastBoard().getMarks().empty());

    Buff* stun = Buff::create();
    stun->key = stun->optionKey = "stun";
    me->getBuffs().addBuff(stun);
    EXPECT_EQ(skillPhases(), (Texts{"casting", "castCancel"}));
    EXPECT_TRUE(me->getBlastBoard().getMarks().empty());
}

TEST_F(OrderTest, ALeapDoesNotGoWhereSomebodyStands) {
    start({.monsters = {{.cell = {48, 36}}}});
    choose({.no = 4, .targeting = "NON_TARGET"});
    // Two columns away and thus within the range of 3, so it is the monster on the cell that
    // prevents the leap. The touch then counts as choosing that monster.
    touch({48, 36});
    EXPECT_TRUE(skillPhases().empty());
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);
    EXPECT_EQ(me->getTarget(), monster());
}

TEST_F(OrderTest, ASkillForAnEnemyIsCastAsSoonAsItReachesHim) {
    start();
    choose({});
    touch(monster()->getCell());
    // The monster is still too far away, so the skill is kept and the hero walks first. The cast
    // begins on the way, without another touch.
    EXPECT_TRUE(skillPhases().empty());
    EXPECT_EQ(me->getState(), UnitState::Walk);
    run(3);
    EXPECT_TRUE(isInRange(3, me, monster()));
    ASSERT_GE(skillPhases().size(), 1u);
    EXPECT_EQ(skillPhases()[0], "casting");
    EXPECT_EQ(reports(TYPE_USE_SKILL)[0]["targetNo"].asInt(), BOSS);
}

TEST_F(OrderTest, WithoutManaNothingIsCast) {
    start({.monsters = {{.cell = {52, 36}}}});
    // The monster is two cells away and the range is 3, so mana is all that is lacking. The choice
    // is dropped, and the touch doesn't become an attack either.
    choose({.mana = 1000});
    touch(monster()->getCell());
    EXPECT_TRUE(skillPhases().empty());
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);
    EXPECT_EQ(me->getSelectedSkill(), nullptr);
    EXPECT_EQ(me->getState(), UnitState::Wait);
}

TEST_F(OrderTest, AChargeGoesWhereTheHeroLooks) {
    start();
    me->setDirection(5);
    choose({.no = 6, .targeting = "NON_TARGET", .range = 4});
    ASSERT_EQ(skillPhases(), (Texts{"casting"}));
    // Direction 5 leads to smaller x in the same row: 50 less the range of 4 is 46. No touch is
    // needed.
    EXPECT_EQ(reports(TYPE_USE_SKILL)[0]["targetX"].asInt(), 46);
    EXPECT_EQ(reports(TYPE_USE_SKILL)[0]["targetY"].asInt(), 36);
}

TEST_F(OrderTest, ASkillThatIsForbiddenMeanwhileLeavesThePlayerFree) {
    start();
    Buff* silence = Buff::create();
    silence->key = silence->optionKey = "silence";
    me->getBuffs().addBuff(silence);
    // A skill with SELF needs no touch, so confirming it would cast it at once. With the cast
    // refused, the order mode must not stay behind in casting.
    choose({.targeting = "SELF"});
    EXPECT_TRUE(skillPhases().empty());
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);
}

TEST_F(OrderTest, OnlyTheOwnersClientEndsACastAndTheServerLetsItHappen) {
    for (const int owner : {0, 1}) {
        start({.players = {{.cell = HOME}, {.cell = {48, 34}}}, .monsters = {{.cell = {52, 36}}}, .owner = owner});
        const RefPtr<Skill> skill = choose({});
        touch(monster()->getCell());
        // Longer than the cast time of 1 second. The cast is over for both owners, but
        // "startSkill" is reported only where the player owns the battle.
        run(1.5f);
        EXPECT_EQ(skillPhases(), owner == 0 ? (Texts{"casting", "startSkill"}) : Texts{"casting"});
        EXPECT_EQ(me->getState(), UnitState::Wait);
        EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);

        // Stands for the server's answer: until this call the hero waits, and the skill doesn't
        // happen by itself.
        layer->getHeroActions().useSkill(me, skill, monster(), {});
        EXPECT_EQ(me->getState(), UnitState::Skill);
        run(0.2f);
        // It fights on.
        run(1.5f);
        EXPECT_EQ(skillPhases().back(), "endSkill");
        EXPECT_FALSE(reports(TYPE_NORMAL_ATTACK).empty());
        // Replaces the battle of this round before the next one starts with the other owner.
        showScene(Scene::create());
    }
}

TEST_F(OrderTest, WhoJumpsAwayDoesNotFightOn) {
    start({.monsters = {{.cell = {52, 36}}}});
    touch(monster()->getCell());
    // The hero was sent against the monster first. Unlike skill 5 in the test before, skill 15
    // must end that fight, though the monster is just two cells from where the hero began.
    const RefPtr<Skill> skill = choose({.no = 15, .targeting = "SELF"});
    layer->getHeroActions().useSkill(me, skill, me, {});
    sent.clear();
    run(2);
    EXPECT_EQ(me->getState(), UnitState::Wait);
    EXPECT_TRUE(reports(TYPE_NORMAL_ATTACK).empty());
}

TEST_F(OrderTest, WhoIsSentAwayDuringASkillGoesThereAfterIt) {
    start({.monsters = {{.cell = {52, 36}}}});
    touch(monster()->getCell());
    const RefPtr<Skill> skill = choose({.no = 5, .targeting = "TARGET"});
    skill->setAnimationNo(1);
    // With a motion of 0.8 seconds the hero is still busy after 0.1. The touch that follows falls
    // into the skill and has to be kept until the motion is over.
    skill->setMotionSeconds(0.8f);
    layer->getHeroActions().useSkill(me, skill, monster(), monster()->getCell());
    run(0.1f);
    EXPECT_EQ(me->getState(), UnitState::Skill) << "it takes less than a second, but not no time";
    touch({47, 36});
    run(3);
    EXPECT_EQ(me->getCell(), (Cell{47, 36}));
}

TEST_F(OrderTest, NobodyFliesBackToWhereTheirChargeBegan) {
    start({.players = {{.cell = HOME}, {.cell = {48, 30}}}});
    const RefPtr<Skill> charge = choose({.no = 6, .targeting = "NON_TARGET", .range = 8});
    auto& actions = layer->getHeroActions();
    // Choosing the charge has begun a cast already. It is broken off so that the skill can be set
    // off directly, with a target eight columns to the left.
    actions.cancelCast(me);
    me->setDirection(5);
    actions.useSkill(me, charge, nullptr, {42, 36});
    run(0.1f);
    sent.clear();
    touch({50, 33});
    run(5);
    EXPECT_EQ(me->getCell(), (Cell{50, 33}));
    // Going back is reported as steps; a hero who flew there in one go would have hardly any to
    // show.
    EXPECT_GE(steps().size(), 5u) << "cell by cell";

    // Another player's steps have come together, the second is still to be walked.
    Hero* other = hero(1);
    actions.sendHero({49, 30}, 1, true);
    run(0.05f);
    // Comes 0.05 seconds after the step before, while that one is still being walked. If it were
    // left over after the charge, it would draw the hero back towards column 50.
    actions.sendHero({50, 30}, 1, true);
    actions.cast(other, charge, nullptr, {40, 30});
    run(1.5f);
    actions.useSkill(other, charge, nullptr, {40, 30});
    run(3);
    EXPECT_LE(std::abs(other->getCell().x - 40), 1);
}

// --- The other players ---

TEST_F(OrderTest, ACastThatGivesWayToTheSkillBeforeLeavesNoMarks) {
    start({.players = {{.cell = HOME}, {.cell = {48, 34}}}});
    // choose() serves to make the two skills here; they are then used by the other hero.
    const RefPtr<Skill> before = choose({.targeting = "SELF"});
    const RefPtr<Skill> next = choose({.no = 30, .targeting = "NON_TARGET"});
    Hero* friendly = hero(1);
    layer->getHeroActions().cast(friendly, next, nullptr, {46, 34});
    EXPECT_FALSE(friendly->getBlastBoard().getMarks().empty());
    // The skill before arrives while the next is being cast and takes its place. The marks of that
    // cast must be gone even so, and the late cancel must find nothing left.
    layer->getHeroActions().useSkill(friendly, before, friendly, {});
    layer->getHeroActions().cancelCast(friendly);
    EXPECT_TRUE(friendly->getBlastBoard().getMarks().empty());
}

TEST_F(OrderTest, TheOwnerRefusesStepsOntoTakenGround) {
    start({.players = {{.cell = HOME}, {.cell = {48, 34}}}});
    EXPECT_TRUE(layer->getHeroActions().sendHero({47, 34}, 1, true));
    run(1);
    EXPECT_EQ(hero(1)->getCell(), (Cell{47, 34}));
    battle->setCost({46, 34}, BattleGrid::BLOCKED);
    // The result tells whether the step is accepted: the free cell 47:34 was, the blocked one
    // beside it isn't.
    EXPECT_FALSE(layer->getHeroActions().sendHero({46, 34}, 1, true));
    // Their steps are theirs to report.
    EXPECT_TRUE(steps().empty());
}

TEST_F(OrderTest, TheOthersTakeNoWaysThatTheirPlayersDidNotChoose) {
    start({.players = {{.cell = HOME}, {.cell = {48, 34}}}, .owner = 1});
    battle->setCost({46, 34}, BattleGrid::BLOCKED);
    // The path is set directly onto a blocked cell. The player's own hero would look for a way
    // around; another player's hero stops and stays where it is.
    hero(1)->setPath({{46, 34}});
    layer->getHeroActions().walk(hero(1));
    EXPECT_EQ(hero(1)->getState(), UnitState::Wait);
    EXPECT_EQ(hero(1)->getCell(), (Cell{48, 34}));
}

TEST_F(OrderTest, DeathEndsWhatTheHeroWasAbout) {
    start();
    choose({.no = 30, .targeting = "NON_TARGET"});
    // Death comes while the player is still aiming, so the marked cells and the order mode have to
    // be cleared along with the hp.
    layer->getHeroActions().die(me);
    EXPECT_TRUE(me->isDead());
    EXPECT_EQ(me->getHp(), 0);
    EXPECT_EQ(me->getCastBoard().size(), 0u);
    EXPECT_EQ(battle->getOrderMode(), OrderMode::Normal);

    layer->getHeroActions().revive(me, {40, 36});
    EXPECT_EQ(me->getCell(), (Cell{40, 36}));
    // Time to show that no order from before the death is taken up again.
    run(1);
    EXPECT_EQ(me->getState(), UnitState::Wait);
}

}  // namespace
}  // namespace game
