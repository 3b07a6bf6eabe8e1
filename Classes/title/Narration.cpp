/*
 * Plays one of a job's spoken sentences, chosen at random, if the language setting is Korean.
 */
#include "title/Narration.h"

#include "constants/Languages.h"
#include "core/Game.h"
#include "core/SoundManager.h"
#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "model/Job.h"

namespace game {
namespace {

// Has two sentences, the others three.
constexpr int QUIET_JOB = 8;

}  // namespace

int playNarration(const Job& job) {
    if (Settings::getInstance()->getInt("langNo") != LANGUAGE_KOREAN) return SoundManager::NOT_PLAYED;
    int sentence = randomInt(1, 3);
    // A drawn 3 turns into 1, so this job says its first sentence about two times in three.
    if (sentence == 3 && job.getNo() == QUIET_JOB) sentence = 1;
    const std::string file = job.getSoundFileName() + "nar0" + std::to_string(sentence) + ".mp3";
    return SoundManager::playSoundEffectOnly("nar", 0, file, false);
}

}  // namespace game
