#include "screens/GameData.h"

#include <string>
#include <utility>
#include <vector>

#include "constants/Languages.h"
#include "core/UserManager.h"
#include "engine/storage/Settings.h"
#include "model/Structure.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace game {

namespace {

std::string getLanguageCode() {
    return languageCode(engine::Settings::getInstance()->getInt("langNo"));
}

}  // namespace

void loadGameData() {
    GameDocument::apply(JsonDocument::parse(getGameDocument(getLanguageCode())));
}

void loadStructures() {
    const JsonDocument list = JsonDocument::parse(getStructureList(getLanguageCode()));
    std::vector<RefPtr<Structure>> structures;
    for (const JsonView entry : list.root()) {
        structures.emplace_back(Structure::create(entry));
        Structure* structure = structures.back();
        if (structure->getMaxGrade() > 1) structure->setGrade(1 + structure->getNo() % structure->getMaxGrade());
    }
    UserManager::getInstance()->setStructureList(std::move(structures));
}

}  // namespace game
