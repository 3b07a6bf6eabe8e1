#pragma once

#include <functional>
#include <string>

#include "engine/control/ScrollView.h"
#include "lib/Game.h"

namespace game {

class Building;
class MapBuildings;
class MapGuildSign;
class MapPeople;
class MapPlates;
class MapScrollView;
class MapSky;
class Structure;

// The village as the player scrolls and zooms it, for the part of the stage that the screen shows. It stands on the
// player's structures and guild as they are when it is made.
class MapLayer : public Node, private ScrollViewDelegate {
public:
    // Hears which building has been tapped.
    using OnSelectStructure = std::function<void(int structureNo)>;

    // Decodes the largest pictures in the background, for a village that is about to be shown.
    static void loadAhead();
    static MapLayer* create(OnSelectStructure onSelectStructure);
    bool init(OnSelectStructure onSelectStructure);

    void setAllTouchEnabled(bool enabled) { setTouchEnabled(enabled); }
    // What waits in a building: a number or one of the marks of `CountBubble`; 0 is nothing.
    void updateNews(int structureNo, int count);
    // Celebrates the building's new grade.
    void upgradeBuilding(int structureNo);
    // Shows the buildings' grades as they are now, without a word.
    void showGrades();
    // Says which hot time it is on that day; 0 is Sunday.
    void updateHotTime(bool isHotTime, int weekday);
    // Show the player's guild as it is now.
    void refreshGuildNotice();
    void refreshGuildPeopleCount();
    void updateGuildPeople();
    // Shows in a bubble what one of the people in the village says.
    void letMemberTalk(int characterNo, const std::string& words);
    // Lets it snow, or ends that.
    void setSnowing(bool isWinter);

    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

private:
    void scrollViewDidScroll(ScrollView*) override;
    void scrollViewDidZoom(ScrollView*) override;

    Node* makeIsland();
    void placeSigns();
    void approach();
    void showFrom(float zoom);

    Building* findTouched(Vec2 point) const;
    void onTapGround(Vec2 point);
    void toggleZoom();
    void letGo();
    void select(const Structure& structure);

    OnSelectStructure _onSelectStructure;
    MapScrollView* _scrollView = nullptr;
    MapSky* _sky = nullptr;
    MapBuildings* _buildings = nullptr;
    MapPlates* _plates = nullptr;
    MapPeople* _people = nullptr;
    MapGuildSign* _guildSign = nullptr;  // null while the guild has no building
    Node* _snow = nullptr;

    Building* _touched = nullptr;
    Vec2 _firstTap;
    bool _isApproaching = true;
};

}  // namespace game
