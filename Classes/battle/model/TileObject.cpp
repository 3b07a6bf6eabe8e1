/*
 * Builds an object of the battlefield from a message's JSON. Apart from copying fields, create
 * filters the cells and links a terrain object to its entry in the game data.
 */
#include "battle/model/TileObject.h"

#include "battle/model/BattleJson.h"
#include "model/GameData.h"

namespace game {
namespace {

TileObject::Type typeOf(const std::string& type) {
    if (type == "SKILL") return TileObject::Type::Skill;
    if (type == "TERRAIN") return TileObject::Type::Terrain;
    return TileObject::Type::Other;
}

}  // namespace

TileObject* TileObject::create(const JsonView& json) {
    TileObject* object = make<TileObject>();
    object->kind = json["kind"].asText();
    object->key = json["tileObjectKey"].asText();
    object->no = json["no"].asInt();
    object->type = typeOf(json["type"].asText());
    object->sender = readUnitId(json, "sendUnitType", "sendUnitNo");
    object->optionKey = json["optionKey"].asText();
    object->time = json["time"].asDouble();
    object->value = json["value"].asInt();
    object->range = json["range"].asInt();
    object->color = json["color"].asText();
    object->index = json["tileIndex"].asInt();
    // Cells outside of the grid are dropped, so there may be fewer here than the message lists.
    object->cells = readCells(json["xyList"]);
    // Needs type and no from above. Only for a terrain is no a terrain's number, so for other
    // types the pointer stays null.
    if (object->type == Type::Terrain) object->terrain = gameData().findTerrain(object->no);
    object->target = readCell(json, "targetX", "targetY");
    return object;
}

}  // namespace game
