/*
 * Lists the guilds the player has asked to join, each with its date, whether it was rejected and a
 * button to remove it. onRequests() fills _requests and builds the list from it. Removal runs from
 * the button through a question to the player, then the request to the server, and onRemoved()
 * drops the entry once the reply is there. A rejection reported by the server makes the page ask
 * for everything again.
 */
#include "guild/GuildMyRequestLayer.h"

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "guild/GuildDetailPopup.h"
#include "guild/GuildRow.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float LIST_HEIGHT = 196;
constexpr float NOTE_Y = 217;
constexpr float NAME_END = 145;
constexpr float STATE_ROOM = 90;
constexpr Size BUTTON{60, 20};

}  // namespace

void GuildMyRequestLayer::build() {
    makeFrame(text("0223"));
    addNote(NOTE_Y, text("0246"));
}

void GuildMyRequestLayer::ask() {
    request::getMyRequestGuildList();
}

Node* GuildMyRequestLayer::makeRow(const Request& request, RowPlace place) {
    NinePatch* row = makeGuildRow(*request.guild, place, NAME_END);
    const float middle = row->getHeight() / 2;
    const float stateLeft = row->getWidth() - STATE_ROOM;
    // The date is centred between the name's end and the state column. In a row 345 wide that
    // column starts at 255, so the date stands at (145 + 255) / 2 = 200.
    const float dateX = (NAME_END + stateLeft) / 2;
    addSeparator(row, NAME_END);
    addAt(row, makeLabel(text("0250"), 8, COLOR_CHARCOAL, {}), {dateX, middle + 2}, ANCHOR_BOTTOM);
    addAt(row, makeLabel(request.date, 8.5f, COLOR_CHARCOAL, {}), {dateX, middle - 2}, ANCHOR_TOP);

    const float stateX = stateLeft + STATE_ROOM / 2;
    addSeparator(row, stateLeft);
    // A rejected request differs in colour, wording and button picture, but its button takes the
    // same way as that of an open one: offerToRemove().
    addAt(row,
          request.isRejected ? makeLabel(text("0252"), 8, {120, 16, 10}, {})
                             : makeLabel(text("0251"), 8, COLOR_CHARCOAL, {}),
          {stateX, middle + 7}, ANCHOR_BOTTOM);
    // The handler holds a copy of the request, as the entry in _requests may be cleared or moved
    // by a reply while the row still stands. The copy also keeps the guild alive through its
    // RefPtr.
    addAt(row,
          makeButton({.picture = request.isRejected ? "button2s.png" : "button3s.png",
                      .size = BUTTON,
                      .text = text(request.isRejected ? "0012" : "0002"),
                      .onClick = [this, request] { offerToRemove(request); }}),
          {stateX, middle + 4}, ANCHOR_TOP);
    return row;
}

void GuildMyRequestLayer::offerToRemove(const Request& request) {
    // Only the number is carried into the answer, which may come after _requests has changed.
    askPlayer(this, text(request.isRejected ? "0249" : "0248"), [this, no = request.guild->getNo()] {
        // The request goes out only if startWaiting() agrees; the key is the one whose reply
        // onRemoved() handles.
        if (startWaiting(this, KEY_DELETE_MY_REQUEST_GUILD)) request::deleteMyRequestGuild(no);
    });
}

void GuildMyRequestLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildMyRequestLayer> REPLIES[] = {
        {KEY_GET_MY_REQUEST_GUILD_LIST, &GuildMyRequestLayer::onRequests},
        {KEY_DELETE_MY_REQUEST_GUILD, &GuildMyRequestLayer::onRemoved},
    };
    answer(this, REPLIES, message);
}

void GuildMyRequestLayer::onNotification(const ServerMessage& message) {
    // The page keeps no rejection of its own from the message; the new list brings the changed
    // reject_flag.
    if (message.is(KEY_REJECT_GUILD_CHARACTER)) ask();
    GuildPage::onNotification(message);
}

void GuildMyRequestLayer::onRequests(const ServerMessage& message) {
    // Each reply holds the full list, so the old entries go first; otherwise every rejection would
    // double them.
    _requests.clear();
    // A request counts as rejected only if reject_flag is 1; other values leave it open.
    for (const JsonView entry : message["guildList"])
        _requests.push_back({Guild::create(entry), entry["request_date"].asText(), entry["reject_flag"].asInt() == 1});
    makeList<Request>(LIST_HEIGHT, &_requests,
                      {.makeRow = [this](const Request& request, RowPlace place) { return makeRow(request, place); },
                       .onTouchRow =
                           [](const Request& request) {
                               openPopup(GuildDetailPopup::create(request.guild->getNo(), GuildCard::OnlyLook));
                           },
                       .lastFirst = true,
                       .emptyText = text("0247")});
}

void GuildMyRequestLayer::onRemoved(const ServerMessage& message) {
    // The number is read back from what was asked, so the entry can be found without the reply
    // naming the guild.
    const int no = message.asked("guildNo").asInt();
    // A number that is not in the list removes nothing, so a reply to an earlier page does no harm
    // to the entries.
    std::erase_if(_requests, [no](const Request& request) { return request.guild->getNo() == no; });
    // The page may have been opened anew, and has no list yet.
    if (getList()) getList()->reloadData(true);
}

}  // namespace game
