/*
 * Checks whether the player's character may enter a dungeon or the altar, and shows the reason if
 * not. The checks run in order and stop at the first refusal, so one message appears at a time.
 */
#include "lobby/EntryRules.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/Player.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr const char* TEXT_CLOSED = "0349";
constexpr int ALTAR_CHAPTER = 4;

}  // namespace

bool refuse(const char* textKey) {
    showError(text(textKey));
    return true;
}

bool refusesDungeon(const Dungeon* dungeon) {
    const Character* me = myCharacter();
    // Without a character nothing can be checked, so that refuses too.
    if (!dungeon || !me) return refuse(TEXT_CLOSED);
    if (dungeon->getDifficulty() == "HERO") {
        if (me->getLevel() < HERO_LEVEL) return refuse("0350");
        if (!me->hasClearedAll()) return refuse("0345");
    }
    if (!me->isChapterOpen(dungeon->getDifficulty(), dungeon->getChapter()))
        return sayChapterFirst(dungeon->getChapter() - 1, "0351");
    return refusesWithoutFatigue(*dungeon);
}

bool refusesWithoutFatigue(const Dungeon& dungeon) {
    const Character* me = myCharacter();
    // refuse() returns true, so it both shows the message and gives the result; it runs only if
    // the left side holds.
    return (!me || me->getFatigue() < dungeon.getRequiredFatigue()) && refuse("0352");
}

bool refusesAltar() {
    if (player().altarMaterials < 1) return refuse("0395");
    const Character* me = myCharacter();
    return (!me || !me->isChapterOpen("NORMAL", ALTAR_CHAPTER)) && refuse("0394");
}

bool sayChapterFirst(int chapter, const char* textKey) {
    const auto& chapters = gameData().getChapters();
    // Also catches 0, which comes from a closed first chapter.
    if (chapter < 1 || chapter > static_cast<int>(chapters.size())) return refuse(TEXT_CLOSED);
    showSpeech(COLOR_CORAL, chapters[static_cast<size_t>(chapter - 1)].name, text(textKey));
    return true;
}

}  // namespace game
