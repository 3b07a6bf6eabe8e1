#pragma once

namespace game {

class Job;

// The sentences with which a job speaks of itself, for players who hear Korean. One at a time.
class Narration {
public:
    ~Narration() { stop(); }

    void play(const Job& job);
    void stop();

private:
    int _soundId = -1;
};

}  // namespace game
