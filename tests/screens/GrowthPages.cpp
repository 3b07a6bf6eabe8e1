/*
 * Draws the pages on which a character grows: the tabs for skills, talents, skins and badges, and
 * the popups for upgrades and vouchers. Tabs are opened through openTab() with a hero described by
 * a few changed members. Where a page needs more than that, the local server's code is asked and
 * its reply is handed in as a message, or parsed and passed to the popup.
 */
#include <string>

#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "growth/BadgeUpgradeLayer.h"
#include "growth/InfoPopup.h"
#include "inventory/SelectItemTicketLayer.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "model/Me.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "screens/Building.h"
#include "screens/Gallery.h"
#include "screens/LocalServer.h"
#include "toolkit/Popup.h"
#include "village/MenuPages.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Continues the numbering of the building's tabs, so the first one here is 2.
enum Tab { TAB_SKILLS = 2, TAB_TALENTS, TAB_SKINS, TAB_BADGES };

// A mage or any other hero who has learned a little.
constexpr const char* HERO = R"({"c_level": 18, "c_skillPoint": 3, "c_actSkill": "|3|1|5|0|",
    "c_pasSkill": "|2|0|1|0|5|0|3|0|", "c_attribute": "|-1|-1|-1|-1|"})";

// What the local server answers to a request of a knight who has done a lot.
std::string askAsVeteran(const std::string& request, const std::string& params = "{}") {
    // Level 18 with badges 1, 2 and 4 at levels 20, 7 and 12. The badge pages below rely on these
    // levels.
    return askServer({.module = "characterInfo",
                      .request = request,
                      .params = params,
                      .account = R"({"structures": {"1": 5, "2": 5, "3": 5}})",
                      .character = R"({
        "level": 18, "badgeLevels": {"1": 20, "2": 7, "4": 12}, "skins": [9], "achievements":
        {"ever": {"deeds": {"clear": 64, "friend": 1, "hotClear": 20}, "announced": [], "received": []}}})"});
}

// `changes` takes the place of HERO as a whole; a page that passes its own must name each member
// it needs.
void openTab(Gallery& gallery, Tab tab, const std::string& changes = HERO) {
    gallery.enterVillage(changes)->openMenu(STRUCTURE_CHARACTER, tab);
    gallery.run(1);
}

const GalleryPage skills("growth_skills", [](Gallery& gallery) { openTab(gallery, TAB_SKILLS); });
const GalleryPage skillsDiscount("growth_skills_discount", [](Gallery& gallery) {
    gallery.signIn();
    openTab(gallery, TAB_SKILLS, R"({"j_no": 5, "c_level": 30, "c_actSkill": "|5|5|5|5|", "c_skillPoint": 0,
        "c_pasSkill": "|0|0|0|0|0|0|0|0|"})");
    // Set after openTab(), because signing in there applies the game document again. The empty
    // answer that follows comes in with the discount already in place.
    gameData().getGameConfig().resetSkillDiscount = 50;
    gallery.answer("getCharacterSkillInfo");
    gallery.run(0.5f);
});

const GalleryPage skillQuestion("growth_skill_question", [](Gallery& gallery) {
    openTab(gallery, TAB_SKILLS);
    gallery.tapText(text("0439"));
    gallery.run(1);
});

// What a skill does stands at the end of its table.
const GalleryPage skillOptions("growth_skill_options", [](Gallery& gallery) {
    openTab(gallery, TAB_SKILLS);
    TouchDispatcher& finger = Director::getInstance()->getTouchDispatcher();
    // Drags the table up by 70 in small steps: 13 moves from 95 to 155, each with 0.05 seconds to
    // follow, then the finger lifts at 160. The second after that lets the table come to rest.
    finger.touchBegan(0, {130, 90});
    for (float y = 95; y < 160; y += 5) {
        finger.touchMoved(0, {130, y});
        gallery.run(0.05f);
    }
    finger.touchEnded(0, {130, 160});
    gallery.run(1);
});

const GalleryPage talents("growth_talents", [](Gallery& gallery) {
    // HERO has only -1 in c_attribute; here two of the four places hold a number.
    openTab(gallery, TAB_TALENTS, R"({"c_level": 18, "c_actSkill": "|3|1|5|0|", "c_attribute": "|1|-1|6|-1|"})");
});

