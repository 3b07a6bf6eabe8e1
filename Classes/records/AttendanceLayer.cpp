/*
 * Runs the daily draw as a chain of steps, each started by the end of the one before. init fills
 * the card from the reply, build claims what is left over and shows the board, and the draw button
 * sends the request. A drawn number starts the roulette, which ends in land. From there one alert
 * after the other leads through celebrateNext until _claimed is empty and endDay lets the player
 * go. The visibility of the close button doubles as the flag for whether the player may leave, and
 * the NO_ANSWER timer tells whether a reply is still awaited.
 */
#include "records/AttendanceLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "network/BingoRequests.h"
#include "records/BingoBoard.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reveal.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int MESSAGE = 9900;  // the tag of the alert that waits for the player

constexpr Size PANEL{430, 240};
constexpr float BANNER_RISE = 25;
constexpr float OPENS_AFTER = 0.5f;
constexpr Rect NOTES{{220, 17.5f}, {190, 190}};
constexpr float NOTE_WIDTH = 175;
constexpr Size DRAW_BUTTON{144, 24};

// Must be a multiple of STOPS_A_ROUND, because turnRoulette looks for the end only when a round is
// full.
constexpr int STOPS = 40;
constexpr int STOPS_A_ROUND = 4;  // after which the roulette runs faster
// Seconds between stops. Each full round multiplies them by FASTER: 0.25, 0.167, 0.111 and so on,
// down to about 0.0098 in the ninth round; the tenth is then set to SHORTEST_INTERVAL.
constexpr float FIRST_INTERVAL = 0.25f;
constexpr float SHORTEST_INTERVAL = 0.01f;
constexpr float FASTER = 2.0f / 3;
constexpr int LAST_FREE_CELLS = 24;  // from so many marks on nothing is left to choose from

constexpr const char* ROULETTE = "roulette";
constexpr const char* NO_ANSWER = "no answer";
constexpr float LONGEST_WAIT = 15;

// Above the panel; a low screen shows both smaller.
void makeRoomForBanner(Node* panel) {
    const float height = Director::getInstance()->getVisibleSize().height;
    const float top = Director::getInstance()->getVisibleOrigin().y + height;
    // Panel and banner together need 240 + 25 = 265. At a visible height of 212 the scale is at
    // most 0.8; the centre then lies no higher than 212 - 145 * 0.8 = 96 above the origin, which
    // is just the room the lower half takes.
    const float scale = std::min(panel->getScale(), height / (PANEL.height + BANNER_RISE));
    panel->setScale(scale);
    panel->setPositionY(std::min(panel->getPositionY(), top - (PANEL.height / 2 + BANNER_RISE) * scale));
}

}  // namespace

bool AttendanceLayer::init(const JsonView& reply) {
    _info = JsonDocument::copy(reply["bingoInfo"]);
    _isAvailable = reply["isAvailable"].asInt() == 1;
    _card.read(_info);
    return Popup::init();
}

void AttendanceLayer::build() {
    NinePatch* panel = makePanel({.size = PANEL, .dims = false, .closeButton = false, .growFrom = 1});
    // An action still running on the panel could overwrite the scale that makeRoomForBanner sets
    // next.
    panel->stopAllActions();
    makeRoomForBanner(panel);
    revealAfter(panel, OPENS_AFTER);
    addAt(panel, Sprite::create("banner_bingo.png"), {PANEL.width / 2, PANEL.height}, ANCHOR_CENTER, 11)
        ->setScale(1.1f);
    _close = addCloseButton();
    _close->setVisible(false);

    // What an earlier visit has left over needs no ceremony.
    claimRewards();
    _claimed.clear();
    // Made after claimRewards, so that the lines claimed just now already appear covered and
    // linked up.
    _board = addAt(panel, BingoBoard::create(_card), {}, ANCHOR_BOTTOM_LEFT);
    addWords();
    addDrawButton();
    if (!_isAvailable) letGo(0.5f);
}

