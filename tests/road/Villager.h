#pragma once

#include <functional>
#include <string>

#include "road/Fighter.h"

namespace game {

class InvenLayer;
class MenuLayer;

// A player who knows what there is to do in the village, against the real server.
class Villager : public Fighter {
public:
    static constexpr int FIRST_TAB = -1;

    // Walks in and chooses the tab; whoever comes for the first time listens to the guide.
    MenuLayer* enterBuilding(int structureNo, int tab = FIRST_TAB);
    bool chooseTab(int tab);
    void leaveBuilding();

    InvenLayer* bag() const;
    // What the bag beside the page holds of a kind, and where the first of them lies.
    int countInBag(int itemNo) const;
    Vec2 placeInBag(int itemNo) const;

    void wear(int itemNo);
    void buyCap();
    // Presses the button of a page beside the bag until it has an effect.
    void startWork(const std::function<bool()>& hasBegun);
    void enchant(int itemNo);
    void learnSkill();

    // An egg to hatch, or food; the page answers with a text.
    void giveToFrings(int itemNo, const std::string& answer);
    // What has become of a fring, until it has told everything.
    void watchFring(const char* key, const char* picture);
    // To the first dungeon.
    void sendOut(const std::string& fring);
    void fetchHome();

    void foundGuild(const std::string& name);
    void recruitMember();

    // At the auction, for the price that it proposes.
    void offer(int itemNo);
    void openLetter(const std::string& title);
    void claimAchievement();
};

}  // namespace game
