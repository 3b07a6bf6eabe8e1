#include "screens/LocalServer.h"
#include "core/Texts.h"

#include "constants/Languages.h"
#include "engine/base/Log.h"
#include "support/ChildProcess.h"

namespace game {

std::string askServer(const ServerQuestion& question) {
    engine::ChildProcess node(
        {"node", "-e",
         "const [, folder, language, module, request, ...texts] = process.argv;"
         "const [params, account, character, numbers] = texts.map((text) => JSON.parse(text));"
         "const load = (name) => import(`${folder}/${name}.js`);"
         "Promise.all(['support/directPlayer', `${module}/requests`, 'gameData'].map(load))"
         ".then(([{ createGame, createPlayer, ask }, { default: handlers }, { GameData }]) => {"
         "  const game = createGame({ now: new Date(2020, 0, 6, 20, 15).getTime() });"
         "  const random = () => numbers.shift() ?? 0.5;"
         "  Object.assign(game, { language, random, address: '', data: new GameData(language, game.store) });"
         "  for (const event of Object.values(game.data.events)) event.bannerUrl = '';"  // nothing is fetched
         "  const player = createPlayer(game, 'Garam');"
         "  Object.assign(player.account, account);"
         "  Object.assign(player.character, character);"
         "  player.character.items = player.character.items.map((item, i) => ({ rNo: 600 + i, count: 1, ...item }));"
         "  const reply = ask(player, handlers[request], params);"
         "  console.log(JSON.stringify({ mKey: module, sKey: request, result: 1, ...reply }));"
         "});",
         engine::getProjectPath("server"), languageCode(getLanguageNo()), question.module, question.request,
         question.params, question.account, question.character, question.luck});
    std::string reply = node.readLine();
    if (reply.empty()) LOG_ERROR("The server has no answer to %s", question.request.c_str());
    return reply;
}

}  // namespace game
