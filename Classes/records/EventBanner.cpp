/*
 * Shows the event of a ranking, or a default picture with a note while none is running. init()
 * makes the background once; show() then replaces a single content node that holds everything
 * else, so nothing of the former event remains. Which of the two looks is built depends on the
 * number of the stored event, which outlives the reply it came from.
 */
#include "records/EventBanner.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "core/WebPicture.h"
#include "engine/render/NinePatch.h"
#include "records/RewardDetailPopup.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKClippingLayer.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float BELOW_TOP = 42;  // its middle
constexpr float BORDER = 2;
constexpr float GAP = 10;
constexpr Size REWARD_BUTTON{60, 29};
constexpr float REWARD_MARGIN = 6;
constexpr int SHADE = 110;
constexpr Size ROOM{EventBanner::SIZE.width - 2 * BORDER, EventBanner::SIZE.height - 2 * BORDER};

// Pictures may have any size.
void fillWidth(Node* picture) {
    // The width decides and the height follows: a picture of 658 by 100 is halved to 329 by 50,
    // and the clipping layer cuts off what goes beyond 44. The width must not be zero.
    picture->setScale(ROOM.width / picture->getWidth());
}

}  // namespace

EventBanner* EventBanner::addTo(Node* frame, const std::string& idleNote) {
    return addAt(frame, make<EventBanner>(idleNote), {frame->getWidth() / 2, frame->getHeight() - BELOW_TOP});
}

bool EventBanner::init(const std::string& idleNote) {
    _idleNote = idleNote;
    setContentSize(SIZE);
    addAt(this, NinePatch::create("search_bg.png", SIZE), centreOf(this));
    // Begins with the idle look, as no event has been stored yet.
    show({});
    return Node::init();
}

void EventBanner::show(const JsonView& eventInfo) {
    // A copy, because isRunning() is asked again later, when a ranking makes its rows.
    if (eventInfo) _event = JsonDocument::copy(eventInfo);
    if (_content) _content->removeFromParent();
    _content = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    if (isRunning()) {
        showEvent();
    } else {
        showIdle();
    }
}

void EventBanner::showEvent() {
    // The scaling is handed over as a function, since the size isn't known before the picture has
    // arrived.
    addPicture(WebPicture::create(_event["banner_url"].asText(), fillWidth));
    // 333 - 6 - 60 = 267. The words begin at 10 and get 267 - 20 = 247, which keeps a gap before
    // the button.
    const float buttonLeft = SIZE.width - REWARD_MARGIN - REWARD_BUTTON.width;
    // They don't wait for the picture, which may never come.
    addLines({GAP, SIZE.height / 2}, ANCHOR_LEFT, buttonLeft - 2 * GAP, _event["title"].asText(),
             _event["begin_date"].asText() + " ~ " + _event["end_date"].asText());
    addAt(_content, makeRewardButton(_event["reward"]), {buttonLeft, SIZE.height / 2}, ANCHOR_LEFT, 2);
}

void EventBanner::showIdle() {
    Sprite* picture = Sprite::create("default_banner.png");
    fillWidth(picture);
    addPicture(picture);
    addLines(centreOf(this), ANCHOR_CENTER, SIZE.width - 2 * GAP, text("0171"), _idleNote);
}

// Under a shade, so that words on it can be read.
void EventBanner::addPicture(Node* picture) {
    // The layer sits inside the border of 2, so that the background's edge stays visible around
    // the picture.
    Node* frame =
        addAt(_content, RVKClippingLayer::create({BLACK, 0}, {{}, ROOM}), {BORDER, BORDER}, ANCHOR_BOTTOM_LEFT);
    frame->setContentSize(ROOM);
    addAt(frame, picture, {0, ROOM.height / 2}, ANCHOR_LEFT);
    addAt(frame, ColorLayer::create({BLACK, SHADE}, ROOM), {}, ANCHOR_BOTTOM_LEFT, 1);
}

void EventBanner::addLines(Vec2 middle, Vec2 anchor, float width, const std::string& title, const std::string& note) {
    Label* name = makeLabel(title, 10.5f, WHITE, SHADOW_MEDIUM);
    fitWidth(name, width);
    // With a note the title moves up by 9 and the note stands 9 below the middle; without one the
    // title is centred alone.
    addAt(_content, name, note.empty() ? middle : middle + Vec2{0, 9}, anchor, 2);
    Label* below = makeLabel(note, 8, COLOR_LEAF_GREEN, SHADOW_MEDIUM);
    fitWidth(below, width);
    addAt(_content, below, middle - Vec2{0, 9}, anchor, 2);
}

// The click handler owns a copy of the rewards, because the button is pressed after the reply has
// been dealt with.
RVKControlButton* makeRewardButton(const JsonView& reward) {
    return makeButton(
        {.picture = "button3s.png",
         .size = REWARD_BUTTON,
         .text = text("0102"),
         .onClick = [reward = JsonDocument::copy(reward)] { openPopup(RewardDetailPopup::create(reward)); }});
}

}  // namespace game
