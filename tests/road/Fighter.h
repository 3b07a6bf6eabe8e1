#pragma once

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "road/Traveller.h"

namespace game {

// A player who fights through battles on the real server, which works out what each blow does.
class Fighter : public Traveller {
public:
    struct Hero {
        std::string account = "garam";
        std::string name = "가람";
        int job = 1;
        int level = 60;
        std::string skills = "{}";
        std::string cleared{};
        std::string items{};
    };

    void addHero(const Hero& hero) const;
    // With an account of their own.
    void addFriend(const Hero& hero) const;

    static game::Hero* me() { return battleData()->getMyHero(); }
    static RefPtr<Unit> findBoss();
    static RefPtr<Unit> findNearest();

    // On the unit, or on the way there.
    void tapTowards(const Unit* unit);
    bool fell(const RefPtr<Unit>& enemy);

    // What the battle has brought, and on.
    void leaveResults();
    void leaveRecord();
    // Reads badges on the way.
    bool returnsToRoom();

private:
    // The farthest place in sight on the way there.
    Vec2 findWayPoint(const Unit* goal) const;
};

}  // namespace game
