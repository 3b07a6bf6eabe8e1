/*
 * Draws one dungeon and one fring side by side with what can be done, and turns the player's
 * choice into a server request. show() stores the plan and rebuilds all that hangs under _content
 * from it. Most clicks first ask a question, and its answer starts the waiting and sends the
 * request. Replies pass through isMeant, which holds back those about another fring, and the
 * handlers then tell the owner through the callbacks in _options. The plan can change while a
 * question is open, so the answers test _plan.fring again.
 */
#include "fring/FringDetailPopup.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Touch.h"
#include "fring/AdventureTime.h"
#include "fring/FringIcon.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "model/Player.h"
#include "network/FringRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/MonsterFace.h"
#include "toolkit/Popup.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Shade.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float MARGIN = 8;
constexpr Size BACK{46, 20};
constexpr Size PICTURE{133, 81};
// One margin from the left edge: 8 and half of 133 make 74.5.
constexpr Vec2 PICTURE_CENTRE{MARGIN + PICTURE.width / 2, 138};
constexpr Vec2 BOSS{196, 136};
constexpr Rect BOX{MARGIN, 14, FringDetailPopup::SIZE.width - 2 * MARGIN, 80};  // over the button below the map
constexpr float COLUMN = 0.56f * BOX.size.width;  // what is told of the fring; the rest is for what it does
constexpr Size ACTION{88, 22};
constexpr int DIMMED = 120;

// Catches the eye, and can be read at any moment.
Label* makeBlinkingLabel(const char* key, float size, float width) {
    Label* label = makeLabel(text(key), size, WHITE, SHADOW_LARGE);
    fitWidth(label, width);
    // One round takes two seconds: a second at full strength, then half a second down to 120 of
    // 255 and half a second back.
    label->runAction(action::repeatForever(
        action::sequence({action::delay(1), action::fadeTo(0.5f, DIMMED), action::fadeTo(0.5f, 255)})));
    return label;
}

Node* makeFact(const char* caption, const std::string& fact, Color3B color = COLOR_LIGHT_GREY) {
    return sideBySide({makeLabel(text(caption), 7, COLOR_SILVER), makeLabel(fact, 7.5f, color)}, 4);
}

}  // namespace

bool FringDetailPopup::init(FringDetailOptions options) {
    _options = std::move(options);
    const bool isReady = Screen::init();
    // Set after Screen::init, so the popup's own size has the last word.
    setContentSize(SIZE);
    return isReady;
}

bool FringDetailPopup::onTouchBegan(Touch* touch) {
    // Touches that begin outside the popup are not claimed.
    return getStageRect(this).contains(touch->getLocation());
}

void FringDetailPopup::show(FringPlan plan) {
    // What was asked was about another one.
    const bool isSame = plan.fring && _plan.fring && plan.fring->getRNo() == _plan.fring->getRNo();
    // isSame compares with the plan still in place, so this must come before _plan is replaced. A
    // redraw for the same fring leaves the question open; if either plan has no fring, it is
    // closed.
    if (_question && !isSame) std::exchange(_question, nullptr)->removeFromParent();
    _plan = std::move(plan);
    // _face lies inside the old content and goes with it; addFring sets it again below.
    if (_content) _content->removeFromParent();
    _content = addAt(this, NinePatch::create("map_bg1.png", SIZE), {}, ANCHOR_BOTTOM_LEFT);
    RVKControlButton* back =
        makeButton({.picture = "btn_back.png", .size = BACK, .text = text("0198"), .fontSize = 8, .onClick = [this] {
                        _options.onClose();
                    }});
    addAt(_content, back, {MARGIN, SIZE.height - 5}, ANCHOR_TOP_LEFT);
    addDungeon();
    addFring();
}

// --- The dungeon ---

