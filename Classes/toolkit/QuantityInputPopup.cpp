/*
 * Lets the player type a whole number on a key pad and hands it to the caller's onClose. init
 * works out the maximum once and stores it over the one in the options; from then on the header
 * shows it and the digit keys are checked against it. Each key goes through pressKey, which
 * changes the number through setValue or ends the popup through close. The number lives in
 * _options.value, and the label repeats it.
 */
#include "toolkit/QuantityInputPopup.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

#include "core/Texts.h"
#include "engine/text/BitmapLabel.h"
#include "model/Player.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{163.5f, 240};
constexpr float CENTRE = PANEL.width / 2;
constexpr float HEADER_Y = 0.84f * PANEL.height;
constexpr float TITLE_Y = 0.91f * PANEL.height;
constexpr Size INPUT{0.8f * PANEL.width, 22.5f};
constexpr Color3B MAXIMUM_COLOR{125, 125, 125};

constexpr int64_t MOST_IN_BAG = 99;
constexpr int64_t HIGHEST_LEVEL = 30;

// From the lower left, three a row.
constexpr struct {
    int tag;
    const char* caption;
    const char* picture;
} KEYS[] = {
    {QuantityInputPopup::KEY_MAX, "MAX", "button12.png"},
    {0, "0", "button13.png"},
    {QuantityInputPopup::KEY_CLEAN, "CLEAN", "button11.png"},
    {7, "7", "button13.png"},
    {8, "8", "button13.png"},
    {9, "9", "button13.png"},
    {4, "4", "button13.png"},
    {5, "5", "button13.png"},
    {6, "6", "button13.png"},
    {1, "1", "button13.png"},
    {2, "2", "button13.png"},
    {3, "3", "button13.png"},
};
constexpr int COLUMNS = 3;
constexpr Size KEY{42.5f, 35};
constexpr float KEY_GAP = 1.5f;
constexpr float LOWEST_KEYS = 59;

}  // namespace

QuantityInputPopup* QuantityInputPopup::create(QuantityOptions options) {
    return make<QuantityInputPopup>(std::move(options));
}

bool QuantityInputPopup::init(QuantityOptions options) {
    if (!Popup::init()) return false;
    _options = std::move(options);
    // The options must be stored before this, since findMaximum reads them. A negative result
    // becomes 0, as for an item held more than 99 times.
    _options.maximum = std::max<int64_t>(0, findMaximum());
    return true;
}

// Price takes the caller's limit, Level a fixed one, Count what is owned. Buy takes the smaller of
// the room in the bag and what the purse can pay: with 90 held, a price of 20 and 100 owned, room
// is 9 and 100 / 20 is 5, so the maximum is 5. Without an item, Count and Buy give 0.
int64_t QuantityInputPopup::findMaximum() const {
    const Item* item = _options.item;
    switch (_options.pad) {
        case NumberPad::Price:
            return _options.maximum;
        case NumberPad::Level:
            return HIGHEST_LEVEL;
        case NumberPad::Count:
            return item ? item->getCount() : 0;
        case NumberPad::Buy:
            break;
    }
    if (!item) return 0;
    const int64_t room = MOST_IN_BAG - item->getCount();
    // Returning here also keeps a price of 0 out of the division below.
    if (item->getPrice() < 1) return room;
    const auto owned = player().findAmount(item->getPriceType());
    // Where findAmount yields no amount for the currency, the room in the bag is the sole limit.
    return owned ? std::min(room, *owned / item->getPrice()) : room;
}

void QuantityInputPopup::build() {
    makePanel({.size = PANEL, .picture = "popup4.png", .closeButton = false});
    buildHeader();
    buildKeys();
}

void QuantityInputPopup::buildHeader() {
    addAt(getPanel(), NinePatch::create("box_input.png", INPUT), {CENTRE, HEADER_Y});

    const Item* item = _options.item;
    float left = CENTRE - INPUT.width / 2;
    if (item) {
        const Node* icon =
            addAt(getPanel(), makeItemIcon(*item, false, false), {0.22f * PANEL.width, 0.86f * PANEL.height});
        // The title starts 4 points past the icon's right edge, or at the input box's left edge
        // when there is no item.
        left = icon->getPositionX() + icon->getWidth() / 2 + 4;
    }
    const bool isPrice = _options.pad == NumberPad::Price;
    Label* title =
        item ? makeLabel(item->getName(), 8, item->getGradeColor())
             : makeLabel(text(isPrice ? "0542" : "0541"), 8, WHITE, SHADOW_SMALL, isPrice ? FONT_REGULAR : FONT_BOLD);
    fitWidth(title, PANEL.width - 12 - left);
    addAt(getPanel(), title, {left, TITLE_Y + 1}, ANCHOR_LEFT);
    if (!isPrice) buildMaximum(left + 12);

    _number = BitmapLabel::create({.font = BM_FONT_NUMBER, .color = BLACK, .scale = 1.1f});
    addAt(getPanel(), _number, {CENTRE + INPUT.width / 2 - 6, HEADER_Y}, ANCHOR_RIGHT);
    // Has to follow the creation of _number, which setValue writes to.
    setValue(_options.value);
}

