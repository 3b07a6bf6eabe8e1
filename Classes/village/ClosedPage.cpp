/*
 * Puts one silver line of text, from the key villageClosed, in the middle of the page's frame.
 */
#include "village/ClosedPage.h"

#include "constants/Colours.h"
#include "core/ConfigManager.h"
#include "engine/render/NinePatch.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {

void ClosedPage::build() {
    NinePatch* frame = makeFrame("");
    addAt(frame, makeLabel(text("villageClosed"), 10, COLOR_SILVER), centreOf(frame));
}

}  // namespace game
