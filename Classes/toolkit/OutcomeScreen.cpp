/*
 * Leads a screen from its opening to its outcome with two flags and a few timers. build makes the
 * stage, starts the derived class's opening and lets checkSteps look again and again until
 * endOpening and takeAnswer have both set their flags; then playOutcome takes over. What the
 * helpers put on _stage needs build to have run. swallow leaves its cloud in _cloud, where
 * shrinkCloud picks it up. _confirm is the button and also the sign that the player may leave, by
 * tap or back key, through leaveFor.
 */
#include "toolkit/OutcomeScreen.h"

#include <utility>

#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Sprite.h"
#include "lib/Shake.h"
#include "model/Item.h"
#include "network/NetworkManager.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/MessagePopup.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Shade.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int DARKNESS = 244;
constexpr float STEP = 0.5f;  // how often it looks whether all is there, and the breath it takes then
constexpr Size BUTTON{69, 27};
constexpr float BUTTON_Y = 0.1f;
constexpr float BANNER_Y = 0.85f;

constexpr int Z_LIGHTS = 18;
constexpr int Z_ICON = 20;
constexpr int Z_STATUS = 22;  // over a broken item and its shield
constexpr int Z_BANNER = 30;
constexpr int Z_CLOUD = 100;
constexpr int Z_GLOW = 57;  // on an icon

constexpr float SHAKING = 3.5f;

struct BannerLook {
    const char* picture;
    const char* cover;
    const char* shimmer;
};
// In the order of OutcomeScreen::Banner, whose value is the index here.
constexpr BannerLook BANNERS[] = {
    {"success.png", "success_cover.png", "animation_success.png"},
    {"complete1.png", "complete_cover1.png", "animation_complete.png"},
    {"complete2.png", "complete_cover2.png", "animation_complete.png"},
};
constexpr int SHIMMER_FRAMES = 5;

constexpr int FAILURE_LETTERS = 7;
constexpr float HOP = 5;

// A light runs over the banner's letters every other second.
Sprite* makeShimmer(const char* picture) {
    const auto frames = cutIntoCells(picture, SHIMMER_FRAMES, 1);
    Sprite* shimmer = Sprite::create(frames.front());
    // A round lasts 5 * 0.12 + 2 = 2.6 seconds. It has to begin with show, because the round
    // before ended hidden.
    shimmer->runAction(action::repeatForever(
        action::sequence({action::show(), action::animate({.frames = frames, .delayPerFrame = 0.12f}), action::hide(),
                          action::delay(2)})));
    return shimmer;
}

}  // namespace

void pulse(Node* node) {
    // One round takes two seconds and ends at full opacity, where the next begins.
    node->runAction(action::repeatForever(action::sequence({action::fadeTo(1, 127), action::fadeTo(1, 255)})));
}

bool OutcomeScreen::init(Node* asker, std::function<void()> onClose) {
    _asker = asker;
    _onClose = std::move(onClose);
    return Screen::init();
}

void OutcomeScreen::build() {
    hideChat();
    takeBackKey(this);
    // The stage must be there before playOpening, which puts its things on it.
    _stage = coverScreen(this, DARKNESS);
    playOpening();
    schedule("steps", STEP, [this](float) { checkSteps(); });
    scheduleOnce("patience", NetworkManager::REPLY_TIMEOUT, [this](float) { endPatience(); });
}

void OutcomeScreen::endPatience() {
    // Both the timer and a reconnect lead here, and the check of _confirm keeps a second button
    // away. The steps go on, so a late answer still gets its outcome.
    if (!_isAnswered && !_confirm) addConfirmButton();
}

void OutcomeScreen::checkSteps() {
    // The flags may come in either order. The outcome starts half a second to a second after the
    // later one: up to one STEP until this look, and another STEP after it.
    if (!_isOpeningOver || !_isAnswered) return;
    // Without this the next look would find both flags set again and ask for the outcome once
    // more.
    unschedule("steps");
    scheduleOnce("outcome", STEP, [this](float) { playOutcome(); });
}

void OutcomeScreen::onBackKey() {
    // There is no button while the opening runs, nor while a delayed one is still due; then the
    // key only brings a message.
    if (_confirm) {
        leaveFor(_onClose);
    } else {
        showError(text("0324"));
    }
}

void OutcomeScreen::leave() {
    SoundManager::stopEffect(_tune);
    removeFromParent();
}

void OutcomeScreen::onExit() {
    // Who asked may well hold this screen.
    _asker = nullptr;
    _onClose = nullptr;
    Screen::onExit();
}

