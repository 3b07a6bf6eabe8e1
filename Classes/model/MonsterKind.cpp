/*
 * Holds what is known of a monster in general and derives its heroic level, face file and death
 * sound. The last two are static and work from a bare picture number or family name, without a
 * record.
 */
#include "model/MonsterKind.h"

#include "model/Dungeon.h"

namespace game {
namespace {

constexpr std::pair<std::string_view, const char*> DEATH_SOUNDS[] = {
    {"BOAR", "fx_pig_die.mp3"},        {"NAGA", "fx_naga_die.mp3"},   {"GOLEM", "fx_golem_die.mp3"},
    {"SPIRIT", "fx_spirit_die.mp3"},   {"MINO", "fx_mino_die.mp3"},   {"SKELETON", "fx_skeleton_die.mp3"},
    {"ZOMBIE", "fx_zombie_die.mp3"},   {"CENTA", "fx_centa_die.mp3"}, {"HARPY", "fx_harpy_die.mp3"},
    {"WENDIGO", "fx_wendigo_die.mp3"}, {"HOUND", "fx_dog_die.mp3"},   {"DRAGON", "fx_dragon_die.mp3"},
};

}  // namespace

MonsterKind* MonsterKind::create(const JsonView& json) {
    return makeRecord<MonsterKind>(json);
}

void MonsterKind::setJsonData(const JsonView& json) {
    read(json, "m_no", _no);
    read(json, "m_imgNo", _imgNo);
    read(json, "m_name", _name);
    read(json, "m_type", _family);
    read(json, "m_level", _lv);
}

int MonsterKind::getHeroicLevel(const Dungeon& dungeon) const {
    // Integer division drops the fraction: level 10 in a dungeon of original level 21 gives (10 +
    // 126) / 5 = 27.
    return (_lv + dungeon.getOriginalLevel() * 6) / 5;
}

std::string MonsterKind::getFaceFile(int pictureNo) {
    const std::string no = std::to_string(pictureNo);
    return "monster/" + no + "/monster_" + no + "_thumb.png";
}

std::string MonsterKind::getDeathSound(std::string_view family) {
    // The whole name must match, in upper case. An unlisted family ends in the empty string.
    for (const auto& [name, sound] : DEATH_SOUNDS)
        if (name == family) return sound;
    return {};
}

}  // namespace game
