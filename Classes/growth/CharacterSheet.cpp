/*
 * Puts together a character's sheet from a frame, a figure, places for worn gear and a statistics
 * panel, then fills them as callers pass data in. init builds the fixed parts once, while show and
 * showSkills replace what they drew before. Items go through put, which picks a quick slot or a
 * place on the body; the body places are numbered by their order in PARTS.
 */
#include "growth/CharacterSheet.h"

#include <algorithm>

#include "growth/CharacterFigure.h"
#include "growth/CharacterTitle.h"
#include "growth/SkillSummary.h"
#include "growth/StatisticsPanel.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"

namespace game {
namespace {

constexpr float ICON_SCALE = 0.9f;
constexpr float ICON = ITEM_ICON_SIZE.width * ICON_SCALE;
constexpr float TOP = 239;
constexpr float FIGURE_BOTTOM = 70;
constexpr float STATISTICS_BOTTOM = 14.5f;
constexpr float SKILLS_X = 189;

struct Part {
    const char* name;
    bool isRight;
    int row;
};

constexpr Part PARTS[] = {
    {"HEAD", false, 0}, {"CHEST", false, 1}, {"FOOT", false, 2},  {"HAND", false, 4}, {"SHOULDER", true, 0},
    {"WAIST", true, 1}, {"NECK", true, 2},   {"FINGER", true, 3}, {"RUNE", true, 4},
};

std::vector<ItemPlace> listPlaces() {
    std::vector<ItemPlace> places;
    for (const auto& [name, isRight, row] : PARTS) {
        const float x = isRight ? CharacterSheet::SIZE.width - 9 - ICON : 11;
        // A corner is the lower left one, so row 0 has its upper edge at TOP and row 1 begins one
        // icon lower.
        places.push_back({{x, TOP - ICON * static_cast<float>(row + 1)}, "EQUIP", name});
    }
    return places;
}

}  // namespace

bool CharacterSheet::init(SheetOptions options) {
    _showsSkills = options.showsSkills;
    // The size comes first because centreOf reads it. The parts below are placed by SIZE, so they
    // stay in the left part of the wider sheet.
    setContentSize(_showsSkills ? SIZE_WITH_SKILLS : SIZE);
    addAt(this, NinePatch::create("popup1.png", getContentSize()), centreOf(this));
    _figure = addAt(this, CharacterFigure::create(), {SIZE.width / 2, FIGURE_BOTTOM}, ANCHOR_BOTTOM);
    _worn = addAt(this, ItemPlaces::create(listPlaces(), ICON_SCALE, std::move(options.onTapWorn)), {});
    _statistics = addAt(this, StatisticsPanel::create(std::move(options.onTapReady)),
                        {SIZE.width / 2 - 1, STATISTICS_BOTTOM}, ANCHOR_BOTTOM);
    return Node::init();
}

void CharacterSheet::show(const JsonView& json) {
    const RefPtr<Character> character = Character::create(json);
    if (_title) _title->removeFromParent();
    // The new strip has to be in place before the level is added, as addLevelToTitle looks for it
    // among the children.
    _title = addTitleStrip(this, character->getName());
    addLevelToTitle(this, *character);
    _figure->show(json);
    _statistics->show(character);
}

void CharacterSheet::showSkills(const Character& character) {
    if (!_showsSkills) return;
    if (_skills) _skills->removeFromParent();
    _skills = addAt(this, makeSkillSummary(character), {SKILLS_X, STATISTICS_BOTTOM}, ANCHOR_BOTTOM_LEFT);
}

void CharacterSheet::wear(const JsonView& items) {
    // Places that the list doesn't mention keep their item; undress empties those on the body.
    for (const JsonView& entry : items) put(Item::create(entry));
}

void CharacterSheet::put(Item* item) {
    // Quick slots count down from -100: slot number -102 gives 2, while 0 gives -100 and goes on
    // to the body parts.
    if (const int slot = FIRST_QUICK_SLOT - item->getSlotNo(); slot >= 0 && slot < StatisticsPanel::QUICK_SLOTS) {
        if (getQuickSlots()) getQuickSlots()->put(slot, item);
        return;
    }
    const auto* part = std::ranges::find(PARTS, item->getPart(), &Part::name);
    // The index in PARTS is also the place's number in _worn, since listPlaces keeps that order.
    // An unknown part is ignored.
    if (part != std::end(PARTS)) _worn->put(static_cast<int>(part - PARTS), item);
}

void CharacterSheet::undress() {
    _worn->clear();
}

ItemPlaces* CharacterSheet::getQuickSlots() const {
    return _statistics->getQuickSlots();
}

void CharacterSheet::showQuickSlots() {
    _statistics->showPage(StatisticsPanel::QUICK_SLOTS_PAGE);
}

}  // namespace game
