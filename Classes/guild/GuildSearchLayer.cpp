/*
 * Shows guilds that recruit until the player searches by name, and from then on what was found.
 * build makes the list once, over an empty _guilds, and both replies go through show, which
 * replaces the records and the heading and reloads. _searchText links the steps: search fills it,
 * onRecruiting yields to it and onFound puts it in the heading.
 */
#include "guild/GuildSearchLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "guild/GuildDetailPopup.h"
#include "guild/GuildRow.h"
#include "lib/Strings.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size NAME_BOX{150, 24};
constexpr int NAME_LENGTH = 16;
constexpr Size SEARCH_BUTTON{29.5f, 29.5f};
constexpr float BAR_Y = 213;
constexpr float MARGIN = 20;
constexpr float LIST_HEIGHT = 178;
constexpr float NAME_END = 145;
constexpr float GAP = 6;

Node* makeRow(const Guild& guild, RowPlace place) {
    NinePatch* row = makeGuildRow(guild, place, NAME_END);
    addSeparator(row, NAME_END);
    // What is left between the name and the member count, less a gap at both ends: in a row 340
    // wide, 340 - 54 - 145 - 12 = 129.
    const float width = row->getWidth() - MEMBER_COUNT_ROOM - NAME_END - 2 * GAP;
    addAt(row, makeParagraph(guild.getIntro(), 8, COLOR_CHARCOAL, width), {NAME_END + GAP, row->getHeight() / 2},
          ANCHOR_LEFT);
    addMemberCount(row, guild);
    return row;
}

}  // namespace

void GuildSearchLayer::build() {
    makeFrame(text("0220"));
    // The bar is laid out from the right: the button ends here, and the name box ends 29.5 + 4 =
    // 33.5 further left.
    const float right = getFrame()->getWidth() - MARGIN;
    RVKControlButton* button = makeButton({.picture = "btn_search.png",
                                           .size = SEARCH_BUTTON,
                                           .onClick = [this](const RefPtr<Control>& pressed) { search(pressed); }});
    addAt(getFrame(), button, {right, BAR_Y}, ANCHOR_RIGHT);
    _nameBox = addAt(getFrame(), makeTextField(NAME_BOX, text("0219"), NAME_LENGTH),
                     {right - SEARCH_BUTTON.width - 4, BAR_Y}, ANCHOR_RIGHT);
    // Makes this layer the one whose editBoxReturn is called when typing ends.
    _nameBox->setDelegate(this);
    _heading = addNote(BAR_Y - 6);
    // The list keeps the address of _guilds, so show may replace the contents but the vector
    // itself has to stay where it is.
    makeList<RefPtr<Guild>>(
        LIST_HEIGHT, &_guilds,
        {.makeRow = [](const RefPtr<Guild>& guild, RowPlace place) { return makeRow(*guild, place); },
         .onTouchRow = [](const RefPtr<Guild>& guild) { openPopup(GuildDetailPopup::create(guild->getNo())); }});
}

void GuildSearchLayer::ask() {
    request::getGuildRecruitList();
}

void GuildSearchLayer::editBoxReturn(EditBox* box) {
    std::string name = box->getText();
    // A name is a single line, so breaks that were typed or pasted are taken out of the box
    // itself, where search reads it.
    removeLineBreaks(name);
    box->setText(name);
}

void GuildSearchLayer::search(const RefPtr<Control>& button) {
    // An empty box ends here before startWaiting is called, so no wait begins for a request that
    // isn't sent.
    if (_nameBox->getText().empty() || !startWaiting(this, KEY_SEARCH_GUILD, button)) return;
    // Kept apart from the box, which the player may edit before the answer arrives; the heading
    // then still names what was searched for.
    _searchText = _nameBox->getText();
    request::searchGuild(_searchText);
}

void GuildSearchLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildSearchLayer> REPLIES[] = {
        {KEY_GET_GUILD_RECRUIT_LIST, &GuildSearchLayer::onRecruiting, &GuildSearchLayer::ignore},
        {KEY_SEARCH_GUILD, &GuildSearchLayer::onFound, &GuildSearchLayer::ignore},
    };
    answer(this, REPLIES, message);
}

void GuildSearchLayer::onRecruiting(const ServerMessage& message) {
    // Whoever was quicker to search keeps what has been found.
    if (_searchText.empty()) show(message, text("0221"));
}

void GuildSearchLayer::onFound(const ServerMessage& message) {
    show(message, text("0635", _searchText));
}

void GuildSearchLayer::show(const ServerMessage& message, const std::string& heading) {
    _guilds = readRecords<Guild>(message["guildList"]);
    _heading->setText(heading);
    // The heading shares its line with the box and the button: in a frame 400 wide it gets 400 -
    // 40 - 150 - 29.5 - 18 = 162.5.
    fitWidth(_heading, getFrame()->getWidth() - 2 * MARGIN - NAME_BOX.width - SEARCH_BUTTON.width - 3 * GAP);
    // Set with an answer and not in build, so the list doesn't claim to be empty while the first
    // answer is on its way.
    getList()->setEmptyText(text("0222"));
    getList()->reloadData();
}

}  // namespace game