void FringDetailPopup::addDungeon() {
    const Dungeon* dungeon = gameData().findDungeon(_plan.dungeonNo);
    if (!dungeon) {
        addEmptyDungeon();
        return;
    }
    Label* chapter = makeLabel(dungeon->getChapterName(), 8.5f, COLOR_LIGHT_GREY, SHADOW_MEDIUM);
    // The name shares its row with the back button, so that button's width and a margin are taken
    // off.
    fitWidth(chapter, PICTURE.width - BACK.width - MARGIN);
    addAt(_content, chapter, {2 * MARGIN + BACK.width, SIZE.height - 5 - BACK.height / 2}, ANCHOR_LEFT);
    Sprite* picture = addAt(_content, makeDungeonThumb(*dungeon, DungeonThumb::SmallName), PICTURE_CENTRE);
    addRates(picture);
    Node* frame = addAt(_content, NinePatch::create("map_frame1.png", PICTURE), PICTURE_CENTRE, ANCHOR_CENTER, 1);
    Label* status = makeBlinkingLabel(getStatusKey(), 9, PICTURE.width - 20);
    addShade(status);
    addAt(frame, status, centreOf(frame));

    const MonsterKind* boss = gameData().findMonsterKind(dungeon->getBossNo());
    Node* face = addAt(_content, makeMonsterFace(boss, 0.9f), BOSS);
    // 0.45 is half of the 0.9 given to makeMonsterFace, which puts this caption just above the
    // face and the name below it.
    addAt(_content, makeLabel(text("0359"), 8, COLOR_SILVER), BOSS + Vec2{0, face->getHeight() * 0.45f + 8});
    // The face and its caption are drawn even when the boss is not known; only the name needs one.
    if (!boss) return;
    Label* name = makeLabel(boss->getName(), 7.5f, COLOR_GOLD);
    fitWidth(name, SIZE.width - PICTURE.width - 3 * MARGIN);
    addAt(_content, name, BOSS - Vec2{0, face->getHeight() * 0.45f + 7});
}

// A touch on it leads back to the map, where dungeons are.
void FringDetailPopup::addEmptyDungeon() {
    const Size size{SIZE.width - 2 * MARGIN, PICTURE.height};
    NinePatch* frame = NinePatch::create("map_frame1.png", size);
    Label* hint = makeLabel(text("0947"), 9, COLOR_CREAM, SHADOW_MEDIUM);
    fitWidth(hint, size.width - 10);
    addAt(frame, hint, centreOf(frame) - Vec2{0, 9});
    addAt(frame, makeBlinkingLabel("0917", 9, size.width - 10), centreOf(frame) + Vec2{0, 9});
    // The button has no picture of its own: the frame of the same size laid on it gives it its
    // look.
    RVKControlButton* place = makeButton({.size = size, .onClick = [this] { _options.onClose(); }});
    addAt(place, frame, centreOf(place));
    addAt(_content, place, {SIZE.width / 2, PICTURE_CENTRE.y});
}

void FringDetailPopup::addRates(Node* picture) {
    std::vector<Node*> words{makeLabel(text("0877", text("0331"), _plan.successRate), 8, COLOR_GOLD, SHADOW_MEDIUM)};
    // With a default rate of 40 and a success rate of 55 the player reads "(40%+15%)". A fring
    // that adds nothing gets "( - )", and without a fring there is no second part.
    const int gain = _plan.successRate - _plan.defaultRate;
    if (gain > 0) {
        const std::string sum = formatText("(%d%%+%d%%)", _plan.defaultRate, gain);
        words.push_back(makeLabel(sum, 7.5f, COLOR_LEAF_GREEN, SHADOW_MEDIUM));
    } else if (_plan.fring) {
        words.push_back(makeLabel("( - )", 7.5f, COLOR_SILVER, SHADOW_MEDIUM));
    }
    Node* rates = sideBySide(words, 3);
    fitWidth(rates, picture->getWidth() - 16);
    addShade(rates);
    // Held by its right end, so a longer row grows to the left and stays on the picture.
    addAt(picture, rates, {picture->getWidth() - 8, 10}, ANCHOR_RIGHT);
}

