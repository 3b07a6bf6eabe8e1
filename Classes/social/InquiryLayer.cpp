/*
 * Finds characters in two ways. A typed name goes straight to showCharacter(), with a pause
 * between searches. A chosen job is kept in _jobNo, ask() requests the best-rated characters of
 * that job, and onBest() replaces the cards with those in the answer. A click on a card leads to
 * showCharacter() as well. The row of jobs and the row of cards are rebuilt as a whole whenever
 * they change, so _jobs and _cards point at the current ones.
 */
#include "social/InquiryLayer.h"

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "growth/CharacterPopup.h"
#include "growth/Stars.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Job.h"
#include "model/Me.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/GreyscaleSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size PANEL{414, 260.5f};
constexpr Size SEARCH{PANEL.width - 40, 50};
constexpr Size BOX{PANEL.width - 40, 150};
constexpr int MAX_NAME = 8;

// The name under which the pause is scheduled; search() asks for it by this name.
constexpr const char* REST = "rest";  // after a search
constexpr float REST_SECONDS = 3;

constexpr Size JOB{44, 45};
// Three cards with gaps of 5 take 3 * 115 + 2 * 5 = 355, which fits from x = 10 into the 374 of
// BOX.
constexpr Size CARD{115, 80};
constexpr float CARDS_Y = BOX.height * 0.345f;
// By place, the best first. The length of this array is also the greatest number of cards that
// onBest() makes.
constexpr Color3B CROWNS[] = {COLOR_GRADE_5, COLOR_LEAF_GREEN, COLOR_STEEL_BLUE};

}  // namespace

void InquiryLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0716")});
    makeSearch();
    Node* heading = addAt(getPanel(), Sprite::create("info_bg2.png"), {PANEL.width / 2, PANEL.height - 88});
    addAt(heading, makeLabel(text("0720"), 9.5f, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD), centreOf(heading));
    _panel = addAt(getPanel(), NinePatch::create("info_bg.png", BOX), {PANEL.width / 2, 93});
    const Character* me = myCharacter();
    // Starts with the job of the player's own character, or with job 1 if there is no character or
    // it has no job. This must be set before makeJobs(), which marks the chosen button by it.
    _jobNo = me && me->getJob() ? me->getJob()->getNo() : 1;
    makeJobs();
}

// --- By name ---

void InquiryLayer::makeSearch() {
    NinePatch* strip =
        addAt(getPanel(), NinePatch::create("info_bg.png", SEARCH), {PANEL.width / 2, PANEL.height - 45});
    const float middle = SEARCH.height / 2;
    Label* label = makeLabel(text("0719"), 8.5f);
    // At most 374 - 220 = 154 wide, so from x = 15 it ends by 169, before the field that begins at
    // 227 - 50 = 177.
    fitWidth(label, SEARCH.width - 220);
    addAt(strip, label, {15, middle}, ANCHOR_LEFT);
    _name = makeTextField({100, 22}, text("0718"), MAX_NAME, 8);
    _name->setDelegate(this);
    addAt(strip, _name, {SEARCH.width - 147, middle});
    _search = makeButton({.picture = "button3.png",
                          .size = {85, 29},
                          .text = text("0717"),
                          .fontSize = 11,
                          .font = FONT_BOLD,
                          .onClick = [this] { search(); }});
    addAt(strip, _search, {SEARCH.width - 50, middle - 1});
}

void InquiryLayer::search() {
    // The scheduled callback itself serves as the flag for the pause, so no separate variable has
    // to be reset. An empty name is refused without starting a pause.
    if (isScheduled(REST)) {
        showError(text("0147"));
    } else if (_name->getText().empty()) {
        showError(text("0415"));
    } else {
        // For the three seconds of the pause the button wears another picture but still takes
        // clicks, which get the message above.
        _search->setPicture(ControlState::Normal, "button1.png");
        scheduleOnce(REST, REST_SECONDS, [this](float) { _search->setPicture(ControlState::Normal, "button3.png"); });
        showCharacter({.name = _name->getText()});
    }
}

// --- By job ---

void InquiryLayer::chooseJob(int jobNo) {
    if (jobNo == _jobNo) return;
    _jobNo = jobNo;
    // The buttons are made anew because frame and face both depend on which job is chosen.
    makeJobs();
    ask();
}

void InquiryLayer::makeJobs() {
    // Null on the first call, from build().
    if (_jobs) _jobs->removeFromParent();
    std::vector<Node*> buttons;
    for (const auto& job : gameData().getJobs()) buttons.push_back(makeJobButton(*job));
    _jobs = addAt(_panel, sideBySide(buttons, 4), {BOX.width / 2, BOX.height - 28});
}

