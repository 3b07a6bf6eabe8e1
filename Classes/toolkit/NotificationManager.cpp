/*
 * Queues messages and shows them as banners, one at a time, on the director's notification node.
 * addMessage puts a message in the queue and showNotificationAlert takes the front one, unless a
 * banner is still up. Each banner slides in, waits, slides out and then calls finishNotification,
 * which removes it and starts the next, so the queue drains itself. Whether a banner is up is read
 * from the node tree by its tag, not from a flag.
 */
#include "toolkit/NotificationManager.h"

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Layer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int BANNER_TAG = 610;
// A flood of messages must not keep the player busy for hours.
constexpr size_t LONGEST_QUEUE = 20;
constexpr float SLIDE = 0.4f;
constexpr float STAY_NORMAL = 2;
constexpr float STAY_MISSION = 3.5f;
constexpr Size TEXT_BOX{145, 23};
// How far the banner's slanted ends reach in.
constexpr float SLANT = 16;

struct MissionIcon {
    std::string_view type;
    const char* picture;
};
constexpr MissionIcon MISSION_ICONS[] = {
    {"DAILY", "icon_mission_daily3.png"},   {"COMMON", "icon_mission_common3.png"}, {"JOB", "icon_mission_class3.png"},
    {"HIDDEN", "icon_mission_hidden3.png"}, {"EVENT", "icon_mission_event3.png"},
};

Node* makeNormalBanner(const std::string& message) {
    Sprite* banner = Sprite::create("notification_bg.png");
    Label* label = makeLabel(message, 11, WHITE, {SHADOW_SIZE_MEDIUM, 196, 3}, FONT_BOLD);
    fitWidth(label, banner->getWidth() - 2 * SLANT);
    addAt(banner, label, {banner->getWidth() / 2, banner->getHeight() * 0.6f});
    return banner;
}

void addFlash(Node* banner) {
    // The flash fades out within half a second while the sparkle runs once through its cells, 12 *
    // 0.07 = 0.84 seconds. Both stay children of the banner and go when it goes.
    Sprite* flash = Sprite::create("light1.png");
    flash->runAction(action::fadeOut(0.5f));
    addAt(banner, flash, centreOf(banner));

    const auto cells = cutIntoCells("effect_achievement.png", 2, 6);
    Sprite* sparkle = Sprite::create(cells.front());
    sparkle->runAction(action::animate({.frames = cells, .delayPerFrame = 0.07f}));
    addAt(banner, sparkle, centreOf(banner));
}

Node* makeMissionBanner(const std::string& type, const std::string& message) {
    Sprite* banner = Sprite::create("notification_bg2.png");

    // A type that is not known yet goes without an icon.
    Sprite* icon = Sprite::createEmpty();
    for (const MissionIcon& mission : MISSION_ICONS)
        if (mission.type == type) icon = Sprite::create(mission.picture);
    // The icon's left edge lies about 9 from the banner's: an icon 40 wide has its centre at 40 *
    // 0.48 + 9 = 28.2 and its edge at 8.2.
    addAt(banner, icon, {icon->getWidth() * 0.48f + 9, banner->getHeight() * 0.47f});

    ColorLayer* box = ColorLayer::create({255, 0, 0, 10}, TEXT_BOX);
    // A layer is placed by its lower left corner. The box starts 4 before the icon's right edge,
    // at 44.2 for an icon 40 wide.
    box->setPosition(icon->getPositionX() + icon->getWidth() / 2 - 4, 0.7f * (banner->getHeight() - TEXT_BOX.height));
    banner->addChild(box);
    Label* text = Label::create({.text = message,
                                 .size = 10,
                                 .box = TEXT_BOX,
                                 .align = HAlign::Left,
                                 .valign = VAlign::Center,
                                 .shadow = SHADOW_MEDIUM});
    addAt(box, text, centreOf(box));

    Label* complete = makeLabel(game::text("0518"), 9, COLOR_LEAF_GREEN, SHADOW_MEDIUM);
    complete->setPosition(box->getPositionX() + TEXT_BOX.width + complete->getWidth() / 2,
                          box->getPositionY() + TEXT_BOX.height / 2);
    banner->addChild(complete);

    addFlash(banner);
    return banner;
}

}  // namespace

NotificationManager* NotificationManager::getInstance() {
    // It is never deleted, so the `this` that a banner's last action holds stays valid.
    static auto* instance = new NotificationManager();
    return instance;
}

void NotificationManager::addMessage(NotificationMessage message) {
    // The banner on show has already left the queue, so there can be 20 waiting besides it.
    // Further messages are dropped, not put off.
    if (message.msg.empty() || _waiting.size() == LONGEST_QUEUE) return;
    _waiting.push_back(std::move(message));
    LOG_DEBUG("addMessage : %zu", _waiting.size());
    showNotificationAlert();
}

bool NotificationManager::isShowing() const {
    const Node* stage = Director::getInstance()->getNotificationNode();
    return stage && stage->findChild(BANNER_TAG);
}

void NotificationManager::showNotificationAlert() {
    if (_waiting.empty() || isShowing()) return;
    // The message is moved into an object of its own, so type and message stay valid after
    // pop_front.
    const auto [type, message] = std::move(_waiting.front());
    _waiting.pop_front();
    Director* director = Director::getInstance();
    Node* stage = director->getNotificationNode();
    if (!stage) return;

    const bool normal = type == "NORMAL";
    Node* banner = normal ? makeNormalBanner(message) : makeMissionBanner(type, message);
    const float height = banner->getHeight();
    const Vec2 origin = director->getVisibleOrigin();
    const Size visible = director->getVisibleSize();
    // It starts just above the visible area. With a visible height of 320, an origin of 0 and a
    // banner 40 high, the centre starts at 340 and slides to 300, where the banner's top meets the
    // edge.
    banner->setPosition(origin.x + visible.width / 2, origin.y + visible.height + height / 2);
    banner->setTag(BANNER_TAG);

    const auto slide = [](float distance) {
        return action::ease(Ease::ElasticOut, action::moveBy(SLIDE, {0, distance}), 0.3f);
    };
    banner->onEnter();
    // A normal banner takes 0.4 + 2 + 0.4 = 2.8 seconds, a mission 4.3. The call must come last,
    // as it removes the banner that runs this sequence.
    banner->runAction(action::sequence({slide(-height), action::delay(normal ? STAY_NORMAL : STAY_MISSION),
                                        slide(height), action::call([this] { finishNotification(); })}));
    stage->addChild(banner, 0);
    SoundManager::playSound(CHANNEL_EFFECT, "fx_alim.mp3");
}

void NotificationManager::finishNotification() {
    // The old banner has to go first: while its tag can be found, showNotificationAlert returns
    // without showing the next one.
    if (Node* stage = Director::getInstance()->getNotificationNode()) stage->removeChildByTag(BANNER_TAG);
    showNotificationAlert();
}

}  // namespace game