const char* FringDetailPopup::getStatusKey() const {
    if (!_plan.fring) return "0880";
    // Tested before isComplete, which is asked only about a fring that is away.
    if (!_plan.fring->isAdventuring()) return "0879";
    return _plan.fring->isComplete() ? "0867" : "0878";
}

// --- The fring ---

void FringDetailPopup::addFring() {
    NinePatch* box = addAt(_content, NinePatch::create("box_fring.png", BOX.size), BOX.origin, ANCHOR_BOTTOM_LEFT);
    // Emptied first, because a plan without a fring makes no new face and the pointer would lead
    // to the removed one.
    _face = nullptr;
    if (!_plan.fring) {
        addAt(box, makeBlinkingLabel("0881", 8, BOX.size.width - 16), centreOf(box));
        return;
    }
    const Fring& fring = *_plan.fring;
    const float top = BOX.size.height - 9;
    _face = addAt(box, makeFringIcon(fring, true), {MARGIN, top}, ANCHOR_TOP_LEFT, 1);
    const float left = MARGIN + _face->getWidth() + 7;
    Label* name = makeLabel(fring.getName(), 9, WHITE, SHADOW_MEDIUM);
    Label* level = makeLabel("LV " + std::to_string(fring.getLevel()), 8, WHITE, SHADOW_SMALL, FONT_NUMBER);
    Node* growth = sideBySide(
        {makeLabel(text("0882"), 7, COLOR_SILVER), level, makeLabel(fring.getGradeName(), 7.5f, fring.getGradeColor())},
        4);
    for (Node* line : std::initializer_list<Node*>{name, growth}) fitWidth(line, COLUMN - left - 4);
    addAt(box, name, {left, top - 9}, ANCHOR_LEFT);
    addAt(box, growth, {left, top - 25}, ANCHOR_LEFT);

    const Dungeon* dungeon = gameData().findDungeon(_plan.dungeonNo);
    // The caption turns green when the chosen dungeon lies in the fring's special chapter; without
    // a dungeon it stays grey.
    const bool isHome = dungeon && dungeon->getChapter() == fring.getSpecialChapter();
    Node* home =
        makeFact("0885", text("0884", fring.getSpecialChapter()), isHome ? COLOR_LEAF_GREEN : COLOR_LIGHT_GREY);
    Node* trip = makeFact("0887", text("0886", fring.getCoolTime() / 60));
    Node* facts = oneBelowAnother({home, trip}, 3);
    fitWidth(facts, COLUMN - 2 * MARGIN);
    addAt(box, facts, {MARGIN + 1, 19}, ANCHOR_LEFT);

    ColorLayer* divider = ColorLayer::create({COLOR_GREY, 197}, {0.5f, 0.7f * BOX.size.height});
    addAt(box, divider, {COLUMN, BOX.size.height / 2}, ANCHOR_CENTER);
    addAction(box);
}

void FringDetailPopup::addAction(Node* box) {
    // Needs a fring in the plan; addFring returns before calling this when there is none.
    const Fring& fring = *_plan.fring;
    const Vec2 middle{(COLUMN + BOX.size.width) / 2, BOX.size.height / 2};
    const float width = BOX.size.width - COLUMN - 8;
    Node* button = makeActionButton();
    Label* state = nullptr;
    if (!fring.isAdventuring()) {
        state = makeLabel(text("0917"), 8, COLOR_SILVER);
        fitWidth(state, width);
    } else if (fring.isComplete()) {
        state = makeLabel(text("0867"), 8, COLOR_LEAF_GREEN, SHADOW_SMALL, FONT_BOLD);
        fitWidth(state, width);
    } else {
        state = makeTimeLabel(fring, 8, width);
    }
    // With no button below it, the state moves to the middle of its column instead of 16 above.
    addAt(box, state, middle + Vec2{0, button ? 16.0f : 0.0f});
    addAt(box, button, middle - Vec2{0, 8});
}

