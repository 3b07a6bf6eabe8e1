/*
 * Constant tables describe the buildings' menus: PAGES has a row for each page, KINDS one for each
 * menu as a whole, NEWS one for each tab that can carry a mark. The find functions search them by
 * structure and tab number and hand out pointers into them, or null. The tabs themselves come from
 * the player's own Structure in listMenuTabs, so a tab number must mean the same there and in the
 * tables. A new page thus needs its row in PAGES as well as a label in the structure's list.
 */
#include "village/MenuPages.h"

#include <algorithm>

#include "constants/Colours.h"
#include "fring/FringFeedLayer.h"
#include "fring/FringManagementLayer.h"
#include "fring/FringSummonLayer.h"
#include "growth/BadgeLayer.h"
#include "growth/CharacterLayer.h"
#include "growth/SkillBoard.h"
#include "growth/SkillInfoLayer.h"
#include "growth/SkinLayer.h"
#include "growth/TalentBoard.h"
#include "growth/TalentInfoLayer.h"
#include "guild/GuildEventPointLayer.h"
#include "guild/GuildHistoryLayer.h"
#include "guild/GuildInfoLayer.h"
#include "guild/GuildMyRequestLayer.h"
#include "guild/GuildPeopleLayer.h"
#include "guild/GuildRankingLayer.h"
#include "guild/GuildRequestLayer.h"
#include "guild/GuildSearchLayer.h"
#include "inventory/DismantleLayer.h"
#include "inventory/EnchantLayer.h"
#include "inventory/EnchantPopup.h"
#include "inventory/InvenLayer.h"
#include "inventory/MagicEnchantLayer.h"
#include "inventory/StorageLayer.h"
#include "inventory/SynthesisLayer.h"
#include "inventory/TranscendenceLayer.h"
#include "market/AuctionAdminLayer.h"
#include "market/AuctionRegisterLayer.h"
#include "market/AuctionSearchLayer.h"
#include "market/DevilCubeLayer.h"
#include "market/GambleLayer.h"
#include "market/MyAuctionLayer.h"
#include "market/ShopLayer.h"
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/Skill.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "model/Talent.h"
#include "network/VillageRequests.h"
#include "records/AchievementLayer.h"
#include "records/HonorBattlegroundLayer.h"
#include "records/PrivateRankingLayer.h"
#include "records/WeeklyRecordLayer.h"
#include "social/PostLayer.h"
#include "social/PostSendLayer.h"
#include "toolkit/CountBubble.h"
#include "village/StructureInfoLayer.h"

