/*
 * Shows a mark and a name for each hero slot of the player's own side, and who of them votes to
 * surrender. init lays the members out once and fixes their slots; updateUi then reads the heroes
 * anew from battleData() and has to be called whenever they change. The panel's visibility is also
 * the state that hasVotes() reports.
 */
#include "battle/hud/BattleSurrenderLayer.h"

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/CutText.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size PANEL{150, BattleSurrenderLayer::HEIGHT};
constexpr float GAP = 8;
constexpr float NAME_WIDTH = 40;

constexpr const char* MARK_ABSENT = "surrender1.png";
constexpr const char* MARK_VOTED = "surrender2.png";
constexpr const char* MARK_PRESENT = "surrender3.png";

}  // namespace

bool BattleSurrenderLayer::init() {
    _panel = addAt(this, NinePatch::create("surrender_bg.png", PANEL), {}, ANCHOR_TOP);
    Label* title = addAt(_panel, makeLabel(text("surrenderVote"), 8), {PANEL.width / 2, PANEL.height - 3}, ANCHOR_TOP);
    fitWidth(title, PANEL.width - 8);

    constexpr int MEMBERS = BattleData::HERO_SLOT_LIMIT;
    // The slots of one side lie together: were the limit 5, slot 7 would belong to the side that
    // starts at 5, slot 2 to the one at 0.
    const int first = battleData()->getMySlotNo() < MEMBERS ? 0 : MEMBERS;
    for (int i = 0; i < MEMBERS; ++i) {
        Sprite* mark = Sprite::create(MARK_ABSENT);
        const float step = mark->getWidth() + GAP;
        // With 5 members, the marks would stand -2 to 2 steps from the middle.
        const float x = PANEL.width / 2 + static_cast<float>(i - MEMBERS / 2) * step;
        addAt(_panel, mark, {x, 2}, ANCHOR_BOTTOM);
        _members.push_back({first + i, mark, addAt(_panel, makeLabel("", 5.5f), {x, 20}, ANCHOR_BOTTOM)});
    }
    updateUi();
    return Layer::init();
}

void BattleSurrenderLayer::updateUi() {
    bool hasVotes = false;
    for (const auto& [slot, mark, name] : _members) {
        const Hero* member = battleData()->getHero(slot);
        const bool isPresent = member && member->isConnected();
        // The vote of a member who has lost the connection doesn't count, though their name stays.
        const bool votes = isPresent && member->votesSurrender();
        hasVotes |= votes;
        mark->setPicture(votes ? MARK_VOTED : isPresent ? MARK_PRESENT : MARK_ABSENT);
        name->setText(member ? shorten(member->getName(), NAME_WIDTH) : "-");
        name->setColor(member && member->isMine() ? COLOR_GOLD : WHITE);
        // Has to follow setText, as it fits the new name. Neighbours keep 2 units between them.
        fitWidth(name, mark->getWidth() + GAP - 2);
    }
    _panel->setVisible(hasVotes);
}

}  // namespace game
