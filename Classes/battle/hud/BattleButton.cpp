/*
 * A button that tells a click from a hold and darkens while its use is resting. Pressing starts a
 * short timer that reports the hold; whichever way the touch ends, endTouch stops that timer and
 * reports the release. The rest is not counted here: the owner passes the current time to
 * showCoolTime again and again.
 */
#include "battle/hud/BattleButton.h"

#include "constants/Colours.h"
#include "lib/TextFormat.h"
#include "model/Item.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* HOLD = "hold";
constexpr float HOLD_TIME = 0.1f;
constexpr const char* COVER_PICTURE = "item_bg_cover.png";
constexpr int HELD_OPACITY = 170;

enum ZOrder { Z_COVER = 1, Z_SWEEP = 2, Z_SECONDS = 3 };

// Goes down the whole tree, so that the nested parts of an icon pale together with it.
void fade(Node* icon, int opacity) {
    icon->setOpacity(opacity);
    for (const auto& part : icon->getChildren()) fade(part, opacity);
}

}  // namespace

BattleButton* BattleButton::create(Options options) {
    return make<BattleButton>(std::move(options));
}

bool BattleButton::init(Options options) {
    if (!RVKControlButton::init({}, ITEM_ICON_SIZE)) return false;
    _options = std::move(options);
    setZoomOnTouch(false);
    makeCover();
    setHandler(ControlEvent::TouchDown, [this] {
        if (_options.onHold)
            scheduleOnce(HOLD, HOLD_TIME, [this](float) {
                // The middle of the button, 5 above its upper edge, turned from its own space into
                // the stage's.
                _options.onHold(convertToStageSpace({getWidth() / 2, getHeight() + 5}));
            });
    });
    // The click is reported before the release. Nothing here drops a click because the button was
    // held first.
    onClick([this] {
        if (_options.onClick) _options.onClick();
        endTouch();
    });
    for (const ControlEvent end : {ControlEvent::TouchUpOutside, ControlEvent::TouchCancel})
        setHandler(end, [this] { endTouch(); });
    return true;
}

void BattleButton::makeCover() {
    _cover = addAt(this, Sprite::create(COVER_PICTURE), centreOf(this), ANCHOR_CENTER, Z_COVER);
    _cover->setColor(COLOR_INDIGO);
    _cover->setOpacity(127);
    _sweep = addAt(this, RadialProgress::create(Sprite::create(COVER_PICTURE)), centreOf(this), ANCHOR_CENTER, Z_SWEEP);
    _sweep->setColor(BLACK);
    _sweep->setOpacity(153);
    _sweep->setReversed(true);
    _seconds = addAt(this, makeLabel("", 12, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER), centreOf(this), ANCHOR_CENTER,
                     Z_SECONDS);
    showCoolTime(nullptr);
}

void BattleButton::endTouch() {
    unschedule(HOLD);
    // Called after a short touch as well, so a release may come without a hold before it.
    if (_options.onRelease) _options.onRelease();
}

void BattleButton::setIcon(const std::function<Node*()>& makeIcon) {
    // Each state gets a node of its own, because only the highlighted one is faded. An icon that
    // is no NinePatch reaches setPicture as null.
    for (const ControlState state : {ControlState::Normal, ControlState::Highlighted}) {
        auto* icon = dynamic_cast<NinePatch*>(makeIcon());
        if (icon && state == ControlState::Highlighted) fade(icon, HELD_OPACITY);
        setPicture(state, icon);
    }
}

void BattleButton::showCoolTime(const CoolTime* coolTime) {
    const double left = coolTime ? coolTime->coolTime : 0;
    const bool rests = left > 0;
    for (Node* part : {static_cast<Node*>(_cover), static_cast<Node*>(_sweep), static_cast<Node*>(_seconds)})
        part->setVisible(rests);
    // Past this point coolTime is not null and some time is left. With 3 of 12 seconds left the
    // sweep stands at 25% and the label says "3.0".
    if (!rests) return;
    _sweep->setPercentage(static_cast<float>(left / coolTime->wholeTime * 100));
    _seconds->setText(formatText("%.1f", left));
}

}  // namespace game
