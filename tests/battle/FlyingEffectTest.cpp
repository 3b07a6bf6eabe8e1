/*
 * Measures when attacks and skills land and what they leave behind. An effect gets its attacker,
 * target and field and is put on the map. Once started, it tells the field when it has landed, and
 * that call is what the tests wait for. The three monsters differ in their pictures: 101 has a
 * hit, 102 a bullet and a hit, 103 neither.
 */
#include "BehaviourTest.h"
#include "battle/model/CellPlaces.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/UnitEffects.h"

namespace game {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class FlyingEffectTest : public BehaviourTest {
protected:
    void SetUp() override {
        BehaviourTest::SetUp();
        // This speed comes out as 100 points a second, which is why the distances below are
        // divided by 100.
        setEffects(R"([{"effect_no": 1, "type": "BULLET", "moveSpeed_ms": 100000}, {"effect_no": 2, "type": "HIT"}])");
        start(R"("0": {"c_no": 1, "hp": 9, "x": 30, "y": 20, "owner": 1, "onOff": 1})",
              R"("101": {"m_no": 101, "hp": 9, "x": 40, "y": 20, "m_attRange": 1, "m_effectData": {"natt": {"hit": 2}}},
                 "102": {"m_no": 102, "hp": 9, "x": 40, "y": 20, "m_attRange": 8,
                         "m_effectData": {"natt": {"bullet": 1, "hit": 2}}},
                 "103": {"m_no": 103, "hp": 9, "x": 40, "y": 20, "m_attRange": 8})");
    }

    // Everything is set before the effect is started, which is left to the test.
    template <class T>
    T* put(T* effect, int attacker, Unit* target) {
        effect->setUnit(boar(attacker));
        effect->setTarget(target);
        effect->setField(&field);
        field.map->addChild(effect, 9'000'000);
        return effect;
    }
    // Until the bullet has landed.
    float measureFlight(float frame = FRAME) {
        float time = 0;
        for (; takeCalls().empty() && time < 20; time += frame) step(frame);
        return time;
    }
    float distanceTo(const Unit* target, int attacker) const {
        return getHands(*boar(attacker)).distance(target->getRoot()->getPosition());
    }
    static Skill* skillOf(const char* effects) {
        return Skill::create(parse(std::string(R"({"skill_no": 5, "skill_effectData": )") + effects + "}"));
    }
};

TEST_F(FlyingEffectTest, ABlowLandsAtOnceAndIsGoneSoon) {
    // Held, so that it can still be asked for its parent after it has left the map.
    const RefPtr<NormalAttackEffect> blow = put(NormalAttackEffect::create(), 101, hero());
    blow->startAnimation(0.5f);
    const int before = hero()->getRoot()->getChildrenCount();
    // The blow waits for the delay of 0.5: no call at 0.4, one at 0.6.
    run(0.4f);
    EXPECT_THAT(takeCalls(), IsEmpty());
    run(0.2f);
    EXPECT_THAT(takeCalls(), ElementsAre("endNormalAttackEffect attack C0 no"));
    EXPECT_EQ(hero()->getRoot()->getChildrenCount(), before + 1) << "the hit is shown on its target";
    blow->removeSoon();
    run(0.1f);
    EXPECT_FALSE(blow->getParent());
}

TEST_F(FlyingEffectTest, ABulletTakesItsTime) {
    put(NormalAttackEffect::create(), 102, hero())->startAnimation();
    const float expected = distanceTo(hero(), 102) / 100;
    EXPECT_NEAR(measureFlight(), expected, 0.25f);
    // Neither does a slow device let it fly past its target.
    put(NormalAttackEffect::create(), 102, hero())->startAnimation();
    // A frame of 0.9 seconds covers 90 points, so the time can be told to about two frames at
    // best.
    EXPECT_NEAR(measureFlight(0.9f), expected, 2);
}

TEST_F(FlyingEffectTest, ABulletFollowsItsTarget) {
    put(NormalAttackEffect::create(), 102, hero())->startAnimation();
    run(1);
    // The target jumps from ten cells away to two while the bullet is in the air.
    hero()->setCell({38, 20});
    hero()->standOnCell();
    EXPECT_LT(measureFlight(), 1.5f);
}

// Its range is 8, but with no bullet there is no flight to wait for.
TEST_F(FlyingEffectTest, AnAttackWithoutAPictureStillStrikes) {
    put(NormalAttackEffect::create(), 103, hero())->startAnimation();
    EXPECT_LT(measureFlight(), 0.1f);
}

TEST_F(FlyingEffectTest, ASkillFliesToItsCellAndIsResolvedThere) {
    SkillEffect* bolt = put(SkillEffect::create(), 101, nullptr);
    bolt->setSkill(skillOf(R"({"bulletType": 2, "bullet": 1})"));
    bolt->setTargetCell({40, 20});
    // 200 points beside the cell, at 100 points a second, make the 2 seconds expected.
    const Vec2 start = positionOf({40, 20}) + Vec2{200, 0};
    bolt->startAnimation(0, &start);
    EXPECT_NEAR(measureFlight(), 2, 0.2f);

    SkillEffect* charm = put(SkillEffect::create(), 101, hero());
    // It has the same bullet as the bolt, but with this bulletType it lands without a flight.
    charm->setSkill(skillOf(R"({"bulletType": 1, "bullet": 1})"));
    charm->startAnimation(0);
    EXPECT_LT(measureFlight(), 0.1f);

    // Those that nobody waits for go by themselves.
    const RefPtr<SkillEffect> echo = put(SkillEffect::create(), 101, hero());
    echo->setSkill(skillOf("{}"));
    // Takes back the field that put has set. With nobody to tell, the effect has to remove itself.
    echo->setField(nullptr);
    echo->startAnimation(0);
    run(0.2f);
    EXPECT_FALSE(echo->getParent());
}

}  // namespace
}  // namespace game
