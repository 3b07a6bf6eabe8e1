#pragma once

#include <string>
#include <vector>

namespace engine {
class Node;
}

namespace game {

// What keeps players from reading the texts in sight on a stage, one line a fault. A text must not
//   - leave the screen, or the panel, row or button behind its middle;
//   - lie on another text;
//   - be hidden by what its own screen draws over it, such as a button.
// What opens over a screen may hide it, lists may cut their rows, and texts may cross where they move: on a map, or
// while an action runs. The looks of the stage are gone afterwards.
std::vector<std::string> findTextFaults(engine::Node* stage);

// The texts of a stage that still leave a Korean particle open ("을??를"), one line each.
std::vector<std::string> findOpenParticles(const engine::Node* stage);

}  // namespace game
