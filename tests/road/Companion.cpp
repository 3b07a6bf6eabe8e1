/*
 * Makes a second player out of the test program itself, which either runs the tests or, when
 * started with the companion's arguments, plays the game in a process of its own. The child enters
 * a battle and writes a description of it to a file after each step of the game, and the parent
 * reads that file whenever it looks. The constructor and main must agree on the order and number
 * of the arguments.
 */
#include "road/Companion.h"

#include <gtest/gtest.h>

#include <chrono>
#include <fstream>
#include <sstream>
#include <thread>

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "engine/storage/Settings.h"
#include "road/Traveller.h"

namespace game {
namespace {

constexpr const char* ROLE = "--companion";
constexpr float FRAME_TIME = 1.0f / 60;

// Whoever strikes or falls at the end of their way may be a step short of it on other devices.
void describe(std::ostream& out, const Unit& unit) {
    // For a monster with number 7, health 120 and cell 3:4 this gives its type's letter, then "7
    // 120 at 3:4"; once dead, the line ends in "dead" without a place.
    out << letterOf(unit.getUnitType()) << unit.getId().no << ' ' << unit.getHp();
    if (unit.isDead()) {
        out << " dead";
    } else if (unit.getUnitType() == UnitType::Monster) {
        out << " at " << unit.getCell().x << ':' << unit.getCell().y;
    }
    out << '\n';
}

// Until the process is ended.
void accompany(const std::string& account, const std::string& ports, const std::filesystem::path& view,
               Companion::Way way) {
    // What they see goes beside the first player's pictures.
    if (const char* pictures = std::getenv("ROAD_PICTURES")) {
        const std::filesystem::path own = std::filesystem::path(pictures) / account;
        std::filesystem::create_directories(own);
        // Changes the variable for this process only, so later screenshots go to the account's own
        // folder and don't overwrite the first player's.
        setenv("ROAD_PICTURES", own.c_str(), 1);
    }
    Traveller traveller(account, ports);
    traveller.gamer.launch();
    Settings::getInstance()->setInt("serverNo", 0);
    traveller.gamer.installPictures();
    if (way == Companion::Way::Returning) {
        traveller.startFromTitle();
        traveller.logIn("secret99");
    } else {
        traveller.goToLobby("LV 60");
    }
    if (way == Companion::Way::Guest) traveller.joinRoom();
    if (way == Companion::Way::Host) {
        traveller.createRoom();
        traveller.startBattle(2);
    }
    traveller.enterBattle();
    // Written beside the view and then renamed over it, so that a reader finds either the last
    // description or the new one, but no half-written one.
    const std::filesystem::path next = view.string() + ".next";
    while (true) {
        // At the pace of a clock: whoever looks on must be able to follow their monsters.
        traveller.gamer.run(FRAME_TIME);
        std::this_thread::sleep_for(std::chrono::duration<float>(FRAME_TIME));
        // The stream is a temporary, closed at the end of this statement, so everything is in the
        // file before the rename.
        std::ofstream(next) << describeBattle();
        std::filesystem::rename(next, view);
    }
}

}  // namespace

// The view's path is a member declared before the process, so it is ready when the arguments are
// put together. Without ROAD_SIZE the child's window keeps its usual size.
Companion::Companion(const std::string& account, const std::string& ports, const std::filesystem::path& folder, Way way)
    : _view(folder / account),
      _process({"env", "-u", "ROAD_SIZE", "TMPDIR=" + folder.string(), std::filesystem::read_symlink("/proc/self/exe"),
                ROLE, account, ports, _view.string(), std::to_string(static_cast<int>(way))}) {}

std::string Companion::look() const {
    std::ostringstream view;
    // While there is no file yet, nothing is copied and the text stays empty.
    view << std::ifstream(_view).rdbuf();
    return view.str();
}

std::string describeBattle() {
    const BattleData* battle = battleData();
    if (!battle) return {};
    std::ostringstream out;
    for (const auto& [slot, hero] : battle->getAllHeroes()) {
        describe(out, *hero);
        // Stands on a line of its own, right after the hero it belongs to.
        if (hero->isOwner()) out << "leads\n";
    }
    for (const auto& [no, monster] : battle->getAllMonsters()) describe(out, *monster);
    return out.str();
}

}  // namespace game

int main(int count, char** arguments) {
    ::testing::InitGoogleTest(&count, arguments);
    // The program's name, the role and four values make six. GoogleTest has already taken out its
    // own flags, and checking the count first keeps arguments[1] from being read when it is
    // absent.
    if (count != 6 || std::string(arguments[1]) != game::ROLE) return RUN_ALL_TESTS();
    game::accompany(arguments[2], arguments[3], arguments[4],
                    static_cast<game::Companion::Way>(std::stoi(arguments[5])));
}
