/*
 * Builds a small button with the seal icon and the given number beside it; a touch shows an
 * explanation as a speech message.
 */
#include "market/SealCount.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "lib/Numbers.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size SIZE{75, 25};

}  // namespace

RVKControlButton* makeSealCount(int64_t count) {
    RVKControlButton* seals = makeButton({.picture = "devilsbox_bg1.png", .size = SIZE, .onClick = [] {
                                              showSpeech(COLOR_YELLOW, text("0984"), text("0985"));
                                          }});
    Sprite* icon = makeCurrencyIcon(Currency::Seal);
    icon->setScale(0.9f);
    // The number is written once, as the button is made. When the count changes, the caller needs
    // a new button.
    addCaptionRow(seals, {icon, makeLabel(withCommas(count), 14, WHITE, SHADOW_MEDIUM, FONT_NUMBER)}, 5);
    return seals;
}

}  // namespace game
