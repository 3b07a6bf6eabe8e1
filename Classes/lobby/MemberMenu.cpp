/*
 * Builds a strip with three buttons, for information, removal and favourites, whose handlers come
 * from the owner. The strip keeps no state: show sets each button from the State it is given, and
 * the owner calls it again after a change.
 */
#include "lobby/MemberMenu.h"

#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float MARGIN = 12;
constexpr float MIDDLE = MemberMenu::SIZE.height / 2 - 1;
constexpr int FAINT = 150;

// Use and look are set apart, so that a closed menu can refuse touches without turning its
// information button faint.
void setUsable(RVKControlButton* button, bool isUsable, bool isFaint) {
    button->setTouchEnabled(isUsable);
    button->setOpacity(isFaint ? FAINT : 255);
}

}  // namespace

bool MemberMenu::init(Actions actions) {
    setContentSize(SIZE);
    addAt(this, NinePatch::create("list_sub2.png", SIZE), centreOf(this));
    _info = addAt(this, makeButton({.picture = "btn_info.png", .size = {28.5f, 29}, .onClick = actions.showCharacter}),
                  {MARGIN, MIDDLE}, ANCHOR_LEFT);
    _remove = addAt(
        this,
        makeButton({.picture = "button2s.png", .size = {67, 25}, .text = text("0365"), .onClick = actions.remove}),
        {SIZE.width / 2, MIDDLE});
    _favorite = addAt(this, makeButton({.picture = "star_bg.png", .onClick = actions.toggleFavorite}),
                      {SIZE.width - MARGIN, MIDDLE}, ANCHOR_RIGHT);
    // Needs all three buttons. The default State is closed, so none takes a touch before the owner
    // calls show.
    show({});
    return Node::init();
}

void MemberMenu::show(const State& state) {
    setUsable(_info, state.isOpen, false);
    setUsable(_remove, state.isOpen && state.isRemovable, !state.isRemovable);
    setUsable(_favorite, state.isOpen && !state.isMe, state.isMe);
    _favorite->setPicture(ControlState::Normal, state.isFavorite ? "star2.png" : "star_bg.png");
}

}  // namespace game
