/*
 * Stacks one card for each place of a room and keeps a single menu that slides out from under the
 * card whose face was touched. _openPlace tells whose menu is out: openMenu changes it,
 * refreshMenu sets the buttons by it, and arrange moves cards and menu to fit. The owner calls
 * refresh when a place changes, which also renews or closes the menu there. The room, the
 * relations and the callbacks are used unchecked, so the owner must supply them all and keep the
 * first two alive.
 */
#include "lobby/PlaceList.h"

#include "engine/action/Action.h"
#include "lobby/MemberMenu.h"
#include "lobby/Relations.h"
#include "lobby/Room.h"
#include "lobby/RoomSlotLayer.h"
#include "model/Me.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKClippingLayer.h"

namespace game {
namespace {

constexpr float PITCH = RoomSlotLayer::SIZE.height + 1;
constexpr float TUCKED = 2;  // of the menu, under the card
constexpr float MOVE_SECONDS = 0.15f;

void slide(Node* node, float top, Action* then = nullptr) {
    // A slide that is still running is dropped, and the new one goes on from where the node
    // stands.
    node->stopAllActions();
    node->runAction(action::sequence({action::moveTo(MOVE_SECONDS, {0, top}), then}));
}

float getTop(int place) {
    return PlaceList::SIZE.height - PITCH * static_cast<float>(place);
}

}  // namespace

bool PlaceList::init(PlaceListOptions options) {
    _options = std::move(options);
    setContentSize(SIZE);
    // Cuts off whatever slides beyond SIZE, such as the first card when all move up. Inside it the
    // cards have order 2 and the menu 1, so the menu lies behind them.
    auto* clip = addAt(this, RVKClippingLayer::create({0, 0, 0, 0}, {{}, SIZE}), {}, ANCHOR_BOTTOM_LEFT);
    for (int place = 0; place < _options.room->getPlaceCount(); ++place)
        _cards.push_back(addAt(clip, makeCard(place), {0, getTop(place)}, ANCHOR_TOP_LEFT, 2));
    _menu = addAt(clip, makeMenu(), {}, ANCHOR_TOP_LEFT, 1);
    _menu->setVisible(false);
    return Node::init();
}

RoomSlotLayer* PlaceList::makeCard(int place) {
    const bool isFree = _options.room->getKind() == ChannelKind::Honor;
    // The place is fixed when the card is made, but _openPlace is read at the touch, so a second
    // touch on the same face closes the menu.
    return RoomSlotLayer::create({.costIcon = isFree ? "" : "icon_fatigue2.png",
                                  .onClickPlace = [this, place] { _options.onClickPlace(place); },
                                  .onClickState = [this, place] { _options.onClickState(place); },
                                  .onClickFace = [this, place] { openMenu(place == _openPlace ? NONE : place); }});
}

void PlaceList::refresh(int place, bool mayTouch) {
    const RoomMember* member = _options.room->findMember(place);
    _cards[static_cast<size_t>(place)]->show(
        _options.room->getPlace(place),
        {.isOwner = _options.room->isMine(),
         .isBlocked = member && _options.relations->isBlocked(member->character->getNo()),
         .mayTouch = mayTouch});
    if (place != _openPlace) return;
    // A menu must not stay out for a place that has become empty or may not be touched.
    if (member && mayTouch) {
        refreshMenu();
    } else {
        closeMenu();
    }
}

void PlaceList::showCosts(int cost) {
    for (int place = 0; place < _options.room->getPlaceCount(); ++place)
        if (const RoomMember* member = _options.room->findMember(place))
            _cards[static_cast<size_t>(place)]->showCost(*member->character, cost);
}

// --- The menu of a member ---

MemberMenu* PlaceList::makeMenu() {
    return MemberMenu::create({.showCharacter = withMember(_options.showCharacter),
                               .toggleFavorite = withMember(_options.toggleFavorite),
                               .remove = withMember(_options.remove)});
}

std::function<void()> PlaceList::withMember(std::function<void(const Character&)> action) const {
    // Looks up the member at the press and not when the menu is made, since one menu serves all
    // places. If nobody stands there, nothing happens.
    return [this, action = std::move(action)] {
        if (const RoomMember* member = _options.room->findMember(_openPlace)) action(*member->character);
    };
}

void PlaceList::openMenu(int place) {
    if (place == _openPlace) return;
    // Must change before refreshMenu and arrange, which both read it. The former place is kept
    // because a closing menu has to slide back under that card.
    const int former = std::exchange(_openPlace, place);
    refreshMenu();
    // It waits behind the card that it comes from.
    if (place != NONE) _menu->setPosition(0, _cards[static_cast<size_t>(place)]->getPositionY() - TUCKED);
    arrange(former);
}

void PlaceList::refreshMenu() {
    const RoomMember* member = _options.room->findMember(_openPlace);
    if (!member) {
        _menu->show({});
        return;
    }
    const bool isSelf = isMe(*member->character);
    // The player can remove others only from a room of their own, and never themselves.
    _menu->show({.isOpen = true,
                 .isFavorite = _options.relations->isFavorite(member->character->getNo()),
                 .isMe = isSelf,
                 .isRemovable = _options.room->isMine() && !isSelf});
}

// The cards below the menu make room for it. Below the last one there is none, so that all move up instead.
void PlaceList::arrange(int former) {
    const int last = static_cast<int>(_cards.size()) - 1;
    const float raised = _openPlace == last ? PITCH : 0;
    for (int place = 0; place <= last; ++place) {
        // With place 1 of 4 open, places 2 and 3 go down by 36 - 2 = 34 while 0 and 1 stay.
        const bool isBelow = _openPlace != NONE && place > _openPlace;
        slide(_cards[static_cast<size_t>(place)],
              getTop(place) + raised - (isBelow ? MemberMenu::SIZE.height - TUCKED : 0));
    }
    const bool isOpen = _openPlace != NONE;
    // A menu that closed earlier was hidden at the end of its slide. If that hide is still to
    // come, slide drops it together with the old movement.
    _menu->setVisible(true);
    // Open, the menu's top lies 2 above the lower edge of its card, so no gap shows between them.
    // Closed, it goes back to 2 below the card's top, is covered by the card, and is then hidden.
    slide(_menu,
          getTop(isOpen ? _openPlace : former) + raised - (isOpen ? RoomSlotLayer::SIZE.height : 0) +
              (isOpen ? TUCKED : -TUCKED),
          isOpen ? nullptr : action::hide());
}

}  // namespace game
