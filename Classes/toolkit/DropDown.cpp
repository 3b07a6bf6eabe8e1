/*
 * Shows a chosen entry on a button and unfolds the others in a list below it. open builds the list
 * afresh and close hands it to foldUp, which animates it away, so _list being set is what counts
 * as open. A click on an entry goes through onClickEntry, which either opens a second list beside
 * it or chooses it, closes and tells the owner. The entry buttons refer to the entries inside
 * _options, which must therefore stay unchanged while a list exists.
 */
#include "toolkit/DropDown.h"

#include <algorithm>
#include <utility>

#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float GAP = 2;
constexpr float TEXT_MARGIN = 5;
constexpr int BACKDROP_OPACITY = 125;
// Each entry follows the one above it.
constexpr float ENTRY_SECONDS = 0.02f;
// An open list covers its neighbours.
constexpr int OPEN_Z = 10000;
constexpr float PORTRAIT_SCALE = 0.8f;
constexpr float ARROW_SCALE = 0.8f;
constexpr Color3B HELD_COLOR{200, 200, 200};

// There is one gap less than there are entries: three of height 17 take 3 * 19 - 2 = 55. None
// would give -2, but both callers come here only with entries.
float heightOf(size_t entries, float entryHeight) {
    return static_cast<float>(entries) * (entryHeight + GAP) - GAP;
}

}  // namespace

DropDown* DropDown::create(DropDownOptions options) {
    return make<DropDown>(std::move(options));
}

bool DropDown::init(DropDownOptions options) {
    // Stored before anything else, as the callbacks and the later methods read from this copy.
    _options = std::move(options);
    const Size size = _options.size;
    setContentSize(size);
    setSwallowsTouches(true);
    _button = makeButton({.picture = _options.picture, .size = size, .onClick = [this] { onClickButton(); }});
    _button->setZoomOnTouch(false);
    _button->setPicture(ControlState::Highlighted, _options.picture);
    _button->getPicture(ControlState::Highlighted)->setColor(HELD_COLOR);
    // Stands above the list, which has order 1, so the list comes out from behind the button.
    addAt(this, _button, {size.width / 2, size.height / 2}, ANCHOR_CENTER, 3);

    _arrow = Sprite::create("dropdown.png");
    _arrow->setScale(ARROW_SCALE);
    addAt(_button, _arrow, {size.width - TEXT_MARGIN, size.height / 2}, ANCHOR_RIGHT, 1);
    _label = addAt(_button, makeLabel("", 9, WHITE, SHADOW_MEDIUM), {}, ANCHOR_LEFT, 1);
    // The first entry is shown without a call to onChoose.
    if (!_options.entries.empty()) setChosen(_options.entries.front());
    return Node::init();
}

void DropDown::setEnabled(bool enabled) {
    // Folds the list first, because the button that would do it stops taking touches.
    if (!enabled) close();
    _button->setTouchEnabled(enabled);
}

void DropDown::setChosen(const DropDownEntry& entry) {
    _chosen = entry;
    refresh();
}

void DropDown::refresh() {
    // The old portrait goes first, as the new choice may have no job to show.
    if (_portrait) _portrait->removeFromParent();
    _portrait = nullptr;
    float x = TEXT_MARGIN;
    const float height = _button->getHeight();
    Job* job = _chosen.job;
    // A job without a skin gets its own number as one. This changes the Job itself, which others
    // may share, not a copy.
    if (job && !job->getJobSkin()) job->setJobSkin(job->getNo());
    if (job && job->getJobSkin()) {
        const Size expected{height / PORTRAIT_SCALE, height / PORTRAIT_SCALE};
        _portrait = createSpriteOrEmpty(job->getImageFileName(), expected);
        // Shrinks tall pictures to the button but doesn't go above the usual scale: on a button 27
        // high, a picture of 54 gets 0.5 and one of 30 stays at 0.8.
        _portrait->setScale(std::min(PORTRAIT_SCALE, height / _portrait->getHeight()));
        addAt(_button, _portrait, {1, height / 2}, ANCHOR_LEFT, 1);
        x = _portrait->getWidth() * _portrait->getScale() + 3;
    }
    _label->setText(_chosen.name);
    _label->setColor(_chosen.color);
    _label->setPosition(x, height / 2);
    // Leaves the name the room between the portrait, or the margin, and the arrow.
    fitWidth(_label, _button->getWidth() - x - TEXT_MARGIN - _arrow->getWidth() * ARROW_SCALE);
}

// --- The list ---

void DropDown::open() {
    // A second call must not get through: it would raise the order again, while close lowers it
    // once, and the first list would be lost.
    if (isOpen() || _options.entries.empty()) return;
    setZOrder(getZOrder() + OPEN_Z);
    // The node itself takes touches only while open; this is how a touch beside the list reaches
    // onTouchBegan.
    setTouchEnabled(true);
    _arrow->setPicture("dropdown_2.png");

    const size_t count = _options.entries.size();
    // With the default sizes the margin is (105 - 95) / 2 = 5, and three entries make a height of
    // 55 + 10 = 65.
    const float margin = (_options.size.width - _options.entrySize.width) / 2;
    const float height = heightOf(count, _options.entrySize.height) + 2 * margin;
    _list = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    // It hangs from behind the button.
    NinePatch* backdrop =
        NinePatch::create(_options.listPicture, {_options.size.width - 0.5f, height + _options.size.height / 2});
    backdrop->setColor(BLACK);
    backdrop->setOpacity(BACKDROP_OPACITY);
    // Starts as tall as half the button, which hides it, and reaches full height in the time the
    // entries take to unfold.
    backdrop->setScaleY(_options.size.height / 2 / backdrop->getHeight());
    backdrop->runAction(action::scaleTo(ENTRY_SECONDS * static_cast<float>(count), 1, 1));
    addAt(_list, backdrop, {_options.size.width / 2, _options.size.height / 2}, ANCHOR_TOP);
    // Has to follow the backdrop, since foldUp takes the first child for it.
    addEntries(_list, _options.entries, {margin, -margin}, true);
}

