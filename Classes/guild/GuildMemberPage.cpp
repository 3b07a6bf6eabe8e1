#include "guild/GuildMemberPage.h"

namespace game {

void GuildMemberPage::showMembers(const JsonView& people, float boxHeight) {
    _members.clear();
    for (const JsonView entry : people) _members.push_back(GuildMember::read(entry));
    if (!getList())
        makeList<GuildMember>(
            boxHeight, &_members,
            {.makeRow = [this](const GuildMember& member, RowPlace place) { return makeRow(member, place); },
             .onTouchRow = [this](const GuildMember& member) { open(member); }});
    getList()->reloadData(true);
}

void GuildMemberPage::open(const GuildMember& member) {
    openMember(this, member, amMasterOf(_members), [this] { ask(); });
}

}  // namespace game
