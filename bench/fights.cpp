// Plays dungeons through, many at once, and prints how it went: whether each job wins alone, how long it takes, what it
// costs, and which skills the boss used.
//
//     fights [job=1,2] [dungeon=3,9-12] [level=20] [gear=best] [times=3] [careless=1]
//
// Without a level the hero has that of the dungeon; see server/support/usualHero.js. Who is careless doesn't get out of
// the way. "boss" are the seconds from the boss's first wound on, and "125:3/1" is its skill 125, cast three times, of
// which one hit somebody.

#include <algorithm>
#include <cstdio>
#include <deque>
#include <future>
#include <map>
#include <sstream>

#include "core/GameSetup.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "model/Job.h"
#include "session/Session.h"
#include "support/game/BossDiary.h"
#include "support/game/SoloPlayer.h"

namespace game {
namespace {

constexpr float LONGEST = 600;
constexpr size_t AT_ONCE = 4;

using Options = std::map<std::string, std::string>;

void openGame() {
    setLogLevel(engine::LogLevel::Error);
    Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
    setUpFiles();
    setUpStage();
    Clock::setForTest(0);
    Director::getInstance()->replaceScene(Scene::create());
    Director::getInstance()->step(0);
    startSession();
    NetworkManager::getInstance()->setState(NetworkManager::SERVER_MAIN);
    NetworkManager::getInstance()->setConnected(true);
}

void playFight(const SoloFight& fight, bool isCareful) {
    openGame();
    SoloBattle solo(fight);
    SoloPlayer player(solo, isCareful);
    BossDiary diary(solo);
    const Hero& me = solo.me();
    int deaths = 0;
    int lowest = 100;
    float woundedAt = 0;
    while (!solo.isOver() && solo.time < LONGEST) {
        const bool wasDead = me.isDead();
        player.play();
        solo.runFrame();
        if (me.isDead() && !wasDead) ++deaths;
        lowest = std::min(lowest, me.getHp() * 100 / std::max(me.getMaxHp(), 1));
        if (woundedAt == 0 && solo.boss().getHp() < solo.boss().getMaxHp()) woundedAt = solo.time;
    }
    std::printf("%7d  %-10s %5d  %-4s %4.0f %5.0f %7d %8d %6d%%  %s%s\n", fight.dungeon, me.getJob()->getName().c_str(),
                me.getLevel(), solo.boss().isDead() ? "won" : "lost", solo.time, solo.time - woundedAt, deaths,
                player.getPotionCount(), lowest, diary.tell().c_str(),
                solo.faults.empty() ? "" : solo.faults.front().c_str());
    std::fflush(stdout);
    std::_Exit(0);  // the game isn't closed
}

std::vector<int> readNumbers(const std::string& text) {
    std::vector<int> numbers;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, ',');) {
        const size_t dash = part.find('-');
        const int last = std::stoi(dash == std::string::npos ? part : part.substr(dash + 1));
        for (int i = std::stoi(part); i <= last; ++i) numbers.push_back(i);
    }
    return numbers;
}

// Each fight is a process of its own, as the game is there only once.
std::string playBeside(const char* program, const Options& options, int job, int dungeon) {
    std::vector<std::string> command{program};
    for (const auto& [name, value] : options) command.push_back(name + "=" + value);
    command.insert(command.end(), {"job=" + std::to_string(job), "dungeon=" + std::to_string(dungeon), "alone=1"});
    const std::string row = engine::ChildProcess(command).readLine(LONGEST);
    return row.empty() ? "the game broke down" : row;
}

void playAll(const char* program, const Options& options) {
    std::printf("dungeon  job        level         sec  boss  deaths  potions  lowest  skills of the boss\n");
    std::deque<std::future<std::string>> fights;
    const auto printOldest = [&fights] {
        std::printf("%s\n", fights.front().get().c_str());
        std::fflush(stdout);
        fights.pop_front();
    };
    for (const int dungeon : readNumbers(options.at("dungeon")))
        for (const int job : readNumbers(options.at("job")))
            for (int i = 0; i < std::stoi(options.at("times")); ++i) {
                if (fights.size() == AT_ONCE) printOldest();
                fights.push_back(std::async(std::launch::async, playBeside, program, options, job, dungeon));
            }
    while (!fights.empty()) printOldest();
}

}  // namespace
}  // namespace game

int main(int count, char** words) {
    using namespace game;
    Options options{{"job", "1-8"}, {"dungeon", "1-16"}, {"level", "0"}, {"gear", "usual"},
                    {"times", "1"}, {"careless", "0"},   {"alone", "0"}};
    for (const std::string& word : std::vector<std::string>(words + 1, words + count)) {
        const size_t middle = word.find('=');
        if (middle == std::string::npos || !options.contains(word.substr(0, middle))) {
            std::fprintf(stderr, "What is \"%s\"?\n", word.c_str());
            return 1;
        }
        options[word.substr(0, middle)] = word.substr(middle + 1);
    }
    if (options["alone"] == "1")
        playFight({.job = std::stoi(options["job"]),
                   .dungeon = std::stoi(options["dungeon"]),
                   .level = std::stoi(options["level"]),
                   .gear = options["gear"]},
                  options["careless"] == "0");
    playAll(words[0], options);
    return 0;
}
