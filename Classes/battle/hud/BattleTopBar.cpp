/*
 * Builds the bar at the top of the battle: the dungeon's name on the left, the clock in the
 * middle, an icon on the right and the menu's handle. The name and icon are set once in init,
 * while showClearTime rewrites the digits of the clock whenever it is called. It needs the labels
 * that makeClock creates.
 */
#include "battle/hud/BattleTopBar.h"

#include "battle/hud/BattleMenuLayer.h"
#include "battle/unit/BattleManager.h"
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "lib/Duration.h"
#include "model/Dungeon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float CLOCK_WIDTH = 48;
constexpr float HANDLE_ON_BAR = 12;  // the rest hangs below it

}  // namespace

bool BattleTopBar::init(std::function<void()> onClickMenu) {
    Sprite* ground = Sprite::create("menu_bg.png");
    // Comes first, as the places of all other parts are worked out from this size.
    setContentSize(ground->getContentSize());
    addAt(this, ground, centreOf(this));
    RVKControlButton* handle = BattleMenuLayer::makeHandle(std::move(onClickMenu));
    handle->setPosition(getWidth() / 2, HANDLE_ON_BAR);
    addChild(handle);
    makeTitle();
    makeClock();
    return true;
}

// On both sides of the clock.
void BattleTopBar::makeTitle() {
    const BattleData& battle = *battleData();
    const bool isAltar = battle.isAltar();
    const bool isHero = battle.getDifficulty() == "HERO";
    // The altar's gold goes before the coral of the hero difficulty if both apply.
    const Color3B color = isAltar ? COLOR_GOLD : isHero ? COLOR_CORAL : WHITE;
    Label* name = makeLabel(isAltar ? text("0173") : battle.getDungeonName(), 8, color, SHADOW_MEDIUM);
    // A bar 248 wide leaves 100 on each side of the clock: the name is centred at 50 and fitted
    // into 90, the icon is centred at 198.
    const float wing = (getWidth() - CLOCK_WIDTH) / 2;
    fitWidth(name, wing - 10);
    addAt(this, name, {wing / 2, getHeight() / 2});

    // Serves to find the icon's file name, so it gets just the difficulty and the challenge mark;
    // both must be set before the name is asked for.
    Dungeon* dungeon = Dungeon::create();
    dungeon->setDifficulty(battle.getDifficulty());
    dungeon->setChallenge(battle.isChallenge());
    const std::string icon = dungeon->getIconFileName(isAltar ? Dungeon::MARK_HONOR : Dungeon::MARK_DIFFICULTY);
    // An empty name means that there is no icon to show.
    if (!icon.empty()) addAt(this, Sprite::create(icon), {getWidth() - wing / 2, getHeight() / 2})->setScale(0.7f);
}

void BattleTopBar::makeClock() {
    // x counts from the middle of the bar. Inside, text is the parameter and hides the function of
    // that name.
    const auto add = [this](const char* text, float x) {
        return addAt(this, BitmapLabel::create({.text = text, .font = BM_FONT_NUMBER, .scale = 0.8f}),
                     {getWidth() / 2 + x, getHeight() - 9});
    };
    // Minutes, seconds and hundredths are kept for showClearTime; the colons between them never
    // change.
    _minutes = add("00", -18);
    add(":", -9);
    _seconds = add("00", 0);
    add(":", 9);
    _hundredths = add("00", 18);
}

void BattleTopBar::showClearTime(int milliseconds) {
    _minutes->setText(minutesOf(milliseconds));
    _seconds->setText(secondsOf(milliseconds));
    _hundredths->setText(hundredthsOf(milliseconds));
}

}  // namespace game
