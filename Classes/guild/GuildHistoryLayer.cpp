/*
 * Shows the guild's history and loads it in steps of 20 entries. ask() and the list's wish for
 * more both end in askForPage(), and onHistory() appends what comes and shows it. The number asked
 * for is computed from _limit, and the reply is checked against the same sum, so _limit may change
 * only once a page has been taken in.
 */
#include "guild/GuildHistoryLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "network/GuildRequests.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int PAGE = 20;
constexpr float LIST_HEIGHT = 216;
constexpr float MARGIN = 10;
constexpr Size LINE_INSET{3, 0.5f};

}  // namespace

void GuildHistoryLayer::build() {
    makeFrame(text("0260"));
}

// Once the list is there, it asks for the further pages.
void GuildHistoryLayer::ask() {
    // A pending page is asked for again, since its reply may be lost, as after a reconnect. With
    // pages there and none pending, nothing is sent.
    if (_limit == 0 || _awaitsPage) askForPage();
}

void GuildHistoryLayer::askForPage() {
    _awaitsPage = true;
    // The limit counts from the start of the history: 20 for the first page, 40 for the second.
    request::getGuildHistory(_limit + PAGE);
}

Node* GuildHistoryLayer::makeRow(const Event& event, RowPlace place) {
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    const float middle = place.height / 2;
    addAt(row, sideBySide({makeLabel(event.date, 8, COLOR_OCHRE), makeLabel(event.timeNote, 7.5f, COLOR_SILVER)}, 8),
          {MARGIN, middle + 3}, ANCHOR_BOTTOM_LEFT);
    Label* content = makeLabel(event.content, 10);
    // The text starts two margins from the left and leaves one at the right, hence three.
    fitWidth(content, place.width - 3 * MARGIN);
    addAt(row, content, {2 * MARGIN, middle}, ANCHOR_TOP_LEFT);
    addAt(row, ColorLayer::create({COLOR_DARK_GREY, 196}, {place.width - 2 * LINE_INSET.width, LINE_INSET.height}),
          {LINE_INSET.width, 0}, ANCHOR_BOTTOM_LEFT);
    return row;
}

void GuildHistoryLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildHistoryLayer> REPLIES[] = {{KEY_GET_GUILD_HISTORY, &GuildHistoryLayer::onHistory}};
    answer(this, REPLIES, message);
}

void GuildHistoryLayer::onHistory(const ServerMessage& message) {
    // A page that was closed before may have asked for the same.
    if (message.asked("limit") != Value(_limit + PAGE)) return;
    _awaitsPage = false;
    _limit += PAGE;
    // Entries are appended with no check for duplicates, so a reply has to hold just those after
    // the ones already here.
    for (const JsonView entry : message["guildHistoryList"])
        _events.push_back({entry["reg_date"].asText(), entry["timeline"].asText(), entry["content"].asText()});
    if (!getList())
        makeList<Event>(LIST_HEIGHT, &_events, {.makeRow = makeRow, .askForMore = [this] { askForPage(); }});
    // The first flag marks the first page, the second that more may follow. With _limit at 40, 40
    // events mean a full page and perhaps another; 37 mean the end.
    getList()->showPage(_limit == PAGE, static_cast<int>(_events.size()) >= _limit);
}

}  // namespace game
