#include "records/EventBanner.h"

#include "constants/Colours.h"
#include "core/ConfigManager.h"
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
constexpr int SHADE = 110;  // between the picture and the words on it

}  // namespace

EventBanner* EventBanner::addTo(Node* frame, const std::string& idleNote) {
    return addAt(frame, make<EventBanner>(idleNote), {frame->getWidth() / 2, frame->getHeight() - BELOW_TOP});
}

bool EventBanner::init(const std::string& idleNote) {
    _idleNote = idleNote;
    setContentSize(SIZE);
    addAt(this, NinePatch::create("search_bg.png", SIZE), centreOf(this));
    show({});
    return Node::init();
}

void EventBanner::show(const JsonView& eventInfo) {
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
    const Size room{SIZE.width - 2 * BORDER, SIZE.height - 2 * BORDER};
    // Pictures of any size fill the banner's width.
    Node* frame =
        addAt(_content, RVKClippingLayer::create({BLACK, 0}, {{}, room}), {BORDER, BORDER}, ANCHOR_BOTTOM_LEFT);
    frame->setContentSize(room);
    WebPicture* picture = WebPicture::create(_event["banner_url"].asText(), [room](WebPicture* arrived) {
        arrived->setScale(room.width / arrived->getWidth());
    });
    addAt(frame, picture, {0, room.height / 2}, ANCHOR_LEFT);
    addAt(frame, ColorLayer::create({BLACK, SHADE}, room), {}, ANCHOR_BOTTOM_LEFT, 1);

    const float buttonLeft = SIZE.width - REWARD_MARGIN - REWARD_BUTTON.width;
    addLines(buttonLeft - GAP, _event["title"].asText(),
             _event["begin_date"].asText() + " ~ " + _event["end_date"].asText());
    addAt(_content, makeRewardButton(_event["reward"]), {buttonLeft, SIZE.height / 2}, ANCHOR_LEFT, 2);
}

void EventBanner::showIdle() {
    addLines(SIZE.width, text("0171"), _idleNote);
}

void EventBanner::addLines(float width, const std::string& title, const std::string& note) {
    const Vec2 middle{GAP, SIZE.height / 2};
    Label* name = makeLabel(title, 10.5f, WHITE, SHADOW_MEDIUM);
    fitWidth(name, width - 2 * GAP);
    addAt(_content, name, note.empty() ? middle : middle + Vec2{0, 9}, ANCHOR_LEFT, 2);
    Label* below = makeLabel(note, 8, COLOR_LEAF_GREEN, SHADOW_MEDIUM);
    fitWidth(below, width - 2 * GAP);
    addAt(_content, below, middle - Vec2{0, 9}, ANCHOR_LEFT, 2);
}

RVKControlButton* makeRewardButton(const JsonView& reward) {
    return makeButton(
        {.picture = "button3s.png",
         .size = REWARD_BUTTON,
         .text = text("0102"),
         .onClick = [reward = JsonDocument::copy(reward)] { openPopup(RewardDetailPopup::create(reward)); }});
}

}  // namespace game
