/*
 * Runs four lists of honor, the best or the player's surroundings for this week or last, in one
 * list box with tabs and a week box. Each choice leads to a request, and the rows change when a
 * ranking arrives. _choice is what was asked for, _shown what is on display, and _limit how far
 * down the request reaches. An empty or refused list therefore needs no new request to return to
 * the former one.
 */
#include "records/HonorBattlegroundLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "growth/CharacterPopup.h"
#include "model/Dungeon.h"
#include "model/Me.h"
#include "network/HonorRequests.h"
#include "records/WeekBox.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterRow.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

// The limit grows by this much for each further page.
constexpr int PAGE = 20;
constexpr Rect BOX{{20, 46}, {333, 145}};
constexpr float FOOT = 28;  // of the page: tabs and a note
constexpr float NAME_END = 220;

Node* makeHonorRow(const Character& character, int honor, RowPlace place, Node* rank) {
    NinePatch* row = makeCharacterRow(
        character, place,
        {.mark = rank, .nameEnd = NAME_END, .onClickFace = [no = character.getNo()] { showCharacter({.no = no}); }});
    addRankValue(row, NAME_END, row->getWidth(), text("0180"), std::to_string(honor));
    return row;
}

}  // namespace

void HonorBattlegroundLayer::build() {
    makeFrame(text("0173"));
    makeRanking();
}

// --- Which list ---

void HonorBattlegroundLayer::ask() {
    // A new choice starts at the top again. A limit of 20 also marks a reply as the first page,
    // which replaces the rows instead of extending them.
    _limit = PAGE;
    askForPage();
}

// As the server calls the list.
std::string HonorBattlegroundLayer::getType() const {
    // The same words go out with the request and are compared with the reply, so both must come
    // from here.
    if (_choice.isTop) return _choice.isThisWeek ? "thisWeek" : "past";
    return _choice.isThisWeek ? "myRank" : "pastMyRank";
}

void HonorBattlegroundLayer::askForPage() {
    request::getHonorRankList(_limit, getType());
}

void HonorBattlegroundLayer::choose(Choice choice) {
    _choice = choice;
    ask();
}

void HonorBattlegroundLayer::turn(int weeks) {
    // There are just two weeks: a negative step leads to this one, any other to the last. A step
    // to the week already chosen sends nothing and gives a message instead.
    const bool isThisWeek = weeks < 0;
    if (isThisWeek == _choice.isThisWeek) {
        showError(text(isThisWeek ? "0179" : "0178"));
    } else {
        choose({_choice.isTop, isThisWeek});
    }
}

// --- Replies ---

void HonorBattlegroundLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<HonorBattlegroundLayer> REPLIES[] = {
        {KEY_GET_HONOR_RANK_LIST, &HonorBattlegroundLayer::onRanking, &HonorBattlegroundLayer::onRefused},
    };
    // The player may have gone on to another list.
    if (message.mayAnswer("type", getType())) answer(this, REPLIES, message);
}

void HonorBattlegroundLayer::onRanking(const ServerMessage& message) {
    // The text was cleared when the list was made, so that it wouldn't claim to be empty before
    // the first answer.
    _rows->setEmptyText(getEmptyRankingText());
    if (message["notFound"].asInt() == 1) {
        onNobody(message);
        return;
    }
    // Set only once a list has really come, which makes it the one to return to.
    _shown = _choice;
    const bool isFirstPage = _limit == PAGE;
    // Further pages are appended, so a reply to the limit 40 is taken to hold just the places
    // after the first 20.
    if (isFirstPage) _ranking.clear();
    for (const JsonView entry : message["honorRankList"])
        _ranking.add(entry["c_rank"].asInt(), {Character::create(entry), entry["c_honorPoint"].asInt()});
    showWeek(message["reward"]);
    // As many rows as the limit mean that there may be more: 20 at a limit of 20 lets the list ask
    // on, 13 end it. The list around the player has no further pages.
    _rows->showPage(isFirstPage, _choice.isTop && static_cast<int>(_ranking.getRows().size()) >= _limit);
    if (!_choice.isTop) scrollToMe();
}

