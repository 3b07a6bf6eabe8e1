/*
 * Gathers what the player wants to find on the market and calls _onSearch when the search button
 * is pressed. Job, kind and levels are written into _filter as they change, while the grades live
 * in _grades and the words in the text field; getFilter adds these two to a copy. As _onSearch
 * gets no arguments, whoever handles it can fetch the filter from there.
 */
#include "market/AuctionFilterPanel.h"

#include <algorithm>
#include <utility>

#include "core/Texts.h"
#include "lib/Strings.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "toolkit/Alert.h"
#include "toolkit/DropDown.h"
#include "toolkit/Layout.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// Both the tag of the first job entry and the filter's value for it, so that choosing an entry can
// simply copy the tag.
constexpr int ALL_JOBS = -1;
constexpr int ANY_ENCHANT = -1;
constexpr int HIGHEST_LEVEL = 30;

constexpr float MARGIN = 6;
constexpr float UPPER_LINE = 48;
constexpr float LOWER_LINE = 18;
constexpr Size GRADE{50, 17};
constexpr float GRADE_STEP = 52.5f;
constexpr Size JOBS{105, 27};
constexpr Size KINDS{79, 18};
constexpr Size LEVEL{26, 18};
constexpr Size TEXT{68, 18};
constexpr int LONGEST_TEXT = 30;
constexpr Size SEARCH{70, 28};

constexpr const char* LOCKED = "locked";
constexpr float LOCKED_SECONDS = 3;

// What the player can look for. Kinds of a group unfold beside its name.
struct Kind {
    const char* name;
    const char* type;
    const char* part;
    const char* group = nullptr;
};

// The order counts: a kind's place in this list is its tag, by which makeDropDowns finds it again.
// Kinds of one group must stand together, or their heading appears twice.
constexpr Kind KIND_LIST[] = {
    {"0649", "", ""},
    {"weapons", "EQUIP", "HAND"},
    {"0478", "EQUIP", "HEAD", "0477"},
    {"0479", "EQUIP", "SHOULDER", "0477"},
    {"0480", "EQUIP", "CHEST", "0477"},
    {"0481", "EQUIP", "WAIST", "0477"},
    {"0655", "EQUIP", "FOOT", "0477"},
    {"rings", "EQUIP", "FINGER", "0483"},
    {"necklaces", "EQUIP", "NECK", "0483"},
    {"0487", "USE", "", "0486"},
    {"materials", "MATERIAL", "", "0486"},
    {"recipes", "RECIPE", "", "0486"},
    {"0489", "ETC", "", "0486"},
    {"runes", "EQUIP", "RUNE"},
    {"frings", "FRING", "NONE"},
};

std::vector<DropDownEntry> listKinds() {
    std::vector<DropDownEntry> entries;
    const char* group = nullptr;
    // Headings use up no tag, so the tags stay equal to the places in KIND_LIST: "weapons" is 1,
    // the group "0477" holds 2 to 6, and "runes" is 13, though it is the sixth entry at the top.
    int tag = 0;
    for (const Kind& kind : KIND_LIST) {
        if (kind.group && kind.group != group) entries.push_back({.name = text(kind.group)});
        group = kind.group;
        (group ? entries.back().subEntries : entries).push_back({.name = text(kind.name), .tag = tag++});
    }
    return entries;
}

std::vector<DropDownEntry> listJobs() {
    std::vector<DropDownEntry> entries{{.name = text("0097"), .tag = ALL_JOBS}};
    for (const auto& job : gameData().getJobs())
        entries.push_back({.name = job->getName(), .tag = job->getNo(), .job = job});
    return entries;
}

}  // namespace

bool AuctionFilterPanel::init(std::function<void()> onSearch) {
    _onSearch = std::move(onSearch);
    // The search starts wide: no job is singled out and the levels go from 1 to 30. None of the
    // controls made here changes the enchant.
    _filter = {.useJob = ALL_JOBS, .minLv = 1, .maxLv = HIGHEST_LEVEL, .enchant = ANY_ENCHANT};
    setContentSize(SIZE);
    addAt(this, NinePatch::create("search_bg.png", SIZE), {}, ANCHOR_BOTTOM_LEFT);
    makeGrades();
    makeDropDowns();
    makeLevels();
    makeSearch();
    return Node::init();
}

AuctionFilter AuctionFilterPanel::getFilter() const {
    AuctionFilter filter = _filter;
    // The words are read from the field at this moment. Line breaks are removed here too, in case
    // the search comes before editBoxReturn.
    filter.text = _text->getText();
    removeLineBreaks(filter.text);
    // Grades 1 and 3 become "|1|3|", with a bar on both sides of each number; with no grade wanted
    // no bar is written.
    if (!_grades.empty()) filter.grade = "|";
    for (const int grade : _grades) filter.grade += std::to_string(grade) + "|";
    return filter;
}

// --- Grades ---

void AuctionFilterPanel::makeGrades() {
    for (int grade = 1; grade <= Item::MAX_GRADE; ++grade) {
        // The sample serves to look up the grade's name. Its button must be in _gradeButtons
        // before showGrade is called, which finds it at grade - 1. Since the loop also adds the
        // grade to _grades, all grades start out wanted.
        const RefPtr<Item> sample = Item::create();
        sample->setGrade(grade);
        _gradeButtons.push_back(makeButton({.picture = "button15.png",
                                            .size = GRADE,
                                            .text = sample->getGradeName(),
                                            .fontSize = 8,
                                            .shadow = SHADOW_LARGE,
                                            .onClick = [this, grade] { toggleGrade(grade); }}));
        const float x = MARGIN + GRADE.width / 2 + GRADE_STEP * static_cast<float>(grade - 1);
        addAt(this, _gradeButtons.back(), {x, UPPER_LINE});
        _grades.push_back(grade);
        showGrade(grade);
    }
}

