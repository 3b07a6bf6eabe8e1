#pragma once

#include <csignal>
#include <filesystem>
#include <string>

#include "support/ChildProcess.h"

namespace game {

// Another player: the whole game once more, as on another device. Once in the battle he stands there and looks.
class Companion {
public:
    // How he comes into the battle.
    enum class Way {
        Returning,  // it has waited for him
        Guest,      // joins the first room of the lobby, and is ready
        Host,       // opens a room, and starts once two others are ready there
    };

    // What he leaves behind goes into that folder.
    Companion(const std::string& account, const std::string& ports, const std::filesystem::path& folder,
              Way way = Way::Returning);

    // The battle as he sees it now; empty until he is there.
    std::string look() const;
    // As when his device runs out of power.
    void vanish() { _process.signal(SIGKILL); }

private:
    std::filesystem::path _view;
    engine::ChildProcess _process;
};

// What all players in a battle must agree on: where the monsters stand, everybody's health, and whose client leads.
std::string describeBattle();

}  // namespace game