RVKControlButton* InquiryLayer::makeJobButton(Job& job) {
    const bool isChosen = job.getNo() == _jobNo;
    const auto choose = [this, kept = RefPtr<Job>(&job)] {
        // chooseJob() makes the same test, but the narration must not start again either when the
        // chosen job is clicked.
        if (kept->getNo() == _jobNo) return;
        chooseJob(kept->getNo());
        _narration.play(*kept);
    };
    RVKControlButton* button =
        makeButton({.picture = isChosen ? "box_character.png" : "box_character_2.png", .size = JOB, .onClick = choose});
    button->setScale(0.82f);
    // The skin that a job begins with has its number.
    const JobSkin* skin = gameData().findJobSkin(job.getNo());
    // Without a skin, or with one that names no image, the button keeps its frame and has no face.
    // Otherwise the chosen job shows its face in colour and the others in grey.
    const std::string face = skin ? skin->getImageFileName() : "";
    if (!face.empty())
        addAt(button, isChosen ? createSpriteFromWritablePath(face) : makeGreyscaleSprite(getDownloadedPath(face)),
              centreOf(button), ANCHOR_CENTER, 1);
    return button;
}

// --- The best ---

void InquiryLayer::ask() {
    request::getTopRateCharacter(_jobNo);
}

void InquiryLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<InquiryLayer> REPLIES[] = {{KEY_GET_TOP_RATE_CHARACTER, &InquiryLayer::onBest}};
    answer(this, REPLIES, message);
}

void InquiryLayer::onBest(const ServerMessage& message) {
    // This may be the row of cards or the label that stands in for it; either has to go before the
    // new one is added.
    if (_cards) _cards->removeFromParent();
    std::vector<Node*> cards;
    for (const JsonView& entry : message["topCharacterList"]) {
        // The place of a card is the number of cards before it, so it runs from 0 to 2 and stays a
        // valid index into CROWNS. Further entries of the answer are ignored.
        if (cards.size() == std::size(CROWNS)) break;
        cards.push_back(makeCard({Character::create(entry), entry["rateAvg"].asFloat(), entry["count"].asInt()},
                                 static_cast<int>(cards.size())));
    }
    // An empty answer gives a label in the middle of the box; cards are lined up from the left
    // edge, so one or two of them do not stand centred.
    _cards = cards.empty() ? static_cast<Node*>(makeLabel(text("0728"), 8)) : sideBySide(cards, 5);
    addAt(_panel, _cards, cards.empty() ? Vec2{BOX.width / 2, CARDS_Y} : Vec2{10, CARDS_Y},
          cards.empty() ? ANCHOR_CENTER : ANCHOR_LEFT);
}

// `place` counts from 0 and must be below the length of CROWNS; the crown shows it counted from 1.
Node* InquiryLayer::makeCard(const Best& best, int place) const {
    constexpr float TEXT_X = 44;
    const Character& character = *best.character;
    RVKControlButton* card =
        makeButton({.picture = "list_bg7.png", .size = CARD, .onClick = [name = character.getName()] {
                        showCharacter({.name = name});
                    }});
    addAt(card, makeFace(character), {24, CARD.height - 24}, ANCHOR_CENTER, 1);
    Sprite* crown = addAt(card, Sprite::create("crown_white.png"), {5, CARD.height}, ANCHOR_CENTER, 2);
    // The crowns shrink with the place: 1.2, 1.1 and 1.0.
    crown->setScale(1.2f - 0.1f * static_cast<float>(place));
    crown->setColor(CROWNS[place]);
    addAt(crown, BitmapLabel::create({.text = std::to_string(place + 1), .font = BM_FONT_PRICE}),
          {crown->getWidth() / 2, crown->getHeight() * 0.45f});

    Label* name = makeLabel(character.getName(), 10.5f, WHITE, SHADOW_MEDIUM, FONT_BOLD);
    // Leaves 115 - 44 - 5 = 66 for the name beside the face; the guild line below has the same
    // limit.
    fitWidth(name, CARD.width - TEXT_X - 5);
    addAt(card, name, {TEXT_X, CARD.height - 16}, ANCHOR_LEFT, 1);
    // A guild number of 0 means that the character belongs to none, and the line stays empty.
    if (const Guild* guild = character.getGuild(); guild->getNo() > 0) {
        Sprite* emblem = makeEmblemPicture(*guild);
        emblem->setScale(0.35f);
        Node* line = sideBySide({emblem, makeLabel(guild->getName(), 9)}, 2);
        fitWidth(line, CARD.width - TEXT_X - 5);
        addAt(card, line, {TEXT_X, CARD.height - 32}, ANCHOR_LEFT, 1);
    }
    addAt(card, makeStars(best.rating, 0.75f), {CARD.width / 2, CARD.height - 52}, ANCHOR_CENTER, 1);
    addAt(card, makeLabel(text("0723", best.votes), 8), {CARD.width / 2, CARD.height - 68.5f}, ANCHOR_CENTER, 1);
    return card;
}

}  // namespace game
