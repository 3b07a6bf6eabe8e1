/*
 * Shows a logo and uses that time to load the title's pictures, then replaces itself with the
 * title. The fades and the pause take 0.5 + 1.5 + 0.5 = 2.5 seconds, after which the last action
 * calls didFinishFadeIn().
 */
#include "title/VandrellScene.h"

#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/platform/Application.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "platform/JNIManager.h"
#include "title/TitleScene.h"

namespace game {
namespace {

constexpr int MEGABYTES_NEEDED = 512;

// What the title draws beside the atlases; the logo leaves the time to decode it.
constexpr const char* TITLE_PICTURES[] = {"intro2.jpg", "logo1.png", "logo1_shadow.png"};

}  // namespace

Scene* VandrellScene::scene() {
    return Scene::create(create());
}

void VandrellScene::onEnter() {
    Layer::onEnter();
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    const Size size = Director::getInstance()->getVisibleSize();
    Sprite* logo = Sprite::create("vandrell_logo.png");
    // The visible area need not begin at zero, so its origin is added to its middle.
    logo->setPosition(origin.x + size.width / 2, origin.y + size.height / 2);
    logo->setOpacity(0);
    logo->runAction(action::sequence({action::fadeIn(0.5f), action::delay(1.5f), action::fadeOut(0.5f),
                                      action::call([this] { didFinishFadeIn(); })}));
    addChild(logo);
    // The names must match those in TitleScene::makeUi(), or the title would have to decode its
    // pictures while it is built.
    for (const char* picture : TITLE_PICTURES) TextureCache::getInstance()->loadAhead(picture);
}

void VandrellScene::didFinishFadeIn() {
    // Too little memory brings only a warning; the title follows either way.
    if (!JNI::JNIManager::checkMemory(MEGABYTES_NEEDED)) showMessageBox(text("0529"), text("0528"));
    Director::getInstance()->replaceScene(TitleScene::scene());
}

}  // namespace game
