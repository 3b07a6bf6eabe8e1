#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "battle/model/Buff.h"
#include "engine/base/Types.h"

namespace game {

class Unit;

// What shows a buff on a unit: effects by number, none below 1, and a tint of the body.
struct BuffPictures {
    int main = 0;
    int second = 0;
    int third = 0;
    std::optional<Color3B> bodyColor;
};

// The buffs of a unit: shows them, counts them down, and lets the unit do what they force it to.
class UnitBuffs {
public:
    explicit UnitBuffs(Unit& unit) : _unit(unit) {}
    virtual ~UnitBuffs() = default;

    // Replaces the buff of the same key.
    void addBuff(Buff* buff);
    void removeBuff(Buff* buff);
    void removeBuff(std::string_view key);
    // Takes all buffs but those of the system.
    void removeAllBuffs();
    // Counts the buffs down, every frame. The first one whose time has run out, or null.
    Buff* countDown(float dt);
    // Forgets them all at the battle's end.
    void leaveBattle();

protected:
    // --- Asks the battlefield for an action of the unit ---
    virtual void orderWait() = 0;
    virtual void orderWalk(Cell cell) = 0;
    virtual void orderCastCancel() = 0;

    // --- Where heroes and monsters differ ---
    virtual bool acceptsBuff(const Buff& buff) const = 0;
    virtual void onBuffAdded(const Buff& buff, bool refresh) = 0;
    // Changes how a buff looks before it is drawn.
    virtual void onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) = 0;
    virtual void onBuffRemoved(const Buff&) {}
    // A buff's time goes on; called every frame with the seconds that were left before.
    virtual void onBuffTime(const Buff&, float) {}
    virtual bool isCastBrokenBy(const Buff& buff) const = 0;
    // Tells the server whom a buff hurts or heals, once a second on the owner's client.
    virtual void tickBuff(const Buff& buff) = 0;
    // Does what a buff forces the unit to, every frame.
    virtual void obeyBuff(const Buff&) {}

    // The living units in range, without this one.
    std::vector<Unit*> findLivingWithin(int range, const std::vector<Unit*>& units) const;
    // Writes units as they are reported to the server.
    static std::vector<Hit> toHits(const std::vector<Unit*>& units);

private:
    void replaceBuff(RefPtr<Buff>& old, Buff* buff);
    void showBuff(Buff* buff, bool refresh);
    void showBuffPicture(Buff* buff, size_t place, int effectNo, bool refresh);
    void removePictures(Buff* buff);
    void wanderInFear();

    Unit& _unit;
};

}  // namespace game
