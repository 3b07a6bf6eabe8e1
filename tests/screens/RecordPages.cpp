/*
 * Lays out pictures made from the game's records as contact sheets: items, skills, talents,
 * emblems, figures, portraits, dungeons, buildings, effects and result pictures. Most pages cover
 * the gallery with a background, load the records they need and hand each picture with a short
 * name to Rows, which finds the place for it. Player and game data are shared between pages, so
 * several pages work on clones or put a changed flag back. Pages with moving pictures let the
 * gallery run a little at the end.
 */
#include "battle/result/ResultCrystal.h"
#include "battle/result/ShinyLabel.h"
#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Files.h"
#include "lib/JsonValues.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Item.h"
#include "model/Job.h"
#include "model/MonsterKind.h"
#include "model/Player.h"
#include "model/Skill.h"
#include "model/Structure.h"
#include "model/Talent.h"
#include "model/Terrain.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/ChildProcess.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/SkillIcon.h"
#include "toolkit/StandingFigure.h"
#include "village/Building.h"

// The pictures of all records.
namespace game {
namespace {

constexpr Color4B BACKGROUND{44, 45, 49, 255};

// Goes through T's own reading of JSON, so a sample is given with the same field names as a server
// record.
template <class T>
T* fromText(const std::string& json) {
    return T::create(JsonDocument::parse(json));
}

// Places nodes in rows from the upper left, each with its name below.
class Rows {
public:
    Rows(Gallery& gallery, float top) : _gallery(gallery), _y(top) {}

