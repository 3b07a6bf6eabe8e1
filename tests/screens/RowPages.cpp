/*
 * Defines one gallery page that shows several toolkit pieces together in a popup: rows of
 * characters, an item button and a choice of price. PeoplePopup builds a Character from each
 * record in PLAYERS, stacks the rows downwards and puts the button and the prices at the foot. The
 * page loads the game data and sets the player's own character before it creates the popup.
 */
#include "constants/Colours.h"
#include "core/Texts.h"
#include "model/Character.h"
#include "model/Item.h"
#include "model/Player.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "toolkit/CharacterRow.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"
#include "toolkit/Price.h"

namespace game {
namespace {

// The records tell of presence in different ways: online without a channel, online with channelNo
// 12, an access_time, and isOnline as a boolean.
constexpr const char* PLAYERS = R"([
    {"c_no": 1001, "c_name": "가람", "c_level": 12, "j_no": 1, "c_jobSkin": 1, "is_online": 1,
     "g_no": 3, "g_emblem": {"shape": 1, "pattern": 1, "frame": 1, "sigil": 1,
        "pColor": {"r": 40, "g": 90, "b": 170}, "fColor": {"r": 218, "g": 171, "b": 60}, "sColor": {"r": 255, "g": 255, "b": 255}}},
    {"c_no": 1002, "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2, "is_online": 1, "channelNo": 12},
    {"c_no": 1003, "c_name": "새벽별의수호자이자방랑자", "c_level": 9, "j_no": 3, "c_jobSkin": 3, "access_time": "3일 전"},
    {"c_no": 1004, "c_name": "Nightingale", "c_level": 44, "j_no": 4, "c_jobSkin": 4, "isOnline": true, "channelNo": 5}])";

class PeoplePopup : public Popup {
public:
    static PeoplePopup* create() { return make<PeoplePopup>(); }

protected:
    void build() override {
        Node* panel = makePanel({.title = text("0571")});
        float y = 225;
        int number = 0;
        const JsonDocument players = JsonDocument::parse(PLAYERS);
        for (const JsonView entry : players) {
            const RefPtr<Character> character(Character::create(entry));
            // The initializers run from left to right, so isOwner sees the number already raised
            // and marks the second row.
            NinePatch* row = makeCharacterRow(
                *character, {.width = 394, .height = LIST_ROW_HEIGHT},
                {.number = ++number, .nameEnd = 200, .isOwner = number == 2, .showsEmblem = true, .onClickFace = [] {
                 }});
            // The name ends at 200, where the separator stands, and the presence starts 5 beyond
            // it.
            addSeparator(row, 200);
            addAt(row, makePresence(Presence::read(entry), 80), {205, row->getHeight() / 2}, ANCHOR_LEFT);
            addAt(panel, row, {panel->getWidth() / 2, y}, ANCHOR_TOP);
            // The four rows have their tops at 225, 181, 137 and 93.
            y -= 44;
        }
        Item* item = Item::create(JsonDocument::parse(R"({"i_no": 7, "i_imgNo": 7, "i_type": "EQUIP", "i_grade": 3,
                                                          "i_enchant": 4})"));
        addAt(panel, makeItemButton(item), {40, 28});
        addAt(panel, makePriceChoice({.picture = "button3.png", .size = {90, 28}}, 12000, 30, [](auto, auto&) {}),
              {panel->getWidth() / 2, 28});
    }
};

const GalleryPage people("toolkit_people", [](Gallery& gallery) {
    loadGameData();
    Character* me = Character::create();
    // The same number as in the first record, so that row is the player's own.
    me->setNo(1001);
    player().setCharacter(me);
    gallery.showLandscape();
    gallery.show(PeoplePopup::create());
    gallery.run(1);
});

}  // namespace
}  // namespace game
