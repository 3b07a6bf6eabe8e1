/*
 * Shows the chosen dungeon as a framed picture on a button and lets the player swap it. The choice
 * lives in _options: openChoice() hands it to the selection, whose callback stores the new one,
 * redraws the picture and then tells the owner.
 */
#include "lobby/DungeonPicker.h"

#include <utility>

#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "lobby/MapSigns.h"
#include "lobby/RoomInfo.h"
#include "lobby/SelectDungeonLayer.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PICTURE{129, 77};
constexpr int Z_CHOICE = 100;

// The altar's secret picture wins over any dungeon. Elsewhere a missing dungeon gives null.
Sprite* makePicture(ChannelKind kind, const Dungeon* dungeon) {
    if (kind == ChannelKind::Honor) return makeSecretPicture();
    return dungeon ? makeDungeonThumb(*dungeon, DungeonThumb::Cost) : nullptr;
}

}  // namespace

DungeonPicker* DungeonPicker::create(DungeonPickerOptions options) {
    return make<DungeonPicker>(std::move(options));
}

bool DungeonPicker::init(DungeonPickerOptions options) {
    _options = std::move(options);
    setContentSize(SIZE);
    _button = makeButton({.picture = "map_bg1.png", .size = PICTURE, .onClick = [this] { openChoice(); }});
    addAt(this, _button, centreOf(this));
    addAt(this, Sprite::create("map_frame1.png"), centreOf(this), ANCHOR_CENTER, 1);
    // A fixed picker takes no touches and so shows no hint that there is a choice.
    if (_options.isFixed) {
        _button->setTouchEnabled(false);
    } else {
        addAt(_button, makeChoiceHint(), centreOf(_button), ANCHOR_CENTER, 2);
    }
    refresh();
    return Node::init();
}

// Takes the old picture away first, so that pictures don't pile up. The new one lies below the
// hint, which has the higher order.
void DungeonPicker::refresh() {
    if (_picture) _picture->removeFromParent();
    Sprite* picture = makePicture(getChannelKind(_options.channelNo), _options.choice.getDungeon());
    _picture = addAt(_button, picture, centreOf(_button), ANCHOR_CENTER, 1);
}

void DungeonPicker::openChoice() {
    // Climbs to the nearest popup around the picker, so that the selection lies over all of it and
    // not inside the small picture. Outside a popup nothing opens.
    Node* popup = getParent();
    while (popup && !dynamic_cast<Popup*>(popup)) popup = popup->getParent();
    if (!popup) return;
    // A choice without a known dungeon starts the selection from the defaults: NORMAL, with
    // chapter and dungeon undecided.
    const Dungeon* dungeon = _options.choice.getDungeon();
    popup->addChild(SelectDungeonLayer::create({.mode = SelectMode::Create,
                                                .channelNo = _options.channelNo,
                                                .choice = dungeon ? DungeonChoice::of(*dungeon) : DungeonChoice{},
                                                .onChoose =
                                                    [this](const DungeonChoice& choice) {
                                                        // Stored first, because refresh() reads it and the
                                                        // listener may ask getChoice().
                                                        _options.choice = choice;
                                                        refresh();
                                                        if (_options.onChoose) _options.onChoose(choice);
                                                    }}),
                    Z_CHOICE);
}

}  // namespace game