void AttendanceLayer::addWords() {
    _count = makeLabel("", 11, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(getPanel(), _count, {14, 222}, ANCHOR_LEFT);
    // Fills the label first, because its width decides where the next words start.
    showCount();
    addAt(getPanel(), makeLabel(text("0083"), 8, COLOR_SILVER), {15 + _count->getWidth(), 222}, ANCHOR_LEFT);

    addAt(getPanel(), NinePatch::create("popup3_bg.png", NOTES.size), NOTES.origin, ANCHOR_BOTTOM_LEFT);
    const int daysLeft = _info["remain_date"].asInt();
    Node* left = daysLeft == 0
                     ? makeLabel(text("0086"), 10, COLOR_GOLD)
                     : sideBySide({makeLabel(std::to_string(daysLeft), 14, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER),
                                   makeLabel(text(daysLeft == 1 ? "lastButOneDay" : "0085"), 9)},
                                  1);
    Label* until = makeLabel(text("0587", _info["until"].asText()), 8, COLOR_SILVER);
    fitWidth(until, NOTE_WIDTH);
    addAt(getPanel(),
          oneBelowAnother({until, left, makeLabel(text("0087"), 12, COLOR_LEAF_GREEN, SHADOW_MEDIUM, FONT_BOLD),
                           makeParagraph(text("0088"), 9.5f, WHITE, NOTE_WIDTH)},
                          8),
          {NOTES.midX() - NOTE_WIDTH / 2, NOTES.maxY() - 10}, ANCHOR_TOP_LEFT);
}

void AttendanceLayer::addDrawButton() {
    _draw = makeButton(
        {.picture = "button3s.png", .size = DRAW_BUTTON, .text = "BINGO!", .onClick = [this] { drawNumber(); }});
    _draw->setPicture(ControlState::Disabled, "button1s.png");
    _draw->setEnabled(_isAvailable);
    addAt(getPanel(), _draw, {PANEL.width * 0.75f - 5, PANEL.height * 0.2f - 10}, ANCHOR_CENTER, 40);
}

void AttendanceLayer::showCount() {
    _count->setText(std::to_string(_card.countMarks()) + " / " + std::to_string(BingoCard::CELLS));
}

// --- Leaving ---

void AttendanceLayer::letGo(float fadeSeconds) {
    // A second call must not restart the fade: the timeout may have shown the button long before
    // endDay.
    if (_close->isVisible()) return;
    _close->setVisible(true);
    _close->setOpacity(0);
    _close->runAction(action::fadeIn(fadeSeconds));
}

void AttendanceLayer::onClickClose() {
    if (_close->isVisible()) {
        removeFromParent();
    } else {
        showError(text("0588"));
    }
}

// A new day begins: the board opens anew if it has something to draw.
void AttendanceLayer::onNotification(const ServerMessage& message) {
    if (!message.is(KEY_CHANGE_TODAY_CHALLENGE)) return;
    if (Screen* root = screens().getRoot()) root->removeChildByTag(MESSAGE);
    removeFromParent();
    request::getBingoInfo();
}

// --- The draw ---

void AttendanceLayer::drawNumber() {
    Settings* settings = Settings::getInstance();
    settings->setText("attendanceTime", settings->getText("currentTime"));
    settings->flush();
    _board->showLights(false);
    _draw->setEnabled(false);
    request::checkBingo(-1);
    // After 15 seconds without an answer the player may try again or leave. An answer in time
    // cancels this timer; a later one is still taken up by onDrawn, which disables the button
    // again.
    scheduleOnce(NO_ANSWER, LONGEST_WAIT, [this](float) {
        _draw->setEnabled(true);
        letGo(0.25f);
    });
}

void AttendanceLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<AttendanceLayer> REPLIES[] = {
        {KEY_CHECK_BINGO, &AttendanceLayer::onDrawn, &AttendanceLayer::onNotDrawn},
        {KEY_GET_BINGO_REWARD, &AttendanceLayer::ignore, &AttendanceLayer::onRewardRefused},
        {KEY_GET_BINGO_INFO, &AttendanceLayer::onBoard, &AttendanceLayer::ignore},
    };
    answer(this, REPLIES, message);
}

// The number may have been drawn, though nobody will say so any more.
void AttendanceLayer::onReconnect() {
    if (isScheduled(NO_ANSWER)) request::getBingoInfo();
}

// Another board shows how it stands.
void AttendanceLayer::onBoard(const ServerMessage& message) {
    if (!isScheduled(NO_ANSWER)) return;
    // The new popup goes in first: once this one is removed, it has no parent left to add to.
    getParent()->addChild(create(message.json()));
    removeFromParent();
}

