/*
 * Fills a dungeon from the server's JSON and derives what is shown of it: names, place on the map,
 * icon and picture paths. The difficulty text and the picture number decide most of these. The
 * chapter's name is looked up in the shared game data, so it stays empty until the chapters are
 * set there.
 */
#include "model/Dungeon.h"

#include "core/Texts.h"
#include "model/GameData.h"

namespace game {
namespace {

// On the chapters' maps, by picture number from 1 on.
constexpr Vec2 PLACES[] = {
    {102.295f, 190.65f},  {52.395f, 162.75f}, {174.65f, 172.05f}, {179.64f, 127.875f}, {79.84f, 120.9f},
    {144.71f, 90.675f},   {167.165f, 46.5f},  {134.73f, 153.45f}, {199.6f, 120.9f},    {164.67f, 190.65f},
    {58.6325f, 109.275f}, {179.64f, 55.8f},   {82.335f, 176.7f},  {144.71f, 90.675f},  {114.77f, 186},
    {189.62f, 167.4f},    {74.85f, 148.8f},   {69.86f, 111.6f},   {184.63f, 132.525f}, {174.65f, 90.675f},
    {99.8f, 69.75f},      {179.64f, 172.05f}, {54.89f, 97.65f},   {144.71f, 111.6f},   {199.6f, 79.05f},
    {109.78f, 148.8f},    {94.81f, 186},      {109.78f, 60.45f},
};

}  // namespace

Dungeon* Dungeon::create(const JsonView& json) {
    return makeRecord<Dungeon>(json);
}

Dungeon* Dungeon::clone(const Dungeon& other) {
    // The copy starts with everything, and the fields to leave out are then reset one by one. A
    // new field that a clone must not carry has to be reset here too.
    Dungeon* copy = copyRecord(other);
    copy->_isEnabled = false;
    copy->_reward = {};
    copy->_challengeReward = {};
    copy->_monsters.clear();
    return copy;
}

void Dungeon::setJsonData(const JsonView& json) {
    read(json, "d_no", _no);
    read(json, "d_imgNo", _imgNo);
    read(json, "d_name", _name);
    read(json, "d_difficulty", _difficulty);
    read(json, "d_chapter", _chapter);
    read(json, "d_orgLv", _orgLv);
    read(json, "d_reqLv", _reqLv);
    read(json, "d_reqFatigue", _reqFatigue);
    read(json, "d_boss", _bossNo);
    read(json, "d_reward", _reward);
    read(json, "d_challengeReward", _challengeReward);
    read(json, "d_isEnable", _isEnabled);
    // The monsters come as text that setMonsters() parses. A present key replaces the whole list;
    // without one the earlier list stays.
    if (const JsonView monsters = json["d_monsters"]) setMonsters(monsters.asText());
}

std::string Dungeon::markName(const std::string& name) const {
    return _difficulty == "HERO" ? name + text("0190") : name;
}
std::string Dungeon::getDifficultyName() const {
    // Whatever isn't "NORMAL" takes the second text, the initial "error" included.
    return text(_difficulty == "NORMAL" ? "0340" : "0187");
}

std::string Dungeon::getChapterName() const {
    return gameData().getChapterName(_chapter);
}

Vec2 Dungeon::getPosition() const {
    // Picture 1 takes PLACES[0] and picture 28 the last entry. The range is checked before
    // indexing; other numbers give a default point.
    return _imgNo >= 1 && _imgNo <= static_cast<int>(std::size(PLACES)) ? PLACES[_imgNo - 1] : Vec2{};
}

std::string Dungeon::getIconFileName(int mark) const {
    if (mark == MARK_HONOR) return "skull4.png";
    if (mark != MARK_DIFFICULTY) return {};
    // The challenge goes before the difficulty, so a "HERO" dungeon that is the challenge of the
    // day shows skull3.png, not skull2.png.
    if (_isChallenge) return "skull3.png";
    if (_difficulty == "NORMAL") return "skull1.png";
    return _difficulty == "HERO" ? "skull2.png" : "";
}

std::string Dungeon::getMapFile(int imgNo, const std::string& kind) {
    // The number stands in both folder and file: 7 and "left" give "map/7/map_7_left.png".
    const std::string no = std::to_string(imgNo);
    return "map/" + no + "/map_" + no + "_" + kind + ".png";
}

}  // namespace game
