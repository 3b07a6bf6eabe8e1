/*
 * Fills a building from its JSON record and derives the atlas frames of its present and next
 * looks. The picture names are worked out from the stored number and grade on each call, so a
 * changed grade shows without another reading.
 */
#include "model/Structure.h"

#include <algorithm>

namespace game {
namespace {

constexpr int MAX_GRADE_PICTURE = 5;

std::vector<std::string> readTexts(const JsonDocument& list) {
    std::vector<std::string> texts;
    for (const JsonView element : list) texts.push_back(element.asText());
    return texts;
}

}  // namespace

Structure* Structure::create(const JsonView& json) {
    return makeRecord<Structure>(json);
}

void Structure::setJsonData(const JsonView& json) {
    _no = json["s_no"].asInt();
    _name = json["s_name"].asText();
    _grade = json["s_grade"].asInt();
    _maxGrade = json["s_maxGrade"].asInt();
    // The three lists are replaced only if the JSON holds them, so a shorter record leaves the old
    // ones in place.
    if (const JsonView tabs = json["s_subTabList"]) _subTabs = readTexts(JsonDocument::copy(tabs));
    if (const JsonView descs = json["s_descList"]) _descs = readTexts(JsonDocument::copy(descs));
    if (const JsonView costs = json["s_costList"]) {
        // Pairs are appended below, so without this a second reading would double the list. A pair
        // [300, 5] becomes 300 gold and 5 diamonds.
        _costs.clear();
        const JsonDocument list = JsonDocument::copy(costs);
        for (const JsonView pair : list) _costs.push_back({pair[0].asInt64(), pair[1].asInt64()});
    }
    read(json, "s_isEnable", _enabled);
}

std::string Structure::getImageFileName() const {
    // The tenth building has the looks of the first.
    return getPictureName(_no == 10 ? 1 : _no, std::min(_grade, MAX_GRADE_PICTURE));
}

// Capping before adding one keeps the result at 5 or less: grade 3 gives picture 4, while grades 4
// and 9 both give 5.
std::string Structure::getNextImageFileName() const {
    return getPictureName(_no == 10 ? 1 : _no, std::min(_grade, MAX_GRADE_PICTURE - 1) + 1);
}

std::string Structure::getPictureName(int structureNo, int picture) {
    return "structure_" + std::to_string(structureNo) + "_" + std::to_string(picture) + ".png";
}

}  // namespace game
