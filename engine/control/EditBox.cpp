/*
 * Edits UTF-8 text in a clipped window that holds a placeholder, a label and a blinking cursor.
 * The file-wide `openBox` names the one box that is being typed into; `open` closes the previous
 * box before it takes that place, and `letGo` gives the place up. Typed text goes through
 * `insertText` or `deleteBackward` to `changed`, which redraws and then tells the delegate. Text
 * still being composed stays apart in `_composition` until it is inserted or dropped. Delegate
 * calls may release the box, so the methods that lead to them hold a reference to it.
 */
#include "engine/control/EditBox.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Director.h"
#include "engine/render/ClippingNode.h"
#include "engine/render/NinePatch.h"
#include "engine/scene/Layer.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/text/Label.h"

namespace engine {
namespace {

constexpr float MARGIN = 4;
constexpr float CURSOR_WIDTH = 1;
constexpr float BLINK_SECONDS = 0.5f;

// Not an owner: the destructor must clear it through `letGo`, or it would point at a deleted box.
EditBox* openBox = nullptr;

bool isContinuation(char byte) {
    return (byte & 0xC0) == 0x80;
}

// Every byte that is not a continuation starts a character, so "aé" has three bytes, one of them a
// continuation, and counts as 2.
int countCharacters(const std::string& utf8) {
    return static_cast<int>(utf8.size() - static_cast<size_t>(std::count_if(utf8.begin(), utf8.end(), isContinuation)));
}

// Takes the continuation bytes off first and then the byte that leads them, so that no half
// character stays behind: "aé" loses two bytes and becomes "a".
void removeLastCharacter(std::string& utf8) {
    while (!utf8.empty() && isContinuation(utf8.back())) utf8.pop_back();
    if (!utf8.empty()) utf8.pop_back();
}

}  // namespace

EditBox* EditBox::create(EditBoxOptions options) {
    return make<EditBox>(std::move(options));
}

EditBox::EditBox() = default;

// Does not go through `close`, which would take a new reference to a dying object and call the
// delegate.
EditBox::~EditBox() {
    if (isOpen()) letGo();
}

bool EditBox::init(EditBoxOptions options) {
    if (!Control::init()) return false;
    _options = std::move(options);
    setContentSize(_options.size);
    if (!_options.picture.empty()) {
        if (NinePatch* background = NinePatch::create(_options.picture, _options.size)) {
            background->setPosition(getWidth() / 2, getHeight() / 2);
            addChild(background, -1);
        }
    }
    const Size room{getWidth() - 2 * MARGIN, getHeight()};
    LabelOptions text{
        .font = _options.font, .size = _options.fontSize, .color = _options.color, .align = _options.align};
    // Only a multiline label gets a width to wrap at; a single line may grow past the window, and
    // `place` chooses which end is seen.
    if (_options.multiline) text.box.width = room.width;
    _label = Label::create(text);
    text.text = _options.placeholder;
    text.color = _options.placeholderColor;
    _placeholder = Label::create(text);
    _cursor =
        ColorLayer::create(_options.color, {CURSOR_WIDTH, Label::getLineHeight(_options.font, _options.fontSize)});

    Node* window = ClippingRect::create(room);
    window->setPosition(MARGIN, 0);
    window->addChild(_placeholder);
    window->addChild(_label);
    window->addChild(_cursor);
    addChild(window);
    refresh();
    return true;
}

// --- Text ---

void EditBox::setText(const std::string& text) {
    // The delegate is not told, so it may call this from `editBoxTextChanged` without starting a
    // loop.
    _text = text;
    _composition.clear();
    refresh();
}

void EditBox::setPlaceholder(const std::string& text) {
    _placeholder->setText(text);
    refresh();
}

void EditBox::insertText(const std::string& utf8) {
    const RefPtr<EditBox> kept = this;
    _composition.clear();
    const size_t before = _text.size();
    // Characters that still fit. Without a limit the byte count serves, as a text never has more
    // characters than bytes.
    int room = _options.maxLength > 0 ? _options.maxLength - countCharacters(_text) : static_cast<int>(utf8.size());
    for (const char byte : utf8) {
        const bool isControl = static_cast<unsigned char>(byte) < ' ' && !(byte == '\n' && _options.multiline);
        // Control characters are dropped before they use up room. Only a leading byte takes room;
        // with 2 left, "aéb" gives a (1), é (0), and b falls to -1 and is dropped.
        if (isControl || (!isContinuation(byte) && --room < 0)) continue;
        // Continuation bytes get here without a count of their own; this drops those whose leading
        // byte did not fit.
        if (room >= 0) _text += byte;
    }
    if (_text.size() != before) {
        changed();
    } else {
        // Nothing was added, but the composition was cleared and must vanish from the label.
        refresh();
    }
}

void EditBox::setComposition(const std::string& utf8) {
    _composition = utf8;
    refresh();
}

void EditBox::deleteBackward() {
    // The keyboard edits its own composition.
    if (_text.empty() || !_composition.empty()) return;
    removeLastCharacter(_text);
    changed();
}

void EditBox::pressReturn() {
    if (_options.multiline && _options.returnKey == ReturnKey::Default) {
        insertText("\n");
    } else {
        finish();
    }
}

void EditBox::changed() {
    const RefPtr<EditBox> kept = this;
    refresh();
    // A copy, as the owner may tidy the text from inside the call.
    if (_delegate) _delegate->editBoxTextChanged(this, std::string(_text));
}

void EditBox::refresh() {
    std::string shown = _text + _composition;
    // One star for each character, not for each byte.
    if (_options.password) shown.assign(static_cast<size_t>(countCharacters(shown)), '*');
    _placeholder->setVisible(shown.empty());
    _label->setText(shown);
    place(_placeholder);
    place(_label);
    // Needs the label's new text and place, so it comes after both. The text end is in the label's
    // own space and is turned into the window's, where the cursor lives.
    _cursor->setPosition(_label->getTransformToParent().apply(_label->getTextEnd()));
    showCursor();
}

void EditBox::showCursor() {
    // Shown for the first half of each second since opening: at 1.7 seconds the remainder is 0.7,
    // so it is hidden.
    _cursor->setVisible(isOpen() && std::fmod(_openSeconds, 2 * BLINK_SECONDS) < BLINK_SECONDS);
}

// The anchor serves as both the label's anchor and its share of the width. In a box 100 wide the
// width is 100 - 8 - 1 = 91: a centred label sits at 45.5, and an overlong one being typed ends at
// 91, which leaves 1 for the cursor.
void EditBox::place(Label* label) const {
    static constexpr float ANCHORS[] = {0, 0.5f, 1};
    float anchor = ANCHORS[static_cast<int>(_options.align)];
    const float width = getWidth() - 2 * MARGIN - CURSOR_WIDTH;
    // What does not fit shows its end while it is being typed, otherwise its beginning.
    if (!_options.multiline && label->getWidth() > width) anchor = isOpen() ? 1 : 0;
    label->setAnchorPoint({anchor, _options.multiline ? 1 : 0.5f});
    label->setPosition(width * anchor, _options.multiline ? getHeight() - MARGIN : getHeight() / 2);
}

// --- Opening and closing ---

EditBox* EditBox::getOpenBox() {
    return openBox;
}

bool EditBox::isOpen() const {
    return openBox == this;
}

// Needs a parent. Hidden boxes are passed over, and a box that is itself hidden leads nowhere.
void EditBox::openNext() {
    std::vector<EditBox*> boxes;
    for (const auto& child : getParent()->getChildren())
        if (auto* box = dynamic_cast<EditBox*>(child.get()); box && box->isVisible()) boxes.push_back(box);
    const auto self = std::find(boxes.begin(), boxes.end(), this);
    if (self != boxes.end()) (self + 1 == boxes.end() ? boxes.front() : self[1])->open();
}

void EditBox::open() {
    if (isOpen()) return;
    const RefPtr<EditBox> kept = this;
    if (openBox) openBox->close();
    openBox = this;
    _openSeconds = 0;
    scheduleUpdate();
    Director::getInstance()->getTouchDispatcher().setWatcher([this](Vec2 point) {
        if (containsStagePoint(point)) return;
        if (_options.returnKey == ReturnKey::Send) {
            close();
        } else {
            finish();
        }
    });
    // Must follow the change of `openBox`, as the cursor and the end shown of a long text depend
    // on `isOpen`.
    refresh();
    if (_delegate) _delegate->editBoxEditingDidBegin(this);
}

void EditBox::close() {
    if (!isOpen()) return;
    const RefPtr<EditBox> kept = this;
    // Korean always composes its last syllable: what is seen is what was typed.
    if (!_composition.empty()) insertText(std::exchange(_composition, {}));
    // The delegate hears of the inserted text and may have closed the box already; going on would
    // report the end twice.
    if (!isOpen()) return;
    letGo();
    unscheduleUpdate();
    refresh();
    if (_delegate) _delegate->editBoxEditingDidEnd(this);
}

void EditBox::letGo() {
    openBox = nullptr;
    Director::getInstance()->getTouchDispatcher().setWatcher({});
}

void EditBox::finish() {
    const RefPtr<EditBox> kept = this;
    // Closing comes first, so that the delegate finds the composed text already in `getText` when
    // it hears of the return.
    close();
    if (_delegate) _delegate->editBoxReturn(this);
}

void EditBox::update(float dt) {
    _openSeconds += dt;
    showCursor();
}

bool EditBox::onTouchBegan(Touch* touch) {
    return isTouchable(touch->getLocation());
}

void EditBox::onTouchEnded(Touch* touch) {
    if (isTouchable(touch->getLocation())) open();
}

void EditBox::onExit() {
    close();
    Control::onExit();
}

}  // namespace engine
