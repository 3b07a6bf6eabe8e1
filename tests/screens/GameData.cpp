/*
 * Gets the game's data and the village's buildings from the local server's own code, by running it
 * once in Node. The answers for all languages are kept for the life of the process, and the load
 * functions pick those of the page's language and give them to the game.
 */
#include "screens/GameData.h"
#include "core/Texts.h"
#include "model/Player.h"

#include <array>

#include "constants/Languages.h"
#include "model/Structure.h"
#include "support/ChildProcess.h"
#include "title/GameDocument.h"

namespace game {
namespace {

struct ServerData {
    std::string document;
    std::string structures;
};

constexpr const char* SCRIPT = R"(
    const [, folder, ...languages] = process.argv;
    const load = (name) => import(`${folder}/${name}.js`);
    Promise.all(['gameData', 'village/structures'].map(load)).then(([{ GameData }, { structureList }]) => {
        for (const data of languages.map((language) => new GameData(language)))
            for (const answer of [data.document(''), structureList({ isReviewer: true }, data)]) console.log(JSON.stringify(answer));
    });)";

const std::array<ServerData, LANGUAGE_CODES.size()>& getServerData() {
    static const auto data = [] {
        std::vector<std::string> command{"node", "-e", SCRIPT, engine::getProjectPath("server")};
        // In the order of their numbers, so that a language's number is also the index of its
        // answers.
        for (size_t i = 0; i < LANGUAGE_CODES.size(); ++i) command.emplace_back(languageCode(static_cast<int>(i)));
        engine::ChildProcess node(command);
        std::array<ServerData, LANGUAGE_CODES.size()> answers;
        for (auto& [document, structures] : answers) {
            // The order of these two reads must be that of the script's output.
            document = node.readLine();
            structures = node.readLine();
        }
        return answers;
    }();
    return data;
}

const ServerData& inPagesLanguage() {
    return getServerData().at(getLanguageNo());
}

}  // namespace

void fetchGameData() {
    // The call alone fills the static; later calls find it ready.
    getServerData();
}

void loadGameData() {
    GameDocument::apply(JsonDocument::parse(inPagesLanguage().document));
}

void loadStructures() {
    player().setStructureList(readRecords<Structure>(JsonDocument::parse(inPagesLanguage().structures)));
}

}  // namespace game
