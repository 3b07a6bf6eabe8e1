/*
 * Reads the numbers from the chosen character anew at each call, so they follow a change of
 * character without any update here. Each link on the way, from character to guild or job to skin,
 * may be null and then gives 0.
 */
#include "core/Me.h"

#include "core/UserManager.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Job.h"
#include "model/JobSkin.h"

namespace game {
namespace {

// Null without a character as well as without a job, so callers need one check.
Job* myJob() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me ? me->getJob() : nullptr;
}

}  // namespace

int myNo() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me ? me->getNo() : 0;
}

int myGuildNo() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me && me->getGuild() ? me->getGuild()->getNo() : 0;
}

int myJobNo() {
    return myJob() ? myJob()->getNo() : 0;
}

int myJobSkinNo() {
    return myJob() && myJob()->getJobSkin() ? myJob()->getJobSkin()->getNo() : 0;
}

int myLevel() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me ? me->getLv() : 0;
}

}  // namespace game
