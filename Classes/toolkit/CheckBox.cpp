/*
 * Makes a button that works as a check box. The button's own selected flag is the only record of
 * the tick, and each press flips it, swaps both pictures and then reports the new value.
 */
#include "toolkit/CheckBox.h"

#include <utility>

#include "core/SoundManager.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size SIZE{24, 24};
constexpr const char* CLEAR = "btn_check1.png";
constexpr const char* TICKED = "btn_check2.png";

// Under the finger it already looks as it will be.
void setTicked(Button* box, bool isTicked) {
    box->setSelected(isTicked);
    box->setPicture(ControlState::Normal, isTicked ? TICKED : CLEAR);
    box->setPicture(ControlState::Highlighted, isTicked ? CLEAR : TICKED);
}

}  // namespace

RVKControlButton* makeCheckBox(bool isTicked, std::function<void(bool isTicked)> onChange) {
    RVKControlButton* box = RVKControlButton::create(CLEAR, SIZE);
    setTicked(box, isTicked);
    box->onClick([box, onChange = std::move(onChange)] {
        // Flipped before `onChange`, so a callback that looks at the box finds the new state.
        // `onChange` is called without a test and must not be empty.
        setTicked(box, !box->isSelected());
        onChange(box->isSelected());
        SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    });
    return box;
}

}  // namespace game