void AuctionFilterPanel::toggleGrade(int grade) {
    // What erase returns is the number it took out: 0 means the grade was not wanted, so it is
    // added at the end. Grade 1 switched off and on again thus comes after 3 in the filter.
    if (std::erase(_grades, grade) == 0) _grades.push_back(grade);
    showGrade(grade);
}

void AuctionFilterPanel::showGrade(int grade) {
    const bool isWanted = std::ranges::find(_grades, grade) != _grades.end();
    RVKControlButton* button = _gradeButtons[static_cast<size_t>(grade - 1)];
    button->setPicture(ControlState::Normal, isWanted ? "button15_2.png" : "button15.png");
    // The grades' colours stand out on dark gold only.
    if (isWanted) button->getPicture(ControlState::Normal)->setColor(COLOR_GREY);
    button->setTitleColor(ControlState::Normal, isWanted ? Item::getGradeColor(grade) : COLOR_GREY);
}

// --- Job and kind ---

void AuctionFilterPanel::makeDropDowns() {
    const float x = MARGIN + JOBS.width + 2;
    addAt(this,
          DropDown::create({.entries = listJobs(),
                            .onChoose = [this](const DropDownEntry& entry) { _filter.useJob = entry.tag; },
                            .size = JOBS}),
          {MARGIN, LOWER_LINE}, ANCHOR_LEFT, 2);
    addAt(this,
          DropDown::create({.entries = listKinds(),
                            .onChoose =
                                [this](const DropDownEntry& entry) {
                                    const Kind& kind = KIND_LIST[entry.tag];
                                    _filter.type = kind.type;
                                    _filter.part = kind.part;
                                },
                            .size = KINDS,
                            .entrySize = {KINDS.width - 8, 17}}),
          {x, LOWER_LINE}, ANCHOR_LEFT, 2);
}

// --- Levels ---

void AuctionFilterPanel::makeLevels() {
    _minLevel = makeLevelBox(&AuctionFilter::minLv);
    _maxLevel = makeLevelBox(&AuctionFilter::maxLv);
    Node* range =
        sideBySide({makeLabel("LV", 8, WHITE, SHADOW_SMALL, FONT_NUMBER), _minLevel, makeLabel("~", 8), _maxLevel}, 2);
    addAt(this, range, {MARGIN + JOBS.width + KINDS.width + 6, LOWER_LINE}, ANCHOR_LEFT, 1);
    showLevels();
}

RVKControlButton* AuctionFilterPanel::makeLevelBox(int AuctionFilter::*level) {
    return makeButton(
        {.picture = "box_input.png",
         .size = LEVEL,
         .text = std::to_string(HIGHEST_LEVEL),
         .textColor = COLOR_CHARCOAL,
         .font = FONT_NUMBER,
         .shadow = {},
         .onClick = [this, level] {
             // The RefPtr keeps the panel alive while the popup may still call back. A value of 0
             // or less leaves the level as it was.
             openPopup(QuantityInputPopup::create(
                 {.pad = NumberPad::Level, .onClose = [panel = RefPtr<AuctionFilterPanel>(this), level](int64_t value) {
                      if (value > 0) panel->setLevel(level, static_cast<int>(value));
                  }}));
         }});
}

// The other end of the range gives way.
void AuctionFilterPanel::setLevel(int AuctionFilter::*level, int value) {
    // Starting from 1 to 30, a minimum of 12 gives 12 to 30; a maximum of 8 then pulls the minimum
    // down and gives 8 to 8.
    _filter.*level = value;
    if (level == &AuctionFilter::minLv) {
        _filter.maxLv = std::max(_filter.maxLv, value);
    } else {
        _filter.minLv = std::min(_filter.minLv, value);
    }
    showLevels();
}

void AuctionFilterPanel::showLevels() {
    _minLevel->setTitle(std::to_string(_filter.minLv));
    _maxLevel->setTitle(std::to_string(_filter.maxLv));
}

// --- Words and the search itself ---

void AuctionFilterPanel::makeSearch() {
    const float right = SIZE.width - MARGIN;
    _search =
        makeButton({.picture = "button3.png", .size = SEARCH, .text = text("0096"), .onClick = [this] { search(); }});
    addAt(this, _search, {right, UPPER_LINE - 2}, ANCHOR_RIGHT);
    _text = addAt(this, makeTextField(TEXT, text("0096"), LONGEST_TEXT, 8), {right, LOWER_LINE}, ANCHOR_RIGHT);
    _text->setDelegate(this);
}

void AuctionFilterPanel::editBoxReturn(EditBox* box) {
    // The cleaned words are put back, so the player sees what will be searched for.
    std::string words = box->getText();
    removeLineBreaks(words);
    box->setText(words);
}

void AuctionFilterPanel::search() {
    // The scheduled task is itself the lock: while it waits its 3 seconds another search is
    // refused, and when it runs the button gets its usual picture back. The busy check stands
    // before the locking, so a search refused there costs no waiting time.
    if (isScheduled(LOCKED)) {
        showError(text("0147"));
        return;
    }
    if (refusesWhileBusy()) return;
    _search->setPicture(ControlState::Normal, "button1.png");
    scheduleOnce(LOCKED, LOCKED_SECONDS, [this](float) { _search->setPicture(ControlState::Normal, "button3.png"); });
    _onSearch();
}

}  // namespace game
