/*
 * Reads, keeps and applies the JSON document that holds the game's reference data. `load` and
 * `save` work on one file in the writable folder, with its version in the settings, while `apply`
 * spreads a parsed document over the message key, the resource address and `GameData`. The list
 * helpers pass a list on when it has entries, so a partial document updates just the lists it
 * brings. `isWhole`, `load` and `apply` do not call each other: their caller decides whether a
 * loaded document is good enough to apply.
 */
#include "title/GameDocument.h"

#include <algorithm>
#include <optional>

#include "core/MessageKey.h"
#include "core/ServerAddresses.h"
#include "engine/platform/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/JsonValues.h"
#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/ItemOption.h"
#include "model/Job.h"
#include "model/JobSkin.h"
#include "model/MonsterKind.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "model/Terrain.h"

namespace game {
namespace {

std::string path() {
    return Files::getInstance()->getWritablePath() + "defaultData.json";
}

// The setter's parameter type decides `T`, so a call names just the list and the setter. An empty
// result is dropped here, which keeps the records already held.
template <class T>
void setRecords(const JsonView& array, void (GameData::*set)(std::vector<RefPtr<T>>)) {
    if (auto records = readRecords<T>(array); !records.empty()) (gameData().*set)(std::move(records));
}

std::vector<int64_t> readNumbers(const JsonView& array) {
    std::vector<int64_t> numbers;
    for (const JsonView number : array) numbers.push_back(number.asInt64());
    return numbers;
}

template <class T, class Read>
std::vector<T> readRows(const JsonView& array, Read readRow) {
    std::vector<T> rows;
    for (const JsonView row : array) rows.push_back(readRow(row));
    return rows;
}

void applyExperience(const JsonDocument& document) {
    if (auto list = readNumbers(document["characterExpList"]); !list.empty())
        gameData().setCharacterExpList(std::move(list));
    if (auto list = readNumbers(document["guildExpList"]); !list.empty()) gameData().setGuildExpList(std::move(list));
    // One list for each kind, counted from 1: kind 1 reads `fring1List`, and the loop includes
    // `FRING_KINDS` itself.
    for (int kind = 1; kind <= GameData::FRING_KINDS; ++kind) {
        const std::string name = "fring" + std::to_string(kind) + "List";
        if (auto list = readNumbers(document[name.c_str()]); !list.empty())
            gameData().setFringExpList(std::move(list), kind);
    }
}

void applyTables(const JsonDocument& document) {
    auto guildSkills = readRows<GuildSkillInfo>(document["guildSkillList"], [](const JsonView& row) {
        // Filled by position, so the order here must stay that of the members of `GuildSkillInfo`.
        return GuildSkillInfo{row["gs_no"].asInt(), row["gs_name"].asText(), row["gs_level"].asInt(),
                              row["gs_desc"].asText()};
    });
    // The guild's screen fills from the bottom.
    std::reverse(guildSkills.begin(), guildSkills.end());
    if (!guildSkills.empty()) gameData().setGuildSkills(std::move(guildSkills));

    auto enchants = readRows<MagicEnchantInfo>(document["magicEnchantList"], [](const JsonView& row) {
        return MagicEnchantInfo{.meNo = row["me_no"].asInt(),
                                .meGrade = row["me_grade"].asInt(),
                                .iNo = row["i_no"].asInt(),
                                .meName = row["me_name"].asText(),
                                .meDesc = row["me_desc"].asText(),
                                .mePart = row["me_part"].asText(),
                                .meMaterial = row["me_material"].asText()};
    });
    if (!enchants.empty()) gameData().setMagicEnchants(std::move(enchants));

    auto channels = readRows<ChannelInfo>(document["channelInfo"], [](const JsonView& row) {
        return ChannelInfo{row["channelNo"].asInt(), row["channelName"].asText(), row["channelType"].asText()};
    });
    if (!channels.empty()) gameData().setChannels(std::move(channels));

    auto chapters = readRows<ChapterInfo>(document["chapterList"], [](const JsonView& row) {
        return ChapterInfo{row["no"].asInt(), row["name"].asText(), row["desc"].asText(), row["reqLv"].asText()};
    });
    if (!chapters.empty()) gameData().setChapters(std::move(chapters));

    auto hotTimes = readRows<HotTimeInfo>(document["hotTime"], [](const JsonView& row) {
        return HotTimeInfo{row["key"].asText(), row["type"].asText(), row["title"].asText()};
    });
    if (!hotTimes.empty()) gameData().setHotTimes(std::move(hotTimes));
}

// Builds a new configuration and replaces the old one whole, unlike the lists, which are skipped
// when empty. It counts on a `gameConfig` with content, which `isWhole` checks.
void applyConfig(const JsonView& json) {
    GameConfig config;
    // Each row pairs a member of the JSON with the field it fills, and the two names can differ:
    // `maxEnchantDuration` goes to `maxEnchantDurability`. A field of type `int` belongs here, one
    // of type `int64_t` in `PRICES`, since the pointer types do not mix.
    constexpr std::pair<const char*, int GameConfig::*> NUMBERS[] = {
        {"invenSlotCnt", &GameConfig::invenSlotCount},
        {"storageSlotCnt", &GameConfig::storageSlotCount},
        {"shopSlotCnt", &GameConfig::shopSlotCount},
        {"maxEnchantLevel", &GameConfig::maxEnchantLevel},
        {"maxEnchantDuration", &GameConfig::maxEnchantDurability},
        {"maxDailyMissionCnt", &GameConfig::maxDailyMissionCount},
        {"favMaxCount", &GameConfig::favMaxCount},
    };
    constexpr std::pair<const char*, int64_t GameConfig::*> PRICES[] = {
        {"addInvenSlotPrice", &GameConfig::addInvenSlotPrice},
        {"createGuildPrice", &GameConfig::createGuildPrice},
        {"fringFinNow", &GameConfig::fringFinishDiamonds},
        {"addFringSlotDiamondCnt", &GameConfig::addFringSlotDiamonds},
        {"fringReleaseDiamondCnt", &GameConfig::fringReleaseDiamonds},
        {"guildRecruitDiamondCnt", &GameConfig::guildRecruitDiamonds},
        {"resetSkillDiamondCnt", &GameConfig::resetSkillDiamonds},
    };
    for (const auto& [member, value] : NUMBERS) config.*value = json[member].asInt();
    for (const auto& [member, value] : PRICES) config.*value = json[member].asInt64();

    // The same object serves twice: it is read as a dungeon, which is then marked as the
    // challenge, and its `reward` member is kept apart in the configuration.
    Dungeon* challenge = Dungeon::create(json["todayChallenge"]);
    challenge->setChallenge(true);
    config.todayChallengeDungeon = challenge;
    config.todayReward = readValue(json["todayChallenge"]["reward"]);
    gameData().setGameConfig(std::move(config));
}

}  // namespace

// One empty member among these four is enough to refuse the document; the other lists may be
// missing, as `apply` then keeps what it had.
bool GameDocument::isWhole(const JsonDocument& document) {
    constexpr const char* NEEDED[] = {"jobList", "jobSkinList", "dungeonList", "gameConfig"};
    return std::all_of(std::begin(NEEDED), std::end(NEEDED),
                       [&](const char* member) { return document[member].size() > 0; });
}

JsonDocument GameDocument::load() {
    const std::optional<std::string> text = Files::getInstance()->readText(path());
    JsonDocument kept = JsonDocument::parse(text.value_or(""));
    // `text` tells a damaged file from a missing one: without a file an empty string is parsed as
    // well, but no box appears.
    if (text && !kept) showMessageBox("defaultData.json parse error", "error");
    const JsonView key = kept["key"];
    // A document without a key is returned as it is; one whose key is not the current one is
    // swapped for an empty document, so that `apply` cannot set the old key again.
    return key && !messageKey().isCurrent(key.asText()) ? JsonDocument() : kept;
}

bool GameDocument::save(const std::string& text, int version) {
    if (!Files::getInstance()->write(path(), text)) return false;
    // Written after the file, so that a failed write cannot leave a version number that the stored
    // text does not match. The spelling of the key has to stay, or versions already stored on
    // devices would not be found.
    Settings::getInstance()->setInt("defulatDataVer", version);
    Settings::getInstance()->flush();
    return true;
}

void GameDocument::apply(const JsonDocument& document) {
    if (const JsonView key = document["key"]) messageKey().set(key.asText());
    if (const JsonView address = document["CDNInfo"]) serverAddresses().resources = address.asText();
    applyExperience(document);
    // Skins before jobs and skills before everything that looks one up.
    setRecords(document["jobSkinList"], &GameData::setJobSkins);
    setRecords(document["jobList"], &GameData::setJobs);
    setRecords(document["skillList"], &GameData::setSkills);
    setRecords(document["attributeList"], &GameData::setTalents);
    setRecords(document["optAbilList"], &GameData::setItemOptions);
    setRecords(document["dungeonList"], &GameData::setDungeons);
    setRecords(document["monsterSimpleList"], &GameData::setMonsterKinds);
    setRecords(document["effectList"], &GameData::setEffects);
    setRecords(document["terrainList"], &GameData::setTerrains);
    applyTables(document);
    applyConfig(document["gameConfig"]);
}

}  // namespace game
