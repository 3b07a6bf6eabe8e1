#pragma once

#include <string>

#include "support/ChildProcess.h"

namespace game {

// The game-data document that the local server hands out.
inline std::string getGameDocument() {
    engine::ChildProcess node(
        {"node", "-e", "import(process.argv[1]).then(m => console.log(JSON.stringify(new m.GameData().document(''))))",
         engine::getProjectPath("server/gameData.js")});
    return node.readLine();
}

}  // namespace game
