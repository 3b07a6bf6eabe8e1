/*
 * Shows how a character has been rated and lets the player vote on it or block it. ask() fetches
 * the rating, onRating() stores it in _rating, and refresh() rebuilds the whole column from that
 * alone. After a vote the player's own stars change at once, while the average is asked for again.
 * A scheduled entry named REST marks the ten seconds in which no further vote is sent.
 */
#include "growth/CharacterRateLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "growth/CharacterSheet.h"
#include "growth/Stars.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reply.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size BOX{144, 75};
constexpr float STAR_SCALE = 0.9f;
constexpr float GAP = 5;

constexpr const char* REST = "rest";  // after a vote
constexpr float REST_SECONDS = 10;

// A box with a heading, something in its middle, and a line below that.
Node* makeBox(const std::string& title, Color3B titleColor, Node* middle, const std::string& line) {
    constexpr float MARGIN = 8;
    NinePatch* box = NinePatch::create("popup2.png", BOX);
    Label* heading = makeLabel(title, 10, titleColor, SHADOW_LARGE, FONT_BOLD);
    Label* words = makeLabel(line, 8.5f);
    // Long words are held to 144 - 16 = 128, so they keep clear of the frame on both sides.
    for (Node* node : {heading, words}) fitWidth(node, BOX.width - 2 * MARGIN);
    addAt(box, heading, {BOX.width / 2, BOX.height - 15});
    addAt(box, middle, centreOf(box));
    addAt(box, words, {BOX.width / 2, 15});
    return box;
}

Node* makeHint(const std::string& words) {
    constexpr Size MARGIN{8, 6};
    Label* hint = makeParagraph(words, 9, WHITE, BOX.width - 2 * MARGIN.width);
    // The height follows the wrapped text: a paragraph 40 high gets a box of 52.
    NinePatch* box = NinePatch::create("popup2.png", {BOX.width, hint->getHeight() + 2 * MARGIN.height});
    addAt(box, hint, centreOf(box));
    return box;
}

}  // namespace

bool CharacterRateLayer::init(int characterNo, const std::string& name) {
    _characterNo = characterNo;
    _name = name;
    if (!Screen::init()) return false;
    setContentSize({BOX.width, CharacterSheet::SIZE.height});
    return true;
}

void CharacterRateLayer::onEnter() {
    Screen::onEnter();
    setTouchEnabled(false);  // beside its buttons the sheet is touched
}

void CharacterRateLayer::ask() {
    request::getCharacterRate(_characterNo);
}

// --- What it shows ---

void CharacterRateLayer::refresh() {
    if (_shown) _shown->removeFromParent();
    std::vector<Node*> parts{makeAverage()};
    // Stars and the block button appear only for somebody else's character on which a vote is
    // allowed. Otherwise a hint takes their place, with one text for the player's own character
    // and another for a vote that is not allowed.
    if (!_rating.isMyCharacter && _rating.mayVote) {
        parts.push_back(makeMine());
        parts.push_back(makeButton({.picture = "button2.png",
                                    .size = {BOX.width, 27},
                                    .text = text("0732"),
                                    .textColor = COLOR_GOLD,
                                    .onClick = [this] { offerToBlock(); }}));
    } else {
        parts.push_back(makeHint(text(_rating.isMyCharacter ? "0734" : "0735")));
    }
    // Hung from the top left corner, so the column starts at the same height however many parts it
    // has.
    _shown = addAt(this, oneBelowAnother(parts, GAP), {0, getHeight()}, ANCHOR_TOP_LEFT);
}

Node* CharacterRateLayer::makeAverage() const {
    return makeBox(text("0721"), WHITE, makeStars(_rating.average, STAR_SCALE), text("0723", _rating.votes));
}

Node* CharacterRateLayer::makeMine() {
    std::vector<Node*> stars;
    // Stars up to the player's own vote get the filled picture: with a vote of 3, the fourth and
    // later ones show "star_bg.png". Each button sends its own number.
    for (int star = 1; star <= STAR_COUNT; ++star) {
        // Makes no sound.
        RVKControlButton* button = RVKControlButton::create(star <= _rating.mine ? "star2.png" : "star_bg.png");
        button->onClick([this, star] { vote(star); });
        button->setScale(STAR_SCALE);
        stars.push_back(button);
    }
    // A vote of 0 means the player has not voted yet, and the line below the stars changes with
    // it.
    return makeBox(text("0722"), COLOR_PALE_YELLOW, sideBySide(stars, 1), text(_rating.mine > 0 ? "0724" : "0725"));
}

// --- What the player does ---

void CharacterRateLayer::vote(int stars) {
    // The rest is checked before startWaiting(), so a vote made too early shows an error and
    // leaves no wait behind.
    if (isScheduled(REST)) {
        showError(text("0147"));
    } else if (startWaiting(this, KEY_VOTE_CHARACTER_RATE)) {
        request::voteCharacterRate(_characterNo, stars);
    }
}

void CharacterRateLayer::offerToBlock() {
    Alert::show({.message = text("0729"),
                 .label1 = text("0002"),
                 .label2 = text("0001"),
                 .onButton2 =
                     [this, no = _characterNo, name = _name] {
                         // Runs only after the second button was pressed. The number and name were
                         // copied when the question was put.
                         if (startWaiting(this, KEY_ADD_BLACK_CHARACTER)) request::addBlackCharacter(no, name);
                     },
                 .asker = this});
}

// --- What the server answers ---

void CharacterRateLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<CharacterRateLayer> REPLIES[] = {
        {KEY_GET_CHARACTER_RATE, &CharacterRateLayer::onRating},
        {KEY_VOTE_CHARACTER_RATE, &CharacterRateLayer::onVoted},
        {KEY_ADD_BLACK_CHARACTER, &CharacterRateLayer::onBlocked},
    };
    // Another character's card may have been closed before its answer.
    if (message.mayAnswer("targetCNo", _characterNo)) answer(this, REPLIES, message);
}

void CharacterRateLayer::onRating(const ServerMessage& message) {
    // The keys "isMycharacter" and "isVaild" have to stay spelled like this to match the message.
    // Both flags hold only for a value of exactly 1.
    _rating = {.average = message["targetRate"].asFloat(),
               .votes = message["targetVoteCount"].asInt(),
               .mine = message["myRate"].asInt(),
               .isMyCharacter = message["isMycharacter"].asInt() == 1,
               .mayVote = message["isVaild"].asInt() == 1};
    refresh();
}

void CharacterRateLayer::onVoted(const ServerMessage& message) {
    // Puts in the new vote and hands back the old one in a single step. From 0 to 4 counts as the
    // first vote, from 3 to 4 as a change, and the message differs.
    const bool isFirst = std::exchange(_rating.mine, message["rate"].asInt()) == 0;
    refresh();
    showSpeech(WHITE, text(isFirst ? "0726" : "0727"), "");
    // The callback does nothing; what counts is that the entry exists, because vote() looks for it
    // with isScheduled(). It is gone after ten seconds, and votes are taken again.
    scheduleOnce(REST, REST_SECONDS, [](float) {});
    // The average has changed with it.
    ask();
}

void CharacterRateLayer::onBlocked(const ServerMessage& message) {
    // Only the server's words are shown; _rating and the boxes stay as they were.
    showMessage(message.getText());
}

}  // namespace game
