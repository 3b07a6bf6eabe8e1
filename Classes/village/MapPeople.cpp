/*
 * Keeps one walking figure for the player and for guild members who are here, and matches them to
 * the model whenever `refresh` is called. The figures are children of the buildings' node, so that
 * they can pass behind and in front of buildings, while `_people` holds them for searching. A new
 * figure gets its place at once, but its picture arrives later through `loadNext`, one at a time;
 * until then it cannot be tapped or talk.
 */
#include "village/MapPeople.h"

#include <algorithm>
#include <cmath>

#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "platform/JNIManager.h"
#include "village/Building.h"
#include "village/MapBuildings.h"
#include "village/MapPerson.h"

namespace game {
namespace {

// Their pictures are large, and more would hide the village.
constexpr size_t MOST_PEOPLE = 16;
constexpr int MEGABYTES_FOR_OTHERS = 200;
constexpr float SORT_SECONDS = 0.3f;
// The distance to keep on either side, not the full width and height.
constexpr Size ROOM{34, 12};
constexpr int TRIES = 30;

std::vector<Character*> findPeopleHere() {
    std::vector<Character*> people;
    // The player comes first, so the limit can never leave them out; the loop skips them to avoid
    // a double.
    if (myCharacter()) people.push_back(myCharacter());
    for (const auto& [character, channelNo, isOnline] : player().getGuildPeopleList())
        if (isOnline && channelNo <= 0 && !isMe(*character) && people.size() < MOST_PEOPLE) people.push_back(character);
    return people;
}

std::vector<Vec2> findPlaces(const MapBuildings& buildings) {
    std::vector<Vec2> places;
    for (const Building* building : buildings.getBuildings()) places.push_back(building->getPosition());
    return places;
}

}  // namespace

MapPeople::MapPeople() = default;
MapPeople::~MapPeople() = default;

bool MapPeople::init(MapBuildings* buildings) {
    _buildings = buildings;
    // Needed before `refresh`, which asks the paths for places.
    _paths.emplace(findPlaces(*buildings));
    schedule("depth", SORT_SECONDS, [this](float) { sortByDepth(); });
    refresh();
    return Node::init();
}

void MapPeople::refresh() {
    const std::vector<Character*> here = findPeopleHere();
    std::erase_if(_people, [&](const auto& person) {
        const auto isSame = [&](const Character* one) {
            // Someone whose looks have changed counts as gone, and the loop below adds them again
            // as a new figure.
            return one->getNo() == person->getNo() && person->looksLike(*one);
        };
        if (std::ranges::any_of(here, isSame)) return false;
        // The buildings' node holds the figure too; erasing it from the list alone would leave it
        // standing.
        person->removeFromParent();
        return true;
    });
    for (Character* character : here)
        if (std::ranges::find(_people, character->getNo(), &MapPerson::getNo) == _people.end()) add(character);
    loadNext();
}

void MapPeople::add(Character* character) {
    // The figure asks this before it walks: the way must be open and the goal not taken.
    MapPerson* person = MapPerson::create(character, [this](const MapPerson* one, Vec2 place) {
        return _paths->isWay(one->getPosition(), place) && isFree(one, place);
    });
    // Players find themselves at once.
    Vec2 place = isMe(*character) ? MapPaths::getMiddle() : _paths->choosePlace();
    // After 30 crowded places in a row the last one is used all the same.
    for (int i = 0; i < TRIES && !isFree(person, place); ++i) place = _paths->choosePlace();
    person->setPosition(place);
    // `setSignScale` reaches only those already in the list.
    person->setSignScale(_signScale);
    _buildings->addChild(person, MapBuildings::getDepth(place));
    _people.emplace_back(person);
}

bool MapPeople::isFree(const MapPerson* person, Vec2 place) const {
    return std::ranges::none_of(_people, [&](const auto& other) {
        const Vec2 way = other->getPosition() - place;
        // Both distances must be short to be in the way: someone 30 across and 10 up is, someone
        // 30 across and 15 up is not.
        return other != person && std::abs(way.x) < ROOM.width && std::abs(way.y) < ROOM.height;
    });
}

// Their pictures come one after the other, so that no frame has much to do.
void MapPeople::loadNext() {
    const auto isComing = [](const auto& person) { return person->getParent() && !person->isHere(); };
    const auto next = std::ranges::find_if(_people, isComing);
    if (_isLoading || next == _people.end()) return;
    // Where memory is short, players walk alone.
    if (!isMe((*next)->getNo()) && !JNI::JNIManager::checkMemory(MEGABYTES_FOR_OTHERS)) return;
    // Set before `appear`, so that a callback that comes at once does not leave the flag standing.
    // The callback holds a reference that keeps this node alive until the picture is there.
    _isLoading = true;
    (*next)->appear([self = RefPtr<MapPeople>(this)] {
        // Cleared first, or `loadNext` would return without doing anything.
        self->_isLoading = false;
        self->loadNext();
    });
}

void MapPeople::sortByDepth() {
    // People walk, so their order among the buildings has to be renewed, here every 0.3 seconds.
    for (const auto& person : _people) person->setZOrder(MapBuildings::getDepth(person->getPosition()));
}

void MapPeople::setSignScale(float scale) {
    _signScale = scale;
    for (const auto& person : _people) person->setSignScale(scale);
}

std::vector<MapPerson*> MapPeople::findAt(Vec2 stagePoint) const {
    // The figures' positions are in the coordinates of the buildings' node.
    const Vec2 place = _buildings->convertToNodeSpace(stagePoint);
    std::vector<MapPerson*> found;
    for (const auto& person : _people)
        if (person->isHere() && person->isAt(place)) found.push_back(person);
    return found;
}

void MapPeople::knockOver(Vec2 stagePoint) {
    // Where several overlap, all of them fall.
    for (MapPerson* person : findAt(stagePoint)) person->fall();
}

void MapPeople::talk(int characterNo, const std::string& words) {
    for (const auto& person : _people)
        if (person->isHere() && person->getNo() == characterNo) person->talk(words);
}

}  // namespace game
