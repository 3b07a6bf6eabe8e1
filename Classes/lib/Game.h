#pragma once

// The game speaks the engine's words without a prefix.
namespace engine {}
namespace game {
using namespace engine;
}
