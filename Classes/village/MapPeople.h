#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "village/MapPaths.h"

namespace game {

class Character;
class MapBuildings;
class MapPerson;

// The player's character and the members of their guild who are in the village now. They stand between the buildings,
// so each is a child of these.
class MapPeople : public Node {
public:
    static MapPeople* create(MapBuildings* buildings) { return make<MapPeople>(buildings); }
    bool init(MapBuildings* buildings);

    // Lets people come, leave and change their clothes, as the guild's list tells now.
    void refresh();
    // Fits their names to the zoom at which the map is shown now.
    void setSignScale(float scale);
    bool isAnyoneAt(Vec2 stagePoint) const { return !findAt(stagePoint).empty(); }
    // Knocks over who stands at a stage point.
    void knockOver(Vec2 stagePoint);
    // Shows what one says, if they are here.
    void talk(int characterNo, const std::string& words);

protected:
    MapPeople();
    ~MapPeople() override;

private:
    void add(Character* character);
    std::vector<MapPerson*> findAt(Vec2 stagePoint) const;
    // Whether all others leave room enough for a person and their name.
    bool isFree(const MapPerson* person, Vec2 place) const;
    void loadNext();
    void sortByDepth();

    MapBuildings* _buildings = nullptr;
    std::optional<MapPaths> _paths;
    std::vector<RefPtr<MapPerson>> _people;
    float _signScale = 1;
    bool _isLoading = false;
};

}  // namespace game
