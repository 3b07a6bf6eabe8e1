/*
 * Holds a character's state and fills it from the server's messages, which may carry only some of
 * the fields. Skills and talents arrive as bare lists of numbers and get their meaning from the
 * game data and the character's job, so the job has to be set before them. The used skill points
 * are derived from the skill levels and must be updated after these change. Cleared dungeons are
 * kept by number and decide which normal chapters are open.
 */
#include "model/Character.h"

#include <algorithm>

#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Item.h"
#include "model/Job.h"
#include "model/Skill.h"
#include "model/Talent.h"

namespace game {
namespace {

constexpr int DUNGEON_COUNT = 28;

// The levels belong to the skills of that type in the order of the game data.
template <class IsOfJob>
std::vector<RefPtr<Skill>> readSkills(const std::string& levels, const char* type, IsOfJob isOfJob) {
    std::vector<RefPtr<Skill>> skills;
    const std::vector<int> numbers = parseLevelList(levels);
    for (const auto& known : gameData().getSkills()) {
        // The number of skills found so far is also the index of the next level. Levels 3, 0, 5 go
        // to the first three skills that match; further skills are left out, and levels without a
        // skill are ignored.
        if (skills.size() == numbers.size()) break;
        if (known->getType() != type || !isOfJob(known->getUseJob())) continue;
        // A clone, because the level belongs to this character and the game data is shared.
        Skill* skill = Skill::clone(*known);
        skill->setLevel(numbers[skills.size()]);
        skills.emplace_back(skill);
    }
    return skills;
}

int sumLevels(const std::vector<RefPtr<Skill>>& skills) {
    int sum = 0;
    for (const auto& skill : skills) sum += skill->getLevel();
    return sum;
}

}  // namespace

Character* Character::create(const JsonView& json) {
    return makeRecord<Character>(json);
}

// The guild exists from the start, so setJsonData can fill it without a check.
Character::Character() : _guild(Guild::create()) {}
Character::~Character() = default;

void Character::setJsonData(const JsonView& json) {
    read(json, "c_no", _no);
    read(json, "userNo", _userNo);
    // Both spellings fill the same field; if a message has both, this one wins.
    read(json, "user_no", _userNo);
    // The job comes first: the skin is set on it, and the skill and talent lists below are
    // filtered by its number.
    if (const JsonView jobNo = json["j_no"]) setJob(gameData().findJob(jobNo.asInt()));
    if (const JsonView skinNo = json["c_jobSkin"]) setJobSkin(skinNo.asInt());

    read(json, "c_name", _name);
    read(json, "c_level", _lv);
    read(json, "c_exp", _exp);
    read(json, "slotNo", _slotNo);
    read(json, "c_fatigue", _fatigue);
    read(json, "c_arenaTicket", _arenaTicket);
    read(json, "c_str", _str);
    read(json, "c_wis", _wis);
    read(json, "c_agi", _agi);
    read(json, "c_vit", _vit);
    read(json, "c_hp", _hp);
    read(json, "c_mp", _mp);
    read(json, "c_att", _att);
    read(json, "c_criPer", _criPer);
    read(json, "c_criDmg", _criDmg);
    read(json, "c_pDef", _pDef);
    read(json, "c_mDef", _mDef);
    read(json, "c_avoid", _avoid);
    read(json, "c_attSpd", _attSpd);
    read(json, "c_castSpd", _castSpd);
    read(json, "c_moveSpd", _moveSpd);
    read(json, "c_recHp", _recHp);
    read(json, "c_recMp", _recMp);
    read(json, "c_badge", _badge);
    read(json, "c_skillPoint", _skillPoint);
    read(json, "c_honorPoint", _honorPoint);
    read(json, "login_date", _loginDate);
    // The guild's members stand among the character's own.
    _guild->setJsonData(json);

    // A message without one of these lists leaves the present one as it is.
    if (const JsonView levels = json["c_actSkill"]) setActiveSkillList(levels.asText());
    if (const JsonView levels = json["c_pasSkill"]) setPassiveSkillList(levels.asText());
    if (const JsonView numbers = json["c_attribute"]) setTalentList(numbers.asText());
    // Counted from the lists as they now stand, which overwrites a value given to
    // setUsedSkillPoint.
    updateUsedSkillPoint();
    if (const JsonView items = json["itemList"]) _items = readRecords<Item>(items);
    setClearedDungeons(json);
}

void Character::setJob(const Job* job) {
    // The character needs its own copy, since setJobSkin changes it.
    _job = Job::clone(job);
}

void Character::setJobSkin(int skinNo) {
    if (_job) _job->setJobSkin(skinNo);
}

JobSkin* Character::getJobSkin() const {
    return _job ? _job->getJobSkin() : nullptr;
}
void Character::setGuild(Guild* guild) {
    _guild = guild ? guild : Guild::create();
}
void Character::setItemList(std::vector<RefPtr<Item>> items) {
    _items = std::move(items);
}

void Character::setActiveSkillList(const std::string& levels) {
    const int ownJob = _job ? _job->getNo() : 0;
    _activeSkills = readSkills(levels, "ACTIVE", [=](int job) { return job == ownJob; });
}

void Character::setPassiveSkillList(const std::string& levels) {
    const int ownJob = _job ? _job->getNo() : 0;
    // Passive skills of job 0 are open to characters of every job; active skills must match the
    // character's own.
    _passiveSkills = readSkills(levels, "PASSIVE", [=](int job) { return job == 0 || job == ownJob; });
}

void Character::updateUsedSkillPoint() {
    _usedSkillPoint = sumLevels(_activeSkills) + sumLevels(_passiveSkills);
}

void Character::setTalentList(const std::string& numbers) {
    const auto& known = gameData().getTalents();
    const int ownJob = _job ? _job->getNo() : 0;
    _talents.clear();
    for (const int number : parseLevelList(numbers)) {
        if (number == Talent::EMPTY_SLOT) {
            // An empty slot gets a placeholder, so that the talents after it keep their positions.
            _talents.emplace_back(Talent::create());
            continue;
        }
        const auto talent = std::find_if(known.begin(), known.end(), [=](const auto& candidate) {
            return candidate->getUseJob() == ownJob && candidate->getNo() == number;
        });
        // A number that the job has no talent for adds nothing, not even a placeholder. Talents
        // are shared with the game data, not cloned.
        if (talent != known.end()) _talents.push_back(*talent);
    }
}

void Character::resetSkills() {
    // The points must be given back before the lists are emptied and counted again: 4 free and 9
    // used become 13 free and 0 used.
    _skillPoint += _usedSkillPoint;
    setActiveSkillList("|0|0|0|0|");
    setPassiveSkillList("|0|0|0|0|0|0|0|0|");
    setTalentList("|-1|-1|-1|-1|");
    updateUsedSkillPoint();
}

void Character::setClearedDungeons(const JsonView& json) {
    // The first dungeon's entry tells whether the message speaks of dungeons at all. If it does, a
    // dungeon it leaves out keeps its former state.
    if (!json["d_1"]) return;
    for (int no = 1; no <= DUNGEON_COUNT; ++no)
        if (const JsonView cleared = json["d_" + std::to_string(no)]) _clearedDungeons[no] = cleared.asInt() == 1;
}

bool Character::hasCleared(int dungeonNo) const {
    const auto found = _clearedDungeons.find(dungeonNo);
    // A dungeon that no message has mentioned counts as not cleared.
    return found != _clearedDungeons.end() && found->second;
}

bool Character::hasClearedAll() const {
    // Looks only at the dungeons reported so far; while there are none, the result is true.
    return std::all_of(_clearedDungeons.begin(), _clearedDungeons.end(),
                       [](const auto& entry) { return entry.second; });
}

bool Character::isChapterOpen(const std::string& difficulty, int chapter) const {
    const bool normal = difficulty == "NORMAL";
    // A normal chapter depends on the one before it, a hero chapter on itself: NORMAL 3 needs all
    // dungeons of normal chapter 2 cleared, HERO 3 needs one enabled dungeon in hero chapter 3.
    // The first normal chapter gets 0 here and is open, as is any chapter of another difficulty.
    const int deciding = normal ? chapter - 1 : chapter;
    if ((!normal && difficulty != "HERO") || deciding <= 0) return true;

    const auto dungeons = gameData().getDungeonsInChapter(difficulty, deciding);
    if (normal)
        return std::all_of(dungeons.begin(), dungeons.end(),
                           [this](const auto& dungeon) { return hasCleared(dungeon->getNo()); });
    return std::any_of(dungeons.begin(), dungeons.end(), [](const auto& dungeon) { return dungeon->isEnabled(); });
}

int Character::getLastOpenChapter() const {
    const int chapters = static_cast<int>(gameData().getChapters().size());
    // Climbs until the next chapter is closed. With five chapters, of which 1 and 2 are cleared
    // and 3 is not, it stops at 3. The result is at least 1, even without chapters.
    int last = 1;
    while (last < chapters && isChapterOpen("NORMAL", last + 1)) ++last;
    return last;
}

std::string Character::getImageFileName() const {
    return _job ? _job->getImageFileName() : std::string();
}
std::string Character::getBadgeImageFileName(int badgeNo) {
    // Badge 7 gives "badge_7.png"; 0 means no badge and gives an empty name.
    return badgeNo == 0 ? std::string() : "badge_" + std::to_string(badgeNo) + ".png";
}

}  // namespace game
