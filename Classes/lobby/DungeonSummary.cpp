/*
 * Draws a panel about one dungeon: the choice in words, the picture, the monsters and the boss.
 * init() adds the lasting background and title, while show() rebuilds everything else under
 * _content and can be called for each new choice.
 */
#include "lobby/DungeonSummary.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/MonsterFace.h"

namespace game {
namespace {

constexpr float MARGIN = 7;
constexpr Vec2 PICTURE_PLACE{69, 127};

constexpr float MONSTER_TOP = 83;
constexpr float MONSTER_SCALE = 0.2f;
constexpr float MONSTER_WIDTH = 68;  // of a row
constexpr float BOSS_SCALE = 0.74f;
constexpr Vec2 BOSS_PLACE{105, 68};
constexpr float BOSS_WIDTH = 56;

}  // namespace

bool DungeonSummary::init() {
    setContentSize(SIZE);
    addAt(this, Sprite::create("map_bg3.png"), centreOf(this));
    addAt(this, makeLabel(text("0342"), 10, WHITE, SHADOW_MEDIUM, FONT_BOLD), {SIZE.width / 2, SIZE.height - 11});
    return Node::init();
}

void DungeonSummary::show(const DungeonChoice& choice, const Dungeon* dungeon) {
    if (_content) _content->removeFromParent();
    // All changing parts hang on this one node, so removing it clears them together.
    _content = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    DungeonChoice shown = choice;
    // A decided number gives way to that of the dungeon really fought. An undecided one, such as
    // -1, stays, so that the lines don't name a dungeon the player hasn't picked.
    if (dungeon && choice.dNo > 0) shown.dNo = dungeon->getNo();
    addAt(_content, makeChoiceLines(shown, SIZE.width - 2 * MARGIN, 2), {MARGIN, SIZE.height - 20}, ANCHOR_TOP_LEFT);
    addPicture(dungeon);
    if (dungeon) addMonsters(*dungeon);
    addBoss(dungeon, choice.isHero());
}

// The order makes the layers: map, thumbnail, frame. Without a dungeon the bare map stays in the
// frame.
void DungeonSummary::addPicture(const Dungeon* dungeon) {
    addAt(_content, Sprite::create("map_bg1.png"), PICTURE_PLACE);
    if (dungeon) addAt(_content, makeDungeonThumb(*dungeon, DungeonThumb::Cost), PICTURE_PLACE);
    addAt(_content, Sprite::create("map_frame1.png"), PICTURE_PLACE);
}

void DungeonSummary::addMonsters(const Dungeon& dungeon) {
    std::vector<Node*> rows;
    for (const int no : dungeon.getMonsters()) {
        const MonsterKind* monster = gameData().findMonsterKind(no);
        // A monster that the game data doesn't know gets no row.
        if (!monster) continue;
        rows.push_back(sideBySide({makeMonsterFace(monster, MONSTER_SCALE), makeLabel(monster->getName(), 7)}, 3));
        // Rows end at 7 + 68 = 75 at most, just left of the boss's name, which may begin at 105 -
        // 56 / 2 = 77.
        fitWidth(rows.back(), MONSTER_WIDTH);
    }
    addAt(_content, oneBelowAnother(rows, 2), {MARGIN, MONSTER_TOP}, ANCHOR_TOP_LEFT);
}

void DungeonSummary::addBoss(const Dungeon* dungeon, bool isHero) {
    // No dungeon and an unknown boss end alike: a face made from null, and "-" for name and level.
    const MonsterKind* boss = dungeon ? gameData().findMonsterKind(dungeon->getBossNo()) : nullptr;
    addAt(_content, makeMonsterFace(boss, BOSS_SCALE), BOSS_PLACE);
    std::string name = "-";
    std::string level = "-";
    if (boss) {
        name = dungeon->markName(boss->getName());
        level = std::to_string(isHero ? boss->getHeroicLevel(*dungeon) : boss->getLevel());
    }
    Label* nameLabel = makeLabel(name, 7, boss ? COLOR_GOLD : WHITE);
    fitWidth(nameLabel, BOSS_WIDTH);
    // The lower edge of the scaled face, from which the name and level are placed downwards.
    const float foot = BOSS_PLACE.y - MONSTER_FACE.height * BOSS_SCALE / 2;
    addAt(_content, nameLabel, {BOSS_PLACE.x, foot - 5});
    addAt(_content, makeLabel("LV " + level, 7, COLOR_GOLD, SHADOW_SMALL, FONT_NUMBER), {BOSS_PLACE.x, foot - 13});
}

}  // namespace game
