/*
 * Shows the looks of the player's job in columns that scroll sideways, where they can be chosen,
 * bought and worn. A request goes out only if startWaiting allows it, and its reply comes back
 * through onNetworkCallback to one of the three handlers at the end. Those change the skins or the
 * owned numbers where needed and reload the list, which makes its columns again from that state.
 * Which skin is worn is not stored here but read from the player's character each time.
 */
#include "growth/SkinLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "growth/CharacterTitle.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "model/Job.h"
#include "model/Me.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr float BOX_HEIGHT = 204;
constexpr float COLUMN_WIDTH = 109;  // all three of a job are in sight
constexpr Size BUTTON{84, 27};
constexpr float BUTTON_Y = 20;
constexpr float FIGURE_SCALE = 0.65f;
constexpr float FIGURE_Y = 68;  // its feet

const Character* me() {
    return myCharacter();
}

// Gives 0 both without a character and for a character that wears no skin.
int getWornNo() {
    return me() && me()->getJobSkin() ? me()->getJobSkin()->getNo() : 0;
}

}  // namespace

void SkinLayer::build() {
    makeFrame(me() ? me()->getName() : "");
    if (me()) addLevelToTitle(getFrame(), *me());
    // The list gets a pointer to _skins, which stays empty until onSkins fills it. As it scrolls
    // sideways, its rowHeight is the width of a column.
    makeList<RefPtr<JobSkin>>(
        BOX_HEIGHT, &_skins,
        {.makeRow = [this](const RefPtr<JobSkin>& skin, RowPlace place) { return makeColumn(*skin, place); },
         .onTouchRow =
             [this](const RefPtr<JobSkin>& skin) {
                 // A tap on a column only chooses it. The reload is what moves the glow and the
                 // motion to the new choice, because makeColumn compares with _chosenNo.
                 _chosenNo = skin->getNo();
                 getList()->reloadData(true);
             },
         .rowHeight = COLUMN_WIDTH,
         .emptyText = text("0073"),
         .direction = ScrollDirection::Horizontal});
}

void SkinLayer::ask() {
    request::getCharacterSkinList();
}

// Goes by the numbers that the server has sent, in the list or in the reply to a purchase.
bool SkinLayer::isOwned(const JobSkin& skin) const {
    return std::ranges::find(_ownedNos, skin.getNo()) != _ownedNos.end();
}

// Makes a column from back to front. For an owned skin it ends with the button; the tag for new
// skins and the bonus item are added only to one that can still be bought.
Node* SkinLayer::makeColumn(JobSkin& skin, RowPlace place) {
    const bool owned = isOwned(skin);
    const bool isChosen = skin.getNo() == _chosenNo;
    NinePatch* column =
        NinePatch::create(owned ? "list_bg3.png" : "list_bg4.png", {place.width - 8, place.height - 10});
    const Size size = column->getContentSize();
    // The glow reaches 5 beyond the column on each side, and its order of -1 puts it behind.
    if (isChosen)
        addAt(column, NinePatch::create("item_glow.png", {size.width + 10, size.height + 10}), centreOf(column),
              ANCHOR_CENTER, -1);

    // Silver is for a skin not owned, gold for the one that is worn, white for the other owned
    // ones.
    const Color3B color = !owned ? COLOR_SILVER : skin.getNo() == getWornNo() ? COLOR_GOLD : WHITE;
    Label* name = makeLabel(skin.getName(), 9, color, SHADOW_MEDIUM);
    fitWidth(name, size.width - 10);
    addAt(column, name, {size.width / 2, size.height - 14});

    const Vec2 stand{size.width / 2, FIGURE_Y};
    Sprite* light = addAt(column, Sprite::create("bg_light2.png"), stand + Vec2{0, 34});
    light->setScale(0.4f);
    light->setOpacity(125);
    Sprite* figure = addAt(column, makeStandingFigure(&skin), stand, ANCHOR_CENTER, 1);
    figure->setScale(FIGURE_SCALE);
    // Only the chosen column moves: its light turns without end and its figure keeps the actions
    // it came with, while the figures of the others are stopped.
    if (isChosen) {
        light->runAction(action::repeatForever(action::rotateBy(20, 180)));
    } else {
        figure->stopAllActions();
    }
    addAt(column, makeSkinButton(skin), {size.width / 2, BUTTON_Y}, ANCHOR_CENTER, 2);
    if (owned) return column;

    if (skin.isNew()) {
        Sprite* tag = addAt(column, Sprite::create("icon_event2.png"), {14, size.height - 34}, ANCHOR_CENTER, 3);
        addAt(tag, makeLabel("NEW!!", 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER), centreOf(tag));
        tag->setScale(0.85f);
    }
    if (Item* bonus = skin.getBonusItem()) {
        // Set before the button is made, and on the item that the skin hands out, not on a copy.
        bonus->setRequiredLevel(1);
        RVKControlButton* present = makeItemButton(bonus, false);
        present->setScale(0.65f);
        addAt(column, present, {size.width - 17, 52}, ANCHOR_CENTER, 3);
        addAt(column, Sprite::create("icon_plus.png"), {size.width - 37, 52}, ANCHOR_CENTER, 3)->setScale(0.6f);
    }
    return column;
}

