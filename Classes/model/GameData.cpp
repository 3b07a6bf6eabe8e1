/*
 * Keeps the reference lists that the whole game shares through gameData(). Setters replace a list
 * as a whole; most hand it to a NumberedList together with a function that reads a record's
 * number, and look-ups then go through that index. The smaller plain lists are searched from the
 * front. Look-ups return pointers or references to what is stored here, so don't count on them
 * after the same list is set again.
 */
#include "model/GameData.h"

#include <algorithm>

#include "model/Effect.h"
#include "model/ItemOption.h"
#include "model/Job.h"
#include "model/JobSkin.h"
#include "model/MonsterKind.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "model/Terrain.h"

namespace game {
namespace {

bool isFringKind(int kind) {
    return kind >= 1 && kind <= GameData::FRING_KINDS;
}

}  // namespace

GameData& gameData() {
    // Made at the first call and never deleted, so it is still there for objects destroyed at the
    // program's end.
    static auto* data = new GameData();
    return *data;
}

// Constructor and destructor stand here because the header only declares most record types, while
// the includes above complete them.
GameData::GameData() = default;
GameData::~GameData() = default;

void GameData::setFringExpList(std::vector<int64_t> list, int kind) {
    // Kind 3 is kept at index 2. A list for a kind outside 1 to 5 is dropped.
    if (isFringKind(kind)) _fringExp[static_cast<size_t>(kind - 1)] = std::move(list);
}

const std::vector<int64_t>& GameData::getFringExpList(int kind) const {
    // Static, because the method returns a reference that must outlive the call.
    static const std::vector<int64_t> none;
    return isFringKind(kind) ? _fringExp[static_cast<size_t>(kind - 1)] : none;
}

void GameData::setJobs(std::vector<RefPtr<Job>> list) {
    // If two jobs share a number, findJob() gives the first, though getJobs() still holds both.
    // The other indexed lists behave alike.
    _jobs.set(std::move(list), [](const Job& job) { return job.getNo(); });
}
void GameData::setJobSkins(std::vector<RefPtr<JobSkin>> list) {
    _jobSkins.set(std::move(list), [](const JobSkin& skin) { return skin.getNo(); });
}
void GameData::setSkills(std::vector<RefPtr<Skill>> list) {
    _skills.set(std::move(list), [](const Skill& skill) { return skill.getNo(); });
}
void GameData::setTalents(std::vector<RefPtr<Talent>> list) {
    // Talents get no index, so they can only be read as a list.
    _talents = std::move(list);
}
void GameData::setItemOptions(std::vector<RefPtr<ItemOption>> list) {
    _itemOptions.set(std::move(list), [](const ItemOption& ability) { return ability.getNo(); });
}
void GameData::setDungeons(std::vector<RefPtr<Dungeon>> list) {
    _dungeons.set(std::move(list), [](const Dungeon& dungeon) { return dungeon.getNo(); });
}
void GameData::setMonsterKinds(std::vector<RefPtr<MonsterKind>> list) {
    _monsters.set(std::move(list), [](const MonsterKind& monster) { return monster.getNo(); });
}
void GameData::setEffects(std::vector<RefPtr<Effect>> list) {
    _effects.set(std::move(list), [](const Effect& effect) { return effect.getNo(); });
}
void GameData::setTerrains(std::vector<RefPtr<Terrain>> list) {
    _terrains.set(std::move(list), [](const Terrain& terrain) { return terrain.getNo(); });
}

Effect* GameData::findEffect(int no) const {
    // With 200 records, number 221 is refused before the look-up.
    return no == 0 || no > static_cast<int>(_effects.all().size()) ? nullptr : _effects.find(no);
}

Terrain* GameData::findTerrain(int no) const {
    return no == 0 || no > static_cast<int>(_terrains.all().size()) ? nullptr : _terrains.find(no);
}

std::vector<RefPtr<Dungeon>> GameData::getDungeonsInChapter(const std::string& difficulty, int chapter) const {
    std::vector<RefPtr<Dungeon>> found;
    // Lists may hold null entries, hence the check. The result keeps the document's order and
    // shares the records instead of copying them.
    for (const auto& dungeon : _dungeons.all())
        if (dungeon && dungeon->getDifficulty() == difficulty && dungeon->getChapter() == chapter)
            found.push_back(dungeon);
    return found;
}

const MagicEnchantInfo* GameData::findMagicEnchant(int meNo) const {
    // Gives the first match, as a pointer into the vector itself.
    const auto found = std::ranges::find(_magicEnchants, meNo, &MagicEnchantInfo::meNo);
    return found == _magicEnchants.end() ? nullptr : &*found;
}

const ChannelInfo* GameData::findChannel(int channelNo) const {
    const auto found = std::find_if(_channels.begin(), _channels.end(),
                                    [channelNo](const ChannelInfo& channel) { return channel.channelNo == channelNo; });
    return found == _channels.end() ? nullptr : &*found;
}

std::string GameData::getChapterName(int chapter) const {
    const auto found = std::ranges::find(_chapters, chapter, &ChapterInfo::no);
    // Returns a copy, and an empty name instead of null, so Dungeon::getChapterName() can pass it
    // on unchecked.
    return found == _chapters.end() ? std::string() : found->name;
}

}  // namespace game
