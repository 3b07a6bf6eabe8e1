/*
 * Plays the birth of a fring: the opening shows the egg and its name being swallowed, the outcome
 * carries in the fring and its name at the same place. The fring comes from the options, since a
 * summoning gets an empty outcome.
 */
#include "fring/SummonResult.h"

#include "constants/Colours.h"
#include "core/Texts.h"

namespace game {

void SummonResult::playOpening() {
    playTune("fx_resolve.mp3");
    const Item& egg = *getOptions().item;
    swallow(addIcon(egg, getCentre(), false, true), addName(egg.getName(), egg.getGradeColor(), getCentre()), 2,
            COLOR_GREEN);
}

void SummonResult::playOutcome() {
    const Fring& fring = *getOptions().fring;
    playTune("fx_resolve 1.mp3");
    addBanner(Banner::Complete);
    carryIn(shrinkCloud(1), getCentre(), COLOR_GREEN,
            {addFring(fring, getCentre()), addName(fring.getName(), fring.getGradeColor(), getCentre())});
    addStatus(text("0910"), COLOR_LEAF_GREEN);
    addConfirmButton(1);
}

}  // namespace game