namespace game {
namespace {

// The makers of pages: most know their place, some serve several tabs.
template <class Page>
[[maybe_unused]] Node* make(int) {
    // The number is dropped, which lets this one template fill both maker columns of PAGES:
    // makeLeft hands over a tab, makeRight a structure number.
    return Page::create();
}
template <class Page>
[[maybe_unused]] Node* makeForTab(int tab) {
    // One class serves several rows this way; StorageLayer, for instance, learns from the number
    // which of the tabs 1 to 5 it stands on.
    return Page::create(tab);
}

// The hall's tabs show how many rewards wait behind each.
Node* makeAchievements(int tab) {
    // Sent anew whenever one of these pages is made. The page doesn't get the answer from here;
    // NEWS reads the counts from the player.
    request::getBadgeInfo("achievement");
    return AchievementLayer::create(tab);
}

// What others shall get is handed over, not sold: the bag's menus are those beside the auction.
Node* makeBagToGiveFrom(int) {
    // The structure number handed in is the post's, as the row in PAGES belongs to it, and is
    // ignored on purpose.
    return makeBag(STRUCTURE_AUCTION);
}

// Tabs of the guild for a character without one stand behind those of the members.
enum GuildTab {
    // The values are tab numbers in all three tables and also positions in the structure's label
    // list, so their order can't change without that list. Members get their tabs by counting up
    // from 0.
    GUILD_HOME = 0,
    GUILD_MEMBERS,
    GUILD_REQUESTS,
    GUILD_HISTORY,
    GUILD_SEARCH,
    GUILD_EVENT,
    GUILD_MY_REQUESTS
};

// Shared by the row in PAGES and by makeTab, which gives this tab its own icon and colour.
constexpr int AUCTION_REVIEW_TAB = 4;

// The columns are structure, tab, page, neighbour and wallet. Each pair of structure and tab
// stands here once, since findMenuPage stops at the first match; the order of the rows has no
// other effect. The last column is set only for menus whose row in KINDS leaves the wallet out,
// and a page without a neighbour needs a nullptr to reach it, as the skins do.
constexpr MenuPage PAGES[] = {
    // For whoever opens the menu with it: the button of this tab shows the achievements of the device's store.
    {STRUCTURE_CHARACTER, 0, makeForTab<CharacterLayer>},
    {STRUCTURE_CHARACTER, 1, makeForTab<CharacterLayer>, makeBag},
    {STRUCTURE_CHARACTER, 2, make<SkillInfoLayer>, make<SkillBoard>},
    {STRUCTURE_CHARACTER, 3, make<TalentInfoLayer>, make<TalentBoard>},
    {STRUCTURE_CHARACTER, 4, make<SkinLayer>, nullptr, true},
    {STRUCTURE_CHARACTER, 5, make<BadgeLayer>},
    {STRUCTURE_STORAGE, 0, make<StructureInfoLayer>},
    {STRUCTURE_STORAGE, 1, makeForTab<StorageLayer>, makeBag},
    {STRUCTURE_STORAGE, 2, makeForTab<StorageLayer>, makeBag},
    {STRUCTURE_STORAGE, 3, makeForTab<StorageLayer>, makeBag},
    {STRUCTURE_STORAGE, 4, makeForTab<StorageLayer>, makeBag},
    {STRUCTURE_STORAGE, 5, makeForTab<StorageLayer>, makeBag},
    {STRUCTURE_SHOP, 0, make<StructureInfoLayer>},
    {STRUCTURE_SHOP, 1, makeForTab<ShopLayer>, makeBag},
    {STRUCTURE_SHOP, 2, makeForTab<ShopLayer>, makeBag},
    {STRUCTURE_SHOP, 3, makeForTab<ShopLayer>, makeBag},
    {STRUCTURE_SHOP, 4, makeForTab<ShopLayer>, makeBag},
    {STRUCTURE_SHOP, 5, makeForTab<ShopLayer>, makeBag},
    {STRUCTURE_GAMBLE, 0, make<StructureInfoLayer>},
    {STRUCTURE_GAMBLE, 1, makeForTab<GambleLayer>, makeBag},
    {STRUCTURE_GAMBLE, 2, makeForTab<GambleLayer>, makeBag},
    {STRUCTURE_GAMBLE, 3, make<DevilCubeLayer>, makeBag},
    {STRUCTURE_BLACKSMITH, 0, make<StructureInfoLayer>},
    {STRUCTURE_BLACKSMITH, 1, make<EnchantLayer>, makeBag},
    {STRUCTURE_BLACKSMITH, 2, make<MagicEnchantLayer>, makeBag},
    {STRUCTURE_BLACKSMITH, 3, make<DismantleLayer>, makeBag},
    {STRUCTURE_BLACKSMITH, 4, make<SynthesisLayer>, makeBag},
    {STRUCTURE_BLACKSMITH, 5, make<TranscendenceLayer>, makeBag},
    {STRUCTURE_GUILD, GUILD_HOME, make<GuildInfoLayer>},
    {STRUCTURE_GUILD, GUILD_MEMBERS, make<GuildPeopleLayer>},
    {STRUCTURE_GUILD, GUILD_REQUESTS, make<GuildRequestLayer>},
    {STRUCTURE_GUILD, GUILD_HISTORY, make<GuildHistoryLayer>},
    {STRUCTURE_GUILD, GUILD_SEARCH, make<GuildSearchLayer>},
    {STRUCTURE_GUILD, GUILD_EVENT, make<GuildEventPointLayer>},
    {STRUCTURE_GUILD, GUILD_MY_REQUESTS, make<GuildMyRequestLayer>},
    {STRUCTURE_HONOR, 0, make<StructureInfoLayer>},
    {STRUCTURE_HONOR, 1, make<WeeklyRecordLayer>},
    {STRUCTURE_HONOR, 2, make<HonorBattlegroundLayer>},
    {STRUCTURE_HONOR, 3, make<GuildRankingLayer>},
    {STRUCTURE_HONOR, 4, make<PrivateRankingLayer>},
    {STRUCTURE_ACHIEVEMENT, 0, make<StructureInfoLayer>},
    {STRUCTURE_ACHIEVEMENT, 1, makeAchievements},
    {STRUCTURE_ACHIEVEMENT, 2, makeAchievements},
    {STRUCTURE_ACHIEVEMENT, 3, makeAchievements},
    {STRUCTURE_ACHIEVEMENT, 4, makeAchievements},
    {STRUCTURE_ACHIEVEMENT, 5, makeAchievements},
    {STRUCTURE_POST, 0, make<StructureInfoLayer>},
    {STRUCTURE_POST, 1, make<PostLayer>, makeBag},
    {STRUCTURE_POST, 2, make<PostSendLayer>, makeBagToGiveFrom},
    {STRUCTURE_AUCTION, 0, make<StructureInfoLayer>},
    {STRUCTURE_AUCTION, 1, make<AuctionSearchLayer>},
    {STRUCTURE_AUCTION, 2, make<MyAuctionLayer>},
    {STRUCTURE_AUCTION, 3, make<AuctionRegisterLayer>, makeBag},
    {STRUCTURE_AUCTION, AUCTION_REVIEW_TAB, make<AuctionAdminLayer>},
    {STRUCTURE_FRING, 0, make<StructureInfoLayer>},
    {STRUCTURE_FRING, 1, make<FringManagementLayer>},
    {STRUCTURE_FRING, 2, make<FringSummonLayer>, makeBag, true},
    {STRUCTURE_FRING, 3, make<FringFeedLayer>, makeBag, true},
};

// The columns are structure, first tab, sound, chat preset, wallet on every page, and help. Most
// menus open on tab 1 because their tab 0 only describes the building. The guild opens on
// GUILD_HOME, which is listed with and without a guild. The character's menu has no sound and
// leaves the chat where it is.
constexpr MenuKind KINDS[] = {
    {STRUCTURE_CHARACTER, 1, nullptr, -1},
    {STRUCTURE_STORAGE, 1, "fx_storage.mp3", 2, true},
    {STRUCTURE_SHOP, 1, "fx_shop.mp3", 2, true},
    {STRUCTURE_GAMBLE, 1, "fx_casino.mp3", 2, true},
    {STRUCTURE_BLACKSMITH, 1, "fx_blacksmith.mp3", 2, true, makeForTab<EnchantPopup>},
    {STRUCTURE_GUILD, GUILD_HOME, "fx_guild.mp3", 1},
    {STRUCTURE_HONOR, 1, "fx_honor.mp3", 1},
    {STRUCTURE_ACHIEVEMENT, 1, "fx_achievements.mp3", 1},
    {STRUCTURE_POST, 1, "fx_mailbox.mp3", 2, true},
    {STRUCTURE_AUCTION, 1, "fx_exchange.mp3", 1},
    {STRUCTURE_FRING, 1, "fx_fring.mp3", 2},
};

// --- What is new ---

int countSkillPoints() {
    // Without a character there is nothing to spend, and 0 means no news.
    const Character* me = myCharacter();
    return me ? me->getSkillPoint() : 0;
}

// Each learned skill may carry a talent.
int countFreeTalents() {
    // With three learned skills and one talent chosen, two are free.
    const Character* me = myCharacter();
    if (!me) return 0;
    const auto skills =
        std::ranges::count_if(me->getActiveSkillList(), [](const auto& skill) { return skill->getLevel() > 0; });
    // Entries with number 0 are empty places and don't count as talents.
    const auto talents =
        std::ranges::count_if(me->getTalentList(), [](const auto& talent) { return talent->getNo() > 0; });
    // Both counts are signed, so more talents than learned skills give a negative difference,
    // which is raised to 0: two skills and three talents yield 0, not -1.
    return static_cast<int>(std::max<std::ptrdiff_t>(0, skills - talents));
}

// Turns a running event into a mark without a number; 0 shows nothing.
int showsAttention(bool isRunning) {
    return isRunning ? CountBubble::ATTENTION : 0;
}

// A plain function pointer keeps the table constexpr; the lambdas in it can therefore capture
// nothing and get the player handed in at each call.
struct News {
    int structureNo;
    int tab;
    int (*count)(const Player& user);
};

// Tabs without a row have no news. The first two rows ignore the player and ask the character
// instead, and the badges carry their mark at all times. The achievement tabs name their place in
// achievementTabCounts by constant, so tab number and array index needn't agree.
constexpr News NEWS[] = {
    {STRUCTURE_CHARACTER, 2, [](const Player&) { return countSkillPoints(); }},
    {STRUCTURE_CHARACTER, 3, [](const Player&) { return countFreeTalents(); }},
    {STRUCTURE_CHARACTER, 5, [](const Player&) { return CountBubble::NEW; }},
    {STRUCTURE_GUILD, GUILD_REQUESTS, [](const Player& user) { return user.guildRequestCount; }},
    {STRUCTURE_GUILD, GUILD_EVENT, [](const Player& user) { return showsAttention(user.isGuildEventRunning()); }},
    {STRUCTURE_HONOR, 3, [](const Player& user) { return showsAttention(user.isGuildEventRunning()); }},
    {STRUCTURE_HONOR, 4, [](const Player& user) { return showsAttention(user.isPrivateEventRunning()); }},
    {STRUCTURE_HONOR, 5, [](const Player& user) { return showsAttention(user.isGuildEventRunning()); }},
    {STRUCTURE_ACHIEVEMENT, 1, [](const Player& user) { return user.achievementTabCounts[TAB_DAILY]; }},
    {STRUCTURE_ACHIEVEMENT, 2, [](const Player& user) { return user.achievementTabCounts[TAB_COMMON]; }},
    {STRUCTURE_ACHIEVEMENT, 3, [](const Player& user) { return user.achievementTabCounts[TAB_JOB]; }},
    {STRUCTURE_ACHIEVEMENT, 4, [](const Player& user) { return user.achievementTabCounts[TAB_HIDDEN]; }},
    {STRUCTURE_ACHIEVEMENT, 5, [](const Player& user) { return user.achievementTabCounts[TAB_EVENT]; }},
    {STRUCTURE_POST, 1, [](const Player& user) { return user.getUnreadPostCount(); }},
};

// The tab says which page opens, while label and icon may be borrowed from another one. A player
// without a guild sees GUILD_MY_REQUESTS, tab 6, under label 2 and icon 2, those of
// GUILD_REQUESTS.
MenuTab makeTab(const Structure& structure, int tab, int labelNo, int iconNo) {
    const auto& labels = structure.getSubTabList();
    // A negative number would turn into a huge one here and fail the bounds check below, just like
    // one past the end.
    const auto index = static_cast<size_t>(labelNo);
    std::string icon = "icon_" + std::to_string(structure.getNo()) + "_" + std::to_string(iconNo);
    // The tab number alone isn't enough, as other buildings have a tab 4 too.
    const bool isReview = structure.getNo() == STRUCTURE_AUCTION && tab == AUCTION_REVIEW_TAB;
    if (isReview) icon = "icon_7_2";
    // A tab beyond the structure's labels gets an empty name instead of reading past the list.
    return {tab, index < labels.size() ? labels[index] : "", std::move(icon), isReview ? COLOR_CORAL : WHITE};
}

}  // namespace

// Has the signature of makeRight, so that rows can name it directly.
Node* makeBag(int structureNo) {
    return InvenLayer::create(structureNo);
}

// May be called with whatever stands beside a page: for a neighbour other than the bag, or for
// null, the cast gives null and nothing happens.
void linkToBag(Node* page, Node* bag) {
    if (auto* inven = dynamic_cast<InvenLayer*>(bag)) inven->setPage(page);
}

// The result points into the constant table, so it stays valid for the whole run and nobody has to
// free it.
const MenuPage* findMenuPage(int structureNo, int tab) {
    const auto* page = std::ranges::find_if(
        PAGES, [=](const MenuPage& row) { return row.structureNo == structureNo && row.tab == tab; });
    return page == std::end(PAGES) ? nullptr : page;
}

// Compares only the structure number of each row; one row per building is therefore all that can
// be found.
const MenuKind* findMenuKind(int structureNo) {
    const auto* kind = std::ranges::find(KINDS, structureNo, &MenuKind::structureNo);
    return kind == std::end(KINDS) ? nullptr : kind;
}

// A guild number of 0 stands for no guild. For all other buildings the answer is yes.
bool wantsGuide(int structureNo) {
    return structureNo != STRUCTURE_GUILD || myGuildNo() == 0;
}

// The order of the result is the order of the tabs, but its positions aren't tab numbers: without
// a guild, the second entry is tab 4. Use MenuTab::tab to open one.
std::vector<MenuTab> listMenuTabs(int structureNo) {
    const Structure* found = player().findStructure(structureNo);
    // A structure the player doesn't have yields no tabs.
    if (!found) return {};
    const Structure& structure = *found;
    // These three replace the members' tabs altogether, so this has to come before the general
    // count.
    if (structureNo == STRUCTURE_GUILD && myGuildNo() == 0)
        return {makeTab(structure, GUILD_HOME, 0, 0), makeTab(structure, GUILD_SEARCH, GUILD_SEARCH, GUILD_SEARCH),
                makeTab(structure, GUILD_MY_REQUESTS, GUILD_REQUESTS, GUILD_REQUESTS)};

    // The storage grows with its grade: tab 0 describes it and each grade adds one, so grade 2
    // gives the tabs 0, 1 and 2. Elsewhere the number of labels decides.
    const int count = structureNo == STRUCTURE_STORAGE ? structure.getGrade() + 1
                                                       : static_cast<int>(structure.getSubTabList().size());
    std::vector<MenuTab> tabs;
    for (int tab = 0; tab < count; ++tab) tabs.push_back(makeTab(structure, tab, tab, tab));
    return tabs;
}

// Counts afresh from the player's present state at each call, so a shown mark is only as new as
// the last call.
int countNews(int structureNo, int tab) {
    const auto* news =
        std::ranges::find_if(NEWS, [=](const News& row) { return row.structureNo == structureNo && row.tab == tab; });
    return news == std::end(NEWS) ? 0 : news->count(player());
}

}  // namespace game