// What the skill's picture opens there.
const GalleryPage talentSkill("growth_talent_skill", [](Gallery& gallery) {
    openTab(gallery, TAB_TALENTS);
    // Takes the first active skill, so the hero's list must not be empty.
    showSkill(*myCharacter()->getActiveSkillList().front());
    gallery.run(1);
});

const GalleryPage talentPopup("growth_talent_popup", [](Gallery& gallery) {
    gallery.enterVillage(HERO);
    // Held by RefPtr, so that both objects stay alive while the popup is opened.
    const RefPtr<Skill> skill = myCharacter()->getActiveSkillList().front();
    const RefPtr<Talent> talent = gameData().getTalents().front();
    showTalent(*talent, *skill, talent->getNo());
    gallery.run(1);
});

const GalleryPage skins("growth_skins", [](Gallery& gallery) {
    openTab(gallery, TAB_SKINS);
    gallery.receive(askAsVeteran("getCharacterSkinList"));
    gallery.run(0.5f);
});

const GalleryPage badges("growth_badges", [](Gallery& gallery) {
    openTab(gallery, TAB_BADGES, R"({"c_level": 18, "c_badge": 2})");
    // The tab is open already when this comes in, like an answer to its own request.
    gallery.receive(askAsVeteran("getBadgeList"));
    gallery.run(0.5f);
});

// The badge is a template argument, so that each instance is a plain function, as a page needs.
// Badge 2 stands at level 7 in askAsVeteran() and badge 1 at 20, which gives the two pages below.
template <int BADGE>
void upgradeBadge(Gallery& gallery) {
    gallery.enterVillage();
    openPopup(BadgeUpgradeLayer::create(BADGE, inLanguage("던전 사냥꾼", "Dungeon Hunter"), {}));
    gallery.receive(askAsVeteran("getBadgeEnchantInfo", R"({"badgeNo": )" + std::to_string(BADGE) + "}"));
    gallery.run(1);
}
const GalleryPage badgeUpgrade("growth_badge_upgrade", upgradeBadge<2>);
const GalleryPage badgeBest("growth_badge_best", upgradeBadge<1>);

// A voucher, used with other jobs' weapons in the bag.
template <Ticket TICKET>
void useVoucher(Gallery& gallery) {
    const bool isForJobs = TICKET == Ticket::JobChange;
    // The voucher has to be the first item: the server's code numbers the items from 600, and the
    // request uses 600. The job voucher's bag also holds weapons that it can change.
    const std::string bag =
        isForJobs ? R"([{"no": 110, "slotNo": 1}, {"no": 11, "slotNo": 2}, {"no": 13, "slotNo": 3, "enchant": 4},
        {"no": 22, "slotNo": 4}])"
                  : R"([{"no": 108, "slotNo": 1}])";
    gallery.enterVillage();
    const JsonDocument reply = JsonDocument::parse(askServer({.module = "common",
                                                              .request = "useConsumeItem",
                                                              .params = R"({"rNo": 600})",
                                                              .character = R"({"items": )" + bag + "}"}));
    ItemSlots slots(28);
    // The items of this one have the numbers that the answer names.
    constexpr int KNIGHT = 5;
    // The same bag once more, as the game sees it, so that the item numbers in the reply can be
    // found in these slots.
    slots.read(JsonDocument::parse(describeItems(bag, KNIGHT)));
    openPopup(SelectItemTicketLayer::create(
        TICKET, readRecords<Item>(reply[isForJobs ? "jobChangeItemList" : "selectItemTicket"]), 1, slots));
    gallery.run(1);
}
const GalleryPage materials("growth_voucher", useVoucher<Ticket::Materials>);
const GalleryPage jobChange("growth_job_change", useVoucher<Ticket::JobChange>);
const GalleryPage jobChangeQuestion("growth_job_change_question", [](Gallery& gallery) {
    // Builds the whole page of the job change first, then touches the button that asks.
    useVoucher<Ticket::JobChange>(gallery);
    gallery.tapText(text("0957"));
    gallery.run(1);
});
const GalleryPage nothingToChange("growth_job_change_empty", [](Gallery& gallery) {
    gallery.enterVillage();
    // An empty list is passed directly, without asking the server, to show the popup with nothing
    // to choose.
    openPopup(SelectItemTicketLayer::create(Ticket::JobChange, {}, 1));
    gallery.run(1);
});

}  // namespace
}  // namespace game
