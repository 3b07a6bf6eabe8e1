/*
 * Asks for a room name in a small popup and hands it to the callback given at creation. init()
 * keeps the callback and the starting name, build() puts that name into the field, and confirm()
 * reads the field, closes the popup and reports. Closing it in another way doesn't run the
 * callback from here.
 */
#include "lobby/EditRoomNameLayer.h"

#include <utility>

#include "core/Texts.h"
#include "lobby/RoomNameField.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{283, 179};
constexpr Size FIELD{190, 26};

}  // namespace

EditRoomNameLayer* EditRoomNameLayer::create(std::function<void(const std::string&)> onConfirm,
                                             const std::string& name) {
    return make<EditRoomNameLayer>(std::move(onConfirm), name);
}

bool EditRoomNameLayer::init(std::function<void(const std::string&)> onConfirm, const std::string& name) {
    _onConfirm = std::move(onConfirm);
    _name = name;
    return Popup::init();
}

void EditRoomNameLayer::build() {
    makePanel({.size = PANEL, .title = text("0383")});
    _field = RoomNameField::create(FIELD, _name);
    addAt(getPanel(), sideBySide({makeLabel(text("0385"), 10, WHITE, SHADOW_MEDIUM, FONT_BOLD), _field}, 8),
          {PANEL.width / 2, PANEL.height / 2 + 6});
    addAt(getPanel(),
          makeButton({.picture = "button3.png",
                      .size = {79, 28},
                      .text = text("0384"),
                      .fontSize = 10,
                      .onClick = [this] { confirm(); }}),
          {PANEL.width / 2, 30});
}

void EditRoomNameLayer::confirm() {
    // Copied before the popup goes, because the field belongs to it.
    const std::string name = _field->getName();
    removeFromParent();
    if (_onConfirm) _onConfirm(name);
}

}  // namespace game
