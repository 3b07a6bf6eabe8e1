/*
 * Shows one place of a room as a plate with a button beside it. The plate, the button and the lock
 * last as long as the layer, while what lies on the plate hangs under _content and is built anew
 * by each show. show picks member, invitation or empty place, then sets the button, the lock and
 * what can be touched. showCost changes the numbers on a member already shown, so it comes after
 * show.
 */
#include "lobby/RoomSlotLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lobby/LockIcon.h"
#include "model/Me.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PLATE{150, RoomSlotLayer::SIZE.height};
constexpr Size STATE{62, RoomSlotLayer::SIZE.height};
// The plate starts at the left edge and the button ends at the right one, so they overlap by what
// their widths exceed the layer. Were the layer 202 wide, this would be 150 + 62 - 202 = 10.
constexpr float COVERED = PLATE.width + STATE.width - RoomSlotLayer::SIZE.width;  // of the state, by the plate
constexpr float MIDDLE = PLATE.height / 2;
constexpr float MARGIN = 8;
constexpr float TEXT_LEFT = MARGIN + FACE_SIZE.width + 4;
constexpr float RIGHT = PLATE.width - 14;
constexpr float EMBLEM_WIDTH = 9;

constexpr float COST_RISE = 10;

// How the button beside a place looks.
struct StateLook {
    const char* picture;
    const char* pressed;
    const char* text;
};
constexpr StateLook NOBODY{"button5.png", "button5_2.png", nullptr};
constexpr StateLook START{"button8.png", "button8_2.png", "0361"};
constexpr StateLook NOT_READY{"button6.png", "button6_2.png", "notReady"};  // of others, who can't be told to be
// Indexed by MemberState, so the rows must keep the order of that enum.
constexpr StateLook MEMBERS[] = {
    {"button6.png", "button6_2.png", "0362"},  // on standby
    {"button7.png", "button7_2.png", "0363"},  // ready
    {"button7.png", "button7_2.png", "0364"},  // still in the results of the last battle
};

// The order of the checks matters: the player's own place as owner shows the start button in any
// state, while an owner who is somebody else looks like any other member.
const StateLook& findLook(const RoomPlace& place) {
    if (!place.member) return NOBODY;
    const bool isMine = isMe(*place.member->character);
    if (place.member->isOwner && isMine) return START;
    if (place.member->state == MemberState::Standby && !isMine) return NOT_READY;
    return MEMBERS[static_cast<size_t>(place.member->state)];
}

}  // namespace

bool RoomSlotLayer::init(RoomSlotOptions options) {
    _options = std::move(options);
    setContentSize(SIZE);
    _state = addAt(this,
                   makeButton({.picture = NOBODY.picture,
                               .size = STATE,
                               .text = " ",
                               .fontSize = 11,
                               .font = FONT_BOLD,
                               .onClick = _options.onClickState}),
                   {SIZE.width, MIDDLE}, ANCHOR_RIGHT);
    _plate = addAt(this, makeButton({.picture = "list_bg5.png", .size = PLATE, .onClick = _options.onClickPlace}),
                   {0, MIDDLE}, ANCHOR_LEFT, 1);
    _plate->setZoomOnTouch(false);
    // The plate hides the button's left part, so the title moves right by half of that to sit in
    // the middle of what is visible. With 10 covered, the visible middle is at 36 and not 31.
    _state->setTitleOffset({COVERED / 2, 0});
    return Node::init();
}

