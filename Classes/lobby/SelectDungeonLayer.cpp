/*
 * Lets the player pick a difficulty, chapter and dungeon on a WorldMap and shows the pick in a
 * DungeonSummary beside it. The shared state is _options.choice: the tabs and the map change it,
 * and what depends on it is then drawn anew. The map calls back for its signs and for permission
 * to enter, so the choice must be up to date before the map is refreshed. At the end finish checks
 * the choice by the rules of the mode, hands it to onChoose and closes the layer.
 */
#include "lobby/SelectDungeonLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "lobby/DungeonSummary.h"
#include "lobby/EntryRules.h"
#include "lobby/MapSigns.h"
#include "lobby/RoomInfo.h"
#include "lobby/WorldMap.h"
#include "model/Dungeon.h"
#include "model/Me.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size PANEL{417, 265};
constexpr Vec2 MAP_PLACE{10, 13};
constexpr Vec2 SUMMARY_PLACE{MAP_PLACE.x + WorldMap::SIZE.width + 3, 12};
constexpr Size TAB{80, 22};
constexpr float TAB_OVERLAP = 6;

const char* const NORMAL = "NORMAL";
const char* const HERO = "HERO";

struct ModeTexts {
    const char* title;
    const char* finish;
};
// Indexed by the number of the SelectMode, so the rows must stay in the order Filter, Create,
// Edit; a new mode needs a row here, or build reads past the end.
constexpr ModeTexts MODE_TEXTS[] = {{"0337", "0343"}, {"chooseDungeon", "0343"}, {"0339", "0343"}};

// An empty character answers while myCharacter gives null, so callers can do without a check.
const Character& getMe() {
    static const RefPtr<Character> NOBODY = Character::create();
    const Character* me = myCharacter();
    return me ? *me : *NOBODY;
}

// Heroes have been everywhere.
bool isHero(const Character& character) {
    return character.getLevel() >= HERO_LEVEL && character.hasClearedAll();
}

// One level of grace at both ends: a range of 10 to 15 takes in 9 to 16, and a single level 20,
// given as both ends, takes in 19 to 21.
bool isNear(int level, int from, int to) {
    return level >= from - 1 && level <= to + 1;
}

}  // namespace

SelectDungeonLayer* SelectDungeonLayer::create(SelectDungeonOptions options) {
    return make<SelectDungeonLayer>(std::move(options));
}

bool SelectDungeonLayer::init(SelectDungeonOptions options) {
    // Stored before Popup::init, because build reads the mode and the choice. An empty difficulty
    // becomes NORMAL, since the code below compares with NORMAL and HERO.
    _options = std::move(options);
    if (_options.choice.difficulty.empty()) _options.choice.difficulty = NORMAL;
    return Popup::init();
}

void SelectDungeonLayer::build() {
    const auto& [title, finishText] = MODE_TEXTS[static_cast<size_t>(_options.mode)];
    makePanel({.size = PANEL});
    // WorldMap::create already draws the world and calls describeChapter while _map is still null,
    // so describeChapter must do without _map.
    _map = WorldMap::create({.difficulty = _options.choice.difficulty,
                             .describeChapter = [this](const ChapterInfo& chapter) { return describeChapter(chapter); },
                             .describeDungeon = [this](const Dungeon& dungeon) { return describeDungeon(dungeon); },
                             .mayEnter = [this](int chapter) { return mayEnter(chapter); },
                             .onTravel = [this](int chapter) { travel(chapter); },
                             .onTouchDungeon = [this](int dNo) { touchDungeon(dNo); }});
    addAt(getPanel(), _map, MAP_PLACE, ANCHOR_BOTTOM_LEFT);
    makeTabs();

    Node* head = addAt(getPanel(), Node::create(), {MAP_PLACE.x, 0}, ANCHOR_BOTTOM_LEFT, 2);
    head->setContentSize({WorldMap::SIZE.width, PANEL.height});
    addTitleStrip(head, text(title));

    _summary = addAt(getPanel(), DungeonSummary::create(), SUMMARY_PLACE, ANCHOR_BOTTOM_LEFT);
    addAt(_summary,
          makeButton({.picture = "button3.png",
                      .size = {79, 27},
                      .text = text(finishText),
                      .fontSize = 10,
                      .onClick = [this] { finish(); }}),
          {DungeonSummary::SIZE.width / 2, 18}, ANCHOR_CENTER, 2);
    // showChapter does not call onTravel, so travel does not run and the dungeon that came with
    // the choice stays chosen.
    if (_options.choice.chapter > 0) _map->showChapter(_options.choice.chapter);
    refreshSummary();
}

