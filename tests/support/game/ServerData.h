#pragma once

#include <string>
#include <vector>

#include "lib/JsonValues.h"
#include "support/ChildProcess.h"

namespace game {

// Runs JavaScript beside the local server's files and returns what it returns, as JSON. There, `load('gameData')` is
// the server's file of that name, and `texts` holds the further texts. One process of Node answers all questions of a
// program, as starting it takes most of the time.
inline std::string runOnServer(const std::string& script, const std::vector<std::string>& texts = {}) {
    static engine::ChildProcess node({"node", "-e", R"(
        const [, folder] = process.argv;
        const load = (name) => import(`${folder}/${name}.js`);
        const AsyncFunction = (async () => {}).constructor;
        require('node:readline').createInterface({ input: process.stdin }).on('line', async (line) => {
            const [script, ...texts] = JSON.parse(line);
            console.log(JSON.stringify(await new AsyncFunction('load', 'texts', script)(load, texts)));
        });)",
                                      engine::getProjectPath("server")});
    std::string question = quoteJson(script);
    for (const std::string& text : texts) question += "," + quoteJson(text);
    node.writeLine("[" + question + "]");
    return node.readLine();
}

// What the local server's game data answer in a language; `data` is their object in the expression.
inline std::string askGameData(const std::string& expression, const std::string& language) {
    return runOnServer(
        "const { GameData } = await load('gameData'); const data = new GameData(texts[0]); return " + expression,
        {language});
}

// The game-data document that the local server hands out in a language.
inline std::string getGameDocument(const std::string& language = "kr") {
    return askGameData("data.document('')", language);
}

// The buildings of a new player's village.
inline std::string getStructureList(const std::string& language = "kr") {
    return askGameData("data.structures", language);
}

}  // namespace game
