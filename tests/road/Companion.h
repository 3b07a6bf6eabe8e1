#pragma once

#include <csignal>
#include <filesystem>
#include <string>

#include "support/ChildProcess.h"

namespace game {

// A second player in the same battle: the whole game once more, as on another device. He stands there and looks.
class Companion {
public:
    // What he leaves behind goes into that folder.
    Companion(const std::string& account, const std::string& ports, const std::filesystem::path& folder);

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