// Picks the one action that fits, or null for none. A fring at home with a dungeon chosen can
// explore, and this goes before upgrading, so upgrade and release appear only while no dungeon is
// chosen and the fring is grown. One that is away can be rewarded or called back, but only if the
// plan shows the dungeon it went to.
Node* FringDetailPopup::makeActionButton() {
    const Fring& fring = *_plan.fring;
    // A null key leaves the text empty, for the buttons that get a row with a diamond through
    // addCaptionRow.
    const auto make = [](const char* picture, const char* key, std::function<void()> onClick) {
        return makeButton({.picture = picture,
                           .size = ACTION,
                           .text = key ? text(key) : "",
                           .fontSize = 8,
                           .onClick = std::move(onClick)});
    };
    if (!fring.isAdventuring() && _plan.dungeonNo > 0)
        return make("button3s.png", "0883", [this] { onClickExplore(); });
    if (fring.isAdventuring()) {
        if (fring.getDungeonNo() != _plan.dungeonNo) return nullptr;
        if (fring.isComplete()) return make("button3s.png", "0892", [this] { onClickReward(); });
        // The price falls as time passes, so it is worked out at the click and not written on the
        // button. If the time left can't be told, the click does nothing.
        RVKControlButton* finish = make("button0s.png", nullptr, [this] {
            if (const auto left = getTimeLeft(*_plan.fring)) onClickFinish(getFinishPrice(*left));
        });
        Sprite* diamond = makeCurrencyIcon(Currency::Diamond);
        diamond->setScale(0.65f);
        addCaptionRow(finish, {makeLabel(text("0888"), 8, WHITE, SHADOW_MEDIUM), diamond}, 3);
        return finish;
    }
    if (!fring.isGrown()) return nullptr;
    if (fring.getGrade() < Fring::MAX_GRADE) return make("button4s.png", "0890", [this] { onClickUpgrade(); });
    // Release shares its click handler with upgrade; the grade decides there which question is
    // asked.
    RVKControlButton* release = make("button4s.png", nullptr, [this] { onClickUpgrade(); });
    Sprite* diamond = makeCurrencyIcon(Currency::Diamond);
    diamond->setScale(0.65f);
    const int64_t gift = gameData().getGameConfig().fringReleaseDiamonds;
    addCaptionRow(release, {makeLabel(text("0889"), 8), diamond, makeLabel(text("0891", gift), 8)}, 3);
    return release;
}

// Light turns around the fring, and "Upgrade!" flies up.
void FringDetailPopup::playUpgrade() {
    // Needs a face, so it has to follow a show() whose plan has a fring. The effects are children
    // of that face and go away with it on the next redraw.
    const Vec2 place = centreOf(_face);
    Sprite* light = addAt(_face, Sprite::create("bg_light2_2.png"), place, ANCHOR_CENTER, -1);
    light->setScale(0);
    // Turns without end; the sequence below stops it by removing the sprite.
    light->runAction(action::repeatForever(action::rotateBy(30, 180)));
    light->runAction(action::sequence(
        {action::delay(0.25f), action::scaleTo(0.125f, 0.5f), action::fadeOut(0.25f), action::removeSelf()}));
    Sprite* circle = addAt(_face, Sprite::create("item_magic2.png"), place, ANCHOR_CENTER, 10);
    circle->setScale(0);
    circle->setOpacity(0);
    circle->runAction(action::repeatForever(action::rotateBy(0.25f, 180)));
    circle->runAction(action::sequence({action::together({action::scaleTo(0.25f, 1), action::fadeIn(0.125f)}),
                                        action::fadeOut(0.25f), action::removeSelf()}));
    Sprite* glow = addAt(_face, Sprite::create("item_glow_2.png"), place, ANCHOR_CENTER, 11);
    glow->setOpacity(0);
    glow->runAction(
        action::sequence({action::delay(0.25f), action::fadeIn(0.1f), action::fadeOut(0.75f), action::removeSelf()}));
    const float height = _face->getHeight();
    // Two copies make the word: first a half-clear pink one, 2 to the right and 2 down, which
    // serves as a shadow, then the white one.
    for (const float shift : {2.0f, 0.0f}) {
        Label* word = makeLabel("Upgrade!", 7, shift > 0 ? COLOR_PINK : WHITE, SHADOW_SMALL, FONT_NUMBER);
        word->setOpacity(shift > 0 ? 125 : 255);
        addAt(_face, word, place + Vec2{shift, -height / 2 - shift}, ANCHOR_CENTER, 12);
        // It starts at the lower edge of the face and climbs by the whole height, so it ends at
        // the upper edge.
        word->runAction(
            action::sequence({action::delay(0.1f), action::ease(Ease::BounceOut, action::moveBy(2, {0, height})),
                              action::removeSelf()}));
    }
}

