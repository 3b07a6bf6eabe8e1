#include "constants/Colours.h"
#include "core/DataManager.h"
#include "core/ResourceManager.h"
#include "core/UserManager.h"
#include "engine/render/Sprite.h"
#include "model/Attribute.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/Guild.h"
#include "model/Item.h"
#include "model/Job.h"
#include "model/Skill.h"
#include "model/Structure.h"
#include "screens/Gallery.h"
#include "toolkit/Labels.h"

// Everything that the records draw by themselves.
namespace game {
namespace {

constexpr Color4B BACKGROUND{44, 45, 49, 255};

template <class T>
T* fromText(const std::string& json) {
    return T::create(JsonDocument::parse(json).root());
}

// Places nodes in rows from the upper left, each with its name below.
class Rows {
public:
    Rows(Gallery& gallery, float top) : _gallery(gallery), _y(top) {}

    void add(Node* node, const std::string& name) {
        const float width = node->getWidth() * node->getScale();
        if (_x + width > 476) next();
        node->setAnchorPoint({0, 1});
        node->setPosition(_x, _y);
        _gallery.show(node);
        auto* label = _gallery.show(makeLabel(name, 6));
        const float height = node->getHeight() * node->getScale();
        label->setPosition(_x + width / 2, _y - height - 5);
        _height = std::max(_height, height);
        _x += std::max(width, label->getWidth()) + 5;
    }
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
    Rows rows(gallery, 316);
    for (int grade = 0; grade <= Item::MAX_GRADE; ++grade) {
        for (const int magic : {0, 1}) {
            auto* item = fromText<Item>(R"({"i_imgNo":)" + std::to_string(grade + 1) + R"(,"i_type":"EQUIP"})");
            item->setGrade(grade);
            item->setMagicEnchant(magic);
            rows.add(item->getItemImage(true, true), item->getGradeName());
        }
    }
    rows.next();
    for (const char* part : {"HEAD", "CHEST", "SHOULDER", "WAIST", "FOOT", "HAND", "NECK", "FINGER", "RUNE"}) {
        auto* item = Item::create();
        item->setType("EQUIP");
        item->setPart(part);
        item->setIsDefaultImg(true);
        rows.add(item->getItemImage(false, false), item->getPartString());
    }
    rows.next();
    for (const char* type : {"MATERIAL", "RECIPE", "USE", "CONSUME", "FRING", "ETC"}) {
        auto* item = Item::create();
        item->setType(type);
        item->setGrade(1);
        rows.add(item->getItemImage(false, false), item->getPartString());
    }
    rows.next();

