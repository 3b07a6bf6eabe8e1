#pragma once

#include <csignal>
#include <filesystem>
#include <string>

#include "support/ChildProcess.h"

namespace game {

// Another player: the whole game once more, as on another device. Once in the battle they stand there and look.
class Companion {
public:
    // How they come into the battle.
    enum class Way {
        Returning,  // it has waited for them
        Guest,      // joins the first room of the lobby, and is ready
        Host,       // opens a room, and starts once two others are ready there
    };

    // What they leave behind goes into that folder.
    Companion(const std::string& account, const std::string& ports, const std::filesystem::path& folder,
              Way way = Way::Returning);

    // The battle as they see it now; empty until they are there.
    std::string look() const;
    // As when their device runs out of power.
    void vanish() { _process.signal(SIGKILL); }

private:
    std::filesystem::path _view;
    engine::ChildProcess _process;
};

// What all players in a battle must agree on: where the monsters stand, everybody's health, and whose client leads.
std::string describeBattle();

}  // namespace game
