#include "screens/GameData.h"

#include <cstdio>
#include <memory>
#include <string>

#include "support/ChildProcess.h"
#include "title/GameDocument.h"

namespace game {

void loadGameData() {
    // The same data that the local server hands out.
    const std::string script = "import(process.argv[1]).then(m => process.stdout.write(JSON.stringify(new m.GameData().document(\"\"))))";
    const std::string command =
        "node -e '" + script + "' '" + engine::getProjectPath("server/gameData.js") + "' 2>/dev/null";
    struct Close {
        void operator()(FILE* pipe) const { pclose(pipe); }
    };
    const std::unique_ptr<FILE, Close> pipe(popen(command.c_str(), "r"));
    std::string text;
    char block[65536];
    while (const size_t read = std::fread(block, 1, sizeof block, pipe.get())) text.append(block, read);
    GameDocument::apply(JsonDocument::parse(text));
}

}  // namespace game
