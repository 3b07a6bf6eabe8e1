#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Node.h"
#include "toolkit/ExpGauge.h"

namespace engine {
class Label;
}

namespace game {

class Fring;

// The name of its grade on a dark plate, for light rows.
Node* makeGradeTag(const Fring& fring, float fontSize);
Node* makeLevelTag(const Fring& fring, float fontSize);
// A fring's experience within its level, or its last level.
ExpGauge* makeFringGauge(const Fring& fring, Size size);

// A fring with its level and its experience below it, into which a reward flows.
class FringGrowth : public Node {
public:
    // `onDone` runs once all has been seen; the fring stays until its owner takes it away.
    static FringGrowth* create(const Fring& before, int64_t exp, bool isLevelUp, std::function<void()> onDone) {
        return make<FringGrowth>(before, exp, isLevelUp, std::move(onDone));
    }
    bool init(const Fring& before, int64_t exp, bool isLevelUp, std::function<void()> onDone);

private:
    void onLevelUp(int level);
    void onFull(bool isLevelUp);
    void endAfter(float seconds);

    Label* _level = nullptr;
    std::function<void()> _onDone;
};

}  // namespace game
