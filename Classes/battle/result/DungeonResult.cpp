/*
 * Shows what a dungeon has brought: experience with a running gauge on the left, and the gold in a
 * box of its own. The gauge drives the left side: it reports new levels while it runs and, when
 * done, lets the gained stats take the place of "LEVEL UP". The gold waits for the chest: touching
 * it sends out waves of coins, and as they land the number counts up to the full amount. _coin and
 * _gold exist only after a victory, so the coins may fly only then.
 */
#include "battle/result/DungeonResult.h"

#include "battle/result/ResultEffects.h"
#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/Sprite.h"
#include "lib/Numbers.h"
#include "lib/TextFormat.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/ExpGauge.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// In the left box.
constexpr float FATIGUE_Y = 113;
constexpr float STATS_Y = 44;  // "LEVEL UP" until they are known
constexpr float GAUGE_Y = 33;
constexpr float EXP_Y = 21;
constexpr float GUILD_Y = 10;

// Shared by the number and the gauge, so that they keep together if it is changed.
constexpr float EXP_AFTER = 1.55f;

// landCoin divides the gold by this many waves, so it has to match the number of waves sent out.
constexpr int WAVES = 3;  // of coins
constexpr float COIN_SCALE = 0.6f;
constexpr int Z_COIN = 888;

// In one wave.
int countCoins(int64_t gold) {
    constexpr struct {
        int64_t upTo;
        int coins;
    } STEPS[] = {{0, 0}, {100, 1}, {500, 2}, {1000, 4}, {5000, 6}};
    for (const auto& step : STEPS)
        if (gold <= step.upTo) return step.coins;
    return 8;
}

}  // namespace

bool DungeonResult::init(const BattleResult& result) {
    if (!ResultView::init(result)) return false;
    addClearTime();
    addHero();
    addExperience();
    addGold();
    addBox(REWARD_BOX);
    return true;
}

// --- The hero ---

void DungeonResult::addExperience() {
    const auto& won = _result.dungeon;
    // A value of zero is written as "-" and appears without a sound.
    const auto add = [this](const char* key, int64_t value, const std::string& written, float y, float after) {
        addFigure(key, value > 0 ? written : "-", y, after, value > 0 ? "fx_bingo.mp3" : nullptr);
    };
    add("0472", won.exp, std::to_string(won.exp), EXP_Y, EXP_AFTER);
    add("0471", won.guildExp, formatText("%d (%.1f%%)", won.guildExp, won.guildTaxRate), GUILD_Y, 2.6f);

    const Character& character = *_result.character;
    // The gauge starts from the character as it was before the rewards and adds the experience
    // won, so level and exp must not be updated beforehand.
    _gauge = ExpGauge::create({.size = {LEFT_BOX.size.width - 16, 9},
                               .level = character.getLevel(),
                               .exp = character.getExp(),
                               .reward = won.exp,
                               .isLevelUp = won.isLevelUp,
                               .onLevelUp = [this](int level) { onLevelUp(level); },
                               .onDone = [this] { showStats(); }});
    addAt(_leftBox, _gauge, {8, GAUGE_Y}, ANCHOR_LEFT);
    // Together with the number.
    runAction(action::sequence({action::delay(EXP_AFTER + 0.5f), action::call([this] { _gauge->start(); })}));
}

void DungeonResult::onLevelUp(int level) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_level up.mp3");
    _level->setText("LV " + std::to_string(level));
    _level->runAction(action::blink(1, 3));
    // The gauge may report several levels. The number changes with each, but one blinking label is
    // enough.
    if (_levelUp) return;
    _levelUp = makeLabel("LEVEL UP", 12, COLOR_GOLD, SHADOW_LARGE, FONT_NUMBER);
    addAt(_leftBox, _levelUp, {LEFT_BOX.size.width / 2, STATS_Y}, ANCHOR_CENTER, 2);
    _levelUp->runAction(
        action::repeatForever(action::sequence({action::tintTo(0.25f, WHITE), action::tintTo(0.25f, COLOR_GOLD)})));
}

void DungeonResult::showStats() {
    // onDone comes without a new level as well, and then there are no stats to show.
    if (!_result.dungeon.isLevelUp) return;
    // The row of stats goes to the same height, so the label has to make room.
    if (_levelUp) _levelUp->setVisible(false);
    std::vector<Node*> stats;
    const char* const keys[] = {"0055", "0056", "0057", "0058"};
    // The keys go with stats by index, in the order in which readDungeon fills it: str, wis, agi,
    // vit.
    for (size_t i = 0; i < std::size(keys); ++i) {
        stats.push_back(makeLabel(text(keys[i]), 8, COLOR_SILVER));
        stats.push_back(
            makeLabel("+" + std::to_string(_result.dungeon.stats[i]), 8, COLOR_LIGHT_GREEN, SHADOW_SMALL, FONT_NUMBER));
    }
    Node* row = sideBySide(stats, 3);
    fitWidth(row, LEFT_BOX.size.width - 12);
    popIn(addAt(_leftBox, row, {LEFT_BOX.size.width / 2, STATS_Y}, ANCHOR_CENTER, 2));
    if (_result.dungeon.fatigue > 0) makeFatigueArrow();
}

void DungeonResult::makeFatigueArrow() {
    const int fatigue = _result.dungeon.fatigue;
    showSpeech(COLOR_GOLD, text("0843"), text("0842", fatigue));
    Sprite* bolt = Sprite::create("icon_fatigue2.png");
    bolt->setScale(0.5f);
    Node* arrow =
        sideBySide({bolt, makeLabel("+ " + std::to_string(fatigue), 8, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER)}, 2);
    popIn(addAt(_leftBox, arrow, {LEFT_BOX.size.width - 8, FATIGUE_Y}, ANCHOR_RIGHT, 2));
}

