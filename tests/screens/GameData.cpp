#include "screens/GameData.h"

#include "constants/Languages.h"
#include "engine/storage/Settings.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace game {

void loadGameData() {
    const int language = engine::Settings::getInstance()->getInt("langNo");
    GameDocument::apply(JsonDocument::parse(getGameDocument(languageCode(language))));
}

}  // namespace game