// --- What the player does ---

// It may have left, or another one, while the player thinks it over.
bool FringDetailPopup::refusesToLeave() const {
    // Shows the reason itself, so callers just stop on true. Being away is named before a missing
    // slot when both hold. The plan must have a fring.
    const bool isAway = _plan.fring->isAdventuring();
    if (!isAway && _options.hasFreeSlot()) return false;
    showError(text(isAway ? "0898" : "0897"));
    return true;
}

void FringDetailPopup::onClickExplore() {
    if (refusesToLeave()) return;
    _question = askPlayer(this, text("0896"), [this] {
        // The order matters: the fring is tested before refusesToLeave reads it, and startWaiting
        // comes last so that a refusal starts no wait.
        if (_plan.fring && !refusesToLeave() && startWaiting(this, KEY_EXPLORE_FRING))
            request::exploreFring(_plan.fring->getRNo(), _plan.dungeonNo);
    });
}

void FringDetailPopup::onClickFinish(int64_t price) {
    // Tested before the question, so a player with too few diamonds is not asked at all.
    if (refusesWithout(Currency::Diamond, price)) return;
    _question = Alert::show({.message = text("0893"),
                             .label1 = text("0004"),
                             .currency = Currency::Diamond,
                             .amount = price,
                             .onButton2 =
                                 [this, price] {
                                     // Sends the very price the player agreed to, even if time has
                                     // passed since; onFinished deals with a reply that names
                                     // another one.
                                     if (_plan.fring && startWaiting(this, KEY_FINISH_NOW))
                                         request::finishNow(_plan.fring->getAdventureNo(), price);
                                 },
                             .asker = this});
}

void FringDetailPopup::onClickUpgrade() {
    const Fring& fring = *_plan.fring;
    // Both cases send the same request. The reply tells them apart: onUpgraded finds either new
    // data for the fring or a sign that it is deleted.
    const bool isLast = fring.getGrade() >= Fring::MAX_GRADE;
    _question = askPlayer(this, isLast ? "[" + fring.getName() + text("0894") : text("0895"), [this] {
        if (_plan.fring && startWaiting(this, KEY_UPGRADE_FRING)) request::upgradeFring(_plan.fring->getRNo());
    });
}

void FringDetailPopup::onClickReward() {
    if (!startWaiting(this, KEY_EXPLORE_REWARD)) return;
    // The result opens before the request goes out, so its opening can play during the wait and
    // onReward finds _result already set.
    _result = openPopup(FringResultLayer::create({.deed = FringDeed::Adventure,
                                                  .fring = _plan.fring,
                                                  .dungeonNo = _plan.dungeonNo,
                                                  .onClose =
                                                      [this] {
                                                          // Emptied on closing, so that a reply still to come
                                                          // doesn't reach a closed popup.
                                                          _result = nullptr;
                                                          _options.onChange(_plan.fring->getRNo());
                                                      },
                                                  .asker = this}));
    request::exploreReward(_plan.fring->getAdventureNo());
}

