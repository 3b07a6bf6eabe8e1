/*
 * Wraps a text field and tidies the room name typed into it. getName cleans the text at each call,
 * so it gives a usable name even while the typing goes on, and editBoxReturn writes that same
 * result back into the box.
 */
#include "lobby/RoomNameField.h"

#include <cstdlib>

#include "core/SoundManager.h"
#include "core/WordFilter.h"
#include "lib/CutText.h"
#include "lib/Strings.h"

namespace game {
namespace {

constexpr int LONGEST_NAME = 160;  // 10 for a Korean character, 6 for a Latin one
constexpr int LONGEST_TYPED = 100;

// Line breaks go first, so they take no part in the measuring. A width of 160 leaves 16 Korean
// characters or 26 Latin ones. Forbidden words are hidden last, in what remains after the cut.
std::string clean(std::string name) {
    removeLineBreaks(name);
    name.resize(static_cast<size_t>(std::abs(bytesWithinWidth(name, LONGEST_NAME))));
    return hideForbiddenWords(name);
}

}  // namespace

RoomNameField* RoomNameField::create(Size size, const std::string& name) {
    return make<RoomNameField>(size, name);
}

bool RoomNameField::init(Size size, const std::string& name) {
    setContentSize(size);
    _box = makeTextField(size, "", LONGEST_TYPED, 12);
    _box->setText(name);
    _box->setPosition(size.width / 2, size.height / 2);
    addChild(_box);
    return Node::init();
}

void RoomNameField::onEnter() {
    Node::onEnter();
    _box->setDelegate(this);
}

// The box must not call a field that has left the scene; onEnter sets the delegate again.
void RoomNameField::onExit() {
    _box->setDelegate(nullptr);
    Node::onExit();
}

std::string RoomNameField::getName() const {
    return clean(_box->getText());
}

void RoomNameField::editBoxEditingDidBegin(EditBox*) {
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
}

void RoomNameField::editBoxReturn(EditBox* box) {
    box->setText(getName());
}

}  // namespace game
