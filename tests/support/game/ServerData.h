#pragma once

#include <string>

#include "support/ChildProcess.h"

namespace game {

// The game-data document that the local server hands out in a language.
inline std::string getGameDocument(const std::string& language = "kr") {
    engine::ChildProcess node(
        {"node", "-e",
         "const [, file, language] = process.argv;"
         "import(file).then(m => console.log(JSON.stringify(new m.GameData(language).document(''))))",
         engine::getProjectPath("server/gameData.js"), language});
    return node.readLine();
}

}  // namespace game