// Chooses between a price, a disabled button for the worn skin and a button to wear it. Ownership
// is tested first, so a skin missing from the owned numbers shows its price even if it is worn.
Node* SkinLayer::makeSkinButton(JobSkin& skin) {
    const int no = skin.getNo();
    if (!isOwned(skin)) {
        // The function holds a reference of its own, so the skin outlives a clearing of _skins for
        // as long as the button exists.
        return makePriceButton({.picture = "button3.png",
                                .size = BUTTON,
                                .onClick = [this, kept = RefPtr<JobSkin>(&skin)] { buy(*kept); }},
                               Currency::Diamond, skin.getPrice());
    }
    if (no == getWornNo()) {
        RVKControlButton* worn =
            makeButton({.picture = "button1.png", .size = BUTTON, .text = text("0046"), .fontSize = 8});
        worn->setEnabled(false);
        return worn;
    }
    return makeButton({.picture = "button0.png",
                       .size = BUTTON,
                       .text = text("0047"),
                       .fontSize = 8,
                       .onClick = [this, no](const RefPtr<Control>& button) {
                           if (startWaiting(this, KEY_EQUIP_CHARACTER_SKIN, button)) request::equipCharacterSkin(no);
                       }});
}

// Puts the price before the player; the request is sent only from the second button. It needs just
// the skin's number, which is copied because the alert stays open after this call has returned.
void SkinLayer::buy(const JobSkin& skin) {
    Alert::show({.message = skin.getName() + text("0416"),
                 .label1 = text("0002"),
                 .currency = Currency::Diamond,
                 .amount = skin.getPrice(),
                 .onButton2 =
                     [this, no = skin.getNo()] {
                         if (startWaiting(this, KEY_BUY_CHARACTER_SKIN)) request::buyCharacterSkin(no);
                     },
                 .asker = this});
}

// --- Replies ---

void SkinLayer::onNetworkCallback(const ServerMessage& message) {
    // Pairs the key of each request with the handler of its reply. A further request of this page
    // needs its own entry here to have its reply handled.
    static constexpr Reply<SkinLayer> REPLIES[] = {
        {KEY_GET_CHARACTER_SKIN_LIST, &SkinLayer::onSkins},
        {KEY_BUY_CHARACTER_SKIN, &SkinLayer::onBought},
        {KEY_EQUIP_CHARACTER_SKIN, &SkinLayer::onWorn},
    };
    answer(this, REPLIES, message);
}

void SkinLayer::onSkins(const ServerMessage& message) {
    // Read before the list is cleared. An earlier reply that gave no skins for this job still
    // leaves the next one counting as the first.
    const bool isFirst = _skins.empty();
    _skins.clear();
    _ownedNos.clear();
    // The server sends only the numbers of the owned skins. The skins themselves, owned or not,
    // come from the game data, and those of other jobs are left out.
    for (const JsonView entry : message["skinNoList"]) _ownedNos.push_back(entry["skin_no"].asInt());
    for (const auto& skin : gameData().getJobSkins())
        if (skin->getJobNo() == myJobNo()) _skins.push_back(skin);
    // At first the worn skin is the chosen one. Later replies leave the player's choice and place
    // in the list alone.
    if (isFirst) _chosenNo = getWornNo();
    getList()->reloadData(!isFirst);
}

void SkinLayer::onBought(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    // The reply names the skin, so the list need not be asked for again; the reload turns its
    // price into the button to wear it.
    _ownedNos.push_back(message["skinNo"].asInt());
    getList()->reloadData(true);
}

// Nothing is stored, because the columns ask getWornNo. The character has to wear the new skin by
// the time this runs, or the reload shows the old state.
void SkinLayer::onWorn(const ServerMessage&) {
    getList()->reloadData(true);
}

}  // namespace game
