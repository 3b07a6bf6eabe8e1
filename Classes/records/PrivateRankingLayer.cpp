/*
 * Ranks everybody by event points or by experience in one list below an event banner. Each reply
 * refills the ranking, then updates the banner, then makes the list. That order matters, because
 * the banner decides which of the two values a row shows.
 */
#include "records/PrivateRankingLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "growth/CharacterPopup.h"
#include "lib/Numbers.h"
#include "network/HonorRequests.h"
#include "records/EventBanner.h"
#include "toolkit/CharacterRow.h"

namespace game {
namespace {

constexpr float NAME_END = 160;

}  // namespace

void PrivateRankingLayer::build() {
    makeFrame(text("0170"));
}

void PrivateRankingLayer::ask() {
    request::getPrivateRankList();
}

void PrivateRankingLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<PrivateRankingLayer> REPLIES[] = {
        {KEY_GET_PRIVATE_RANK_LIST, &PrivateRankingLayer::onRanking},
    };
    answer(this, REPLIES, message);
}

void PrivateRankingLayer::onRanking(const ServerMessage& message) {
    // Reads other players and the player's own entry alike. The points are read even without an
    // event, when the rows show experience instead.
    const auto read = [](const JsonView& json) {
        return Entry{Character::create(json), json["c_eventPoint"].asInt64()};
    };
    _ranking.clear();
    for (const JsonView entry : message["rankList"]) _ranking.add(read(entry));
    // Without other entries the own one is left out, so that the list is empty and says so instead
    // of beginning with dots.
    if (const JsonView own = message["myRankInfo"]; own && !_ranking.isEmpty())
        _ranking.addOwn(own["rank"].asInt(), read(own));

    // Made with the first reply and kept for later ones. Rows ask it whether an event is running,
    // so it must exist and be up to date before the list is made.
    if (!_banner) _banner = EventBanner::addTo(getFrame());
    _banner->show(message["eventInfo"]);
    makeList(RANKING_HEIGHT, &_ranking.getRows(),
             showRanking<Entry>(
                 [this](const Entry& entry, RowPlace place, Node* rank) { return makeRow(entry, place, rank); },
                 [](const Entry& entry) { showCharacter({.no = entry.character->getNo()}); }));
}

Node* PrivateRankingLayer::makeRow(const Entry& entry, RowPlace place, Node* rank) const {
    const Character& character = *entry.character;
    NinePatch* row = makeCharacterRow(
        character, place,
        {.mark = rank, .nameEnd = NAME_END, .onClickFace = [no = character.getNo()] { showCharacter({.no = no}); }});
    // The title and the number depend on the same answer, so they can't disagree within a row.
    const bool isEvent = _banner->isRunning();
    addRankValue(row, NAME_END, row->getWidth(),
                 isEvent ? text("0172") : "EXP:", withCommas(isEvent ? entry.points : character.getExp()));
    return row;
}

}  // namespace game
