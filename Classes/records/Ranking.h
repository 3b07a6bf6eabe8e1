#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "toolkit/ListView.h"

// What all rankings share. A page keeps a `Ranking` of its entries and shows it in its list; the player's own place
// comes last, below three dots:
//
//     _ranking.clear();
//     for (const JsonView entry : message["rankList"]) _ranking.add(Team::read(entry));
//     if (const JsonView own = message["myTeamInfo"]) _ranking.addOwn(own["rank"].asInt(), Team::read(own));
//     makeList(RANKING_HEIGHT, &_ranking.getRows(), showRanking<Team>(makeTeamRow, openTeam));
//
// `makeTeamRow` gets the place as a node to put in front, such as the `mark` of `makeCharacterRow`. On top of the page
// stands an `EventBanner`, or a box of its own with a `makeRewardButton`.
namespace game {

inline constexpr float RANKING_HEIGHT = 175;

// One row: an entry with its place, or the three dots.
template <class Entry>
struct Ranked {
    int rank = 0;
    Entry entry{};
    bool isDots = false;
};

template <class Entry>
class Ranking {
public:
    void clear() { _rows.clear(); }
    bool isEmpty() const { return _rows.empty(); }
    void add(Entry entry) { add(static_cast<int>(_rows.size()) + 1, std::move(entry)); }
    void add(int rank, Entry entry) { _rows.push_back({rank, std::move(entry)}); }
    // Adds the player's own entry after all others.
    void addOwn(int rank, Entry entry) {
        _rows.push_back({.isDots = true});
        add(rank, std::move(entry));
    }
    const std::vector<Ranked<Entry>>& getRows() const { return _rows; }

private:
    std::vector<Ranked<Entry>> _rows;
};

// "1." in gold, silver, bronze or plain.
Node* makeRank(int rank);
Node* makeRankingDots(RowPlace place);
std::string getEmptyRankingText();

// The options of a ranking's list.
template <class Entry>
ListOptions<Ranked<Entry>> showRanking(std::function<Node*(const Entry& entry, RowPlace place, Node* rank)> makeRow,
                                       std::function<void(const Entry& entry)> onTouchRow) {
    return {.makeRow = [makeRow = std::move(makeRow)](const Ranked<Entry>& row, RowPlace place) -> Node* {
                return row.isDots ? makeRankingDots(place) : makeRow(row.entry, place, makeRank(row.rank));
            },
            .onTouchRow = [onTouchRow = std::move(onTouchRow)](const Ranked<Entry>& row) { onTouchRow(row.entry); },
            .isHeading = [](const Ranked<Entry>& row) { return row.isDots; },
            .emptyText = getEmptyRankingText()};
}

// A column of a row, from one upright line to the next or to the row's end: what is counted, and how much.
void addRankValue(Node* row, float left, float right, const std::string& title, const std::string& value);

}  // namespace game
