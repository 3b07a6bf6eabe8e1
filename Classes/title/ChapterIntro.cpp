/*
 * Covers a background with a black panel on which a chapter's map, title and story fade in. A
 * further call finds the former panel by its tag, fades it out and puts a new one in its place,
 * while the logo is added with the first panel and stays above them.
 */
#include "title/ChapterIntro.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Layer.h"
#include "model/GameData.h"
#include "toolkit/Labels.h"

namespace game {
namespace {

constexpr int TAG_PANEL = 877;
constexpr int TAG_LOGO = 878;
constexpr float MAP_BOTTOM = 55;
constexpr float LOGO_ROOM = 45;
constexpr float TITLE_SIZE = 13;

// The wait of 0.5 is as long as the former panel's fade, so the part is fully there after 2
// seconds.
void fadeInto(Node* panel, Node* node, Vec2 topLeft) {
    node->setAnchorPoint({0, 1});
    node->setPosition(topLeft);
    node->setOpacity(0);
    node->runAction(action::sequence({action::delay(0.5f), action::fadeIn(1.5f)}));
    panel->addChild(node);
}

}  // namespace

void ChapterIntro::show(Node* background, int chapter) {
    const Size size = background->getContentSize();
    if (Node* previous = background->findChild(TAG_PANEL)) {
        // Gives up its tag, or the next call could find this fading panel and not the new one.
        previous->setTag(-1);
        for (const auto& part : previous->getChildren()) part->runAction(action::fadeOut(0.5f));
        previous->runAction(action::sequence({action::fadeOut(0.5f), action::removeSelf()}));
    } else {
        Sprite* logo = Sprite::create("logo2.png");
        logo->setPosition(size.width / 2, size.height - 22);
        background->addChild(logo, 6, TAG_LOGO);
    }

    ColorLayer* panel = ColorLayer::create({0, 0, 0, 255}, size);
    background->addChild(panel, 5, TAG_PANEL);
    Sprite* map = Sprite::create("map_chapter_" + std::to_string(chapter) + ".png");
    // On a low screen it leaves the logo its room.
    const float scale = std::min(0.71f, (size.height - MAP_BOTTOM - LOGO_ROOM) / map->getHeight());
    // On a background 320 high a map 400 high gets (320 - 55 - 45) / 400 = 0.55; one 200 high
    // would get 1.1 and is held to 0.71.
    map->setScale(scale);
    const Size picture = map->getContentSize() * scale;
    const float top = MAP_BOTTOM + picture.height;
    const Vec2 pictureCorner{size.width / 2 - 10 - picture.width, top};
    fadeInto(panel, map, pictureCorner);
    fadeInto(panel, NinePatch::create("chapter_cover.png", picture), pictureCorner);

    const float left = size.width / 2 + 10;
    const std::string title = text("0526", gameData().getChapterName(chapter));
    // The title shrinks to 98% of its column, which is as wide as the map: 245 wide in a column of
    // 200 makes 0.8 and a size of 10.4. A short one keeps 13.
    const float titleWidth = Label::getNaturalWidth(title, FONT_BOLD, TITLE_SIZE);
    fadeInto(panel,
             Label::create({.text = title,
                            .font = FONT_BOLD,
                            .size = TITLE_SIZE * std::min(1.0f, 0.98f * picture.width / titleWidth),
                            .box = {picture.width, 30},
                            .valign = VAlign::Center}),
             {left, top - 10});
    // The list counts from 0, chapters from 1.
    const std::string story = texts().getFromList("chapterDesc", chapter - 1);
    fadeInto(panel,
             Label::create({.text = "  " + story,
                            .size = 11,
                            .color = COLOR_SILVER,
                            .box = {picture.width, picture.height - 30},
                            .align = HAlign::Left}),
             {left, top - 50});
}

}  // namespace game
