/*
 * Builds a job from server JSON and answers what depends on its number or its skin. The factories
 * go through the record helpers, which autorelease the result. The picture comes from the worn
 * skin, the sound prefix from the job number alone.
 */
#include "model/Job.h"

#include "model/GameData.h"

namespace game {

Job* Job::create(const JsonView& json) {
    return makeRecord<Job>(json);
}

Job* Job::clone(const Job* other) {
    return other ? copyRecord(*other) : nullptr;
}

// Assigns every field here even when its key is absent, so pass a complete object. The skin stays
// as it is.
void Job::setJsonData(const JsonView& json) {
    _no = json["j_no"].asInt();
    _name = json["j_name"].asText();
    _race = json["j_race"].asText();
    _str = json["j_str"].asInt();
    _wis = json["j_wis"].asInt();
    _agi = json["j_agi"].asInt();
    _vit = json["j_vit"].asInt();
    _attRange = json["j_attRange"].asInt();
    _impactFrame = json["j_impactFrame"].asInt();
    _attSpdFactor = json["j_attSpdFactor"].asInt();
    _desc = json["j_desc"].asText();
    _feature = json["j_desc2"].asText();
}

void Job::setJobSkin(int skinNo) {
    const JobSkin* skin = gameData().findJobSkin(skinNo);
    _skin = skin ? JobSkin::clone(*skin) : nullptr;
}

std::string Job::getImageFileName() const {
    return _skin ? _skin->getImageFileName() : std::string();
}

std::string Job::getSoundPrefix() const {
    constexpr const char* PREFIXES[] = {"",           "fx_knight_",   "fx_magic_",
                                        "fx_priest_", "fx_archer_",   "fx_berserker_",
                                        "fx_thief_",  "fx_sorcerer_", "fx_guardian_"};
    // Number 3 gives "fx_priest_"; 0, 9 and negative numbers give an empty prefix.
    return _no >= 0 && _no < static_cast<int>(std::size(PREFIXES)) ? PREFIXES[_no] : "";
}

}  // namespace game
