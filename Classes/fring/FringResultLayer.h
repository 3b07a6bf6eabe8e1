#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "model/Fring.h"
#include "model/Item.h"
#include "toolkit/OutcomeScreen.h"

namespace game {

enum class FringDeed { Summon, Feed, Adventure };

struct FringResultOptions {
    FringDeed deed = FringDeed::Summon;
    RefPtr<Fring> fring;  // as it was before
    RefPtr<Item> item;    // the egg or the food
    int dungeonNo = 0;
    std::function<void()> onClose;
    RefPtr<Node> asker;
};

// The server's answer; each deed fills its own part of it.
struct FringOutcome {
    RefPtr<Fring> fring;  // after a meal; after an adventure as it was before it grew
    int64_t exp = 0;
    bool isLevelUp = false;
    bool isBagFull = false;
    std::vector<RefPtr<Item>> rewards;
};

// The great moments in a fring's life: its birth, a meal, and its return. Each is a class of its own.
class FringResultLayer : public OutcomeScreen {
public:
    static FringResultLayer* create(const FringResultOptions& options);

    bool init(FringResultOptions options);

    void showOutcome(FringOutcome outcome);

protected:
    const FringResultOptions& getOptions() const { return _options; }
    const FringOutcome& getOutcome() const { return _outcome; }

    // Where the fring stands, with room for its growth above the status.
    Vec2 getCentre() const;
    // A fring as one picture.
    Node* addFring(const Fring& fring, Vec2 place);
    // Lets a fring take in what it has learned; `onDone` runs a little after that.
    Node* addGrowth(const Fring& before, std::function<void()> onDone);

private:
    FringResultOptions _options;
    FringOutcome _outcome;
};

}  // namespace game
