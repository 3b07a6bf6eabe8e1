/*
 * Keeps the numbers of the player's favourite and blocked characters in step with the server.
 * Requests go out without touching the lists; these change only when a reply is handed to receive,
 * whose table finds the handler by the message's key. A full list or a new block ends in the
 * loaded callback, a change to a favourite in the other one, with the server's text.
 */
#include "lobby/Relations.h"

#include <algorithm>

#include "core/Screen.h"
#include "model/Character.h"
#include "network/CommonRequests.h"
#include "toolkit/Reply.h"

namespace game {
namespace {

// Favourites and blocked characters at once, by their numbers alone; other screens ask for other lists.
constexpr int BOTH_LISTS = 1;

bool holds(const std::vector<int>& numbers, int number) {
    return std::ranges::find(numbers, number) != numbers.end();
}

std::vector<int> readNumbers(const JsonView& list, const char* key) {
    std::vector<int> numbers;
    for (const JsonView& entry : list) numbers.push_back(entry[key].asInt());
    return numbers;
}

}  // namespace

void Relations::ask() {
    request::getFavList(BOTH_LISTS);
}

void Relations::receive(const ServerMessage& message) {
    static constexpr Reply<Relations> REPLIES[] = {
        {KEY_GET_FAV_LIST, &Relations::onList, &Relations::onNoList},
        {KEY_ADD_FAV_CHARACTER, &Relations::onAdded},
        {KEY_DELETE_FAV_CHARACTER, &Relations::onDeleted},
        {KEY_ADD_BLACK_CHARACTER, &Relations::onBlocked},
    };
    answer(this, REPLIES, message);
}

bool Relations::isFavorite(int characterNo) const {
    return holds(_favorites, characterNo);
}

bool Relations::isBlocked(int characterNo) const {
    return holds(_blocked, characterNo);
}

// The list stays as it is until onAdded or onDeleted runs, so two calls before the reply send the
// same request twice.
void Relations::toggleFavorite(const Character& character) const {
    const auto request = isFavorite(character.getNo()) ? request::deleteFavCharacter : request::addFavCharacter;
    request(character.getNo(), character.getName());
}

void Relations::onList(const ServerMessage& message) {
    // Replies for other lists carry another type and would overwrite these two.
    if (message["type"].asInt() != BOTH_LISTS) return;
    _favorites = readNumbers(message["favList"], "c_no");
    _blocked = readNumbers(message["blackList"], "black_cNo");
    _loaded();
}

void Relations::onNoList(const ServerMessage& message) {
    // A refusal that names no type counts as one for this request.
    if (message["type"].asInt(BOTH_LISTS) != BOTH_LISTS) return;
    showRefusal(message);
    _loaded();
}

void Relations::onAdded(const ServerMessage& message) {
    const int no = message["favCNo"].asInt();
    // A repeated reply must not enter a number twice.
    if (!isFavorite(no)) _favorites.push_back(no);
    _changed(message.getText());
}

// The sheet on which it happened says so itself.
void Relations::onBlocked(const ServerMessage& message) {
    _blocked.push_back(message["blackCNo"].asInt());
    _loaded();
}

void Relations::onDeleted(const ServerMessage& message) {
    std::erase(_favorites, message["favCNo"].asInt());
    _changed(message.getText());
}

}  // namespace game