    // The cell is as wide as the wider of picture and name, and both are centred in it. At _x 4, a
    // picture 30 wide with a name 20 wide is centred on 19, and the next cell starts at 39. The
    // size is taken here with the node's scale, so setScale has to come before add.
    void add(Node* node, const std::string& name) {
        auto* label = makeLabel(name, 6);
        const Size size = node->getContentSize() * node->getScale();
        const float room = std::max(size.width, label->getWidth());
        // Tested before placing, so the picture that would pass 476 opens the next row itself.
        if (_x + room > 476) next();
        addAt(_gallery.show(Node::create()), node, {_x + room / 2, _y}, ANCHOR_TOP);
        _gallery.show(label)->setPosition(_x + room / 2, _y - size.height - 5);
        // The tallest picture decides how far next() moves down; the names are not counted and
        // must fit into the gap of 12.
        _height = std::max(_height, size.height);
        _x += room + 5;
    }
    // Also called by pages to begin a new group. After a row 40 high at 316, the next one starts
    // at 316 - 40 - 12 = 264. On an empty row it still moves down by 12.
    void next() {
        _x = 4;
        _y -= _height + 12;
        _height = 0;
    }

private:
    Gallery& _gallery;
    float _x = 4;
    float _y;
    float _height = 0;
};

void showItems(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 317);
    // Reads the server's own item file from the project, so a new item there appears here without
    // a change to this page.
    const auto text = Files::getInstance()->readText(getProjectPath("server/data/items.json"));
    for (const auto& item : readRecords<Item>(JsonDocument::parse(text.value_or("")))) {
        item->setCount(3);
        rows.add(makeItemIcon(*item, true, true), std::to_string(item->getNo()));
    }
}

void showItemStates(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    // Every grade from 0 up to and including MAX_GRADE, first without and then with magic enchant.
    // Each set starts its own row, so the two can be compared.
    for (const int magic : {0, 1}) {
        for (int grade = 0; grade <= Item::MAX_GRADE; ++grade) {
            auto* item = fromText<Item>(R"({"i_imgNo":18,"i_type":"EQUIP"})");
            item->setGrade(grade);
            item->setMagicEnchant(magic);
            rows.add(makeItemIcon(*item, true, true), item->getGradeName());
        }
        rows.next();
    }
    for (const char* part : {"HEAD", "CHEST", "SHOULDER", "WAIST", "FOOT", "HAND", "NECK", "FINGER", "RUNE"}) {
        auto* item = Item::create();
        item->setType("EQUIP");
        item->setPart(part);
        item->setStandIn(true);
        rows.add(makeItemIcon(*item, false, false), item->getPartName());
    }
    rows.next();
    for (const char* type : {"MATERIAL", "RECIPE", "USE", "CONSUME", "FRING", "ETC"}) {
        auto* item = Item::create();
        item->setType(type);
        item->setGrade(1);
        rows.add(makeItemIcon(*item, false, false), item->getPartName());
    }
    rows.next();

    auto* character = fromText<Character>(R"({"c_level":10})");
    // Must be set before the states are drawn: the item named "level 11" asks for one level more
    // than this character's 10.
    player().setCharacter(character);
    // i_desc is a JSON string that itself holds JSON. The raw literal keeps the backslashes, so
    // the outer parse sees escaped quotes and not the end of the string.
    const std::pair<const char*, const char*> states[] = {
        {"+12", R"({"i_imgNo":9,"i_type":"EQUIP","i_grade":4,"i_enchant":12})"},
        {"x12", R"({"i_imgNo":1,"i_type":"USE","i_grade":1,"i_isBundle":1,"i_cnt":12,"i_desc":"{\"buffGroup\":3}"})"},
        {"x999",
         R"({"i_imgNo":2,"i_type":"USE","i_grade":2,"i_isBundle":1,"i_cnt":999,"i_desc":"{\"buffGroup\":13}"})"},
        {"owned", R"({"i_imgNo":9,"i_type":"EQUIP","i_grade":3,"i_ownerNo":5})"},
        {"level 11", R"({"i_imgNo":9,"i_type":"EQUIP","i_grade":3,"i_reqLevel":11})"},
        {"gold ?", R"({"i_imgNo":9,"i_type":"EQUIP","i_grade":1,"i_isUnknown":1,"i_priceType":"GOLD"})"},
        {"diamond ?", R"({"i_imgNo":9,"i_type":"EQUIP","i_grade":1,"i_isUnknown":1,"i_priceType":"DIAMOND"})"},
        {"consume ?", R"({"i_imgNo":9,"i_type":"CONSUME","i_grade":1,"i_isUnknown":1})"},
        {"missing", R"({"i_imgNo":9999,"i_type":"EQUIP","i_grade":1})"},
    };
    for (const auto& [name, json] : states) rows.add(makeItemIcon(*fromText<Item>(json), true, true), name);
    rows.next();
    rows.add(makeStretchableItemIcon(*fromText<Item>(R"({"i_imgNo":9,"i_grade":2,"i_type":"EQUIP"})"), true, true),
             "9");
    rows.add(makeEmptyItemPlace(), "empty");
    rows.add(makeEmptyBagPlace(), "bag");
    rows.add(makeEmptyItemFrame(), "frame");
    // A seven-digit price tests the width of the tag for each listed currency, and the tag after
    // the loop covers the price 0.
    for (const Currency currency : {Currency::Gold, Currency::Diamond, Currency::Seal, Currency::Crystal})
        rows.add(makePriceTag(currency, 1234567), getCapitalName(currency));
    rows.add(makePriceTag(Currency::Gold, 0), "0");
}

void showSkills(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    Rows rows(gallery, 316);
    for (const auto& known : gameData().getSkills()) {
        // Skills with use job 0 are left out of the sheet.
        if (known->getUseJob() == 0) continue;
        // The skill from gameData() is shared, so the level is set on a clone and other pages keep
        // the loaded one.
        const RefPtr<Skill> skill = Skill::clone(*known);
        // Evaluated from left to right, as (number % 2) * max level: odd numbers show the highest
        // level, even ones 0. With a highest level of 5, skill 7 gets 5 and skill 8 gets 0.
        skill->setLevel(skill->getNo() % 2 * skill->getMaxLevel());
        rows.add(makeSkillIcon(*skill, false, false, true), std::to_string(skill->getNo()));
    }
}

void showTalents(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    Rows rows(gallery, 316);
    constexpr int SHOWN = 33;
    // Talents numbered above SHOWN are skipped. The last argument is true for odd numbers, so both
    // looks of the icon alternate.
    for (const auto& talent : gameData().getTalents())
        if (talent->getNo() <= SHOWN)
            rows.add(makeTalentIcon(*talent, false, talent->getNo() % 2 == 1), std::to_string(talent->getNo()));
    rows.next();

    auto* skill = Skill::create();
    skill->setNo(5);
    rows.add(makeSkillIcon(*skill, true, true, false), "frame");
    rows.add(makeStretchableSkillIcon(*skill, false, true, false), "bar");
    // One Skill object is renumbered for each sprite. That works because the file name is fetched
    // anew after every setNo; the same goes for the badges of the character below.
    for (const int no : {5, 13, 21, 29, 37, 45, 53, 61}) {
        skill->setNo(no);
        rows.add(Sprite::create(skill->getBuffFileName()), "buff");
    }
    for (const auto& terrain : gameData().getTerrains())
        if (!terrain->getDesc().empty()) rows.add(Sprite::create(terrain->getBuffFileName()), "tile");
    rows.next();
    auto* character = Character::create();
    for (int no = 1; no <= 20; ++no) {
        character->setBadge(no);
        rows.add(Sprite::create(character->getBadgeImageFileName()), std::to_string(no));
    }
}

void showEmblems(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    // Wraps the emblem in a minimal guild record, writes it out as JSON and reads it back, so the
    // picture is made from a parsed Guild and not from values set by hand.
    const auto add = [&rows](ValueMap emblem, const std::string& name) {
        const ValueMap guild{{"g_no", 1}, {"g_emblem", std::move(emblem)}};
        rows.add(makeEmblemPicture(*fromText<Guild>(mapToJson(guild))), name);
    };
    const auto color = [](Color3B tint) { return ValueMap{{"r", tint.r}, {"g", tint.g}, {"b", tint.b}}; };
    // Frame 1 + i / 6 reaches 4 only from i = 18, and sigil 1 + i % 16 needs 16 rounds, so the
    // loop can't be cut much. With 24 rounds each frame meets all six shapes. For i = 23 the parts
    // are shape 6, pattern 8, frame 4 and sigil 8, in tint 3, named "24".
    constexpr Color3B TINTS[] = {COLOR_STEEL_BLUE, COLOR_RED, COLOR_LEAF_GREEN, COLOR_INDIGO, COLOR_CHARCOAL};
    // Each part at least once.
    for (int i = 0; i < 24; ++i)
        add({{"shape", 1 + i % 6},
             {"pattern", 1 + i % 8},
             {"frame", 1 + i / 6},
             {"sigil", 1 + i % 16},
             {"pColor", color(TINTS[i % 5])},
             {"fColor", color(i % 2 ? COLOR_SILVER : COLOR_GOLD)},
             {"sColor", color(i % 3 ? WHITE : COLOR_GOLD)}},
            std::to_string(i + 1));
    // The special emblems still carry valid ordinary parts; the last call covers the other end, a
    // shape of 0 with nothing else given.
    for (int special = 1; special <= 6; ++special)
        add({{"special", special}, {"shape", 1}, {"pattern", 1}, {"frame", 1}, {"sigil", 1}}, "special");
    add({{"shape", 0}}, "none");
}

void showFigures(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    constexpr int IN_ROW = 8;
    int index = 0;
    for (const auto& skin : gameData().getJobSkins()) {
        auto* figure = gallery.show(makeStandingFigure(skin));
        figure->setScale(0.6f);
        // A fixed grid in place of Rows, with steps of 59 across and 104 down. Figure 9 falls in
        // column 1 of row 1, at 93, 114. The division must stay one of integers, or the rows would
        // slant.
        figure->setPosition(34 + 59.0f * (index % IN_ROW), 218 - 104.0f * (index / IN_ROW));
        ++index;
    }
    gallery.run(0.5f);
}

void showPortraits(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    Rows rows(gallery, 316);
    // The size 40 by 40 goes along with the file name, so a picture that is not there still takes
    // up a cell under its name.
    for (const auto& skin : gameData().getJobSkins())
        rows.add(createSpriteOrEmpty(skin->getImageFileName(), {40, 40}), skin->getName());
    rows.next();
    for (const auto& monster : gameData().getMonsterKinds())
        rows.add(createSpriteOrEmpty(monster->getImageFileName(), {40, 40}), std::to_string(monster->getNo()));
}

void showDungeons(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    Rows rows(gallery, 316);
    // Both results are dereferenced unchecked, so dungeons 1 and 13 must be in the loaded data.
    const Dungeon* normal = gameData().findDungeon(1);
    const Dungeon* hero = gameData().findDungeon(13);
    rows.add(makeDungeonThumb(*normal, DungeonThumb::Cost), normal->getName());
    rows.add(makeDungeonThumb(*normal, DungeonThumb::Name), normal->getDifficultyName());
    rows.add(makeDungeonThumb(*normal, DungeonThumb::SmallName), "small");
    rows.next();
    rows.add(makeDungeonThumb(*hero, DungeonThumb::Cost), hero->getName());
    rows.add(makeHonorThumb(), "honour");
    // The challenge flag is set on a clone; on the dungeon from gameData() it would reach every
    // later user of that record.
    const RefPtr<Dungeon> challenge = Dungeon::clone(*hero);
    challenge->setChallenge(true);
    rows.add(makeDungeonThumb(*challenge, DungeonThumb::SmallName), "challenge");
    rows.next();
    rows.add(makeWideDungeonThumb(*hero), "wide");
    rows.add(makeWideHonorThumb(), "wide honour");
}

void showDungeonPictures(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    Rows rows(gallery, 316);
    for (const auto& dungeon : gameData().getDungeons()) {
        // Only dungeons that have the NORMAL difficulty are taken. Each gives two neighbouring
        // cells under the same image number: the plain thumb and the wide one.
        if (!dungeon->hasDifficulty("NORMAL")) continue;
        const std::string thumb = Dungeon::getMapFile(dungeon->getImgNo(), "thumb");
        for (Sprite* picture : {createSpriteOrEmpty(thumb, {129, 77}), makeWideDungeonThumb(*dungeon)}) {
            picture->setScale(0.6f);
            rows.add(picture, std::to_string(dungeon->getImgNo()));
        }
    }
}

// As they are drawn on the village map, at work.
void showBuildings(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 300);
    // Its house is as large as this.
    const RefPtr<Character> me = Character::create();
    me->setGuild(fromText<Guild>(R"({"g_no":1,"g_level":12})"));
    // The character with its guild has to be in place before the loop creates the buildings,
    // because the guild's level bears on how one of them looks.
    player().setCharacter(me);
    for (int no = 1; no <= 12; ++no) {
        auto* building = Building::create(fromText<Structure>(R"({"s_grade":3,"s_no":)" + std::to_string(no) + "}"));
        building->setScale(0.8f);
        rows.add(building, std::to_string(no));
        // Work starts once the building has been added, and the run after the loop moves all of
        // them on together.
        building->startWork();
    }
    gallery.run(0.3f);
}