void SelectDungeonLayer::onClickClose() {
    removeFromParent();
    if (_options.onClose) _options.onClose();
}

// --- What it shows ---

ChapterSign SelectDungeonLayer::describeChapter(const ChapterInfo& chapter) const {
    const std::string& difficulty = _options.choice.difficulty;
    // reqLv is JSON text with a range per difficulty: a "normal" with min 5 and max 9 gives the
    // note "LV 5 - 9" and recommends the chapter to levels 4 to 10. On HERO nothing is
    // recommended.
    const JsonDocument levels = JsonDocument::parse(chapter.reqLv);
    const JsonView range = levels[difficulty == HERO ? "hero" : "normal"];
    const int from = range["min"].asInt();
    const int to = range["max"].asInt();
    return {.note = "LV " + std::to_string(from) + " - " + std::to_string(to),
            .isOpen = getMe().isChapterOpen(difficulty, chapter.no),
            .isRecommended = difficulty == NORMAL && isNear(getMe().getLevel(), from, to)};
}

DungeonSign SelectDungeonLayer::describeDungeon(const Dungeon& dungeon) const {
    const bool isNormal = _options.choice.difficulty == NORMAL;
    const bool isNew = isNormal && !getMe().hasCleared(dungeon.getNo());
    DungeonSign sign{.name = "LV " + std::to_string(dungeon.getRequiredLevel()) + " " + dungeon.getPlainName(),
                     .isReached = !isNew};
    // The chosen dungeon is green even when it is new; its trail stays dark all the same, as
    // isReached does not depend on the choice.
    if (dungeon.getNo() == _options.choice.dNo) {
        sign.gem = DungeonSign::GREEN;
        sign.color = COLOR_GREEN;
    } else if (isNew) {
        sign.gem = DungeonSign::GREY;
        sign.color = COLOR_SILVER;
    }
    if (isNormal && isNear(getMe().getLevel(), dungeon.getRequiredLevel(), dungeon.getRequiredLevel()))
        sign.status = text("0344");
    if (isNew) {
        Sprite* mark = Sprite::create("icon_clear.png");
        mark->setScale(0.7f);
        sign.marks.push_back(mark);
    }
    if (!dungeon.isEnabled()) sign.marks.push_back(makeMapLock());
    return sign;
}

void SelectDungeonLayer::makeTabs() {
    _tabs = addAt(getPanel(), Node::create(),
                  {MAP_PLACE.x + WorldMap::SIZE.width / 2, MAP_PLACE.y + WorldMap::SIZE.height - TAB_OVERLAP},
                  ANCHOR_BOTTOM_LEFT, 1);
    refreshTabs();
}

void SelectDungeonLayer::refreshTabs() {
    _tabs->removeAllChildren();
    const auto addTab = [this](const char* difficulty, const char* label, const std::string& picture, float x) {
        const bool isChosen = _options.choice.difficulty == difficulty;
        RVKControlButton* tab = makeButton({.picture = picture + (isChosen ? "2.png" : "1.png"),
                                            .size = TAB,
                                            .onClick = [this, difficulty] { chooseDifficulty(difficulty); }});
        // Compared by address, as both are plain pointers, so addTab must be given the constants
        // NORMAL and HERO themselves. A locked tab can still be clicked; refusesHeroTab then says
        // why it stays shut.
        const bool isLocked = difficulty == HERO && !isHero(getMe());
        std::vector<Node*> parts{makeLabel(text(label), 9, isLocked ? COLOR_SILVER : WHITE, SHADOW_MEDIUM)};
        if (isLocked) parts.push_back(makeMapLock());
        addCaptionRow(tab, parts, 3);
        addAt(_tabs, tab, {x, TAB.height / 2});
    };
    addTab(NORMAL, "0340", "btn_left", -TAB.width / 2);
    addTab(HERO, "0187", "btn_right", TAB.width / 2);
}

void SelectDungeonLayer::refreshSummary() {
    // In a challenge channel the summary shows the dungeon of the day in place of the chosen one;
    // the choice itself stays as it is.
    const bool isChallenge = getChannelKind(_options.channelNo) == ChannelKind::Challenge;
    const Dungeon* dungeon = nullptr;
    if (_options.choice.dNo > 0)
        dungeon = isChallenge ? gameData().getTodayChallengeDungeon() : _options.choice.getDungeon();
    _summary->show(_options.choice, dungeon);
}

// --- What the player does ---

int SelectDungeonLayer::getUndecided() const {
    return _options.mode == SelectMode::Filter ? DungeonChoice::ALL : DungeonChoice::NONE;
}

