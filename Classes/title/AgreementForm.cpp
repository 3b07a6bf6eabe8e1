/*
 * Puts two agreements side by side on the account panel, each with a short text, a button to its
 * full page and a tick box. The tick boxes flip the form's two flags, and _onAgreed runs as soon
 * as both are set. Closing is left to AccountForm.
 */
#include "title/AgreementForm.h"

#include "constants/Colours.h"
#include "core/Deployment.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "platform/JNIManager.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float MARGIN = 12;
constexpr float GAP = 9;
constexpr float HEADING = 26;
constexpr Size CHECK{15, 15};
constexpr float CHECK_Y = 22;
constexpr int TAG_MARK = 1;

}  // namespace

bool AgreementForm::init(std::function<void()> onAgreed, std::function<void()> onClose) {
    _onAgreed = std::move(onAgreed);
    return AccountForm::init(std::move(onClose));
}

void AgreementForm::build() {
    makePanel();
    // The left column's centre lies halfway between the margin at 12 and the gap's edge at 145.5,
    // so at 78.75; the right one mirrors it at 221.25.
    const float x = (PANEL.width / 2 + MARGIN - GAP / 2) / 2;
    addAgreement({"0759", "0783", "policy.php?gi=RVK"}, x, _agreesToTerms);
    addAgreement({"0760", "0784", "privacy.php?gi=RVK"}, PANEL.width - x, _agreesToPrivacy);
}

void AgreementForm::addAgreement(const Agreement& agreement, float x, bool& isAgreed) {
    const Size size{(PANEL.width - 2 * MARGIN - GAP) / 2, 100};
    NinePatch* box = NinePatch::create("xq_img_bg3.png", size);
    addAt(getPanel(), box, {x, PANEL.height - 40}, ANCHOR_TOP);
    addAt(box, makeLabel(text(agreement.heading), 11, BLACK, {}), {size.width / 2, size.height - 12});
    addAt(box,
          Label::create({.text = text(agreement.description),
                         .size = 9,
                         .color = COLOR_CHARCOAL,
                         .box = {size.width - 12, size.height - HEADING},
                         .align = HAlign::Left}),
          {size.width / 2, (size.height - HEADING) / 2 + 2});
    // The lambda copies the page pointer, as the agreement is a temporary that is gone by the
    // click. The server number is read at the click, so it follows the setting.
    addButton("xq_btn_blue.png", {x, 50}, text("0761"), [page = agreement.page] {
        const int serverNo = Settings::getInstance()->getInt("serverNo");
        JNI::JNIManager::openURL(Deployment::getTextFromList("gameSite", serverNo) + page);
    });
    addCheck(x, isAgreed);
}

void AgreementForm::addCheck(float x, bool& isAgreed) {
    Label* caption = makeLabel(text("0762"), 13, BLACK, {});
    const float left = x - (CHECK.width + 5 + caption->getWidth()) / 2;
    RVKControlButton* check = addButton("xq_btn_checkbg.png", {left + CHECK.width / 2, CHECK_Y}, {}, {});
    // isAgreed refers to one of the form's own flags, so it must not outlive the form. Unticking
    // and ticking again calls _onAgreed once more, and that callback must not be empty.
    const auto toggle = [this, check, &isAgreed] {
        isAgreed = !isAgreed;
        if (isAgreed) {
            addAt(check, Sprite::create("xq_btn_check.png"), centreOf(check), ANCHOR_CENTER, 5)->setTag(TAG_MARK);
        } else {
            check->removeChildByTag(TAG_MARK);
        }
        if (_agreesToTerms && _agreesToPrivacy) _onAgreed();
    };
    check->onClick(toggle);
    const Vec2 place{left + CHECK.width + 5, CHECK_Y};
    addAt(getPanel(), caption, place, ANCHOR_LEFT, 2);
    // A button without a picture over the caption, twice as high as the box, so that a touch on
    // the words ticks it too.
    RVKControlButton* words = makeButton({.size = {caption->getWidth(), 2 * CHECK.height}});
    words->onClick(toggle);
    addAt(getPanel(), words, place, ANCHOR_LEFT, 2);
}

}  // namespace game
