/*
 * Switches between the world and the page of one chapter inside a clipped frame. Both pages are
 * given the same _options by pointer, and _isTravelling blocks touches and the way back from the
 * start of a zoom until WorldPage reports its end. The player's own moves are reported through
 * onTravel.
 */
#include "lobby/WorldMap.h"

#include <utility>

#include "core/SoundManager.h"
#include "engine/render/Sprite.h"
#include "lobby/ChapterPage.h"
#include "lobby/WorldPage.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKClippingLayer.h"

namespace game {
namespace {

constexpr float FRAME_THICKNESS = 3;
// The chapter arrives halfway through the 0.8 seconds in which WorldPage fades.
constexpr float CHAPTER_DELAY = 0.4f;

}  // namespace

WorldMap* WorldMap::create(WorldMapOptions options) {
    return make<WorldMap>(std::move(options));
}

bool WorldMap::init(WorldMapOptions options) {
    _options = std::move(options);
    // Who taps twice on a chapter means none of the dungeons that are about to appear there.
    _options.onTouchDungeon = [this, touch = std::move(_options.onTouchDungeon)](int dungeonNo) {
        if (!_isTravelling) touch(dungeonNo);
    };
    setContentSize(SIZE);
    const Rect inside{FRAME_THICKNESS, FRAME_THICKNESS, SIZE.width - 2 * FRAME_THICKNESS,
                      SIZE.height - 2 * FRAME_THICKNESS};
    _window = RVKClippingLayer::create({BLACK, 255}, inside);
    _window->setContentSize(SIZE);
    addChild(_window);
    // WorldPage draws itself in its init and reads _options there, so these must be complete by
    // now.
    _worldPage = WorldPage::create(&_options, [this](int chapter) { onTouchChapter(chapter); });
    _window->addChild(_worldPage);
    addAt(this, Sprite::create("map_frame.png"), centreOf(this), ANCHOR_CENTER, 1);
    return Node::init();
}

void WorldMap::onTouchChapter(int chapter) {
    if (_isTravelling || (_options.mayEnter && !_options.mayEnter(chapter))) return;
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    showChapter(chapter);
    if (_options.onTravel) _options.onTravel(chapter);
}

void WorldMap::showChapter(int chapter) {
    _chapter = chapter;
    _isTravelling = true;
    _worldPage->zoomInto(chapter, [this] { _isTravelling = false; });
    if (_chapterPage) _chapterPage->removeFromParent();
    _chapterPage = ChapterPage::create(&_options, chapter, [this] { goBack(); });
    _window->addChild(_chapterPage, 1);
    _chapterPage->arrive(CHAPTER_DELAY);
}

void WorldMap::goBack() {
    if (_isTravelling || !_chapterPage) return;
    _chapter = 0;
    _isTravelling = true;
    // The pointer is cleared before the page leaves, so that refresh and setDifficulty no longer
    // reach it.
    std::exchange(_chapterPage, nullptr)->leave();
    _worldPage->zoomOut([this] { _isTravelling = false; });
    if (_options.onTravel) _options.onTravel(0);
}

void WorldMap::refresh() {
    _worldPage->refresh();
    if (_chapterPage) _chapterPage->refresh();
}

void WorldMap::setDifficulty(const std::string& difficulty) {
    // The world's signs are drawn from these shared options, so the difficulty is set before the
    // pages are told.
    _options.difficulty = difficulty;
    _worldPage->refresh();
    if (_chapterPage) _chapterPage->showDungeons();
}

}  // namespace game
