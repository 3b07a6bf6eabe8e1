/*
 * Shortcuts to the player's chosen character, read afresh from the player at each call. Every step
 * that may be null is checked, so callers can ask before a character is chosen and get 0 or false.
 */
#include "model/Me.h"

#include "model/Character.h"
#include "model/Guild.h"
#include "model/Job.h"
#include "model/JobSkin.h"
#include "model/Player.h"

namespace game {
namespace {

Job* myJob() {
    const Character* me = myCharacter();
    return me ? me->getJob() : nullptr;
}

}  // namespace

Character* myCharacter() {
    return player().getCharacter();
}

int myNo() {
    const Character* me = myCharacter();
    return me ? me->getNo() : 0;
}

int myGuildNo() {
    const Character* me = myCharacter();
    return me && me->getGuild() ? me->getGuild()->getNo() : 0;
}

int myJobNo() {
    return myJob() ? myJob()->getNo() : 0;
}

int myJobSkinNo() {
    return myJob() && myJob()->getJobSkin() ? myJob()->getJobSkin()->getNo() : 0;
}

int myLevel() {
    const Character* me = myCharacter();
    return me ? me->getLevel() : 0;
}

bool isMe(const Character& character) {
    return isMe(character.getNo());
}

// False without a character, even for number 0, which myNo() returns then. Comparing numbers makes
// a separate copy of the character count too.
bool isMe(int characterNo) {
    const Character* me = myCharacter();
    return me && me->getNo() == characterNo;
}

}  // namespace game