// --- Replies ---

bool FringDetailPopup::isMeant(const ServerMessage& message) const {
    const Fring* fring = _plan.fring;
    // Both numbers have to fit the fring shown. As nothing passes without a fring, the handlers
    // below can read _plan.fring without a test.
    return fring && message.mayAnswer("rNo", fring->getRNo()) && message.mayAnswer("advNo", fring->getAdventureNo());
}

void FringDetailPopup::onNetworkCallback(const ServerMessage& message) {
    // Each key has a handler for its reply, and two have another for a refusal.
    static constexpr Reply<FringDetailPopup> REPLIES[] = {
        {KEY_EXPLORE_FRING, &FringDetailPopup::onExplored},
        {KEY_FINISH_NOW, &FringDetailPopup::onFinished, &FringDetailPopup::onNotFinished},
        {KEY_UPGRADE_FRING, &FringDetailPopup::onUpgraded},
        {KEY_EXPLORE_REWARD, &FringDetailPopup::onReward, &FringDetailPopup::onNoReward},
    };
    if (isMeant(message)) answer(this, REPLIES, message);
}

void FringDetailPopup::onExplored(const ServerMessage&) {
    _options.onChange(_plan.fring->getRNo());
}

void FringDetailPopup::onFinished(const ServerMessage& message) {
    // A new price means that the fring was not called back. If 30 was offered and 40 comes back, a
    // player with 50 diamonds is asked again for 40, while one with 35 sees just the message.
    if (const JsonView price = message["refreshPrice"]) {
        showError(text("0899"));
        const int64_t amount = price.asInt64();
        if (amount > 0 && player().getDiamond() >= amount) onClickFinish(amount);
        return;
    }
    _options.onChange(_plan.fring->getRNo());
}

// It may have come back by itself meanwhile.
void FringDetailPopup::onNotFinished(const ServerMessage& message) {
    showRefusal(message);
    // The owner is told even after a refusal, since the plan shown here may be out of date.
    _options.onChange(_plan.fring->getRNo());
}

void FringDetailPopup::onUpgraded(const ServerMessage& message) {
    if (const JsonView info = message["fringInfo"]) {
        FringPlan plan = _plan;
        // The copied plan still points to the same fring, so that is cloned before the new data
        // goes in; others who hold the old one see no change.
        plan.fring = Fring::clone(*_plan.fring);
        plan.fring->setJsonData(info);
        show(std::move(plan));
        // Has to follow show(), which makes the face that the effects are put on.
        playUpgrade();
        _options.onUpgrade(_plan.fring);
    } else if (message["isDelete"].asInt() == 1) {
        // Reached when there is no new data: the fring is gone, so the owner hears of a release
        // and nothing is redrawn here.
        _options.onRelease(_plan.fring->getRNo());
    }
}

void FringDetailPopup::onReward(const ServerMessage& message) {
    // The player may have given up waiting.
    if (!_result) {
        // With no popup left to show the outcome, telling the owner is all that remains to do.
        _options.onChange(_plan.fring->getRNo());
        return;
    }
    const JsonView info = message["fringInfo"];
    // Without new data the present fring stands in, because an outcome with no fring would make
    // AdventureResult skip both the growth and the chest.
    _result->showOutcome({.fring = info ? RefPtr(Fring::create(info)) : _plan.fring,
                          .exp = message["rewardExp"].asInt64(),
                          .isLevelUp = message["isLevelUp"].asInt() == 1,
                          .isBagFull = message["isInvenOpen"].asInt() == 1,
                          .rewards = readRecords<Item>(message["rewardList"])});
}

void FringDetailPopup::onNoReward(const ServerMessage& message) {
    // _result is emptied before leave() runs, so nothing called from there can use it again.
    if (_result) std::exchange(_result, nullptr)->leave();
    showRefusal(message);
    _options.onChange(_plan.fring->getRNo());
}

}  // namespace game
