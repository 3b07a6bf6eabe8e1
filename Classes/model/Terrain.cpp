/*
 * Fills a battle map's tile effect from the t_ fields of a JSON record and names its icon by its
 * number: terrain 6 has buff_terrain_6.png.
 */
#include "model/Terrain.h"

namespace game {

Terrain* Terrain::create(const JsonView& json) {
    return makeRecord<Terrain>(json);
}

Terrain* Terrain::clone(const Terrain& other) {
    return copyRecord(other);
}

void Terrain::setJsonData(const JsonView& json) {
    read(json, "t_no", _no);
    read(json, "t_value", _value);
    read(json, "t_interval", _interval);
    read(json, "t_range", _range);
    read(json, "t_effectData", _effectData);
    read(json, "t_isConsume", _isConsumed);
    read(json, "t_desc", _desc);
    // Only the number 1 shows the name; a record without this field leaves the flag unchanged.
    if (const JsonView shows = json["t_isVisibleName"]) _showsName = shows.asInt() == 1;
}

std::string Terrain::getBuffFileName() const {
    return "buff_terrain_" + std::to_string(_no) + ".png";
}

}  // namespace game