void AttendanceLayer::onNotDrawn(const ServerMessage& message) {
    unschedule(NO_ANSWER);
    showError(message.getText());
    _draw->setEnabled(true);
    letGo(0.25f);
}

// The ceremony goes on; the server offers the reward again the next time.
void AttendanceLayer::onRewardRefused(const ServerMessage& message) {
    showError(message.getText());
}

void AttendanceLayer::onDrawn(const ServerMessage& message) {
    unschedule(NO_ANSWER);
    _draw->setEnabled(false);
    // A repeated answer must not start a second roulette or replace the number it is running to.
    if (_drawnNo > 0) return;
    const int no = message["selectNumber"].asInt();
    // Without a number that can still be marked there is nothing to run to, so the day ends at
    // once.
    if (no < 1 || no > BingoCard::CELLS || _card.isMarked(no)) {
        endDay();
        return;
    }
    _drawnNo = no;
    _diamonds = message["rewardDiamond"].asInt64();
    startRoulette();
}

void AttendanceLayer::startRoulette() {
    // turnRoulette needs two unmarked numbers to choose between. From LAST_FREE_CELLS marks on,
    // the count starts at 39, so the very first stop frames the drawn number and ends the run.
    _stop = _card.countMarks() >= LAST_FREE_CELLS ? STOPS - 1 : 0;
    _interval = FIRST_INTERVAL;
    schedule(ROULETTE, _interval, [this](float) { turnRoulette(); });
}

// Frames one number after the other, ever faster, and the drawn one last.
void AttendanceLayer::turnRoulette() {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_bingo.mp3");
    int no = _drawnNo;
    // Only the last stop keeps the drawn number. The others pick one that is neither marked nor
    // framed just now, so the frame moves at each of them.
    if (_stop < STOPS - 1) {
        do no = randomInt(1, BingoCard::CELLS);
        while (no == _framedNo || _card.isMarked(no));
    }
    _framedNo = no;
    _board->frame(no);
    if (++_stop % STOPS_A_ROUND != 0) return;
    unschedule(ROULETTE);
    if (_stop >= STOPS) {
        land();
        return;
    }
    _interval = _interval > SHORTEST_INTERVAL ? _interval * FASTER : SHORTEST_INTERVAL;
    schedule(ROULETTE, _interval, [this](float) { turnRoulette(); });
}

void AttendanceLayer::land() {
    // The card is marked first, because showCount and claimLines both read the marks. _claimed is
    // filled right away, before the alert that follows the blinking leads to celebrateNext.
    _card.mark(_drawnNo);
    showCount();
    _board->mark(_drawnNo, [this] { say({.message = text("0589", _diamonds)}); });
    claimRewards();
    for (const int line : _claimed) _board->complete(line);
}

// --- Complete lines ---

void AttendanceLayer::claimRewards() {
    // claimLines also notes the lines as received, so a second call doesn't ask for them again.
    _claimed = _card.claimLines();
    if (!_claimed.empty()) request::getBingoReward(ValueList(_claimed.begin(), _claimed.end()));
}

// Rows first, then columns, then the whole board; each waits until the player has seen the reward before it.
void AttendanceLayer::celebrateNext() {
    if (_claimed.empty()) {
        endDay();
        return;
    }
    const int line = _claimed.front();
    _claimed.erase(_claimed.begin());
    _board->celebrate(line, [this, line] { handOver(line); });
}

void AttendanceLayer::handOver(int line) {
    player().setUnreadPostCount(player().getUnreadPostCount() + 1);
    screens().refreshNews();
    say({.message = text("0590"), .item = _card.getLine(line).reward});
}

// The next ceremony waits until the player has read it.
void AttendanceLayer::say(AlertOptions message) {
    // The caller brings the words and the item; the closing is set here, so that each alert leads
    // on to the next line or to endDay.
    message.label1 = text(TEXT_OK);
    message.onClose = [this] { celebrateNext(); };
    message.asker = this;
    if (Alert* alert = Alert::show(std::move(message))) alert->setTag(MESSAGE);
}

void AttendanceLayer::endDay() {
    _board->showLights(true);
    letGo(0.25f);
}

}  // namespace game
