#include "growth/CharacterPopup.h"
#include "screens/Building.h"
#include "screens/Gallery.h"

namespace game {
namespace {

constexpr const char* KNIGHT = R"("c_no": 7, "c_name": "하늘", "c_level": 34, "j_no": 1, "c_jobSkin": 1,
    "g_no": 3, "g_name": "Silver Wolves", "c_honorPoint": 1250, "c_badge": 4,
    "b_level": 12, "b_name": "Dragon Slayer", "b_optAbil": 1, "b_optValue": 36,
    "c_str": 182, "c_wis": 45, "c_agi": 77, "c_vit": 140, "c_hp": 5210, "c_mp": 830, "c_att": 1290, "c_pDef": 640,
    "c_mDef": 388, "c_criPer": 12.5, "c_criDmg": 150.9, "c_avoid": 7.25, "c_attSpd": 104, "c_castSpd": 100,
    "c_moveSpd": 112, "c_recHp": 55, "c_recMp": 12)";

// Nothing is worn in the eighth place.
std::string describeWorn() {
    return describeItems(R"([{"no": 10, "slotNo": -1, "enchant": 3}, {"no": 26, "slotNo": -2, "enchant": 12},
                             {"no": 19, "slotNo": -3}, {"no": 44, "slotNo": -4, "enchant": 5, "grade": 5}])",
                         7);
}

const GalleryPage other("character_other", [](Gallery& gallery) {
    gallery.enterVillage();
    showCharacter({.no = 7});
    gallery.receive(R"({"mKey": "characterInfo", "sKey": "getCharacterDetail", "result": 1, "character": {)" +
                    std::string(KNIGHT) + R"(}, "equipList": )" + describeWorn() + "}");
    gallery.run(1);
});

}  // namespace
}  // namespace game
