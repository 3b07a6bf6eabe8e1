/*
 * Builds the boxes that stand for the places of a party, either for a member or for nobody. Both
 * start from the same frame, and a half-transparent black cover darkens a place whose member isn't
 * there yet. Figure, cover and texts are layered by ZOrder, so the cover dims the figure while
 * name, level and status stay bright.
 */
#include "battle/scene/MemberBox.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr float CENTRE = MEMBER_BOX_SIZE.width / 2;
// The figure stands in the middle of its picture.
constexpr float PICTURE_HEIGHT = 134;
// The feet are at half the picture's height, so this is where they touch the ground. The picture
// reaches 67 above it, to 104, just under the centre of the level text at 108.
constexpr float GROUND = 37;
constexpr float TEXT_WIDTH = MEMBER_BOX_SIZE.width - 8;

enum ZOrder { Z_FIGURE = 1, Z_COVER = 2, Z_TEXT = 3 };

struct Status {
    const char* text;
    Color3B color;
};

// The order decides: an AI member is also connected and loaded, so it must be asked about first,
// and a lost connection hides how far the member had loaded. "READY" and "INBATTLE" reach the last
// line.
Status statusOf(const EntryMember& member) {
    if (member.isAi) return {"0860", COLOR_SKY_BLUE};
    if (!member.isConnected) return {"0230", COLOR_SILVER};
    if (member.isLoaded()) return {"0258", COLOR_LIGHT_GREEN};
    if (member.state == "DELAY") return {"0245", COLOR_SALMON};
    return {"0329", COLOR_PALE_YELLOW};
}

// They only move when they are ready to go.
Sprite* makeFigure(const EntryMember& member) {
    const RefPtr<Job> job = Job::clone(gameData().findJob(member.jNo));
    if (!job) return nullptr;
    job->setJobSkin(member.jobSkin);
    Sprite* figure = makeStandingFigure(job->getJobSkin());
    if (!figure) return nullptr;
    figure->setScale(PICTURE_HEIGHT / figure->getHeight());
    if (!member.isLoaded() || !member.isConnected) figure->stopAllActions();
    return figure;
}

void addText(Node* box, const std::string& text, float size, Color3B color, float y) {
    Label* label = makeLabel(text, size, color, SHADOW_SMALL);
    fitWidth(label, TEXT_WIDTH);
    addAt(box, label, {CENTRE, y}, ANCHOR_CENTER, Z_TEXT);
}

void cover(Node* box) {
    NinePatch* cover = NinePatch::create("box_character4_cover.png", MEMBER_BOX_SIZE);
    cover->setColor(BLACK);
    cover->setOpacity(100);
    addAt(box, cover, centreOf(box), ANCHOR_CENTER, Z_COVER);
}

}  // namespace

Node* makeEmptyMemberBox() {
    Node* box = NinePatch::create("box_character4.png", MEMBER_BOX_SIZE);
    cover(box);
    return box;
}

Node* makeMemberBox(const EntryMember& member, bool isMe) {
    Node* box = NinePatch::create("box_character4.png", MEMBER_BOX_SIZE);
    // Somebody already in battle is shown uncovered even though isLoaded() is false for them;
    // their figure stands still all the same.
    const bool isHere = member.isConnected && (member.isLoaded() || member.state == "INBATTLE");
    if (!isHere) cover(box);
    addAt(box, makeFigure(member), {CENTRE, GROUND}, ANCHOR_CENTER, Z_FIGURE);
    if (member.guild) {
        if (Sprite* emblem =
                addAt(box, makeEmblemPicture(*member.guild), {MEMBER_BOX_SIZE.width - 13, 105}, ANCHOR_CENTER, Z_TEXT))
            fitWidth(emblem, 16);
    }
    if (member.isOwner) addAt(box, Sprite::create("crown.png"), {13, 106}, ANCHOR_CENTER, Z_TEXT);
    addText(box, "LV " + std::to_string(member.lv), 7, COLOR_CREAM, 108);
    addText(box, member.name, 8, isMe ? COLOR_GOLD : WHITE, 26);
    const auto [status, color] = statusOf(member);
    addText(box, text(status), 7.5f, color, 12);
    return box;
}

}  // namespace game
