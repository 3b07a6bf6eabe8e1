/*
 * Supplies the parts that an account form is put together from. makePanel() has to come first, as
 * headings, fields and buttons are all placed on `_panel`. Fields stack downwards in the order
 * they are added, and each reports to the form as its delegate.
 */
#include "title/AccountForm.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size FIELD{170, 21};
constexpr float FIELD_GAP = 6;
constexpr Size CLOSE{13, 13};

}  // namespace

bool AccountForm::init(std::function<void()> onClose) {
    _onClose = std::move(onClose);
    return Screen::init();
}

void AccountForm::makePanel() {
    Node* cover = coverScreen(this, 127);
    _panel = addAt(cover, NinePatch::create("xq_img_bg.png", PANEL), centreOf(cover));
    addAt(_panel, Sprite::create("xq_img_title.png"), {10, PANEL.height - 5}, ANCHOR_TOP_LEFT, 1);
    // `_onClose` is handed over here, so init() must have stored it before.
    RVKControlButton* close = makeButton({.picture = "xq_btn_exit.png", .size = CLOSE, .onClick = _onClose});
    addAt(_panel, close, {PANEL.width - 5, PANEL.height - 5}, ANCHOR_TOP_RIGHT, 100);
    // The back key is given to the close button, so both ways out run the same callback.
    takeBackKey(close);
}

void AccountForm::addHeading(const char* textKey) {
    addAt(_panel, makeLabel(text(textKey), 11, BLACK, {}), {PANEL.width / 2, PANEL.height - 38}, ANCHOR_CENTER, 1);
}

EditBox* AccountForm::addField(const FieldOptions& options) {
    EditBox* field = EditBox::create({.size = FIELD,
                                      .picture = "xq_img_bg2.png",
                                      .font = FONT_REGULAR,
                                      .fontSize = 10,
                                      .color = COLOR_CHARCOAL,
                                      .placeholder = options.placeholder,
                                      .placeholderColor = COLOR_DARK_GREY,
                                      .maxLength = options.maxLength,
                                      .password = options.isPassword});
    field->setDelegate(this);
    // `_nextField` is the upper edge of the next field, while the anchor is its centre. From 100,
    // a field is centred at 89.5 and the next one starts at 100 - 21 - 6 = 73.
    addAt(_panel, field, {PANEL.width / 2, _nextField - FIELD.height / 2}, ANCHOR_CENTER, 1);
    _nextField -= FIELD.height + FIELD_GAP;
    return field;
}

RVKControlButton* AccountForm::addButton(const std::string& picture, Vec2 place, const std::string& label,
                                         std::function<void()> onClick) {
    // The sprite is made only to measure the picture, so the button gets its natural size.
    const Size size = Sprite::create(picture)->getContentSize();
    return addAt(
        _panel,
        makeButton({.picture = picture, .size = size, .text = label, .fontSize = 12, .onClick = std::move(onClick)}),
        place, ANCHOR_CENTER, 2);
}

}  // namespace game
