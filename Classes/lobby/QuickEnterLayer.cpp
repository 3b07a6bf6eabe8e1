/*
 * Lets the player choose a dungeon and searches for a running or forming battle there. A press on
 * the button checks the choice, asks for consent and starts search, which sends a request and
 * shows a LoadingLayer with a time limit. When the time runs out or the server finds nothing,
 * searchOnOrGiveUp tries again until the attempts are used up. A battle that is found goes through
 * startBattle, which leaves for the battle scene. While a search runs, _loading is set; giveUp
 * ends it for good.
 */
#include "lobby/QuickEnterLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lobby/DungeonPicker.h"
#include "lobby/EntryRules.h"
#include "model/Dungeon.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reply.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// A search without any answer ends after 6 times 2, about 12 seconds.
constexpr int MOST_ATTEMPTS = 6;
constexpr float ATTEMPT_SECONDS = 2;

constexpr float MARGIN = 14;
constexpr float PICTURE_TOP = 232;
constexpr Size BUTTON{150, 32};
// The button reaches from 56 to 88 and the note below it from 11 to 53, which leaves 3 between
// them. A change to one height has to respect the other.
constexpr float BUTTON_HEIGHT = 72;  // of its middle
constexpr float NOTE_HEIGHT = 42;

}  // namespace

bool QuickEnterLayer::init(int channelNo) {
    _channelNo = channelNo;
    if (!Screen::init()) return false;
    setContentSize(SIZE);
    return true;
}

void QuickEnterLayer::onEnter() {
    Screen::onEnter();
    // The lobby around it takes the touches beside its controls.
    setTouchEnabled(false);
}

void QuickEnterLayer::onExit() {
    // The loading layer hangs on the root and not on this node, so it would outlive this screen,
    // and its handler would call into it.
    stopSearch();
    Screen::onExit();
}

const DungeonChoice& QuickEnterLayer::getChoice() const {
    return _picker->getChoice();
}

// --- What it shows ---

void QuickEnterLayer::build() {
    addAt(this, NinePatch::create("popup1.png", SIZE), centreOf(this), ANCHOR_CENTER, -1);
    addAt(this, makeLabel(text("0830"), 11, WHITE, SHADOW_MEDIUM, FONT_BOLD), {MARGIN, SIZE.height - 20}, ANCHOR_LEFT);
    _picker = DungeonPicker::create({.channelNo = _channelNo,
                                     .choice = DungeonChoice::recall(),
                                     .onChoose = [this](const DungeonChoice&) { showChoice(); }});
    addAt(this, _picker, {SIZE.width / 2, PICTURE_TOP}, ANCHOR_TOP);

    const float width = SIZE.width - 2 * MARGIN;
    NinePatch* note = NinePatch::create("box_general.png", {width, NOTE_HEIGHT});
    note->setColor(BLACK);
    note->setOpacity(80);
    addAt(this, note, {SIZE.width / 2, MARGIN - 3}, ANCHOR_BOTTOM);
    addAt(note, makeParagraph(text("0831"), 8, COLOR_SILVER, width - 10), centreOf(note));
    // Comes after the picker is set, because getChoice reads from it.
    showChoice();
}

void QuickEnterLayer::showChoice() {
    const DungeonChoice& choice = getChoice();
    // Lines and button are made afresh for each choice. On the first call, from build, there are
    // none to remove.
    if (_lines) _lines->removeFromParent();
    _lines = addAt(this, makeChoiceLines(choice, SIZE.width - 2 * MARGIN),
                   {SIZE.width / 2 - DungeonPicker::SIZE.width / 2, PICTURE_TOP - DungeonPicker::SIZE.height - 5},
                   ANCHOR_TOP_LEFT);

    Sprite* bolt = Sprite::create("icon_fatigue2.png");
    bolt->setScale(0.7f);
    std::vector<Node*> caption{makeLabel(text("0832"), 10, WHITE, SHADOW_MEDIUM), bolt};
    // Without a dungeon the caption ends at the bolt; one that needs 5 fatigue adds "- 5".
    if (const Dungeon* dungeon = choice.getDungeon())
        caption.push_back(
            makeLabel("- " + std::to_string(dungeon->getRequiredFatigue()), 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER));
    if (_button) _button->removeFromParent();
    _button = makeButton({.picture = "button0.png", .size = BUTTON, .onClick = [this] { onClickEnter(); }});
    addAt(this, _button, {SIZE.width / 2, BUTTON_HEIGHT});
    addCaptionRow(_button, caption, 5);
}

