/*
 * Shows a unit's emote as a bubble that fades in, rests and removes itself, with a spoken clip for
 * heroes. showSymbol picks the node that carries the bubble, clears the one still there and takes
 * a direction from getSymbolRotation; Symbol::init then builds tip, bubble and text from that
 * angle. The emote's key links the tables of texts and voices, so a new emote needs a row in both
 * to be written and heard.
 */
#include "battle/hud/Symbol.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "model/Job.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// From the speaker to the middle of the bubble: beside the head, which stays free.
constexpr float DISTANCE = 42;
// The bubble covers this much of its tip.
constexpr float OVERLAP = 2.5f;

constexpr int TAG_SYMBOL = 3100;  // on whoever shows it
constexpr int Z_SYMBOL = 500;
constexpr float CELL_WIDTH = 32;

struct Emote {
    std::string_view symbol;
    const char* bubble;
    const char* label;
};
constexpr Emote EMOTES[] = {
    {"go", "0593", "0593"},     {"stepBack", "0668", "0668"}, {"help", "0595", "0596"},  {"join", "0597", "0597"},
    {"thanks", "0598", "0599"}, {"sorry", "0600", "0601"},    {"ready", "0362", "0362"}, {"okay", "0670", "0669"},
};

struct Voice {
    std::string_view symbol;
    const char* file;
};
constexpr Voice VOICES[] = {{"go", "vox01.mp3"},    {"stepBack", "vox02.mp3"}, {"help", "vox03.mp3"},
                            {"join", "vox04.mp3"},  {"thanks", "vox05.mp3"},   {"sorry", "vox06.mp3"},
                            {"ready", "vox07.mp3"}, {"okay", "vox08.mp3"}};

// They speak Korean.
void playVoice(const Job* job, std::string_view symbol) {
    // Any langNo but 0 keeps the unit silent, and so does a missing job, whose prefix picks the
    // set of clips.
    if (!job || Settings::getInstance()->getInt("langNo") != 0) return;
    for (const Voice& voice : VOICES)
        if (voice.symbol == symbol) SoundManager::playSound(CHANNEL_EFFECT, job->getSoundPrefix() + voice.file);
}

// How a bubble leans so that it stays on the screen: towards the player's own unit, in whose view it is.
float getSymbolRotation(const Unit* me, const Unit* unit) {
    constexpr float ROTATIONS[3][3] = {{45, 45, -45}, {90, 45, -90}, {135, 180, -135}};  // from below, from the left
    if (!me) return ROTATIONS[1][1];
    // Up to this distance an axis counts as level. A unit of size 1 gets 2 * 32 = 64, so one that
    // stands 100 to the left and 10 above takes row 1, column 0: 90, to the right.
    const float near = static_cast<float>(unit->getSize() + 1) * CELL_WIDTH;
    const Vec2 way = unit->getRoot()->getPosition() - me->getRoot()->getPosition();
    const auto side = [near](float distance) -> size_t { return distance < -near ? 0 : distance > near ? 2 : 1; };
    return ROTATIONS[side(way.y)][side(way.x)];
}

}  // namespace

// An unknown key gives an empty string; "ready" is asked as a question in both places.
std::string getSymbolText(std::string_view symbol, bool inBubble) {
    for (const Emote& emote : EMOTES)
        if (emote.symbol == symbol) return text(inBubble ? emote.bubble : emote.label) + (symbol == "ready" ? "?" : "");
    return {};
}

bool Symbol::init(const std::string& symbol, float rotation) {
    const float angle = rotation * std::numbers::pi_v<float> / 180;
    // Sine goes to x and cosine to y because the angle runs clockwise from above: 90 gives (1, 0).
    const Vec2 way{std::sin(angle), std::cos(angle)};
    Sprite* tip = Sprite::create("message_tip.png");
    Sprite* bubble = addAt(this, Sprite::create("message_bg3.png"), way * DISTANCE);
    // Where a line from the speaker meets the bubble's edge.
    const Vec2 half = centreOf(bubble);
    // The edge that is reached first decides; the floor of 0.01 avoids a division by zero when the
    // way runs along one axis.
    const float inside = std::min(half.x / std::max(std::abs(way.x), 0.01f), half.y / std::max(std::abs(way.y), 0.01f));
    addAt(this, tip, way * (DISTANCE - inside + OVERLAP), ANCHOR_TOP, 1);
    tip->setRotation(rotation);

    Label* label = makeLabel(getSymbolText(symbol, true), 8, BLACK, {});
    fitWidth(label, bubble->getWidth() - 8);
    addAt(bubble, label, half);
    // The fades add up to 0.2 + 1 + 0.2 = 1.4 seconds, which the removal below has to match.
    for (Node* part : std::initializer_list<Node*>{tip, bubble, label}) {
        part->setOpacity(0);
        part->runAction(action::sequence({action::fadeIn(0.2f), action::delay(1), action::fadeOut(0.2f)}));
    }
    runAction(action::sequence({action::delay(1.4f), action::removeSelf()}));
    return true;
}

void showSymbol(Unit* unit, const std::string& symbol) {
    Node* place = unit->getRoot();
    Vec2 point = centreOf(place);
    if (const auto* hero = dynamic_cast<const Hero*>(unit)) {
        playVoice(hero->getJob(), symbol);
        if (hero->isIndicatorShown()) {
            place = hero->getIndicator();
            point = centreOf(place);
        }
    } else {
        // Over a large one's body.
        const auto half = static_cast<float>(unit->getHalfSize());
        point += Vec2{half * place->getWidth(), half * place->getHeight() + 5};
    }
    // The search must use the node that gets the new bubble, or two would overlap there.
    if (Node* last = place->findChild(TAG_SYMBOL)) last->removeFromParent();
    Symbol* bubble = Symbol::create(symbol, getSymbolRotation(myHero(), unit));
    bubble->setPosition(point);
    place->addChild(bubble, Z_SYMBOL, TAG_SYMBOL);
}

}  // namespace game
