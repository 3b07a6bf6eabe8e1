/*
 * Draws the waiting screen: a changing tip at the top, the dungeon in the middle and the members
 * below. The ground fills the screen and carries the darkened surroundings; the board on top of it
 * is laid out in design size and scaled as a whole. Both are made in init, which has to run before
 * anything is shown. Members are drawn anew at each change, while the dungeon's pictures stay.
 */
#include "battle/scene/EnterBattleView.h"

#include <algorithm>
#include <array>

#include "battle/scene/MemberBox.h"
#include "constants/Colours.h"
#include "constants/ScreenSizes.h"
#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lobby/MapSigns.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Color3B GROUND{30, 31, 33};
constexpr float TIP_HEIGHT = 45.5f;
constexpr float SECONDS_A_TIP = 3;

constexpr float PICTURE_SCALE = 1.5f;

constexpr int PARTY_SIZE = 5;
constexpr float BOX_STEP = 85;
constexpr float BOX_Y = 75;

// In an arena, the sides stand opposite each other in smaller boxes.
constexpr int LAST_LEFT_SLOT = 3;
constexpr float ARENA_SCALE = 0.75f;
constexpr float ARENA_STEP = 63;
// Measured from the middle to the centre of the first box: one side's boxes stand 56, 119, 182 and
// so on away from it.
constexpr float ARENA_GAP = 56;

Node* makeBoss(const Dungeon& dungeon, bool isAltar) {
    Node* box = Sprite::create("box_character_5.png");
    box->setScale(0.75f);
    if (isAltar) {
        // Nobody knows who waits there.
        addAt(box, makeSecretMark(), centreOf(box));
    } else if (const MonsterKind* boss = gameData().findMonsterKind(dungeon.getBossNo())) {
        addAt(box, createSpriteFromWritablePath(boss->getImageFileName()), centreOf(box));
    }
    return box;
}

}  // namespace

bool EnterBattleView::init() {
    _ground = coverScreen(this, 255);
    _ground->setColor(GROUND);
    const Size size = _ground->getContentSize();

    // On a low screen everything is drawn smaller.
    _board = Node::create();
    _board->setContentSize(DESIGN_SIZE);
    // Capped at 1: nine tenths of the design height gives 0.9, but a higher screen enlarges
    // nothing.
    _board->setScale(std::min(1.0f, size.height / DESIGN_SIZE.height));
    // The surroundings are added to the ground later, so the board needs a higher place to stay in
    // front.
    addAt(_ground, _board, {size.width / 2, size.height / 2}, ANCHOR_CENTER, 1);
    makeTip();
    // A node of their own lets the boxes be cleared without touching the tip or the dungeon.
    _boxes = Node::create();
    _board->addChild(_boxes);
    return true;
}

