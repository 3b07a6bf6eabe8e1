// What a battle holds in memory: the game's own heap, and the pictures that the graphics unit has. A phone has one
// memory for both.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <map>

#include "GameWindow.h"
#include "IdleDriver.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "core/DownloadedPicture.h"
#include "engine/render/TextureCache.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "network/NetworkManager.h"
#include "support/Allocations.h"
#include "support/RunUntil.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace {

// Bytes by the name of the texture. An entry lives from the upload to the deletion, so the sum is
// what is held at the moment and not what was ever loaded.
std::map<GLuint, long> pictureBytes;
GLuint boundPicture = 0;

}  // namespace

extern "C" {
// These three functions stand in front of the driver's own of the same name, look that up once,
// and pass every call on. The bound name is kept here because an upload doesn't say which texture
// it fills.
void glBindTexture(GLenum target, GLuint texture) {
    static const auto driver = findDriver<decltype(&glBindTexture)>("glBindTexture");
    driver(target, boundPicture = texture);
}
void glTexImage2D(GLenum target, GLint level, GLint format, GLsizei width, GLsizei height, GLint border, GLenum order,
                  GLenum type, const void* pixels) {
    static const auto driver = findDriver<decltype(&glTexImage2D)>("glTexImage2D");
    driver(target, level, format, width, height, border, order, type, pixels);
    // Four bytes are counted for a pixel, whatever the format: 1024 x 512 give 2,097,152 bytes. A
    // new upload replaces the former number of its texture instead of adding to it.
    pictureBytes[boundPicture] = 4L * width * height;
}
void glDeleteTextures(GLsizei count, const GLuint* textures) {
    static const auto driver = findDriver<decltype(&glDeleteTextures)>("glDeleteTextures");
    driver(count, textures);
    // The driver may give a deleted name out again, so its bytes must go. Erasing a name that has
    // no entry does nothing.
    for (GLsizei i = 0; i < count; ++i) pictureBytes.erase(textures[i]);
}
}

namespace game {
namespace {

constexpr double MEGABYTE = 1e6;

// Heroes stand in one row, two cells apart, each with another job. Monsters stand five to a row,
// three cells apart: the eighth, with i = 7, is number 108 on cell (50, 45) and of kind 4. The
// numbers begin at 101, which useSkills relies on for its target.
BattleSetup makeBattle(int heroes, int monsters) {
    BattleSetup setup{.players = {}, .monsters = {}};
    for (int i = 0; i < heroes; ++i) setup.players.push_back({.cell = {44 + i * 2, 36}, .job = i + 1});
    for (int i = 0; i < monsters; ++i)
        setup.monsters.push_back(
            {.no = 101 + i, .cell = {44 + i % 5 * 3, 42 + i / 5 * 3}, .hp = 900, .kind = 1 + i % 4});
    return setup;
}

// At the pace of a clock: pictures are loaded meanwhile. Gives the longest frame's work for the processor, without what
// the driver draws.
double watch(float seconds) {
    // The processor time of this thread alone, so neither the sleep below nor the work of other
    // threads is in it.
    const auto getSeconds = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
    };
    double longest = 0;
    isDriverIdle = true;
    for (float time = 0; time < seconds; time += FRAME) {
        const double start = getSeconds();
        director().step(FRAME);
        longest = std::max(longest, getSeconds() - start);
        // Sleeping gives threads that load pictures their time. As the work of the frame comes on
        // top of the sleep, the loop takes longer than the seconds it is asked for.
        std::this_thread::sleep_for(std::chrono::duration<float>(FRAME));
    }
    isDriverIdle = false;
    return longest;
}

// The ending tells the moments apart: "Before" without a battle, none after its first seconds,
// "After" once the skills are used. Each is what is held just then, not a peak.
void noteMemory(benchmark::State& state, const std::string& when) {
    long pictures = 0;
    for (const auto& [texture, bytes] : pictureBytes) pictures += bytes;
    state.counters["heap" + when] = static_cast<double>(bytesInUse) / MEGABYTE;
    state.counters["pictures" + when] = static_cast<double>(pictures) / MEGABYTE;
}

// As while the party waits for the battle.
void loadMap() {
    // The map's number comes from the battle's dungeon, so the battle must have been started. Its
    // two halves are waited for here, which keeps their loading out of the frames that are timed
    // later.
    const int picture = gameData().findDungeon(battleData()->getDungeonNo())->getImgNo();
    for (const char* half : {"left", "right"})
        TextureCache::getInstance()->loadAhead(getDownloadedPath(Dungeon::getMapFile(picture, half)));
    runUntil([] { return !TextureCache::getInstance()->isLoading(); });
}

// Every hero uses each of their skills once.
double useSkills(BattleLayer* layer) {
    double longest = 0;
    Monster* target = battleData()->getMonster(101);
    // Four rounds at most; a hero with fewer skills sits the later ones out. In a round all heroes
    // cast together, 0.3 seconds go by, then the skills take effect and are watched for 2 seconds,
    // so the four rounds play 9.2 seconds.
    for (size_t i = 0; i < 4; ++i) {
        const auto forAll = [i](auto&& act) {
            for (const auto& [slot, hero] : battleData()->getAllHeroes()) {
                const auto& skills = hero->getCharacter()->getActiveSkillList();
                if (i < skills.size()) act(hero, skills[i]);
            }
        };
        forAll([&](Hero* hero, Skill* skill) { hero->cast(skill, target, target->getCell()); });
        longest = std::max(longest, watch(0.3f));
        forAll([&](Hero* hero, Skill* skill) { layer->getHeroActions().useSkill(hero, skill, target, {}); });
        longest = std::max(longest, watch(2));
    }
    return longest;
}

void battle(benchmark::State& state) {
    openGame();
    // What the battle sends goes nowhere, as there is no server to answer it.
    NetworkManager::getInstance()->setWire([](const std::string&) {});
    GameDocument::apply(JsonDocument::parse(getGameDocument()));
    // Taken after the game data is read, so that the data counts as there before and the rise in
    // the later numbers is the battle's.
    noteMemory(state, "Before");
    for (auto _ : state) {
        makeBattle(static_cast<int>(state.range(0)), static_cast<int>(state.range(1))).start();
        loadMap();
        director().getRunningScene()->addChild(EmptyScreen::create(ScreenRole::BattleScene));
        BattleLayer* layer = BattleLayer::create();
        director().getRunningScene()->addChild(layer);
        state.counters["msFirstSeconds"] = 1000 * watch(3);
        noteMemory(state, "");
        state.counters["msSkills"] = 1000 * useSkills(layer);
        noteMemory(state, "After");
    }
    closeGame();
}
// One round only, as each would put a further battle layer into the same scene without removing
// the former. The pairs are a hero against a monster, and five against twenty.
BENCHMARK(battle)->ArgNames({"heroes", "monsters"})->Args({1, 1})->Args({5, 20})->Iterations(1);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