    auto* character = fromText<Character>(R"({"c_level":10})");
    UserManager::getInstance()->setCharacter(character);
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
    for (const auto& [name, json] : states) rows.add(fromText<Item>(json)->getItemImage(true, true), name);
    rows.next();
    rows.add(fromText<Item>(R"({"i_imgNo":9,"i_grade":2,"i_type":"EQUIP"})")->getItemImageScale9Sprite(true, true),
             "9");
    rows.add(Item::getEmptyImage(), "empty");
    rows.add(Item::getEmptyImage_In_Inven(), "bag");
    rows.add(Item::getEmptyImage_withFrame(), "frame");
    for (const char* currency : {"GOLD", "DIAMOND", "SEAL", "CRYSTAL"})
        rows.add(DataManager::getPriceLayer(currency, 1234567), currency);
    rows.add(DataManager::getPriceLayer("GOLD", 0), "0");
}

void showSkills(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    for (int no = 1; no <= 68; no += 3) {
        auto* skill = Skill::create();
        skill->setNo(no);
        skill->setLv(no % 2 * 5);
        rows.add(skill->getSkillImage(false, false, true), std::to_string(no));
    }
    rows.next();
    for (int no = 1; no <= 20; no += 2) {
        auto* talent = Attribute::create();
        talent->setNo(no);
        rows.add(talent->getAttributeImage(false, no % 4 == 1), std::to_string(no));
    }
    rows.next();
    auto* skill = Skill::create();
    skill->setNo(4);
    rows.add(skill->getSkillImage(true, true, false), "frame");
    rows.add(skill->getSkillImageScale9Sprite(false, true, false), "bar");
    for (int no : {4, 9, 20}) {
        skill->setNo(no);
        rows.add(Sprite::create(skill->getBuffFileName()), "buff");
    }
    auto* character = Character::create();
    for (int no : {1, 2, 3}) {
        character->setBadge(no);
        rows.add(Sprite::create(character->getBadgeImageFileName()), "badge");
    }
}

void showGuildsAndJobs(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    const char* const colors =
        R"("pColor":{"r":60,"g":90,"b":200},"fColor":{"r":255,"g":210,"b":0},"sColor":{"r":255,"g":255,"b":255}})";
    for (const char* parts :
         {R"("shape":1,"pattern":1,"frame":1,"sigil":1)", R"("shape":2,"pattern":3,"frame":2,"sigil":5)",
          R"("shape":3,"pattern":2,"frame":1,"sigil":9)", R"("special":1,"shape":1,"pattern":1,"frame":1,"sigil":1)",
          R"("shape":0,"pattern":1,"frame":1,"sigil":1)"})
        rows.add(
            fromText<Guild>(std::string(R"({"g_no":1,"g_emblem":{)") + parts + "," + colors + "}")->getEmblemSprite(),
            "guild");
    rows.next();
    for (int no = 1; no <= 8; ++no) {
        auto* skin = JobSkin::create();
        skin->setNo(no);
        rows.add(ResourceManager::createSpriteOrEmpty(skin->getImageFileName(), {40, 40}), std::to_string(no));
    }
    rows.next();
    for (int no = 1; no <= 8; ++no) {
        auto* skin = JobSkin::create();
        skin->setNo(no);
        auto* figure = gallery.show(skin->getSpriteForFrontWait());
        figure->setScale(0.7f);
        figure->setPosition(60.0f * static_cast<float>(no) - 30, 90);
    }
    gallery.run(0.5f);
}

void showDungeons(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    auto* dungeon = fromText<Dungeon>(
        R"({"d_imgNo":1,"d_name":"햇살 들판","d_reqLv":12,"d_reqFatigue":5,"d_difficulty":"NORMAL"})");
    rows.add(dungeon->getThumbSprite1(Dungeon::THUMB_COST), dungeon->getName());
    rows.add(dungeon->getThumbSprite1(Dungeon::THUMB_NAME), dungeon->getReplaceDifficulty());
    rows.add(dungeon->getThumbSprite1(Dungeon::THUMB_NAME_SMALL), "small");
    rows.next();
    dungeon->setImgNo(2);
    dungeon->setDifficulty("HERO");
    rows.add(dungeon->getThumbSprite1(Dungeon::THUMB_COST), dungeon->getName());
    rows.add(dungeon->getThumbSprite1(Dungeon::THUMB_HONOR), "honour");
    rows.add(dungeon->getThumbSprite3(), "plain");
    rows.next();
    rows.add(dungeon->getThumbSprite2(0), "wide");
    rows.add(dungeon->getThumbSprite2(1), "wide honour");
}

void showBuildings(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    for (int no = 1; no <= 12; ++no) {
        auto* building = fromText<Structure>(R"({"s_grade":1,"s_no":)" + std::to_string(no) + "}");
        constexpr int GUILD = 5;
        auto* sprite = no == GUILD ? building->getSpriteWithAnimated(1) : Sprite::create(building->getImageFileName());
        sprite->setScale(0.5f);
        building->setSpriteImg(sprite);
        rows.add(sprite, std::to_string(no));
        building->beginAnimation();
    }
    gallery.run(0.3f);
}

void showEffects(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    constexpr int FRAMES[] = {1, 6, 4, 6, 6, 6, 9, 9, 6, 9, 9, 6, 6, 6, 6, 6, 6, 6, 6, 6};
    for (int no = 1; no <= static_cast<int>(std::size(FRAMES)); ++no) {
        auto* effect = Effect::create();
        effect->setEffectNo(no);
        effect->setImgNo(no);
        effect->setFrameCnt(FRAMES[no - 1]);
        effect->setDpu(0.08f);
        effect->setIsTestMode(true);
        if (no == 9) effect->setType("MES");
        if (no == 9) effect->setDesc("+50");
        if (no == 14) effect->setColor("255:80:0");
        if (Sprite* sprite = effect->getSpriteWithAnimated(1, 0)) rows.add(sprite, std::to_string(no));
    }
    gallery.run(0.3f);
}

void showResultPictures(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Rows rows(gallery, 316);
    rows.add(ResourceManager::createBattleResultCrystal("VICTORY"), "victory");
    rows.add(ResourceManager::createBattleResultCrystal("FAIL"), "fail");
    auto* points = Label::create({.text = "12345", .font = FONT_NUMBER, .size = 40});
    rows.add(ResourceManager::createShinyLabel(points, {}, {.barColor = COLOR_SKY_BLUE, .trailColor = COLOR_PINK}),
             "shine");
    gallery.run(0.3f);
}

const GalleryPage items("items", showItems);
const GalleryPage skills("skills", showSkills);
const GalleryPage guildsAndJobs("guilds_jobs", showGuildsAndJobs);
const GalleryPage dungeons("dungeons", showDungeons);
const GalleryPage buildings("buildings", showBuildings);
const GalleryPage effects("effects", showEffects);
const GalleryPage resultPictures("result_pictures", showResultPictures);

}  // namespace
}  // namespace game