void OutcomeScreen::leaveFor(const std::function<void()>& next) {
    // `next` may be _onClose itself, which onExit empties during leave, so a copy is needed. The
    // same goes for the asker, whose reference also keeps it alive until it is asked whether it
    // still runs.
    const auto kept = next;
    const RefPtr<Node> asker = _asker;
    leave();
    // Without an asker there is nothing to check, and the function runs.
    if (kept && (!asker || asker->isRunning())) kept();
}

Vec2 OutcomeScreen::at(float x, float y) const {
    return {_stage->getWidth() * x, _stage->getHeight() * y};
}

void OutcomeScreen::playTune(const std::string& file) {
    // There is one tune at a time: its id is overwritten below, and after that the old sound could
    // no longer be stopped.
    SoundManager::stopEffect(_tune);
    _tune = SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, file, false);
}

// --- Words ---

void OutcomeScreen::addBanner(Banner banner) {
    const BannerLook& look = BANNERS[static_cast<int>(banner)];
    Sprite* title = addAt(_stage, Sprite::create(look.picture), at(0.5f, BANNER_Y), ANCHOR_CENTER, Z_BANNER);
    title->setOpacity(0);
    title->runAction(action::sequence({action::delay(0.2f), action::fadeIn(0.3f)}));

    // The cover flashes up over the title in 0.2 seconds and fades by 0.5, just when the title is
    // fully in. Only then is the shimmer added, on top of both.
    Sprite* cover = addAt(_stage, Sprite::create(look.cover), at(0.5f, BANNER_Y), ANCHOR_CENTER, Z_BANNER + 1);
    cover->setOpacity(0);
    cover->runAction(
        action::sequence({action::fadeIn(0.2f), action::fadeOut(0.3f), action::call([this, picture = look.shimmer] {
                              addAt(_stage, makeShimmer(picture), at(0.5f, BANNER_Y), ANCHOR_CENTER, Z_BANNER + 2);
                          })}));
}

float OutcomeScreen::addFailure(float after) {
    for (int letter = 0; letter < FAILURE_LETTERS; ++letter) {
        Sprite* picture = Sprite::create("fail" + std::to_string(letter + 1) + ".png");
        addAt(_stage, picture, at(0.5f, BANNER_Y), ANCHOR_CENTER, Z_BANNER);
        picture->runAction(action::sequence({action::delay(after + 0.2f * static_cast<float>(letter)),
                                             action::moveBy(0.3f, {0, HOP}), action::moveBy(0.3f, {0, -HOP})}));
    }
    // The last letter starts 0.2 * 6 = 1.2 seconds after the first and hops for 0.6, so with
    // `after` at 0 this is 1.8.
    return after + 0.2f * (FAILURE_LETTERS - 1) + 0.6f;
}

Label* OutcomeScreen::addStatus(const std::string& text, Color3B color) {
    Label* status = makeLabel(text, 13, color);
    fitWidth(status, _stage->getWidth() - 40);
    return addAt(_stage, status, at(0.5f, STATUS_Y), ANCHOR_BOTTOM, Z_STATUS);
}

// --- Things ---

Node* OutcomeScreen::addIcon(const Item& item, Vec2 place, bool showCount, bool showEnchant) {
    Node* icon = makeItemIcon(item, showCount, showEnchant);
    // This has to come before flatten, which makes one picture of the icon and its parts.
    removeCantEquipCover(icon);
    return addAt(_stage, flatten(icon), place, ANCHOR_CENTER, Z_ICON);
}

Node* OutcomeScreen::addName(const std::string& name, Color3B color, Vec2 iconPlace) {
    Label* label = makeLabel(name, 11, color, SHADOW_AROUND, FONT_BOLD);
    addShade(label);
    return addAt(_stage, label, iconPlace - Vec2{0, ITEM_ICON_SIZE.height / 2 + 4}, ANCHOR_TOP, Z_ICON);
}

Node* OutcomeScreen::addCloud(Vec2 place, Color3B color) {
    ParticleSystem* cloud = ParticleSystem::create(ParticleKind::Galaxy);
    cloud->setColor(color);
    cloud->setScale(0.5f);
    return addAt(_stage, cloud, place, ANCHOR_CENTER, Z_CLOUD);
}

Node* OutcomeScreen::addGlow(Node* icon, const char* picture) {
    Node* glow = addAt(icon, Sprite::create(picture), centreOf(icon), ANCHOR_CENTER, Z_GLOW);
    glow->setOpacity(0);
    glow->runAction(action::fadeIn(2.5f));
    return glow;
}

