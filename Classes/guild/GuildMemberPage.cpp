/*
 * Keeps the members of the latest reply and shows them in one list, whose rows the derived page
 * makes. Touching a row opens that member, and any change reported back leads to a new ask().
 */
#include "guild/GuildMemberPage.h"

#include "constants/PushKeys.h"

namespace game {

void GuildMemberPage::showMembers(const JsonView& people, float boxHeight) {
    // The list holds the address of _members, so the vector is refilled in place and the list then
    // told to reload.
    _members.clear();
    for (const JsonView entry : people) _members.push_back(GuildMember::read(entry));
    if (!getList())
        makeList<GuildMember>(
            boxHeight, &_members,
            {.makeRow = [this](const GuildMember& member, RowPlace place) { return makeRow(member, place); },
             .onTouchRow = [this](const GuildMember& member) { open(member); }});
    getList()->reloadData(true);
}

// Of the player's own rank nothing else is heard.
void GuildMemberPage::onNotification(const ServerMessage& message) {
    GuildPage::onNotification(message);
    if (message.is(KEY_CHANGED_GUILD_PERMISSION)) ask();
}

void GuildMemberPage::open(const GuildMember& member) {
    // The rank is looked up at the touch, so it follows the latest reply.
    openMember(this, member, amMasterOf(_members), [this] { ask(); });
}

}  // namespace game
