/*
 * Stores a choice of difficulty, chapter and dungeon for each character and puts it into words for
 * the screen. remember() and recall() share the same keys, so a renamed key must change in both.
 * The name getters turn the numbers into text, and the functions after them build lines and labels
 * from those names.
 */
#include "lobby/DungeonChoice.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 9;
constexpr const char* TEXT_ALL = "0068";
constexpr const char* UNDECIDED = "-";

// Each character has a choice of its own.
std::string getKey(const char* name) {
    // For character 42, "enteredDNo" becomes "enteredDNo42".
    return name + std::to_string(myNo());
}

int positiveOrNone(int number) {
    // Zero and negative numbers become NONE, so a recalled chapter or dungeon is either a positive
    // number or NONE.
    return number > 0 ? number : DungeonChoice::NONE;
}

Node* makeLine(const char* caption, const std::string& value, Color3B color, float width) {
    Node* line = sideBySide({makeLabel(text(caption), FONT_SIZE, COLOR_GOLD), makeLabel(value, FONT_SIZE, color)}, 3);
    fitWidth(line, width);
    return line;
}

}  // namespace

DungeonChoice DungeonChoice::of(const Dungeon& dungeon) {
    return {dungeon.getDifficulty(), dungeon.getChapter(), dungeon.getNo()};
}

DungeonChoice DungeonChoice::recall() {
    const Settings* settings = Settings::getInstance();
    return {settings->getText(getKey("enteredDifficulty"), "NORMAL"),
            positiveOrNone(settings->getInt(getKey("enteredChapter"))),
            positiveOrNone(settings->getInt(getKey("enteredDNo")))};
}

void DungeonChoice::remember() const {
    Settings* settings = Settings::getInstance();
    settings->setText(getKey("enteredDifficulty"), difficulty);
    settings->setInt(getKey("enteredChapter"), chapter);
    settings->setInt(getKey("enteredDNo"), dNo);
    // Flushed once, after all three values are set, so they are written as one choice.
    settings->flush();
}

Dungeon* DungeonChoice::getDungeon() const {
    return gameData().findDungeon(dNo);
}

std::string DungeonChoice::getDifficultyName() const {
    // Any difficulty that is neither empty nor heroic gets the same name.
    return difficulty.empty() ? text(TEXT_ALL) : text(isHero() ? "0187" : "0340");
}

std::string DungeonChoice::getChapterName() const {
    // ALL is no chapter to look up, so it is answered first. A chapter without a name shows as a
    // dash.
    if (chapter == ALL) return text(TEXT_ALL);
    const std::string name = gameData().getChapterName(chapter);
    return name.empty() ? UNDECIDED : name;
}

std::string DungeonChoice::getDungeonName() const {
    if (dNo == ALL) return text(TEXT_ALL);
    const Dungeon* dungeon = getDungeon();
    // The lookup may find nothing, for instance while no dungeon is chosen, hence the dash.
    return dungeon ? dungeon->getName() : UNDECIDED;
}

Node* makeChoiceLines(const DungeonChoice& choice, float width, float gap) {
    return oneBelowAnother({makeLine("0186", choice.getDifficultyName(), choice.isHero() ? COLOR_CORAL : WHITE, width),
                            makeLine("0188", choice.getChapterName(), WHITE, width),
                            makeLine("0189", choice.getDungeonName(), WHITE, width)},
                           gap);
}

std::vector<Node*> makeChoiceLabels(const DungeonChoice& choice, float fontSize, float width, Color3B decidedColor) {
    // Here the value is set into the text itself, unlike makeLine(), which puts caption and value
    // side by side.
    const auto makeLabelFor = [=](const char* key, const std::string& value, Color3B color) -> Node* {
        Label* label = makeLabel(text(key, value), fontSize, color, SHADOW_MEDIUM);
        fitWidth(label, width);
        return label;
    };
    // The caller's colour marks what is decided, meaning a chapter or dungeon number above zero.
    // The difficulty ignores it and is coral when heroic.
    return {makeLabelFor("0568", choice.getDifficultyName(), choice.isHero() ? COLOR_CORAL : WHITE),
            makeLabelFor("0569", choice.getChapterName(), choice.chapter > 0 ? decidedColor : WHITE),
            makeLabelFor("0570", choice.getDungeonName(), choice.dNo > 0 ? decidedColor : WHITE)};
}

// Returned singly, so that the caller decides how to arrange them.
std::vector<Node*> makeAltarLabels(float fontSize) {
    return {makeLabel(text("0391"), fontSize), makeLabel(text("0392"), fontSize), makeLabel(text("0393"), fontSize)};
}

}  // namespace game