// --- The gold ---

void DungeonResult::addGold() {
    const bool isWon = _result.isWon();
    const bool hasPoints = _result.dungeon.eventPoints > 0;
    _goldBox = addBox(GOLD_BOX);
    // The heading for gains stands if there is gold or an event to show, otherwise the one for
    // nothing.
    addAt(_goldBox, makeLabel(text(isWon || hasPoints ? "0469" : "0446"), 8, COLOR_SILVER),
          {GOLD_BOX.size.width / 2, GOLD_BOX.size.height - 9});
    if (isWon) {
        _coin = addAt(_goldBox, makeCurrencyIcon(Currency::Gold), {15, 12});
        _coin->setScale(COIN_SCALE);
        // Stays "-" until the first coin lands, and for good if no gold was won.
        _gold = makeLabel("-", 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
        addAt(_goldBox, _gold, {25, 12}, ANCHOR_LEFT);
    }
    if (hasPoints) addEventPoints();
}

void DungeonResult::addEventPoints() {
    const auto& won = _result.dungeon;
    // The two branches give different kinds of node, so one is cast to give the expression a
    // common type.
    Node* kind = won.isSurvivalEvent ? makeLabel(text("0686"), 8, COLOR_GOLD)
                                     : static_cast<Node*>(makeCurrencyIcon(Currency::EventPoint));
    if (!won.isSurvivalEvent) kind->setScale(0.7f);
    _eventPoints =
        sideBySide({kind, makeLabel(std::to_string(won.eventPoints), 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER)}, 3);
    fitWidth(_eventPoints, GOLD_BOX.size.width / 2 - 10);
    addAt(_goldBox, _eventPoints, {GOLD_BOX.size.width - 8, 12}, ANCHOR_RIGHT);
    // After a victory the points stay hidden until the chest is touched. After a defeat there is
    // no chest, so they show at once.
    _eventPoints->setVisible(!_result.isWon());
}

// Sends out two waves, 0.6 seconds apart. _eventPoints is null if the battle had no event.
void DungeonResult::onChestTouched() {
    letCoinsFly();
    runAction(action::sequence({action::delay(0.6f), action::call([this] { letCoinsFly(); })}));
    if (_eventPoints) popIn(_eventPoints, 1);
}

// A wave of coins leaps out of the chest and flies into the purse.
void DungeonResult::letCoinsFly() {
    const int coins = countCoins(_result.dungeon.gold);
    // The number sets a coin's turning speed and how far it can be thrown, so the coins of a wave
    // do not move in step.
    for (int number = 1; number <= coins; ++number) {
        Sprite* coin = makeCurrencyIcon(Currency::Gold);
        coin->setScale(COIN_SCALE);
        coin->setOpacity(0);
        coin->setPosition(centreOf(REWARD_BOX));
        // The chest stands on the panel.
        getParent()->addChild(coin, Z_COIN);
        // One turn takes from 0.53 seconds for the first coin to 0.74 for the eighth. It repeats
        // until the flight ends and removes the coin.
        coin->runAction(action::repeatForever(action::flip(0.5f + 0.03f * static_cast<float>(number), 0, 180)));
        coin->runAction(makeCoinFlight(number));
    }
}

Action* DungeonResult::makeCoinFlight(int number) {
    const Vec2 start = centreOf(REWARD_BOX);
    const float side = randomInt(0, 1) == 1 ? 1 : -1;
    // The coin falls 40 below the chest's middle, to a random side. The first coin lands 5 to 50
    // away, the eighth 12 to 120.
    const Vec2 ground{start.x + side * static_cast<float>(randomInt(1, 10) * (number + 4)), start.y - 40};
    // The purse coin's position is relative to the gold box, so the box's origin is added to get
    // the flight's target.
    const Vec2 purse = GOLD_BOX.origin + _coin->getPosition();
    constexpr float LEAP = 60;
    // Waits up to 0.4 seconds, leaps in a curve to the ground, rests there and curves on to the
    // purse, 1.7 to 2.1 seconds in all. landCoin runs before the coin removes itself.
    return action::sequence(
        {action::delay(static_cast<float>(randomInt(0, 4)) / 10),
         action::together({action::fadeIn(0.3f),
                           action::curveTo(0.8f, {start.x, start.y + LEAP}, {ground.x, start.y + LEAP}, ground)}),
         action::delay(0.5f), action::curveTo(0.4f, {ground.x, ground.y + LEAP}, {purse.x, purse.y - LEAP / 2}, purse),
         action::call([this] { landCoin(); }), action::removeSelf()});
}

void DungeonResult::landCoin() {
    // Cuts off the sound of the coin before, so that quick landings do not overlap.
    SoundManager::stopEffect(_coinSound);
    _coinSound = SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, "fx_sell.mp3", false);
    _coin->runAction(action::sequence({action::scaleTo(0.1f, 0.8f), action::scaleTo(0.1f, COIN_SCALE)}));
    sparkle(_goldBox, _coin->getPosition(), 20, 0.3f, 0.9f);

    const int64_t gold = _result.dungeon.gold;
    const int coins = WAVES * countCoins(gold);
    ++_landedCoins;
    // Whole-number division loses a rest, so the last coin writes the exact amount. With 1000 gold
    // there are 3 * 4 = 12 coins worth 83 each: the first shows 83, the eleventh 913, the twelfth
    // 1,000. Division by zero cannot occur, since without gold no coin flies.
    _gold->setText(withCommas(_landedCoins == coins ? gold : gold / coins * _landedCoins));
}

}  // namespace game
