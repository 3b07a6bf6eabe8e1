/*
 * Draws the views of a character: another player's popup, the player's own page in the character
 * building, and the list of the best rated. The first two share one record of a knight, spliced as
 * text into the answers a server would give. Each page opens its view first, then hands in the
 * answers it is to show, and lets time pass before the picture is taken.
 */
#include "growth/CharacterLayer.h"
#include "growth/CharacterPopup.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"
#include "social/InquiryLayer.h"

namespace game {
namespace {

// Members without braces around them, so that show() can append a badge's members and the skill
// answer can wrap them in braces of its own.
constexpr const char* KNIGHT = R"("c_no": 7, "c_name": "하늘", "c_level": 34, "j_no": 1, "c_jobSkin": 1,
    "g_no": 3, "g_name": "Silver Wolves", "c_honorPoint": 1250, "c_badge": 4,
    "b_level": 12, "b_name": "Dragon Slayer", "b_optAbil": 1, "b_optValue": 36,
    "c_str": 182, "c_wis": 45, "c_agi": 77, "c_vit": 140, "c_hp": 5210, "c_mp": 830, "c_att": 1290, "c_pDef": 640,
    "c_mDef": 388, "c_criPer": 12.5, "c_criDmg": 150.9, "c_avoid": 7.25, "c_attSpd": 104, "c_castSpd": 100,
    "c_actSkill": "|3|1|5|0|", "c_moveSpd": 112, "c_recHp": 55, "c_recMp": 12)";

// No shoulders, no ring.
std::string describeWorn() {
    // The last argument is the c_no of KNIGHT, so the items belong to the character they are shown
    // on.
    return describeItems(R"([{"no": 1501, "slotNo": -1, "enchant": 3}, {"no": 1411, "slotNo": -2, "enchant": 12},
                             {"no": 11038, "slotNo": -3}, {"no": 1415, "slotNo": -4}, {"no": 1414, "slotNo": -5}, {"no": 39, "slotNo": -6},
                             {"no": 41, "slotNo": -7}, {"no": 51, "slotNo": -100, "count": 20}, {"no": 53, "slotNo": -101, "count": 6}])",
                         7);
}

constexpr const char* RATING =
    R"({"targetRate": 3.4, "targetVoteCount": 12, "myRate": 4, "isMycharacter": 0, "isVaild": 1})";

// The text in `badge` lands right behind KNIGHT's last member: it is either empty or starts with a
// comma.
void show(Gallery& gallery, const std::string& badge, const std::string& rating) {
    showCharacter({.no = 7});
    gallery.answer("getCharacterDetail",
                   R"({"character": {)" + std::string(KNIGHT) + badge + R"(}, "equipList": )" + describeWorn() + "}");
    gallery.answer("getCharacterRate", rating);
    gallery.run(1);
}

const GalleryPage other("character_other", [](Gallery& gallery) {
    gallery.enterVillage();
    show(gallery, "", RATING);
});

const GalleryPage newcomer("character_badge", [](Gallery& gallery) {
    gallery.enterVillage();
    std::string rating = RATING;
    // The digit stands 10 places after the start of the key: 7 letters, then the quote, the colon
    // and the space. RATING has to keep this spelling and spacing.
    rating.replace(rating.find("isVaild") + 10, 1, "0");
    show(gallery, R"(, "c_name": "Nightingale", "b_level": 20)", rating);
    gallery.tap({170, 150});
    gallery.run(1);
});

// The tab is a template argument because a page takes a plain function pointer, which can't carry
// a captured value.
template <int TAB>
void showOwn(Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_CHARACTER, TAB);
    gallery.answer("getCharacterDetail",
                   R"({"character": {)" + std::string(KNIGHT) + R"(}, "equipList": )" + describeWorn() + "}");
    // Here the knight's members are the answer itself, not wrapped in "character" as above.
    if (TAB == CharacterLayer::WITH_SKILLS) gallery.answer("getCharacterSkillInfo", "{" + std::string(KNIGHT) + "}");
    gallery.run(1);
}
const GalleryPage own("character_own", showOwn<CharacterLayer::BESIDE_BAG>);
const GalleryPage skills("character_skills", showOwn<CharacterLayer::WITH_SKILLS>);

const GalleryPage quickSlots("character_quick_slots", [](Gallery& gallery) {
    showOwn<CharacterLayer::BESIDE_BAG>(gallery);
    gallery.tapText("Q");
    gallery.run(1);
});

const GalleryPage lookUp("character_look_up", [](Gallery& gallery) {
    gallery.enterVillage();
    openPopup(InquiryLayer::create());
    // The last entry has no guild members at all, so the list shows rows with and without a guild.
    gallery.answer("getTopRateCharacter", R"({"topCharacterList": [
        {"c_no": 7, "c_name": "하늘", "c_level": 34, "j_no": 1, "c_jobSkin": 1, "rateAvg": 4.6, "count": 31,
         "g_no": 3, "g_name": "Silver Wolves"},
        {"c_no": 8, "c_name": "Nightingale", "c_level": 22, "j_no": 1, "c_jobSkin": 1, "rateAvg": 3.5, "count": 4,
         "g_no": 4, "g_name": "새벽별"},
        {"c_no": 9, "c_name": "나루", "c_level": 11, "j_no": 1, "c_jobSkin": 1, "rateAvg": 3, "count": 1}]})");
    gallery.run(1);
});

}  // namespace
}  // namespace game