// Who has no place yet sees the best; an empty list changes nothing, and a further page of none is the end.
void HonorBattlegroundLayer::onNobody(const ServerMessage& message) {
    if (_limit > PAGE) {
        _rows->showPage(false, false);
        return;
    }
    showMessage(message.getText());
    if (_choice.isTop) {
        goBack();
    } else {
        // The limit is still that of a first page, so asking again is enough. Should the best be
        // missing too, the branch above ends the matter, and no endless asking can arise.
        _choice.isTop = true;
        _tabs->setChosen(0);
        askForPage();
    }
}

void HonorBattlegroundLayer::onRefused(const ServerMessage& message) {
    showRefusal(message);
    if (_limit > PAGE) {
        // Takes back the step of the failed page. Refused at 40, the limit is 20 again, and the
        // next attempt asks for 40 and not for 60, which would skip a page.
        _limit -= PAGE;
    } else {
        goBack();
    }
}

// To the list that is still shown.
void HonorBattlegroundLayer::goBack() {
    // The rows and the week box were left alone, as they change only with a ranking that has
    // arrived. Before the first one this is the top of this week, the default.
    _choice = _shown;
    _tabs->setChosen(_choice.isTop ? 0 : 1);
}

// --- What it shows ---

void HonorBattlegroundLayer::makeRanking() {
    _week = WeekBox::addTo(getFrame(), [this](int weeks) { turn(weeks); });
    // Gives the box its words before the first answer; there is no reward yet.
    showWeek({});
    auto options =
        showRanking<Entry>([](const Entry& entry, RowPlace place,
                              Node* rank) { return makeHonorRow(*entry.character, entry.honor, place, rank); },
                           [](const Entry& entry) { showCharacter({.no = entry.character->getNo()}); });
    options.emptyText.clear();  // until the server has answered
    options.askForMore = [this] {
        _limit += PAGE;
        askForPage();
    };
    _rows = addListBox(getFrame(), BOX, ListBox::Plain, &_ranking.getRows(), std::move(options));

    _tabs = TabBar::create({.labels = {text("0181"), text("0182")},
                            .onChoose =
                                [this](int tab) {
                                    // A tab changes the kind of list and keeps the week, while
                                    // turn() does the reverse.
                                    choose({tab == 0, _choice.isThisWeek});
                                },
                            .size = {50, 21},
                            .gap = 10,
                            .fontSize = 8.5f});
    addAt(getFrame(), _tabs, {BOX.minX(), FOOT}, ANCHOR_LEFT);
    addAt(getFrame(), makeLabel(text("0183"), 9, COLOR_YELLOW), {BOX.maxX(), FOOT}, ANCHOR_RIGHT);
}

void HonorBattlegroundLayer::showWeek(const JsonView& reward) {
    _week->show(makeWideHonorThumb(),
                {makeLabel(text("0174"), 8, COLOR_LEAF_GREEN, SHADOW_MEDIUM),
                 makeLabel(text(_choice.isThisWeek ? "0176" : "0175"), 10, WHITE, SHADOW_MEDIUM)},
                reward);
}

void HonorBattlegroundLayer::scrollToMe() {
    const auto& rows = _ranking.getRows();
    const auto me = std::ranges::find_if(rows, [](const auto& row) { return isMe(*row.entry.character); });
    // The player may be missing from the entries; the list then stays where it is.
    if (me == rows.end()) return;
    const float y = _rows->getCellRect(static_cast<int>(me - rows.begin())).midY();
    // Brings the player's row to the middle: in a list 145 high, a row whose middle is at 400
    // needs 72.5 - 400 = -327.5. The clamp keeps rows near either end from pulling the list past
    // its limits.
    const float offset = _rows->getHeight() / 2 - y;
    _rows->setContentOffset({0, std::clamp(offset, _rows->getMinimumOffset().y, _rows->getMaximumOffset().y)});
}

}  // namespace game
