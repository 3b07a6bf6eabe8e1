/*
 * Lists the characters who want to join the guild, with a button to reject and one to accept in
 * each row. onRequests stores the applicants together with the player's own permission, which
 * decides how the buttons look and whether a press sends anything. A decision that succeeds takes
 * the applicant out of the list here, while a refused one fetches the list again. Badge counts
 * from the server serve as a hint that the list is out of date.
 */
#include "guild/GuildRequestLayer.h"

#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "growth/CharacterPopup.h"
#include "guild/GuildMember.h"
#include "network/GuildRequests.h"
#include "network/VillageRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterRow.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float LIST_HEIGHT = 196;
constexpr float NOTE_Y = 217;
constexpr Size BUTTON{60, 24};
constexpr float GAP = 5;
constexpr float NAME_END = 190;

}  // namespace

void GuildRequestLayer::build() {
    makeFrame(text("0223"));
}

void GuildRequestLayer::ask() {
    request::getGuildRequestList();
}

Node* GuildRequestLayer::makeRow(const Character& applicant, RowPlace place) {
    const int no = applicant.getNo();
    // Indexes start at 0 and the numbers shown at 1. The closure keeps the character's number
    // alone, not the reference to the applicant.
    NinePatch* row = makeCharacterRow(
        applicant, place,
        {.number = place.index + 1, .nameEnd = NAME_END, .onClickFace = [no] { showCharacter({.no = no}); }});
    const Vec2 right{row->getWidth() - GAP, row->getHeight() / 2};
    addAt(row, makeDecision("0227", "button2.png", no, KEY_REJECT_GUILD_REQUEST, request::rejectGuildRequest), right,
          ANCHOR_RIGHT);
    // Shifted left by 60 + 5 = 65 from the other button's right edge, which leaves a gap of 5
    // between the two.
    addAt(row, makeDecision("0228", "button3.png", no, KEY_ACCEPT_GUILD_REQUEST, request::acceptGuildRequest),
          right - Vec2{BUTTON.width + GAP, 0}, ANCHOR_RIGHT);
    return row;
}

// Grey for those who may only look; a press tells them why.
RVKControlButton* GuildRequestLayer::makeDecision(const char* textKey, const char* picture, int characterNo,
                                                  const char* request, Decide decide) {
    return makeButton({.picture = _permission >= GUILD_OFFICER ? picture : "button1.png",
                       .size = BUTTON,
                       .text = text(textKey),
                       .onClick = [this, characterNo, request, decide](const RefPtr<Control>& button) {
                           // Checked at the press and not just when the row is made, so the
                           // permission that counts is the latest one received.
                           if (_permission < GUILD_OFFICER) {
                               showError(text("0226"));
                           } else if (startWaiting(this, request, button)) {
                               decide(characterNo);
                           }
                       }});
}

void GuildRequestLayer::onNetworkCallback(const ServerMessage& message) {
    // A refused list or badge count is passed to ignore, whereas a refused decision is shown to
    // the player.
    static constexpr Reply<GuildRequestLayer> REPLIES[] = {
        {KEY_GET_GUILD_REQUEST_LIST, &GuildRequestLayer::onRequests, &GuildRequestLayer::ignore},
        {KEY_ACCEPT_GUILD_REQUEST, &GuildRequestLayer::onDecided, &GuildRequestLayer::onNotDecided},
        {KEY_REJECT_GUILD_REQUEST, &GuildRequestLayer::onDecided, &GuildRequestLayer::onNotDecided},
        {KEY_GET_BADGE_INFO, &GuildRequestLayer::onCount, &GuildRequestLayer::ignore},
    };
    answer(this, REPLIES, message);
}

void GuildRequestLayer::onNotification(const ServerMessage& message) {
    // The permission arrives with the list, so a new rank means asking for the list again.
    // GuildPage still gets the notification afterwards.
    if (message.is(KEY_CHANGED_GUILD_PERMISSION)) ask();
    GuildPage::onNotification(message);
}

void GuildRequestLayer::onRequests(const ServerMessage& message) {
    _applicants = readRecords<Character>(message["requestList"]);
    // Has to be set before makeList, because makeDecision reads it while the rows are made.
    _permission = message["g_permission"].asInt();
    if (!_note) _note = addNote(NOTE_Y, text("0225"));
    _note->setVisible(!_applicants.empty());
    makeList<RefPtr<Character>>(
        LIST_HEIGHT, &_applicants,
        {.makeRow = [this](const RefPtr<Character>& applicant, RowPlace place) { return makeRow(*applicant, place); },
         .lastFirst = true,
         .emptyText = text("0224")});
}

void GuildRequestLayer::onDecided(const ServerMessage& message) {
    // Takes the applicant out by the number that was asked about. If they are already gone,
    // nothing is erased.
    std::erase_if(_applicants, [no = message.asked("request_cNo").asInt()](const auto& applicant) {
        return applicant->getNo() == no;
    });
    // The list reads _applicants through a pointer, so it must be reloaded once an entry has gone.
    // There may be no list yet if onRequests hasn't run.
    if (getList()) getList()->reloadData(true);
    showMessage(message.getText());
}

void GuildRequestLayer::onNotDecided(const ServerMessage& message) {
    // A refusal can mean that the applicants shown are out of date, so they are fetched anew.
    ask();
    showRefusal(message);
}

// Somebody has asked or thought better of it, or another officer has decided.
void GuildRequestLayer::onCount(const ServerMessage& message) {
    // While a decision is on its way the count may already include it: with 5 shown and one being
    // accepted, a count of 4 is no reason to ask, since onDecided will take that one out.
    if (isWaiting(KEY_ACCEPT_GUILD_REQUEST) || isWaiting(KEY_REJECT_GUILD_REQUEST)) return;
    const JsonView count = message["guildReqCount"];
    // A message without the count is passed over. With 5 shown, a count of 6 fetches the list and
    // a count of 5 does nothing.
    if (count && _permission >= GUILD_OFFICER && count.asInt() != static_cast<int>(_applicants.size())) ask();
}

}  // namespace game
