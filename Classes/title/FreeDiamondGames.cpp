/*
 * Fetches a list of other games over HTTP and keeps it in the game data. The request carries the
 * platform, the language and the market type as a form; `onGames` turns the JSON array of the
 * answer into records, leaves out this game's own entry and stores the rest.
 */
#include "title/FreeDiamondGames.h"

#include "constants/Languages.h"
#include "core/Deployment.h"
#include "core/Texts.h"
#include "model/GameData.h"
#include "network/RVKHttpRequest.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

// This game's own id, as the stores know it.
constexpr const char* OWN_ID = "com.vandrell.games.RVK";

void onGames(const HttpResponse& response) {
    const JsonDocument reply = JsonDocument::parse(response.body);
    if (!response.success || !reply.isArray()) return;
    std::vector<FreeDiamondGame> games;
    for (const JsonView game : reply) {
        if (game["id"].asText() == OWN_ID) continue;
        games.push_back({.number = game["no"].asInt(),
                         .cnt = game["cnt"].asInt(),
                         .isNew = game["new"].asInt(),
                         .name = game["name"].asText(),
                         .id = game["id"].asText(),
                         .img = game["img"].asText(),
                         .url = game["url"].asText()});
    }
    // An answer that names nothing but this game leaves `games` empty, so the former list stays
    // rather than being cleared.
    if (!games.empty()) gameData().setFreeDiamondGames(std::move(games));
}

}  // namespace

void requestFreeDiamondGames() {
    // Languages other than Korean ask for the English list.
    const char* language = getLanguageNo() == LANGUAGE_KOREAN ? "ko" : "en";
    RVKHttpRequest{.address = Deployment::getText("gameListUrl"),
                   .parameters = {{"os", "android"}, {"lang", language}, {"type", JNI::JNIManager::getMarketType()}},
                   .body = RVKHttpRequest::Body::Form,
                   .tag = "gamesForFreeDia"}
        .send(nullptr, onGames);
}

}  // namespace game
