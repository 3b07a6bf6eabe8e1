#include "model/Structure.h"

#include "engine/render/Sprite.h"

namespace game {
namespace {

std::vector<std::string> readTexts(const JsonDocument& list) {
    std::vector<std::string> texts;
    for (const JsonView element : list.root()) texts.push_back(element.asText());
    return texts;
}

}  // namespace

Structure::Structure() = default;
Structure::~Structure() = default;

void Structure::setJsonData(const JsonView& json) {
    _no = json["s_no"].asInt();
    _name = json["s_name"].asText();
    _grade = json["s_grade"].asInt();
    _maxGrade = json["s_maxGrade"].asInt();
    if (const JsonView tabs = json["s_subTabList"]) _subTabs = readTexts(JsonDocument::copy(tabs));
    if (const JsonView descs = json["s_descList"]) _descs = readTexts(JsonDocument::copy(descs));
    if (const JsonView costs = json["s_costList"]) {
        _costs.clear();
        const JsonDocument list = JsonDocument::copy(costs);
        for (const JsonView pair : list.root()) _costs.push_back({pair[0].asInt64(), pair[1].asInt64()});
    }
    read(json, "s_isEnable", _enabled);
}

}  // namespace game