void showEffects(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    loadGameData();
    Rows rows(gallery, 316);
    for (const auto& effect : gameData().getEffects()) {
        if (effect->getType().empty()) continue;  // a gap in the numbers
        // The flag sits on the shared effect, so it is on only while the sprite is made. The reset
        // stands outside the if, so an effect that yields no sprite is switched back too.
        effect->setPlaysForever(true);
        if (Sprite* sprite = makeEffectSprite(*effect)) rows.add(sprite, std::to_string(effect->getNo()));
        effect->setPlaysForever(false);
    }
    gallery.run(0.3f);
}

void showResultPictures(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    rows.add(makeResultCrystal(true), "victory");
    rows.add(makeResultCrystal(false), "fail");
    auto* points = Label::create({.text = "12345", .font = FONT_NUMBER, .size = 40});
    // The label is handed over to makeShinyLabel and not added itself; only the returned node goes
    // into the row.
    rows.add(makeShinyLabel(points, {}, {.barColor = COLOR_SKY_BLUE, .trailColor = COLOR_PINK}), "shine");
    gallery.run(0.3f);
}

const GalleryPage items("items", showItems);
const GalleryPage itemStates("item_states", showItemStates);
const GalleryPage skills("skills", showSkills);
const GalleryPage talents("talents", showTalents);
const GalleryPage emblems("emblems", showEmblems);
const GalleryPage figures("figures", showFigures);
const GalleryPage portraits("portraits", showPortraits);
const GalleryPage dungeons("dungeons", showDungeons);
const GalleryPage dungeonPictures("dungeon_pictures", showDungeonPictures);
const GalleryPage buildings("buildings", showBuildings);
const GalleryPage effects("effects", showEffects);
const GalleryPage resultPictures("result_pictures", showResultPictures);

}  // namespace
}  // namespace game