bool SelectDungeonLayer::mayEnter(int chapter) const {
    // WorldMap stays where it is on false. On NORMAL the message is given the chapter before: for
    // chapter 3 it is 2.
    if (getMe().isChapterOpen(_options.choice.difficulty, chapter)) return true;
    if (_options.choice.difficulty == NORMAL) {
        sayChapterFirst(chapter - 1, "0348");
    } else {
        refuse("0349");
    }
    return false;
}

void SelectDungeonLayer::travel(int chapter) {
    // The map reports 0 for the way back to the world, which leaves the chapter undecided. The
    // dungeon is dropped either way, as it belonged to the place the player left.
    _options.choice.chapter = chapter > 0 ? chapter : getUndecided();
    _options.choice.dNo = getUndecided();
    refreshSummary();
}

void SelectDungeonLayer::touchDungeon(int dNo) {
    // A disabled dungeon can be chosen here; refusesChoice turns it down at the end. The map is
    // refreshed so that the green gem moves to the new dNo.
    _options.choice.dNo = dNo;
    refreshSummary();
    _map->refresh();
}

void SelectDungeonLayer::chooseDifficulty(const std::string& difficulty) {
    if (difficulty == _options.choice.difficulty || (difficulty == HERO && refusesHeroTab())) return;
    // The difficulty must change first, as refreshTabs and the map's callbacks read it from here.
    // The chapter is kept while the map is inside one, since setDifficulty goes on showing it.
    _options.choice.difficulty = difficulty;
    _options.choice.dNo = getUndecided();
    if (_map->getChapter() == 0) _options.choice.chapter = getUndecided();
    refreshTabs();
    _map->setDifficulty(difficulty);
    refreshSummary();
}

bool SelectDungeonLayer::refusesHeroTab() const {
    const Character& me = getMe();
    if (!me.hasClearedAll()) return refuse("0345");
    if (me.getLevel() < HERO_LEVEL) return refuse("0346");
    // The map stays in its chapter when the difficulty changes and does not ask mayEnter again, so
    // the shown chapter has to be open too. On the world getChapter is 0, which max turns into
    // chapter 1.
    const bool isOpen = me.isChapterOpen(HERO, 1) && me.isChapterOpen(HERO, std::max(_map->getChapter(), 1));
    return !isOpen && refuse("0347");
}

// --- The end ---

void SelectDungeonLayer::finish() {
    if (refusesChoice()) return;
    if (_options.onChoose) _options.onChoose(_options.choice);
    onClickClose();
}

bool SelectDungeonLayer::refusesChoice() const {
    const Dungeon* dungeon = _options.choice.getDungeon();
    // A disabled dungeon is refused even to a filter, which otherwise takes anything, also no
    // dungeon at all. The other modes need one, and past the null check it may be dereferenced.
    if (dungeon && !dungeon->isEnabled()) return refuse("0349");
    if (_options.mode == SelectMode::Filter) return false;
    if (!dungeon || _options.choice.chapter < 1) return refuse("0353");
    return _options.mode == SelectMode::Create ? refusesMe(*dungeon) : refusesMember(*dungeon);
}

bool SelectDungeonLayer::refusesMe(const Dungeon& dungeon) const {
    const Character& me = getMe();
    const bool isForHeroes = dungeon.getDifficulty() == HERO;
    // The two halves of isHero are asked apart here, so that each has its own message.
    if (isForHeroes && me.getLevel() < HERO_LEVEL) return refuse("0350");
    if (isForHeroes && !me.hasClearedAll()) return refuse("0345");
    if (!me.isChapterOpen(dungeon.getDifficulty(), dungeon.getChapter()))
        return isForHeroes ? refuse("0349") : sayChapterFirst(dungeon.getChapter(), "0351");
    return refusesWithoutFatigue(dungeon);
}

bool SelectDungeonLayer::refusesMember(const Dungeon& dungeon) const {
    const bool isForHeroes = dungeon.getDifficulty() == HERO;
    // The first member who falls short ends the loop with one message; with no members nothing is
    // refused. For a hero dungeon isHero is enough, and chapters are not asked about.
    for (const auto& member : _options.members) {
        if (isForHeroes && !isHero(*member)) {
            showSpeech(COLOR_CORAL, text("0354"), text("0355"));
            return true;
        }
        if (!isForHeroes && !member->isChapterOpen(NORMAL, dungeon.getChapter()))
            return sayChapterFirst(dungeon.getChapter() - 1, "0356");
    }
    return false;
}

}  // namespace game
