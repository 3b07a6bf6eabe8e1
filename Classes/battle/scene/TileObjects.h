#pragma once

#include <string>
#include <vector>

#include "battle/model/TileObject.h"

namespace game {

class BattleData;
class BattleField;
class Effect;
struct TileImpact;

// What lies on the ground for a while: burning cells, stones of healing, the places where meteors fall.
//
// Every client shows it and counts its time down; the owner's client reports its end, and whom it strikes.
class TileObjects {
public:
    TileObjects(BattleField& field, BattleData& battle) : _field(field), _battle(battle) {}

    // Draws what lay there before the battle opened.
    void makeTileObjects();
    void updateTileObject(TileObject* object);
    // Counts the time down, ten times a second.
    void countDown(float dt);
    // Lets things fall from the sky now and then; for the owner's client.
    void announceFalls();
    void letFall(const std::string& key, float interval, float duration);

private:
    void drawTileObject(TileObject* object);
    void playTileSound(const TileObject* object, const Effect* tile);
    void removeTileObject(const std::string& key);
    void takeAway(RefPtr<TileObject> object);
    TileObject* findTileObject(const std::string& key, bool isFalling) const;
    void endFall(const std::string& key);
    void showTileBlast(int effectNo, Cell cell);

    BattleField& _field;
    BattleData& _battle;
};

}  // namespace game