void EnterBattleView::makeTip() {
    const Size size{DESIGN_SIZE.width - 14, TIP_HEIGHT};
    NinePatch* box = NinePatch::create("map_mini_bg.png", size);
    addAt(_board, box, {DESIGN_SIZE.width / 2, DESIGN_SIZE.height - 7}, ANCHOR_TOP);
    Label* title = makeLabel("TIP", 14, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(box, title, {16, size.height / 2}, ANCHOR_LEFT);
    _tip = makeLabel("", 10);
    // The title begins at 16, so 28 leaves a gap of 12 behind it: a title 30 wide ends at 46, and
    // the tip starts at 58.
    addAt(box, _tip, {title->getWidth() + 28, size.height / 2}, ANCHOR_LEFT);
    // The timer first fires after 3 seconds, and the line would be blank until then.
    updateTip();
    schedule("updateTip", SECONDS_A_TIP, [this](float) { updateTip(); });
}

void EnterBattleView::updateTip() {
    _tip->setText(texts().getRandom("tip"));
    // Fitted after each new text, to what the box has left behind the tip's start, less a margin
    // of 10.
    fitWidth(_tip, DESIGN_SIZE.width - 14 - _tip->getPositionX() - 10);
}

// --- Where it goes ---

void EnterBattleView::showDungeon(const Dungeon& dungeon, Kind kind) {
    // Called twice, because a sprite can hang in one place only, and the two differ in size and
    // colour.
    const auto makePicture = [&] { return kind.isAltar ? makeWideHonorThumb() : makeWideDungeonThumb(dungeon); };
    showSurroundings(makePicture());
    const Vec2 centre{DESIGN_SIZE.width / 2, 214};
    Sprite* picture = makePicture();
    picture->setScale(PICTURE_SCALE);
    // The content size ignores the scale, so it is applied here: a picture 200 wide reaches 150 to
    // each side at 1.5. The boss and the bar are placed from these edges.
    const Size half = picture->getContentSize() * (PICTURE_SCALE / 2);
    addAt(_board, picture, centre);
    if (!kind.isArena) addAt(_board, makeBoss(dungeon, kind.isAltar), centre + Vec2{half.width + 8, 0}, ANCHOR_LEFT);

    NinePatch* bar = NinePatch::create("map_mini_bg.png", {160, 16});
    addAt(_board, bar, {centre.x, centre.y - half.height - 12});
    const std::string icon = dungeon.getIconFileName(kind.isAltar ? Dungeon::MARK_HONOR : Dungeon::MARK_DIFFICULTY);
    std::vector<Node*> parts;
    if (!icon.empty()) {
        parts.push_back(Sprite::create(icon));
        parts.back()->setScale(0.6f);
    }
    // The tutorial belongs to no chapter.
    const std::string chapter = kind.isAltar ? text("0173") : dungeon.getChapterName();
    if (!chapter.empty()) parts.push_back(makeLabel(chapter, 8, COLOR_CREAM));
    // For an altar the dungeon's name is left out, as its boss is.
    if (!kind.isAltar) parts.push_back(makeLabel(dungeon.getName(), 8));
    Node* title = sideBySide(parts, 4);
    // Leaves 4 on each side of the bar's 160.
    fitWidth(title, 152);
    addAt(bar, title, centreOf(bar));
}

// Fills the screen behind everything with the dungeon's picture, dark and far away.
void EnterBattleView::showSurroundings(Sprite* picture) {
    constexpr Color3B DUSK{86, 86, 100};
    // The larger ratio covers the ground completely: 800 by 600 over a picture of 400 by 200 gives
    // 2 and 3, and with 3 the sides run over the edge.
    picture->setScale(std::max(_ground->getWidth() / picture->getWidth(), _ground->getHeight() / picture->getHeight()));
    picture->setColor(DUSK);
    addAt(_ground, picture, centreOf(_ground));
    picture->setOpacity(0);
    picture->runAction(action::fadeIn(0.4f));
}

// --- Who goes there ---

void EnterBattleView::showMembers(const std::vector<EntryMember>& members, const EntryMember* me, Kind kind) {
    _boxes->removeAllChildren();
    if (kind.isArena) {
        showOpponents(members, me);
    } else {
        showParty(members, me);
    }
}

void EnterBattleView::showParty(const std::vector<EntryMember>& members, const EntryMember* me) {
    // Starts with null everywhere; places that stay null get an empty box.
    std::array<Node*, PARTY_SIZE> places{};
    // Slots outside 0 to 4 are left out. The player is recognised by address, so `me` has to point
    // into this same list.
    for (const EntryMember& member : members)
        if (member.slotNo >= 0 && member.slotNo < PARTY_SIZE)
            places[static_cast<size_t>(member.slotNo)] = makeMemberBox(member, &member == me);
    // Centres the row: with 5 places the first box stands 170 left of the middle, and the third
    // exactly on it.
    float x = DESIGN_SIZE.width / 2 - BOX_STEP * (PARTY_SIZE - 1) / 2;
    for (Node* box : places) {
        addAt(_boxes, box ? box : makeEmptyMemberBox(), {x, BOX_Y});
        x += BOX_STEP;
    }
}

// From the middle outwards.
void EnterBattleView::showOpponents(const std::vector<EntryMember>& members, const EntryMember* me) {
    const float middle = DESIGN_SIZE.width / 2;
    addAt(_boxes, makeLabel("VS", 22, COLOR_GOLD, SHADOW_LARGE, FONT_NUMBER), {middle, BOX_Y});
    float left = middle - ARENA_GAP;
    float right = middle + ARENA_GAP;
    // The slot decides the side, and the order in the list decides the distance, so a missing slot
    // leaves no gap.
    for (const EntryMember& member : members) {
        const bool isLeft = member.slotNo <= LAST_LEFT_SLOT;
        Node* box = addAt(_boxes, makeMemberBox(member, &member == me), {isLeft ? left : right, BOX_Y});
        box->setScale(ARENA_SCALE);
        (isLeft ? left : right) += isLeft ? -ARENA_STEP : ARENA_STEP;
    }
}

}  // namespace game