void QuantityInputPopup::buildMaximum(float x) {
    float y = HEADER_Y + 4;
    for (const std::string& line : {std::string("MAX"), std::to_string(_options.maximum)}) {
        addAt(getPanel(),
              BitmapLabel::create({.text = line, .font = BM_FONT_NUMBER, .color = MAXIMUM_COLOR, .scale = 0.7f}),
              {x, y});
        // The two lines stand at HEADER_Y + 4 and HEADER_Y - 4, so the pair is centred on the box.
        y -= 8;
    }
}

void QuantityInputPopup::buildKeys() {
    const auto addKey = [this](ButtonOptions options, Vec2 place) {
        // The tag is copied into the handler before the options are moved away on the next line.
        options.onClick = [this, tag = options.tag] { pressKey(tag); };
        return addAt(getPanel(), makeButton(std::move(options)), place);
    };
    for (int i = 0; i < static_cast<int>(std::size(KEYS)); ++i) {
        // The place is worked out from the index, so the skipped key leaves a gap and the others
        // stay where they are.
        if (KEYS[i].tag == KEY_MAX && _options.pad == NumberPad::Price) continue;
        const bool isDigit = KEYS[i].tag < KEY_MAX;
        // Columns run from -1 to 1 around the centre. The "9" has index 5: column 5 % 3 - 1 = 1
        // and row 5 / 3 = 1, so x is 81.75 + 44 = 125.75 and y is 59 + 36.5 = 95.5.
        const Vec2 place{CENTRE + static_cast<float>(i % COLUMNS - 1) * (KEY.width + KEY_GAP),
                         LOWEST_KEYS + static_cast<float>(i / COLUMNS) * (KEY.height + KEY_GAP)};
        // Without quick clicks the button's repeat guard would swallow digits typed fast, such as
        // the second 1 of 11.
        addKey({.picture = KEYS[i].picture,
                .size = KEY,
                .text = KEYS[i].caption,
                .fontSize = isDigit ? 14.0f : 8.0f,
                .font = FONT_NUMBER,
                .tag = KEYS[i].tag},
               place)
            ->setTakesQuickClicks(true);
    }
    const Size size{69, 27};
    const float y = 0.1f * PANEL.height;
    RVKControlButton* cancel = addKey({.picture = "button2.png", .size = size, .text = text("0002"), .tag = KEY_CANCEL},
                                      {0.29f * PANEL.width, y});
    addKey({.picture = "button3.png", .size = size, .text = text("0001"), .tag = KEY_OK}, {0.71f * PANEL.width, y});
    takeBackKey(cancel);
}

void QuantityInputPopup::pressKey(int tag) {
    switch (tag) {
        case KEY_CANCEL:
            close(0);
            break;
        case KEY_OK:
            // Confirming a 0 looks the same to the caller as cancelling.
            close(_options.value);
            break;
        case KEY_CLEAN:
            setValue(0);
            break;
        case KEY_MAX:
            setValue(_options.maximum);
            break;
        // A digit that would pass the maximum is ignored. With a maximum of 30 and 3 typed, 0 is
        // taken because (30 - 0) / 10 is 3, but 1 is not because 29 / 10 is 2. The second test is
        // for small maximums: with 5, the digit 7 gives -2 / 10, which rounds to 0 and would let
        // it through.
        default:
            // Divided rather than multiplied, so that no value is too large to compare.
            if (_options.value <= (_options.maximum - tag) / 10 && tag <= _options.maximum) {
                setValue(_options.value * 10 + tag);
            }
    }
}

void QuantityInputPopup::setValue(int64_t value) {
    _options.value = value;
    _number->setText(std::to_string(value));
}

void QuantityInputPopup::close(int64_t value) {
    // The handler is moved to a local first, because onExit clears the stored one and the popup
    // may be gone after removeFromParent. From there on no member is touched.
    const auto onClose = std::exchange(_options.onClose, nullptr);
    removeFromParent();
    if (onClose) onClose(value);
}

// The one who gets the number may hold this popup.
void QuantityInputPopup::onExit() {
    // A popup that leaves by another way than close therefore reports no number.
    _options.onClose = nullptr;
    Popup::onExit();
}

}  // namespace game
