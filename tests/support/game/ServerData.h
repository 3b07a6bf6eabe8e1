#pragma once

#include <string>

#include "support/ChildProcess.h"

namespace game {

// What the local server's game data answer in a language; `data` is their object in the expression.
inline std::string askGameData(const std::string& expression, const std::string& language) {
    engine::ChildProcess node({"node", "-e",
                               "const [, file, language] = process.argv;"
                               "import(file).then(m => { const data = new m.GameData(language);"
                               "console.log(JSON.stringify(" +
                                   expression + ")); })",
                               engine::getProjectPath("server/gameData.js"), language});
    return node.readLine();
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
