/*
 * Loads a picture from the web and, once it is here and touches are allowed, lets it slide in from
 * above the upper edge with a close button. onEnter starts the loading, showBanner is tried on
 * arrival and again in setAllTouchEnabled, and _picture holds the frame in between. A tap on the
 * banner removes it and opens the link; the close button sends it back up.
 */
#include "title/BannerLayer.h"

#include "core/BackKeyStack.h"
#include "core/SoundManager.h"
#include "core/WebPicture.h"
#include "engine/action/Action.h"
#include "platform/JNIManager.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float HEIGHT_SHARE = 0.23f;  // of the screen
constexpr float SLIDE = 0.3f;
constexpr Size CLOSE_SIZE{17.5f, 17.5f};

}  // namespace

void BannerLayer::onEnter() {
    Layer::onEnter();
    if (_pictureUrl.empty()) return;
    // It stands in the layer, unseen, until its picture has arrived.
    WebPicture* picture = WebPicture::create(_pictureUrl, [this](WebPicture* arrived) {
        _picture = arrived->getFrame();
        showBanner();
    });
    picture->setVisible(false);
    // The callback may already have run inside create; then the frame waits in _picture or the
    // banner stands, and the loader is not needed as a child.
    if (!_picture && !_banner) addChild(picture);
}

// One that comes late waits until the player is back at the title.
void BannerLayer::showBanner() {
    if (!_picture || !_touchEnabled) return;
    const RefPtr<SpriteFrame> picture = std::exchange(_picture, nullptr);
    _banner = makePictureButton(picture, [this] {
        SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
        openLink();
    });
    // On a layer 320 high the banner gets 73.6, so a picture 184 high is scaled by 0.4.
    const float scale = HEIGHT_SHARE * getHeight() / _banner->getHeight();
    const float height = _banner->getHeight() * scale;
    const float width = _banner->getWidth() * scale;
    _banner->setScale(scale);
    addAt(this, _banner, {getWidth() / 2, getHeight()}, ANCHOR_BOTTOM, 1);

    _close = makeButton({.picture = "bannerClose.png", .size = CLOSE_SIZE, .onClick = [this] { slideAway(); }});
    addAt(this, _close, {getWidth() / 2 + width / 2 - CLOSE_SIZE.width / 2, getHeight() + CLOSE_SIZE.height / 2},
          ANCHOR_CENTER, 2);
    backKeyStack().add(_close);

    _banner->runAction(action::moveBy(SLIDE, {0, -height}));
    _close->runAction(action::moveBy(SLIDE, {0, -height}));
}

void BannerLayer::openLink() {
    const std::string link = _linkUrl;
    removeUi();
    if (!link.empty()) JNI::JNIManager::openURL(link);
}

void BannerLayer::slideAway() {
    if (!_close) return;
    removeCloseButton();
    _banner->runAction(action::moveTo(SLIDE, {getWidth() / 2, getHeight()}));
}

void BannerLayer::removeCloseButton() {
    // Leaves the back key's stack first, which would otherwise keep a button that is gone.
    backKeyStack().remove(_close);
    _close->removeFromParent();
    _close = nullptr;
}

void BannerLayer::removeUi() {
    if (_close) removeCloseButton();
    if (_banner) _banner->removeFromParent();
    _banner = nullptr;
}

void BannerLayer::setAllTouchEnabled(bool enabled) {
    // Set before showBanner, which reads it and shows a picture that has waited.
    _touchEnabled = enabled;
    if (_banner) _banner->setEnabled(enabled);
    if (_close) _close->setEnabled(enabled);
    showBanner();
}

void BannerLayer::onExit() {
    removeUi();
    Layer::onExit();
}

}  // namespace game
