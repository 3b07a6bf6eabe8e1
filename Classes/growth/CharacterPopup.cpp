/*
 * Asks for a character and opens its sheet only when the answer has come. The options choose the
 * request, by name first, then by battle, then by number, and isMeant() follows the same order to
 * pick out the answer that fits. Both kinds of answer end in show(), which makes the panel once.
 * Until then getPanel() is null, which marks the popup as still waiting.
 */
#include "growth/CharacterPopup.h"

#include <utility>

#include "growth/CharacterRateLayer.h"
#include "growth/CharacterSheet.h"
#include "inventory/ItemInfoPopup.h"
#include "network/CharacterInfoRequests.h"
#include "network/HonorRequests.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int DIM = 160;
constexpr float GAP = 5;

}  // namespace

bool CharacterPopup::init(CharacterOptions options) {
    _options = std::move(options);
    return Popup::init();
}

// The sheet opens once there is something to see.
void CharacterPopup::build() {
    hideChat();
    coverScreen(this, DIM);
    takeBackKey(this);
}

void CharacterPopup::ask() {
    // A sheet that is already open is not asked for again.
    if (getPanel()) return;
    // The name wins over the numbers. An absent clearNo and one of 0 both end at the plain
    // request, while {.no = 7, .clearNo = 3} asks for character 7 as it was in battle 3.
    if (!_options.name.empty()) {
        request::getCharacterDetail(_options.name);
    } else if (const int clearNo = _options.clearNo.value_or(0); clearNo > 0) {
        request::getRankCharacterDetailInfo(clearNo, _options.no);
    } else {
        request::getCharacterDetail(_options.no);
    }
}

void CharacterPopup::onTouchEnded(Touch*) {
    // While nothing has opened yet, a touch gives up the wait.
    if (!getPanel()) removeFromParent();
}

// Whoever taps from face to face has asked for several, and looks at the last one.
bool CharacterPopup::isMeant(const ServerMessage& message) const {
    // A reply without an sKey in its request cannot be compared with the options, so it is let
    // through.
    if (message.asked("sKey").isNull()) return true;
    if (!_options.name.empty()) return message.asked("searchName") == Value(_options.name);
    if (const int clearNo = _options.clearNo.value_or(0); clearNo > 0)
        return message.asked("clearNo") == Value(clearNo) && message.asked("request_cNo") == Value(_options.no);
    // The kind is compared as well as the number, so a battle record of the same character is not
    // taken for its present state.
    return message.is(KEY_GET_CHARACTER_DETAIL) && message.asked("cNo") == Value(_options.no);
}

void CharacterPopup::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<CharacterPopup> REPLIES[] = {
        {KEY_GET_CHARACTER_DETAIL, &CharacterPopup::onCharacter, &CharacterPopup::onRefused},
        {KEY_GET_RANK_CHARACTER_DETAIL_INFO, &CharacterPopup::onFighter, &CharacterPopup::onRefused},
    };
    if (isMeant(message)) answer(this, REPLIES, message);
}

void CharacterPopup::onRefused(const ServerMessage& message) {
    showRefusal(message);
    removeFromParent();
}

void CharacterPopup::onCharacter(const ServerMessage& message) {
    show(message["character"], message["equipList"]);
}

void CharacterPopup::onFighter(const ServerMessage& message) {
    show(message["characterInfo"], message["characterInfo"]["itemList"]);
}

void CharacterPopup::show(const JsonView& character, const JsonView& items) {
    // A second fitting answer would build another panel over the first.
    if (getPanel()) return;
    // An empty optional also differs from 0, so a character asked for without a battle gets its
    // rating, as does one from a recorded battle. Only a clearNo of exactly 0 goes without. A node
    // given by the caller is kept.
    if (!_options.beside && _options.clearNo != 0)
        _options.beside = CharacterRateLayer::create(character["c_no"].asInt(), character["c_name"].asText());
    NinePatch* panel = makePanel({.size = CharacterSheet::SIZE, .picture = "", .dims = false});
    CharacterSheet* sheet =
        addAt(panel, CharacterSheet::create({.onTapWorn = [](Item* item, Rect) { lookUpItem(item); }}), {},
              ANCHOR_BOTTOM_LEFT);
    sheet->show(character);
    sheet->wear(items);
    if (!_options.beside) return;
    addAt(panel, _options.beside.get(), {panel->getWidth() + GAP, 0}, ANCHOR_BOTTOM_LEFT);
    // Moves the panel left by half of what was added, so that the pair is centred together. A
    // neighbour 144 wide gives (144 + 5) / 2 = 74.5, times the scale, since the position is
    // counted in the parent's units.
    panel->setPositionX(panel->getPositionX() - (_options.beside->getWidth() + GAP) / 2 * panel->getScale());
}

CharacterPopup* showCharacter(CharacterOptions options) {
    return openPopup(CharacterPopup::create(std::move(options)));
}

}  // namespace game