// --- The search ---

void QuickEnterLayer::onClickEnter() {
    const Dungeon* dungeon = _picker->getChoice().getDungeon();
    if (!dungeon || !dungeon->isEnabled()) {
        // A dungeon that is not enabled and a missing choice are told apart by their texts.
        showError(text(dungeon ? "0349" : "0834"));
        return;
    }
    askPlayer(this, text("0833"), [this] {
        // Read again when the player agrees, so that the search and the fatigue check go by the
        // choice of that moment.
        const Dungeon* chosen = _picker->getChoice().getDungeon();
        if (chosen && !refusesWithoutFatigue(*chosen)) search();
    });
}

void QuickEnterLayer::search() {
    if (_hasGivenUp) return;
    if (_loading) _loading->removeFromParent();
    // Each attempt gets a new layer and thus its full time, even if the one before was cut short
    // by an answer.
    _loading = LoadingLayer::show(screens().getRoot(), text("0835"), ATTEMPT_SECONDS, [this] { searchOnOrGiveUp(); });

    // Counted before the request, so the server gets 1 with the first attempt and 6 with the last.
    ++_attempts;
    const DungeonChoice& choice = getChoice();
    request::quickEnterRoom(_channelNo, texts().getRandom("roomName"), choice.difficulty, choice.chapter, choice.dNo,
                            _attempts);
}

void QuickEnterLayer::giveUp() {
    stopSearch();
    // Nothing here sets this back, so later searches and battles are refused too.
    _hasGivenUp = true;
}

void QuickEnterLayer::stopSearch() {
    _attempts = 0;
    // The member is null before the layer goes; onNotJoined takes a null _loading as the sign that
    // no search runs.
    if (_loading) std::exchange(_loading, nullptr)->removeFromParent();
}

void QuickEnterLayer::searchOnOrGiveUp() {
    // After attempt 5 the test 5 < 6 starts the sixth; after that one 6 < 6 fails, and the player
    // is told.
    if (_attempts < MOST_ATTEMPTS) {
        search();
        return;
    }
    stopSearch();
    showMessage(text("0836"));
}

void QuickEnterLayer::startBattle(BattleEntry entry) {
    if (_hasGivenUp) return;
    // Lets build offer the same dungeon next time, through DungeonChoice::recall.
    getChoice().remember();
    Director::getInstance()->replaceScene(BattleScene::scene(entry));
}

// --- What the server answers ---

void QuickEnterLayer::onNetworkCallback(const ServerMessage& message) {
    // An accepted search needs no step of its own, as the battle is announced under the other two
    // keys.
    static constexpr Reply<QuickEnterLayer> REPLIES[] = {
        {KEY_CHECK_BATTLE_START_COUNT, &QuickEnterLayer::onBattleFormed},
        {KEY_JOINED_QUICK_ROOM, &QuickEnterLayer::onBattleJoined, &QuickEnterLayer::onNotJoined},
        {KEY_QUICK_ENTER_ROOM, &QuickEnterLayer::ignore, &QuickEnterLayer::onSearchRefused},
    };
    answer(this, REPLIES, message);
}

void QuickEnterLayer::onBattleFormed(const ServerMessage& message) {
    // Other messages under this key, or one that does not yet say go, leave the search running.
    if (message["type"].asText() == "quick" && message["isGoBattle"].asInt() == 1) startBattle(ENTRY_FROM_ROOM);
}

void QuickEnterLayer::onBattleJoined(const ServerMessage&) {
    startBattle(ENTRY_INTO_RUNNING);
}

void QuickEnterLayer::onNotJoined(const ServerMessage&) {
    // An answer to a search that has ended.
    if (_loading) searchOnOrGiveUp();
}

void QuickEnterLayer::onSearchRefused(const ServerMessage& message) {
    // A refusal ends the search at once, without using the attempts that are left.
    stopSearch();
    showRefusal(message);
}

}  // namespace game