void DropDown::close() {
    if (!isOpen()) return;
    setZOrder(getZOrder() - OPEN_Z);
    setTouchEnabled(false);
    _arrow->setPicture("dropdown.png");
    // The second list vanishes at once, before foldUp counts the children, or it would be folded
    // as one more entry.
    if (_subList) std::exchange(_subList, nullptr)->removeFromParent();
    // _list is null from here on, so isOpen is false and the drop-down can open again while the
    // old list still folds.
    foldUp(std::exchange(_list, nullptr));
}

void DropDown::foldUp(Node* list) {
    const ChildList parts = list->getChildren();
    const float seconds = ENTRY_SECONDS * static_cast<float>(parts.size());
    // Counts down so that the lowest entry leaves first. With three entries and the backdrop the
    // total is 0.08 seconds, and the entries start at 0.04, 0.02 and 0.
    float delay = seconds;
    for (const auto& part : parts) {
        // The list may still be unfolding, and those movements would work against these. Without
        // touches a leaving entry can't be chosen any more.
        part->stopAllActions();
        part->setTouchEnabled(false);
        delay -= ENTRY_SECONDS;
        if (part == parts.front()) {
            part->runAction(action::scaleTo(seconds, 1, _options.size.height / 2 / part->getHeight()));
        } else {
            part->runAction(action::sequence(
                {action::delay(delay), action::together({action::moveBy(ENTRY_SECONDS, {0, _options.entrySize.height}),
                                                         action::fadeOut(ENTRY_SECONDS)})}));
        }
    }
    list->runAction(action::sequence({action::delay(seconds), action::removeSelf()}));
}

void DropDown::addEntries(Node* list, const std::vector<DropDownEntry>& entries, Vec2 topLeft, bool unfolds) {
    const Size size = _options.entrySize;
    // Entries are placed by their centre: from a corner at (5, -5) the first of 95 by 17 stands at
    // (52.5, -13.5), the next 19 lower.
    Vec2 place = topLeft + Vec2{size.width / 2, -size.height / 2};
    float delay = 0;
    for (const DropDownEntry& entry : entries) {
        RVKControlButton* button = makeButton({.picture = _options.entryPicture,
                                               .size = size,
                                               .text = entry.name,
                                               .textColor = entry.color,
                                               .shadow = SHADOW_SMALL,
                                               .tag = entry.tag,
                                               .onClick = [this, &entry, y = place.y] { onClickEntry(entry, y); }});
        button->setPicture(ControlState::Highlighted, _options.heldEntryPicture);
        addAt(list, button, place, ANCHOR_CENTER, 1);
        if (unfolds) {
            // Starts unseen one entry higher and slides down into place, each entry when the one
            // above has arrived.
            button->setOpacity(0);
            button->setPositionY(place.y + size.height);
            button->runAction(action::sequence(
                {action::delay(delay),
                 action::together({action::moveTo(ENTRY_SECONDS, place), action::fadeTo(ENTRY_SECONDS, 255)})}));
            delay += ENTRY_SECONDS;
        }
        place.y -= size.height + GAP;
    }
}

void DropDown::openSubEntries(const DropDownEntry& entry, float y) {
    // Only one second list is open at a time.
    if (_subList) _subList->removeFromParent();
    const float margin = (_options.size.width - _options.entrySize.width) / 2;
    const Size size{_options.size.width - 0.5f,
                    heightOf(entry.subEntries.size(), _options.entrySize.height) + 2 * margin};
    _subList = NinePatch::create(_options.listPicture, size);
    _subList->setColor(BLACK);
    _subList->setOpacity(BACKDROP_OPACITY);
    // Beside the entry or, where it would hang out of the screen, from the screen's upper edge.
    const Director* director = Director::getInstance();
    const Vec2 corner = director->getVisibleOrigin();
    // Half an entry and the margin above y, which puts the first sub-entry level with the entry
    // that was clicked.
    float top = y + _options.entrySize.height / 2 + margin;
    if (top - size.height < convertToNodeSpace(corner).y)
        top = convertToNodeSpace(corner + Vec2{0, director->getVisibleSize().height}).y;
    addAt(_list, _subList, {_options.size.width, top}, ANCHOR_TOP_LEFT, 2);
    // These appear at once, without unfolding. The corner is measured from the second list's own
    // lower edge, hence the positive height.
    addEntries(_subList, entry.subEntries, {margin, size.height - margin}, false);
}

void DropDown::onClickButton() {
    isOpen() ? close() : open();
    // Called after the change, so the owner learns the new state.
    if (_options.onPress) _options.onPress(isOpen());
}

void DropDown::onClickEntry(const DropDownEntry& entry, float y) {
    if (!entry.subEntries.empty()) {
        openSubEntries(entry, y);
        return;
    }
    // The owner may remove the drop-down in onChoose; this reference keeps it and _chosen alive
    // until the call returns.
    const RefPtr<DropDown> alive = this;
    setChosen(entry);
    close();
    if (_options.onChoose) _options.onChoose(_chosen);
}

bool DropDown::onTouchBegan(Touch*) {
    // Closes without onPress, which reports only clicks on the button.
    close();
    return true;
}

}  // namespace game
