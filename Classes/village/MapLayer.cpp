/*
 * Puts the village together and turns touches into scrolling, zooming, selecting a building or
 * knocking people over. The scroll view carries the island, on which buildings, people and plates
 * share one parent and so one z-order. Each touch goes to the scroll view first; its state then
 * decides what the touch means here. Scrolling and zooming report back through the delegate
 * methods, which move the sky and resize plates and signs. Until the opening zoom has ended,
 * touches are refused.
 */
#include "village/MapLayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "constants/ScreenSizes.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/TextureCache.h"
#include "model/GameData.h"
#include "model/StructureNo.h"
#include "toolkit/Layout.h"
#include "toolkit/MapScrollView.h"
#include "toolkit/ShortMessages.h"
#include "village/Building.h"
#include "village/MapBuildings.h"
#include "village/MapGuildSign.h"
#include "village/MapLights.h"
#include "village/MapPeople.h"
#include "village/MapPlates.h"
#include "village/MapSky.h"

namespace game {
namespace {

constexpr const char* ISLAND_LEFT = "map_island_left.png";
constexpr const char* ISLAND_RIGHT = "map_island_right.png";

constexpr Vec2 NAME_OFFSET{0, 25};
// The size of plates at the nearest zoom; `scrollViewDidZoom` enlarges them from there.
constexpr float PLATE_SCALE = 0.7f;

// How the player comes to the village: from high above, after a moment.
constexpr float APPROACH_DELAY = 0.3f;
constexpr float APPROACH_SPEED = 1.2f;  // in zoom a second
// All buildings with their names, and what lies above them on the screen.
constexpr float VILLAGE_HEIGHT = 308;
constexpr float HUD_HEIGHT = 42;
constexpr float BUTTON_ROOM = 8;  // more at the right edge, where the buttons are

constexpr int FLAKES = 110;
constexpr int SNOW_OPACITY = 200;
constexpr float SNOW_WIDTH = 520;  // of the particles' own
constexpr float SNOW_SECONDS = 9;  // until the first flake has come down
constexpr int Z_SNOW = 9999;

constexpr float TAP_DISTANCE = 20;
constexpr float DOUBLE_TAP_DISTANCE = 30;
constexpr float DOUBLE_TAP_SECONDS = 0.2f;
constexpr const char* DOUBLE_TAP = "doubleTap";
constexpr float DOUBLE_TAP_ZOOM = 0.944444f;

// Compares each axis by itself, so the area is a square: 19 across and 19 up still lies within 20.
bool isWithin(float distance, Vec2 one, Vec2 other) {
    return std::abs(one.x - other.x) < distance && std::abs(one.y - other.y) < distance;
}

}  // namespace

void MapLayer::loadAhead() {
    for (const char* picture : {"map_bg.jpg", ISLAND_LEFT, ISLAND_RIGHT})
        TextureCache::getInstance()->loadAhead(picture);
}

MapLayer* MapLayer::create(OnSelectStructure onSelectStructure) {
    return make<MapLayer>(std::move(onSelectStructure));
}

bool MapLayer::init(OnSelectStructure onSelectStructure) {
    _onSelectStructure = std::move(onSelectStructure);
    const Director* director = Director::getInstance();
    setContentSize(director->getVisibleSize());
    setPosition(director->getVisibleOrigin());
    setTouchEnabled(true);
    setTouchMode(TouchMode::EachFinger);
    setSwallowsTouches(true);

    _sky = addAt(this, MapSky::create(), centreOf(this));
    Node* island = makeIsland();
    _scrollView = MapScrollView::create(getContentSize(), island);
    _scrollView->setClipping(false);
    _scrollView->setDelegate(this);
    addChild(_scrollView);
    // Added after the scroll view, so that this part of the sky is drawn over the island.
    addChild(_sky->getFront());

    // Must come before the zoom is set: `scrollViewDidZoom` uses `_plates`, which is made here.
    placeSigns();
    _scrollView->setZoomScale(_scrollView->getMinScale());
    // Half of the lowest offset centres the island: if it is 120 wider than the screen, the offset
    // runs from -120 to 0 and starts at -60.
    _scrollView->setContentOffset(_scrollView->getMinimumOffset() / 2);
    // Called by hand so that plates, signs and sky fit from the start, whether or not the calls
    // above reported a change.
    scrollViewDidZoom(_scrollView);
    scrollViewDidScroll(_scrollView);
    approach();
    return Node::init();
}

Node* MapLayer::makeIsland() {
    Node* island = sideBySide({Sprite::create(ISLAND_LEFT), Sprite::create(ISLAND_RIGHT)}, 0);
    island->addChild(MapLights::create());
    _buildings = MapBuildings::create();
    _buildings->setContentSize(island->getContentSize());
    island->addChild(_buildings);
    // The people read the buildings' positions to find their paths, so the buildings have to exist
    // by now.
    _people = MapPeople::create(_buildings);
    _buildings->addChild(_people);
    return island;
}

void MapLayer::placeSigns() {
    _plates = MapPlates::create();
    // Above buildings and people, whose depths stay well below 900, and under the count bubbles.
    _buildings->addChild(_plates, MapBuildings::Z_SIGNS);
    for (const Building* building : _buildings->getBuildings())
        _plates->addName(building->getStructure()->getName(), building->getPosition() + NAME_OFFSET);

    // A player without this building leaves `_guildSign` null, which the refresh methods check.
    if (const Building* guild = _buildings->find(STRUCTURE_GUILD)) {
        _guildSign = addAt(_scrollView->getContainer(), MapGuildSign::create(), guild->getPosition());
        refreshGuildNotice();
        refreshGuildPeopleCount();
    }
}

void MapLayer::approach() {
    const float start = _scrollView->getMinScale();
    const float nearest = std::min(_scrollView->getMaxScale() - start, (getHeight() - HUD_HEIGHT) / VILLAGE_HEIGHT);
    // Never below the start, so the zoom cannot run backwards or its duration become negative.
    // From 0.5 to 0.9 it takes 0.4 / 1.2, a third of a second.
    const float end = std::max(start, nearest);
    // `_isApproaching` falls only after the last step; a finger allowed earlier would pull against
    // the zoom that is set in each frame.
    runAction(action::sequence({
        action::delay(APPROACH_DELAY),
        action::ease(Ease::SineOut,
                     action::tween((end - start) / APPROACH_SPEED, start, end, [this](float zoom) { showFrom(zoom); })),
        action::call([this] { _isApproaching = false; }),
    }));
}

// The lower the screen, the more of it the upper edge takes: the village makes room.
void MapLayer::showFrom(float zoom) {
    // First, because the lowest offset depends on the zoom.
    _scrollView->setZoomScale(zoom);
    const Vec2 lowest = _scrollView->getMinimumOffset();
    // At the design height this is 0; at nine tenths of it, 42 * 0.1 = 4.2.
    const float room = HUD_HEIGHT * (1 - getHeight() / DESIGN_SIZE.height);
    // Starts from the centre and moves left and down, but not past the edge: a lowest x of -100
    // gives -58, while -10 would give -13 and stays at -10.
    _scrollView->setContentOffset(
        {std::max(lowest.x, lowest.x / 2 - BUTTON_ROOM), std::max(lowest.y, lowest.y / 2 - room)});
}

// --- What it shows ---

void MapLayer::updateNews(int structureNo, int count) {
    _buildings->updateNews(structureNo, count);
}

void MapLayer::upgradeBuilding(int structureNo) {
    _buildings->upgrade(structureNo);
}

void MapLayer::showGrades() {
    _buildings->showGrades();
}

void MapLayer::updateHotTime(bool isHotTime, int weekday) {
    if (!isHotTime) {
        _plates->hideHotTime();
        return;
    }
    const auto& hotTimes = gameData().getHotTimes();
    // A weekday outside the list still shows the hot time, with an empty title.
    const bool isKnown = weekday >= 0 && weekday < static_cast<int>(hotTimes.size());
    std::string title = isKnown ? hotTimes[static_cast<size_t>(weekday)].title : "";
    // Works on a copy, so the line breaks in the game data remain.
    std::ranges::replace(title, '\n', ' ');
    _plates->showHotTime(title);
}

void MapLayer::refreshGuildNotice() {
    if (_guildSign) _guildSign->refreshNotice();
}

void MapLayer::refreshGuildPeopleCount() {
    if (_guildSign) _guildSign->refreshPeopleCount();
}

void MapLayer::updateGuildPeople() {
    _people->refresh();
}

void MapLayer::letMemberTalk(int characterNo, const std::string& words) {
    _people->talk(characterNo, words);
}

// Few and faint flakes, so that all signs stay readable.
void MapLayer::setSnowing(bool isWinter) {
    // Nothing to do if it already snows as wished; otherwise a repeated call would add a second
    // snowfall and lose the first.
    if (isWinter == (_snow != nullptr)) return;
    if (!isWinter) {
        _snow->removeFromParent();
        _snow = nullptr;
        return;
    }
    auto* snow = ParticleSystem::create(ParticleKind::Snow, FLAKES);
    // The particles spread over 520, so a screen 1040 wide doubles them.
    snow->setScale(getWidth() / SNOW_WIDTH);
    snow->setOpacity(SNOW_OPACITY);
    // It has been snowing for a while.
    for (float seconds = 0; seconds < SNOW_SECONDS; seconds += 0.1f) snow->update(0.1f);
    _snow = addAt(this, snow, {getWidth() / 2, getHeight()}, ANCHOR_CENTER, Z_SNOW);
}

// --- Scrolling ---

void MapLayer::scrollViewDidScroll(ScrollView*) {
    const Vec2 middle = _scrollView->getMinimumOffset() / 2;
    // The sky gets the distance from the centred position and the zoom relative to the farthest
    // one, so a centred village seen from farthest away gives zero and 1.
    _sky->follow(_scrollView->getContentOffset() - middle, _scrollView->getZoom() / _scrollView->getMinScale());
}

void MapLayer::scrollViewDidZoom(ScrollView*) {
    // Grows as the map shrinks, so plates keep their size on the screen: with a nearest zoom of
    // 1.2, a zoom of 0.6 gives 1.4, and 1.4 * 0.6 equals 0.7 * 1.2.
    const float scale = _scrollView->getMaxScale() / _scrollView->getZoom() * PLATE_SCALE;
    _plates->setPlateScale(scale);
    _people->setSignScale(scale);
}

// --- Touches; the scroll view gets all of them ---

bool MapLayer::onTouchBegan(Touch* touch) {
    if (!isVisible() || _isApproaching) return false;
    // Asked before the scroll view takes this touch, since afterwards the first finger would count
    // as well.
    const bool isSecondFinger = _scrollView->isDragging();
    if (!_scrollView->onTouchBegan(touch)) return false;
    if (isSecondFinger) {
        // Two fingers zoom.
        letGo();
        return true;
    }
    _touched = findTouched(touch->getLocation());
    if (_touched) {
        // A tap on a building between two taps on the ground breaks the pair.
        unschedule(DOUBLE_TAP);
        _buildings->press(_touched);
    } else {
        onTapGround(touch->getLocation());
    }
    return true;
}

// Beside a building's picture people can be meant who stand there.
Building* MapLayer::findTouched(Vec2 point) const {
    Building* building = _buildings->findAt(point);
    // The inner part of the picture always means the building; its margin does so only if nobody
    // stands there.
    return building && (_buildings->isOn(building, point) || !_people->isAnyoneAt(point)) ? building : nullptr;
}

void MapLayer::onTouchMoved(Touch* touch) {
    _scrollView->onTouchMoved(touch);
    if (!_scrollView->isTouchMoved()) return;
    _plates->setVisible(false);
    unschedule(DOUBLE_TAP);
}

void MapLayer::onTouchEnded(Touch* touch) {
    // Read before the scroll view handles the end of the touch, which may reset it.
    const bool hasScrolled = _scrollView->isTouchMoved();
    _scrollView->onTouchEnded(touch);
    // With another finger still down the gesture goes on; the last one finishes it.
    if (_scrollView->isDragging()) return;
    // Kept here because `letGo` clears `_touched`.
    const Building* touched = _touched;
    letGo();
    _plates->setVisible(true);
    if (!touched) {
        if (!hasScrolled) _people->knockOver(touch->getLocation());
    } else if (isWithin(TAP_DISTANCE, touch->getLocation(), touch->getStartLocation())) {
        // Only the start and end of the touch are compared, so a finger that slid off to another
        // place selects nothing.
        select(*touched->getStructure());
    }
}

// Tidies up like the end of a touch, but selects nobody and knocks nobody over.
void MapLayer::onTouchCancelled(Touch* touch) {
    _scrollView->onTouchCancelled(touch);
    if (_scrollView->isDragging()) return;
    letGo();
    _plates->setVisible(true);
}

void MapLayer::letGo() {
    if (_touched) _buildings->release();
    _touched = nullptr;
}

void MapLayer::select(const Structure& structure) {
    if (!structure.isEnabled()) {
        showError(text("0177"));
    } else if (_onSelectStructure) {
        _onSelectStructure(structure.getNo());
    }
}

// The second tap on the same spot zooms.
void MapLayer::onTapGround(Vec2 point) {
    // The running timer itself is the memory of a first tap. A second tap too far away uses it up
    // without zooming and does not begin a new pair.
    if (isScheduled(DOUBLE_TAP)) {
        unschedule(DOUBLE_TAP);
        if (isWithin(DOUBLE_TAP_DISTANCE, point, _firstTap)) toggleZoom();
        return;
    }
    _firstTap = point;
    // The callback is empty, as only the timer's being there matters.
    scheduleOnce(DOUBLE_TAP, DOUBLE_TAP_SECONDS, [](float) {});
}

void MapLayer::toggleZoom() {
    const float smallest = _scrollView->getMinScale();
    // Goes to whichever end is farther: with a smallest zoom of 0.5 the border is about 0.72, so
    // 0.8 returns to 0.5 and 0.6 goes to 0.944.
    const bool isNear = _scrollView->getZoom() > (smallest + DOUBLE_TAP_ZOOM) / 2;
    _scrollView->setZoomScale(isNear ? smallest : DOUBLE_TAP_ZOOM, true);
}

}  // namespace game
