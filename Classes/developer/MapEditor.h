#pragma once

#include <map>
#include <string>
#include <utility>

#include "core/Screen.h"
#include "developer/MapFile.h"

namespace engine {
class EditBox;
class Sprite;
}  // namespace engine

namespace game {

class MapScrollView;

// Draws battlefields: a tap gives a cell what the drop-down says. The result is saved as "mapData_N.json" in the
// writable directory, from where the local server takes it (data/maps/README.md).
class MapEditor : public Screen {
public:
    // What a tap places; the first five are the heroes.
    enum Property { HERO_1 = 0, MONSTER_1 = 5, MONSTER_2, BOSS, BLOCK, TERRAIN };

    static MapEditor* create() { return make<MapEditor>(); }
    // What the terrain of that number in a map's file is called.
    static std::string getTerrainName(int no);

    const MapFile& getMap() const { return _map; }
    void setProperty(int property, int terrainNo = 0);
    // Gives a cell the chosen property, as a tap on it does.
    void checkPoint(Cell cell);
    void blockAll();
    void removeAllProperties();

    // These are for the battlefield of that number, and log what has come of them.
    void load(int no);
    void save(int no);
    void captureImage(int no);

    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

protected:
    void build() override;

private:
    void makeMap(int no);
    void makeTiles();
    void makeButtons();
    void showIndex();
    int getNumber() const;
    // Writes anew what stands on a cell.
    void refresh(Cell cell);
    void refreshAll();

    MapFile _map;
    int _property = HERO_1;
    int _terrainNo = 0;

    Node* _mapContainer = nullptr;
    Node* _tileLayer = nullptr;
    Node* _indexLayer = nullptr;  // null until it is asked for
    MapScrollView* _scrollView = nullptr;
    EditBox* _dungeonBox = nullptr;
    std::map<std::pair<int, int>, Sprite*> _tiles;
};

}  // namespace game
