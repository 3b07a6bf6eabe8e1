/*
 * Fills a fring from the server's JSON and finds its picture, colour, grade name and experience
 * list. The last three depend on the grade and come from Item and the shared game data.
 */
#include "model/Fring.h"

#include <algorithm>

#include "model/GameData.h"
#include "model/Item.h"

namespace game {

Fring* Fring::create(const JsonView& json) {
    return makeRecord<Fring>(json);
}

void Fring::setJsonData(const JsonView& json) {
    read(json, "r_no", _rNo);
    read(json, "d_no", _dungeonNo);
    read(json, "adv_no", _adventureNo);
    read(json, "f_no", _no);
    read(json, "f_level", _level);
    read(json, "f_exp", _exp);
    read(json, "f_grade", _grade);
    read(json, "f_chapter", _specialChapter);
    read(json, "f_cTime", _coolTime);
    read(json, "is_complete", _complete);
    read(json, "f_name", _name);
    read(json, "remainTime", _remainTime);
    read(json, "f_imgNo", _imgNo);
    read(json, "is_success", _success);
    if (const JsonView end = json["end_date"]) _endTime = readServerTime(end.asText());
}

std::string Fring::getImageFileName() const {
    // The kind decides whether there is a picture at all, but the picture number names the file.
    return _no <= 0 ? "item_default_use.png" : "fring_thumb_" + std::to_string(_imgNo) + ".png";
}

Color3B Fring::getGradeColor() const {
    // A grade out of range still gets a colour, 7 that of grade 5, whereas getGradeName() gives it
    // an empty name.
    return Item::getGradeColor(std::clamp(_grade, 0, MAX_GRADE));
}

std::string Fring::getGradeName() const {
    return _grade < 0 || _grade > MAX_GRADE ? std::string() : Item::getGradeName(_grade);
}

const std::vector<int64_t>& Fring::getExpList() const {
    // The grade serves as the kind here, so grade 0 gets an empty list.
    return gameData().getFringExpList(_grade);
}

}  // namespace game
