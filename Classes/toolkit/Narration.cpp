/*
 * Plays one randomly chosen voice line and keeps its sound id, so that the next play, stop or the
 * destructor can end it. The old line is stopped before the language is checked.
 */
#include "toolkit/Narration.h"

#include "constants/Languages.h"
#include "core/SoundManager.h"
#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "lib/Game.h"
#include "model/Job.h"

namespace game {
namespace {

// Has two sentences, the others three.
constexpr int QUIET_JOB = 8;

}  // namespace

void Narration::play(const Job& job) {
    stop();
    if (Settings::getInstance()->getInt("langNo") != LANGUAGE_KOREAN) return;
    int sentence = randomInt(1, 3);
    // For job 8 a roll of 3 falls back to 1, so sentence 1 comes up two times in three.
    if (sentence == 3 && job.getNo() == QUIET_JOB) sentence = 1;
    const std::string file = job.getSoundPrefix() + "nar0" + std::to_string(sentence) + ".mp3";
    _soundId = SoundManager::playNumberedEffect("nar", 0, file, false);
}

void Narration::stop() {
    SoundManager::stopEffect(_soundId);
    _soundId = SoundManager::NOT_PLAYED;
}

}  // namespace game
