#pragma once

namespace game {

class Job;

// One of the sentences with which a job speaks of itself, for players who hear Korean. The id of the sound, or -1.
int playNarration(const Job& job);

}  // namespace game
