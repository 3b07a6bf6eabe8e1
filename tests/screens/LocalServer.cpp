/*
 * Puts one question to the local server's own request handlers and returns the reply as a complete
 * message. The C++ side only passes texts; the script builds a game with a fixed clock and chosen
 * random numbers, adjusts the player and calls the handler.
 */
#include "screens/LocalServer.h"

#include "constants/Languages.h"
#include "core/Texts.h"
#include "engine/base/Log.h"
#include "support/game/ServerData.h"

namespace game {
namespace {

constexpr const char* SCRIPT = R"(
    const [language, module, request] = texts;
    const [params, account, character, numbers] = texts.slice(3).map((text) => JSON.parse(text));
    const { createGame, createPlayer, ask } = await load('support/directPlayer');
    const { default: handlers } = await load(`${module}/requests`);
    const { GameData } = await load('gameData');
    const game = createGame({ now: new Date(2020, 0, 6, 20, 15).getTime() });
    const random = () => numbers.shift() ?? 0.5;
    Object.assign(game, { language, random, address: '', data: new GameData(language, game.store) });
    for (const event of Object.values(game.data.events)) event.bannerUrl = '';  // nothing is fetched
    const player = createPlayer(game, 'Garam');
    Object.assign(player.account, account);
    Object.assign(player.character, character);
    player.character.items = player.character.items.map((item, i) => ({ rNo: 600 + i, count: 1, ...item }));
    const reply = ask(player, handlers[request], params);
    return { mKey: module, sKey: request, result: 1, ...reply };)";

}  // namespace

std::string askServer(const ServerQuestion& question) {
    std::string reply = runOnServer(SCRIPT, {languageCode(getLanguageNo()), question.module, question.request,
                                             question.params, question.account, question.character, question.luck});
    if (reply.empty()) LOG_ERROR("The server has no answer to %s", question.request.c_str());
    return reply;
}

}  // namespace game
