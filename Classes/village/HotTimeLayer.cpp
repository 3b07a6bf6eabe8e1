/*
 * Shows the hot times as a row of columns, each with a day's name above and its bonus below.
 * build() asks the village for the server's time to find today, centres the row and calls addDay()
 * for each entry. addDay() picks the brighter look for today and leaves the pictures to
 * addPictures(), which goes by the entry's type.
 */
#include "village/HotTimeLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Reveal.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr Size PANEL{400, 205};
constexpr Size COLUMN{50, 100};
constexpr float STEP = 54;
constexpr float BOTTOM = 39;
constexpr Size NAME{50, 30};
constexpr float NAME_GAP = 6;
constexpr Vec2 PICTURE{COLUMN.width / 2, COLUMN.height - 26};
constexpr float BONUS_Y = 26;
constexpr float BONUS_MARGIN = 4;

// Pairs the day keys of the game data with the keys of their displayed names.
constexpr struct {
    std::string_view day;
    const char* name;
} DAYS[] = {{"sun", "0789"}, {"mon", "0790"}, {"tue", "0791"}, {"wed", "0792"},
            {"thu", "0793"}, {"fri", "0794"}, {"sat", "0795"}};

// Several rows may share a type, and all of them are drawn: MATERIAL gives a group of three. The
// offset counts from the column's picture place.
struct Picture {
    std::string_view type;
    const char* name;
    Vec2 offset;
    float scale;
};
// From the back to the front.
constexpr Picture PICTURES[] = {
    {"GOLD", "item/item_7.png", {0, 0}, 1.15f},      {"MATERIAL", "item/item_319.png", {-7, -8}, 0.9f},
    {"MATERIAL", "item/item_313.png", {0, 8}, 0.9f}, {"MATERIAL", "item/item_326.png", {8, -8}, 0.9f},
    {"ITEM", "item/item_88006.png", {-7, -2}, 0.9f}, {"ITEM", "item/item_11038.png", {7, 4}, 1},
    {"ITEM", "item/item_99045.png", {9, -7}, 0.85f},
};

const char* findName(std::string_view day) {
    for (const auto& row : DAYS)
        if (row.day == day) return row.name;
    return "";
}

void addPictures(Node* column, std::string_view type) {
    for (const auto& [of, name, offset, scale] : PICTURES) {
        // Rows of other types are passed over, and so is a picture that can't be made, which
        // leaves the rest of the group standing.
        Sprite* picture = of == type ? createSpriteFromWritablePath(name) : nullptr;
        if (picture) addAt(column, picture, PICTURE + offset, ANCHOR_CENTER, 2)->setScale(scale);
    }
    if (type != "EXP") return;
    // Experience has no picture and is written instead. The word ends 8 right of the middle and
    // the arrow begins at 9, so they stay side by side whatever the word's width.
    addAt(column, makeLabel("EXP", 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER), PICTURE + Vec2{8, -2}, ANCHOR_RIGHT, 2);
    addAt(column, makeLabel("▲", 11, COLOR_GREEN, SHADOW_MEDIUM), PICTURE + Vec2{9, -1}, ANCHOR_LEFT, 2);
}

}  // namespace

void HotTimeLayer::build() {
    hideChat();
    makePanel({.size = PANEL});
    addAt(getPanel(), Sprite::create("banner_hottime.png"), {PANEL.width / 2, PANEL.height - 7});

    const VillageScene* village = VillageScene::find();
    const auto now = village ? village->getServerTime() : std::nullopt;
    // Without a village or a server time this is -1, which matches no column, so none is
    // highlighted. Otherwise the weekday is compared with the position in the list, so the entries
    // must be in the order in which weekdays are numbered.
    const int today = now ? toDateTime(*now).weekday : -1;
    const auto& days = gameData().getHotTimes();
    const int count = static_cast<int>(days.size());
    // Centres the row, leaving out the gap after the last column. Seven days take 54 * 7 - 4 =
    // 374, so the first begins at 200 - 187 = 13 and the last ends at 387.
    float x = PANEL.width / 2 - (STEP * static_cast<float>(count) - (STEP - COLUMN.width)) / 2;
    for (int day = 0; day < count; ++day, x += STEP) addDay(days[static_cast<size_t>(day)], x, day == today);
}

void HotTimeLayer::addDay(const HotTimeInfo& day, float x, bool isToday) {
    const char* box = isToday ? "box_bingo3.png" : "box_bingo2.png";
    const Color3B color = isToday ? COLOR_GOLD : COLOR_LIGHT_GREY;

    NinePatch* column = addAt(getPanel(), NinePatch::create(box, COLUMN), {x, BOTTOM}, ANCHOR_BOTTOM_LEFT);
    // Today's glow is three times as strong as that of the other days.
    addGlow(column, PICTURE, 0.55f, isToday ? 150 : 50, 1);
    addPictures(column, day.type);
    Label* bonus = Label::create({.text = text("hotTime" + day.type),
                                  .font = FONT_BOLD,
                                  .size = 8.5f,
                                  .color = color,
                                  .align = HAlign::Center,
                                  .shadow = SHADOW_MEDIUM});
    fitWidth(bonus, COLUMN.width - 5);
    // The longest would touch the edge.
    const float height = bonus->getHeight() * bonus->getScaleY();
    // Up to a height of 44 the text's middle stays at 26. A text 50 high moves up to 25 + 4 = 29,
    // so that 4 remain free beneath it.
    addAt(column, bonus, {COLUMN.width / 2, std::max(BONUS_Y, height / 2 + BONUS_MARGIN)}, ANCHOR_CENTER, 3);

    // The name's box stands at 39 + 100 + 6 = 145, just above its column and with the same left
    // edge.
    NinePatch* name =
        addAt(getPanel(), NinePatch::create(box, NAME), {x, BOTTOM + COLUMN.height + NAME_GAP}, ANCHOR_BOTTOM_LEFT, 1);
    Sprite* arrow =
        addAt(name, Sprite::create(isToday ? "arrow_bingo2.png" : "arrow_bingo1.png"), {NAME.width / 2, -2});
    arrow->setRotation(90);
    arrow->setScale(0.5f);
    addAt(name, makeLabel(text(findName(day.key)), 11, color, SHADOW_MEDIUM, FONT_BOLD), centreOf(name), ANCHOR_CENTER,
          1);
}

}  // namespace game
