/*
 * Lists the people of the player's guild, each with their message and presence, and tells how many
 * there are. ask sends the request, and its reply reaches onPeople, which hands the records to
 * showMembers and then renews the count. A click on a row opens that member.
 */
#include "guild/GuildPeopleLayer.h"

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "model/Me.h"
#include "network/GuildRequests.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float LIST_HEIGHT = 216;
constexpr float RANK_END = 165;
constexpr float PRESENCE_ROOM = 62;
constexpr float GAP = 5;

}  // namespace

void GuildPeopleLayer::build() {
    makeFrame(text("guildMembers"));
    needsGuild();
}

void GuildPeopleLayer::ask() {
    // A guild number of 0 stands for no guild, and then there is nobody to ask for.
    if (myGuildNo() != 0) request::getGuildPeople(true);
}

Node* GuildPeopleLayer::makeRow(const GuildMember& member, RowPlace place) {
    // The closure holds its own copy of the member, so a click doesn't depend on the reference
    // passed in here.
    NinePatch* row = makeMemberRow(member, place, RANK_END, [this, member] { open(member); });
    const float middle = row->getHeight() / 2;
    const float presenceLeft = row->getWidth() - PRESENCE_ROOM;
    // The message gets what lies between the rank and the presence, less a gap at both ends: in a
    // row 300 wide, 300 - 62 - 165 - 10 = 63.
    addAt(row, makeParagraph(member.message, 8, COLOR_CHARCOAL, presenceLeft - RANK_END - 2 * GAP),
          {RANK_END + GAP, middle}, ANCHOR_LEFT);
    addSeparator(row, presenceLeft);
    addAt(row, makePresence(member.presence, PRESENCE_ROOM - 2 * GAP), {presenceLeft + GAP, middle}, ANCHOR_LEFT);
    return row;
}

void GuildPeopleLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildPeopleLayer> REPLIES[] = {
        {KEY_GET_GUILD_PEOPLE, &GuildPeopleLayer::onPeople},
        {KEY_UPDATE_GUILD_PEOPLE, &GuildPeopleLayer::onChange},
    };
    answer(this, REPLIES, message);
}

void GuildPeopleLayer::onPeople(const ServerMessage& message) {
    const JsonView people = message["guildPeople"];
    showMembers(people, LIST_HEIGHT);
    // Made with the first reply and reused afterwards, so that repeated replies don't stack labels
    // on one another.
    if (!_countLabel)
        _countLabel = addAt(getFrame(), makeLabel("", 8, COLOR_SILVER, {}), {24, 236}, ANCHOR_BOTTOM_LEFT);
    _countLabel->setText(text("guildMembers") + " " + text("0639", people.size(), message["maxPeopleCnt"].asInt()));
}

}  // namespace game
