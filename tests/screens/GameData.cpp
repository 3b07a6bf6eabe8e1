#include "screens/GameData.h"

#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace game {

void loadGameData() {
    GameDocument::apply(JsonDocument::parse(getGameDocument()));
}

}  // namespace game