void OutcomeScreen::swallow(Node* icon, Node* name, float seconds, Color3B cloud) {
    // Kept for shrinkCloud, as the cloud outlasts the icon.
    _cloud = addCloud(icon->getPosition(), cloud);
    name->runAction(action::sequence({action::fadeOut(seconds), action::removeSelf()}));
    Node* glow = addGlow(icon, "item_glow_2.png");
    glow->runAction(action::sequence({action::delay(seconds / 2), action::hide()}));
    // With 4 seconds the icon shakes for 4 but has faded after 2, when its glow goes out too. The
    // longer of the two actions decides when the opening ends. The icon runs this sequence itself,
    // so its removal comes last.
    icon->runAction(action::sequence({action::together({Shake::create(seconds, SHAKING), action::fadeOut(seconds / 2)}),
                                      action::call([this] { endOpening(); }), action::removeSelf()}));
}

Vec2 OutcomeScreen::shrinkCloud(float seconds) {
    // The pointer is cleared at once, since the cloud will remove itself. A second call, or one
    // without swallow, gets the usual place of the icon.
    Node* cloud = std::exchange(_cloud, nullptr);
    if (!cloud) return at(0.5f, ICON_Y);
    cloud->runAction(action::sequence({action::scaleTo(seconds, 0), action::removeSelf()}));
    return cloud->getPosition();
}

void OutcomeScreen::carryIn(Vec2 origin, Vec2 place, Color3B cloud, const std::vector<Node*>& things) {
    Node* carrier = addCloud(origin, cloud);
    carrier->setScale(0.4f);
    // The whirl arrives after 1 second, just as the things begin to fade in. It is gone after 1 +
    // 1.5 + 0.6 = 3.1 seconds, and they are fully there after 3.5.
    carrier->runAction(action::sequence(
        {action::moveTo(1, place), action::delay(1.5f), action::scaleTo(0.6f, 0.1f), action::removeSelf()}));
    for (Node* thing : things) {
        thing->setOpacity(0);
        thing->runAction(action::sequence({action::delay(1), action::fadeIn(2.5f)}));
    }
}

// --- Light ---

void OutcomeScreen::addLights(const std::string& picture, Vec2 place, int opacity) {
    // Half a turn in 30 seconds, one wheel each way, so a full turn takes a minute.
    for (const float turn : {180.0f, -180.0f}) {
        Sprite* light = addAt(_stage, Sprite::create(picture), place, ANCHOR_CENTER, Z_LIGHTS);
        light->setOpacity(0);
        // Dimmed lights rise slowly, in a second; those at full opacity are there in 0.2.
        light->runAction(action::fadeTo(opacity < 255 ? 1 : 0.2f, opacity));
        light->runAction(action::repeatForever(action::rotateBy(30, turn)));
    }
}

void OutcomeScreen::startRays(const std::string& picture, Vec2 origin, float reach, float every) {
    schedule("rays", every, [this, picture, origin, reach](float) {
        shootOut(addAt(_stage, Sprite::create(picture), origin, ANCHOR_BOTTOM_LEFT, Z_LIGHTS), reach);
    });
}

// --- Leaving ---

Node* OutcomeScreen::addConfirmButton(float after, float shift) {
    // A new call replaces the button, such as the one that endPatience has added.
    if (_confirm) _confirm->removeFromParent();
    _confirm = nullptr;
    // With a delay the caller gets null, and the old button is gone until the timer calls this
    // again with 0. The player can't leave in between.
    if (after > 0) {
        scheduleOnce("confirm", after, [this, shift](float) { addConfirmButton(0, shift); });
        return nullptr;
    }
    RVKControlButton* button =
        makeButton({.picture = "button3.png", .size = BUTTON, .text = text(TEXT_OK), .fontSize = 10, .onClick = [this] {
                        leaveFor(_onClose);
                    }});
    Sprite* glow = Sprite::create("button_cover.png");
    pulse(glow);
    _confirm = Node::create();
    // Must be set before centreOf is asked for the middle, in which glow and button share their
    // place.
    _confirm->setContentSize(BUTTON);
    addAt(_confirm, glow, centreOf(_confirm));
    addAt(_confirm, button, centreOf(_confirm));
    return addAt(_stage, _confirm, at(0.5f, BUTTON_Y) + Vec2{shift, 0}, ANCHOR_BOTTOM, Z_STATUS);
}

}  // namespace game
