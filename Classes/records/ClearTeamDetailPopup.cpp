/*
 * Shows one cleared challenge as two boxes side by side, the party on the left and the dungeon on
 * the right. init() keeps the team, build() makes the panel, and the add methods then fill it from
 * that stored copy. In the dungeon's box the heading, the choice, the picture and the boss are
 * stacked downwards by their measured heights, while the date and time stand at fixed heights
 * above the bottom.
 */
#include "records/ClearTeamDetailPopup.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "growth/CharacterPopup.h"
#include "lib/Strings.h"
#include "lobby/DungeonChoice.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "records/BossFace.h"
#include "toolkit/CharacterRow.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size PANEL{350, 261};
constexpr float MARGIN = 10;
constexpr Size MEMBER_BOX{180, 235};
constexpr Size DUNGEON_BOX{145, 235};
constexpr float FIRST_ROW = 16;  // below the box's top
// Members beyond the fifth are left out.
constexpr size_t ROWS = 5;

constexpr float LEFT = 6;
constexpr float GAP = 4;
constexpr Size PICTURE{133, 81};
constexpr float FACE = 34;
constexpr float CAPTION_Y = 37;
constexpr float RIBBON_Y = 17;
constexpr float TIME_WIDTH = 88;

}  // namespace

bool ClearTeamDetailPopup::init(const ClearTeam& team) {
    // Stored before the base is set up, because build() reads it.
    _team = team;
    return Popup::init();
}

void ClearTeamDetailPopup::build() {
    makePanel({.size = PANEL, .picture = "popup4.png", .title = text("0184")});
    addMembers();
    addDungeon();
}

void ClearTeamDetailPopup::addMembers() {
    Node* box =
        addAt(getPanel(), NinePatch::create("info_bg.png", MEMBER_BOX), {MARGIN, PANEL.height / 2}, ANCHOR_LEFT);
    // The rows hang from their top edges, so y is the top of the next one and sinks by a row's
    // height each time.
    float y = MEMBER_BOX.height - FIRST_ROW;
    for (size_t i = 0; i < std::min(_team.members.size(), ROWS); ++i) {
        const Character& member = *_team.members[i];
        const RowPlace place{static_cast<int>(i), MEMBER_BOX.width - MARGIN, LIST_ROW_HEIGHT};
        // Holds the numbers by value, since a click comes long after this loop. The clear number
        // goes along so that the character is shown as of that clear.
        const auto showAsThen = [no = member.getNo(), clearNo = _team.clearNo] {
            showCharacter({.no = no, .clearNo = clearNo});
        };
        // In a team whose entries name no owner the index is still 0, so the first member gets the
        // mark.
        addAt(box, makeCharacterRow(member, place, {.isOwner = i == _team.ownerIndex, .onClickFace = showAsThen}),
              {MEMBER_BOX.width / 2, y}, ANCHOR_TOP);
        y -= LIST_ROW_HEIGHT;
    }
}

void ClearTeamDetailPopup::addDungeon() {
    Node* box = addAt(getPanel(), NinePatch::create("info_bg.png", DUNGEON_BOX),
                      {PANEL.width - MARGIN, PANEL.height / 2}, ANCHOR_RIGHT);
    const float middle = DUNGEON_BOX.width / 2;
    // From here y runs down the box: after each part it sinks by that part's height and a gap.
    float y = DUNGEON_BOX.height - 10;
    const Node* title =
        addAt(box, makeLabel(text("0185"), 11, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD), {middle, y}, ANCHOR_TOP);
    y -= title->getHeight() + GAP;
    const Node* lines = addAt(box, makeChoiceLines(DungeonChoice::of(*_team.dungeon), DUNGEON_BOX.width - 2 * LEFT),
                              {LEFT, y}, ANCHOR_TOP_LEFT);
    // The picture is placed by its middle, so y sinks by half of its height as well: 4 + 40.5
    // below the lines.
    y -= lines->getHeight() + GAP + PICTURE.height / 2;
    addAt(box, makeDungeonThumb(*_team.dungeon, DungeonThumb::Cost), {middle, y});
    addAt(box, Sprite::create("map_frame1.png"), {middle, y});
    // From the picture's middle to the middle of the face it is 40.5 + 4 + 17 = 61.5.
    addBoss(box, y - PICTURE.height / 2 - GAP - FACE / 2);
    addRecord(box);
}

void ClearTeamDetailPopup::addBoss(Node* box, float y) {
    const Dungeon& dungeon = *_team.dungeon;
    addAt(box, makeBossFace(dungeon), {LEFT, y}, ANCHOR_LEFT);
    const MonsterKind* boss = gameData().findMonsterKind(dungeon.getBossNo());
    // The face above is then an empty frame, and there is no name or level to put beside it.
    if (!boss) return;
    const bool isHeroic = dungeon.getDifficulty() == "HERO";
    // 6 + 34 + 4 = 44, which leaves 145 - 6 - 44 = 95 for the name.
    const float left = LEFT + FACE + GAP;
    Label* name = makeLabel(dungeon.markName(boss->getName()), 8.5f);
    fitWidth(name, DUNGEON_BOX.width - LEFT - left);
    // A heroic boss has a level that depends on the dungeon, any other has that of its kind.
    const int level = isHeroic ? boss->getHeroicLevel(dungeon) : boss->getLevel();
    addAt(box, name, {left, y + 2}, ANCHOR_BOTTOM_LEFT);
    addAt(box, makeLabel("LV " + std::to_string(level), 8.5f, COLOR_GOLD, SHADOW_SMALL, FONT_NUMBER), {left, y - 2},
          ANCHOR_TOP_LEFT);
}

void ClearTeamDetailPopup::addRecord(Node* box) {
    const float right = DUNGEON_BOX.width - LEFT;
    addAt(box, makeLabel(text("0106") + ":", 8, COLOR_SILVER), {LEFT, CAPTION_Y}, ANCHOR_LEFT);
    addAt(box, makeLabel("(" + _team.date + ")", 8, COLOR_SILVER, SHADOW_SMALL, FONT_NUMBER), {right, CAPTION_Y},
          ANCHOR_RIGHT);
    Sprite* ribbon = addAt(box, Sprite::create("honor_record_bg.png"), {DUNGEON_BOX.width / 2, RIBBON_Y});
    fitWidth(ribbon, DUNGEON_BOX.width);
    // A copy, so that the stored team keeps the server's wording.
    std::string time = _team.time;
    removeBlanks(time);
    Node* number = BitmapLabel::create({.text = time, .font = BM_FONT_PRICE, .scale = 1.5f});
    fitWidth(number, TIME_WIDTH);
    addAt(box, number, {DUNGEON_BOX.width / 2, RIBBON_Y + 3});
}

}  // namespace game
