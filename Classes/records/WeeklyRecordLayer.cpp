/*
 * Asks for the ranking of one week at a time and rebuilds the week's box and the list from the
 * answer. An arrow of the box calls turn, which stores the new week, locks the arrows and asks
 * again; both the answer and a refusal unlock them. The stored week is also what an arriving
 * message is compared with, so it has to change before the request goes out.
 */
#include "records/WeeklyRecordLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "network/HonorRequests.h"
#include "records/BossFace.h"
#include "records/ClearTeamDetailPopup.h"
#include "records/WeekBox.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int OLDEST_WEEK = 7;

constexpr float FACE_X = 45;
constexpr float NAME_X = 67;
constexpr float NAME_END = 220;
constexpr float SMALL_FACE_X = 77;
constexpr float SMALL_FACE_STEP = 18;
constexpr float SMALL_FACE_SCALE = 0.4f;

Node* makeTeamRow(const ClearTeam& team, RowPlace place, Node* rank) {
    NinePatch* row = makeListRow(place, team.isOurs() ? "list_bg7_2.png" : "list_bg7.png");
    const float height = row->getHeight();
    addAt(row, rank, {15, height / 2});
    addAt(row,
          makeFaceButton(
              team.getOwner(), [team] { openPopup(ClearTeamDetailPopup::create(team)); }, true),
          {FACE_X, height / 2});

    const std::string& owner = team.getOwner().getName();
    // The cast comes before the subtraction, so an empty team gives -1 and not a huge unsigned
    // number. Four members give the owner's name with 3 others, a single one the name alone.
    const int others = static_cast<int>(team.members.size()) - 1;
    Label* name = makeLabel(others > 0 ? text("0630", owner, others) : owner, 10);
    // Leaves the name 220 - 67 - 5 = 148, so it ends short of the time column.
    fitWidth(name, NAME_END - NAME_X - 5);
    addAt(row, name, {NAME_X, height * 0.67f}, ANCHOR_LEFT);
    float x = SMALL_FACE_X;
    for (size_t i = 0; i < team.members.size(); ++i) {
        // Skipping the owner doesn't move x: with the owner at index 1 of four, members 0, 2 and 3
        // stand at 77, 95 and 113.
        if (i == team.ownerIndex) continue;
        addAt(row, makeFace(*team.members[i]), {x, height * 0.26f})->setScale(SMALL_FACE_SCALE);
        x += SMALL_FACE_STEP;
    }
    addRankValue(row, NAME_END, row->getWidth(), text("0106"), team.time);
    return row;
}

Label* makeLine(const std::string& words, float size, Color3B color) {
    return makeLabel(words, size, color, SHADOW_MEDIUM);
}

}  // namespace

void WeeklyRecordLayer::build() {
    makeFrame(text("0101"));
}

void WeeklyRecordLayer::ask() {
    request::getPastDungeonRankList(_weeksAgo);
}

void WeeklyRecordLayer::turn(int weeks) {
    const int next = _weeksAgo + weeks;
    // From week 7 a step of 1 gives 8, and from week 0 a step of -1 gives -1; both show a message
    // and leave the week and the arrows as they were.
    if (next < 0 || next > OLDEST_WEEK) {
        showError(text(next < 0 ? "0105" : "0104"));
        return;
    }
    _weeksAgo = next;
    _week->setArrowsEnabled(false);
    ask();
}

void WeeklyRecordLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<WeeklyRecordLayer> REPLIES[] = {
        {KEY_GET_PAST_DUNGEON_RANK_LIST, &WeeklyRecordLayer::onRecords, &WeeklyRecordLayer::onRefused},
    };
    // The player may have turned to another tab meanwhile.
    if (message.mayAnswer("interval", _weeksAgo)) answer(this, REPLIES, message);
}

void WeeklyRecordLayer::onRefused(const ServerMessage& message) {
    // The box is made by the first successful answer, so a refusal of the first request finds
    // none.
    if (_week) _week->setArrowsEnabled(true);
    showRefusal(message);
}

void WeeklyRecordLayer::onRecords(const ServerMessage& message) {
    const Dungeon* known = gameData().findDungeon(message["dungeonNo"].asInt());
    // The challenge flag is set on a clone, which keeps the dungeon in the game data as it is. An
    // unknown number gets a blank dungeon, so the page can still be filled.
    const RefPtr<Dungeon> dungeon = known ? Dungeon::clone(*known) : Dungeon::create();
    dungeon->setChallenge(true);
    showWeek(*dungeon, message);

    // The ranking is a member that outlives the answer, so the teams of the week before have to go
    // first.
    _ranking.clear();
    for (const JsonView entry : message["rankList"]) _ranking.add(ClearTeam::read(entry, *dungeon));
    if (const JsonView own = message["myTeamInfo"])
        _ranking.addOwn(own["rank"].asInt(), ClearTeam::read(own, *dungeon));
    makeList(RANKING_HEIGHT, &_ranking.getRows(), showRanking<ClearTeam>(makeTeamRow, [](const ClearTeam& team) {
                 openPopup(ClearTeamDetailPopup::create(team));
             }));
}

void WeeklyRecordLayer::showWeek(const Dungeon& dungeon, const ServerMessage& message) {
    // Made once and kept for later weeks; only its content is exchanged.
    if (!_week) _week = WeekBox::addTo(getFrame(), [this](int weeks) { turn(weeks); });
    _week->setArrowsEnabled(true);
    const std::string date = message["date"].asText();
    const std::string when = _weeksAgo == 0   ? text("0629", date)
                             : _weeksAgo == 1 ? text("lastWeek", date)
                                              : text("0628", date, _weeksAgo);
    Sprite* picture = makeWideDungeonThumb(dungeon);
    addAt(picture, makeBossFace(dungeon), {picture->getWidth() - 5, picture->getHeight() / 2}, ANCHOR_RIGHT);
    _week->show(picture,
                {makeLine(when, 7.5f, COLOR_LEAF_GREEN), makeLine(dungeon.getChapterName(), 8, COLOR_GOLD),
                 makeLine(dungeon.getName(), 8.5f, WHITE)},
                message["reward"]);
}

}  // namespace game