void RoomSlotLayer::show(const RoomPlace& place, const RoomSlotView& view) {
    if (_content) _content->removeFromParent();
    _content = addAt(_plate, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    // Both nodes went with the old content. They stay null unless showMember and showMeans set
    // them, which is how updateTouch and showCost know that there is nothing to change.
    _face = nullptr;
    _means = nullptr;
    _plate->setPicture(ControlState::Normal, place.member || place.invitation ? "list_bg6.png" : "list_bg5.png");
    if (place.member) {
        showMember(*place.member, view.isBlocked);
    } else if (place.invitation) {
        showInvitation(*place.invitation);
    } else {
        showEmpty(view.isOwner);
    }
    showState(place);
    showLock(place);
    // Comes last, since it needs the face that showMember may just have made.
    updateTouch(place, view);
}

// --- The plate ---

void RoomSlotLayer::showEmpty(bool isOwner) {
    if (_options.isFilledByServer) {
        NinePatch* box =
            addAt(_content, NinePatch::create("box_character.png", FACE_SIZE), {MARGIN, MIDDLE}, ANCHOR_LEFT);
        box->setOpacity(150);
        addAt(box, makeLabel("AI", 10, COLOR_SKY_BLUE, SHADOW_SMALL, FONT_NUMBER), centreOf(box))->setOpacity(200);
    }
    if (!isOwner) return;
    Sprite* plus = Sprite::create("icon_plus.png");
    plus->setScale(0.7f);
    Node* invite = sideBySide({plus, makeLabel(text("0358"), 11, WHITE, SHADOW_MEDIUM, FONT_BOLD)}, 4);
    // The invitation is centred in the free part of the plate: right of the AI box where there is
    // one, otherwise across the whole width.
    const float left = _options.isFilledByServer ? TEXT_LEFT : 0;
    addAt(_content, invite, {(left + PLATE.width) / 2, MIDDLE});
}

void RoomSlotLayer::showInvitation(const RoomInvitation& invitation) {
    addAt(_content, makeFace(*invitation.character), {MARGIN, MIDDLE}, ANCHOR_LEFT, 1);
    // As the count falls the dots grow and start over: 5 gives none, 4 one, 3 two, 2 none again.
    // The max keeps a negative count from giving a negative index.
    constexpr const char* DOTS[] = {"..", ".", ""};
    addAt(_content, makeLabel(text("0366") + DOTS[std::max(invitation.count, 0) % 3], 10), {TEXT_LEFT + MARGIN, MIDDLE},
          ANCHOR_LEFT, 1);
    addTimeBar(invitation);
}

// It empties towards the right end of the plate.
void RoomSlotLayer::addTimeBar(const RoomInvitation& invitation) {
    Sprite* right = addAt(_content, Sprite::create("list_bg6_cover2.png"), {PLATE.width, MIDDLE}, ANCHOR_RIGHT);
    // The left end is drawn while the count is still full. One step later it is gone but getShare
    // still gives 1, so the middle part starts to shrink after that; at a share of 0 the right end
    // alone remains.
    if (invitation.count >= invitation.maxCount)
        addAt(_content, Sprite::create("list_bg6_cover1.png"), {0, MIDDLE}, ANCHOR_LEFT);
    Sprite* bar =
        addAt(_content, Sprite::create("list_bg6_cover3.png"), {PLATE.width - right->getWidth(), MIDDLE}, ANCHOR_RIGHT);
    // The full length is the plate without its two ends, and dividing by the picture's own width
    // turns a length into a scale. With ends of 5 and a share of 0.5, the bar is 140 * 0.5 = 70
    // long.
    bar->setScaleX((PLATE.width - 2 * right->getWidth()) * invitation.getShare() / bar->getWidth());
}

void RoomSlotLayer::showMember(const RoomMember& member, bool isBlocked) {
    const Character& character = *member.character;
    _face =
        addAt(_content, makeFaceButton(character, _options.onClickFace, member.isOwner), {MARGIN, MIDDLE}, ANCHOR_LEFT);
    Label* name = makeLabel(character.getName(), 10, isMe(character) ? COLOR_GOLD : isBlocked ? COLOR_CORAL : WHITE);
    fitWidth(name, RIGHT - TEXT_LEFT - EMBLEM_WIDTH);
    // The icon decides whether means are shown at all. With them the name moves to the top to
    // leave the lower line free, and getMeans must be set, since showMeans calls it unchecked.
    const bool showsMeans = !_options.costIcon.empty();
    addAt(_content, name, {TEXT_LEFT, showsMeans ? PLATE.height - MARGIN : MIDDLE},
          showsMeans ? ANCHOR_TOP_LEFT : ANCHOR_LEFT);
    // Taken after fitWidth, so the emblem follows the name as fitted; the width kept free for it
    // above stops it from running past the right edge.
    const Rect box = name->getBoundingBox();
    addAt(_content, makeEmblem(character.getGuild(), EMBLEM_WIDTH), {box.maxX() + 2, box.midY()}, ANCHOR_LEFT);
    if (showsMeans) showMeans(character);
}

void RoomSlotLayer::showMeans(const Character& character) {
    addAt(_content, makeLabel("LV " + std::to_string(character.getLevel()), 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
          {TEXT_LEFT, MARGIN}, ANCHOR_BOTTOM_LEFT);
    _means = addAt(_content,
                   makeLabel(std::to_string((character.*_options.getMeans)()), 8, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
                   {RIGHT, MARGIN}, ANCHOR_BOTTOM_RIGHT);
    const Rect box = _means->getBoundingBox();
    addAt(_content, Sprite::create(_options.costIcon), {box.minX() - 2, box.midY()}, ANCHOR_RIGHT)->setScale(0.65f);
}

// Shows the cost being paid: with means of 30 and a cost of 5 the number turns to 25, and a "-5"
// rises by 10, fades and removes itself. The character isn't changed, so the next show prints
// whatever it then holds. member should be the one on the plate.
void RoomSlotLayer::showCost(const Character& member, int cost) {
    if (!_means) return;
    _means->setText(std::to_string((member.*_options.getMeans)() - cost));
    Label* label = addAt(_content, makeLabel("-" + std::to_string(cost), 8, COLOR_YELLOW, SHADOW_MEDIUM, FONT_NUMBER),
                         {RIGHT, MARGIN + _means->getHeight() / 2}, ANCHOR_BOTTOM_RIGHT, 1);
    label->runAction(action::sequence(
        {action::together({action::ease(Ease::InOut, action::moveBy(1, {0, COST_RISE}), 2), action::fadeOut(1)}),
         action::removeSelf()}));
}

// --- The button beside it ---

void RoomSlotLayer::showState(const RoomPlace& place) {
    const StateLook& look = findLook(place);
    _state->setPicture(ControlState::Normal, look.picture);
    _state->setPicture(ControlState::Highlighted, look.pressed);
    const bool isInvited = place.invitation && !place.member;
    // An invitation shows its countdown on the button, unless a member has taken the place. A look
    // without text, as for an empty place, clears the title.
    _state->setTitle(isInvited ? std::to_string(place.invitation->count) : look.text ? text(look.text) : "");
    fitWidth(_state->getTitleLabel(), STATE.width - COVERED - 8);
}

void RoomSlotLayer::showLock(const RoomPlace& place) {
    // Where places have no locks, an empty one still shows the closed lock.
    const bool isLocked = place.isLocked.value_or(true);
    if (!_lock)
        _lock = addAt(_state, LockIcon::create(isLocked), centreOf(_state) + Vec2{COVERED / 2, 0}, ANCHOR_CENTER, 3);
    _lock->setVisible(!place.member && !place.invitation);
    _lock->setLocked(isLocked);
}

// --- What can be touched ---

void RoomSlotLayer::updateTouch(const RoomPlace& place, const RoomSlotView& view) {
    const bool isFree = !place.member && !place.invitation;
    const bool isMine = place.member && isMe(*place.member->character);
    _plate->setTouchEnabled(view.mayTouch && view.isOwner && isFree);
    // place.isLocked asks here whether the place has a lock at all, not whether it is shut, so the
    // owner can press the button of an open place as well as of a locked one. Members can press
    // their own.
    _state->setTouchEnabled(view.mayTouch && (isMine || (view.isOwner && isFree && place.isLocked)));
    if (_face) _face->setTouchEnabled(view.mayTouch);
}

}  // namespace game
