#include "inventory/QuickMenu.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "inventory/ItemInfoPopup.h"
#include "model/Item.h"
#include "model/Me.h"
#include "toolkit/Alert.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float WIDTH = 171;
constexpr float LOW = 105;
constexpr float HIGH = 120;
constexpr float MARGIN = 0.1f * WIDTH;

enum class Price { None, Own, Auction };   // At the auction all is sold for gold.
enum class Goods { None, Owned, Unsold };  // Owned items can be sold and moved; others are only moved.

struct Kind {
    QuickMenuKind type;
    float height;
    Price price;
    Goods goods;
    ItemAction action;
    const char* caption;
    bool hasInfo = true;
};

constexpr Kind KINDS[] = {
    {MENU_SHOP, LOW, Price::Own, Goods::None, ItemAction::Buy, "0006"},
    {MENU_GOODS, LOW, Price::Own, Goods::Owned, ItemAction::None, nullptr},
    {MENU_GOODS_BESIDE_STORAGE, LOW, Price::Own, Goods::Owned, ItemAction::None, nullptr},
    {MENU_GAMBLE, LOW, Price::Own, Goods::None, ItemAction::Buy, "0006"},
    {MENU_GEAR_BESIDE_CHARACTER, HIGH, Price::Own, Goods::Owned, ItemAction::Equip, "0543"},
    {MENU_GOODS_BESIDE_CHARACTER, LOW, Price::Own, Goods::Owned, ItemAction::None, nullptr},
    {MENU_WORN, LOW, Price::Own, Goods::None, ItemAction::Unequip, "0544"},
    {MENU_TO_LOOK_AT, HIGH, Price::Own, Goods::None, ItemAction::None, nullptr},
    {MENU_WANTED, HIGH, Price::Own, Goods::Owned, ItemAction::Register, "0008"},
    {MENU_NOT_WANTED, LOW, Price::Own, Goods::Owned, ItemAction::None, nullptr},
    {MENU_ON_WORK_SCREEN, LOW, Price::Own, Goods::None, ItemAction::TakeOut, "0544"},
    {MENU_BESIDE_AUCTION, HIGH, Price::Own, Goods::Unsold, ItemAction::Register, "0008"},
    {MENU_MY_OFFER, LOW, Price::Own, Goods::None, ItemAction::Cancel, "0545"},
    {MENU_OFFER, LOW, Price::Auction, Goods::None, ItemAction::Buy, "0006"},
    {MENU_OFFER_OF_MY_ACCOUNT, 70, Price::None, Goods::None, ItemAction::None, nullptr},
    {MENU_REWARD_SHOP, LOW, Price::None, Goods::None, ItemAction::Buy, "0007", false},
    {MENU_CONSUMABLE, HIGH, Price::Own, Goods::Owned, ItemAction::Use, "0009"},
    {MENU_CONSUMABLE_BESIDE_AUCTION, HIGH, Price::Own, Goods::Unsold, ItemAction::Register, "0008"},
    {MENU_CONSUMABLE_BESIDE_SMITHY, HIGH, Price::Own, Goods::Owned, ItemAction::Use, "0009"},
    {MENU_CONSUMABLE_BESIDE_CHARACTER, HIGH, Price::Own, Goods::Owned, ItemAction::Use, "0009"},
    {MENU_FRING_FOOD, HIGH, Price::Own, Goods::Owned, ItemAction::Register, "0008"},
    {MENU_GOODS_BESIDE_FRINGS, LOW, Price::Own, Goods::Owned, ItemAction::None, nullptr},
    {MENU_CONSUMABLE_BESIDE_FRINGS, HIGH, Price::Own, Goods::Owned, ItemAction::Use, "0009"},
    {MENU_BESIDE_FRINGS, LOW, Price::Own, Goods::None, ItemAction::TakeOut, "0544"},
    {MENU_FED, LOW, Price::Own, Goods::None, ItemAction::TakeOut, "0544", false},
    {MENU_IN_DEVIL_CUBE, LOW, Price::None, Goods::None, ItemAction::TakeOut, "devilCubeTakeOut"},
};

const Kind& kindOf(QuickMenuKind type) {
    const auto* kind = std::ranges::find(KINDS, type, &Kind::type);
    return kind == std::end(KINDS) ? KINDS[0] : *kind;
}

}  // namespace

QuickMenu* QuickMenu::open(Node* panel, QuickMenuOptions options) {
    QuickMenu* menu = make<QuickMenu>(std::move(options));
    panel->addChild(menu, 1000);
    return menu;
}

bool QuickMenu::init(QuickMenuOptions options) {
    _options = std::move(options);
    setTouchEnabled(true);
    setSwallowsTouches(true);
    return Node::init();
}

void QuickMenu::onEnter() {
    Node::onEnter();
    if (_bg) return;
    makePanel();
    makeInfo();
    makeButtons();
}

bool QuickMenu::onTouchBegan(Touch* touch) {
    if (_bg && _bg->containsStagePoint(touch->getLocation())) return true;
    close();
    return false;
}

void QuickMenu::close() {
    const auto closed = std::exchange(_options.onClose, nullptr);
    const RefPtr<QuickMenu> alive = this;
    removeFromParent();
    if (closed) closed();
}

// --- The panel ---

void QuickMenu::makePanel() {
    _bg = NinePatch::create("popup2.png", {WIDTH, kindOf(_options.type).height});
    placePanel();
}

// Below the item where there is room, else above it; what is worn has it towards the middle of the character's sheet.
// Its arrow reaches a little into the slot.
void QuickMenu::placePanel() {
    constexpr float REACH = 6;
    constexpr float OVERLAP = 1;
    const Rect& slot = _options.slot;
    const float height = _bg->getHeight();
    // Where the screen is low, the panel is drawn smaller.
    const float scale = convertToStageSpace({0, 1}).y - convertToStageSpace({}).y;
    const float room = (slot.minY() - Director::getInstance()->getVisibleOrigin().y) / scale;
    const bool isAbove = _options.type == MENU_WORN ? slot.minY() < centreOf(getStageRect(getParent())).y
                                                    : room <= height + (height == HIGH ? 20 : 50);

    const Vec2 tip = convertToNodeSpace({slot.midX(), isAbove ? slot.maxY() - REACH : slot.minY() + REACH});
    Sprite* arrow = Sprite::create(isAbove ? "popup2_arrow2.png" : "popup2_arrow1.png");
    const float edge = tip.y + (arrow->getHeight() - OVERLAP) * (isAbove ? 1.0f : -1.0f);
    const float half = WIDTH / 2;
    const float x = std::clamp(tip.x, half, std::max(half, getParent()->getWidth() - half));
    addAt(this, _bg, {x, edge}, isAbove ? ANCHOR_BOTTOM : ANCHOR_TOP);
    addAt(this, arrow, tip, isAbove ? ANCHOR_BOTTOM : ANCHOR_TOP);
}

void QuickMenu::makeInfo() {
    constexpr Size INFO{28.5f, 29};
    const Kind& kind = kindOf(_options.type);
    const Item& item = *_options.item;
    const float height = _bg->getHeight();
    RVKControlButton* info =
        makeButton({.picture = "btn_info.png", .size = INFO, .onClick = [this] { onClickBtn(ItemAction::Info); }});
    info->setPicture(ControlState::Disabled, "btn_info4.png");
    info->setEnabled(kind.hasInfo);
    addAt(_bg, info, {0.15f * WIDTH, height - INFO.height / 2 - 10});

    const float left = info->getPositionX() + INFO.width / 2 + 5;
    Label* name = makeParagraph(item.getName(), 10, item.getGradeColor(), WIDTH - left - 8);
    addAt(_bg, name, {left, info->getPositionY()}, ANCHOR_LEFT);

    const float y = height == HIGH                              ? 0.7f * height - 12
                    : kind.price == Price::None && height < LOW ? 0.3f * height
                                                                : 0.5f * height;
    Label* typeName = makeLabel(item.getTypeName(), 9, item.isForJob(myJobNo()) ? WHITE : COLOR_CORAL);
    addAt(_bg, typeName, {MARGIN, y}, ANCHOR_LEFT);
    if (kind.price == Price::None) return;
    Node* price = makePriceTag(kind.price == Price::Auction ? Currency::Gold : item.getPriceType(), item.getPrice());
    fitWidth(typeName, WIDTH - 2 * MARGIN - price->getWidth() - 4);
    addAt(_bg, price, {WIDTH - MARGIN, y}, ANCHOR_RIGHT);
}

// --- What can be done ---

void QuickMenu::makeButtons() {
    const Kind& kind = kindOf(_options.type);
    const float height = _bg->getHeight();
    const bool hasThree = kind.goods != Goods::None && kind.action != ItemAction::None;
    const Vec2 middle{WIDTH / 2, hasThree ? height / 2 - 10 : height / 4};
    if (kind.goods != Goods::None) {
        const Size size{70, hasThree ? 24.3f : 27};
        RVKControlButton* sell = addButton(ItemAction::Sell, "button2.png", {0.28f * WIDTH, middle.y}, size, "0005");
        sell->setPicture(ControlState::Disabled, "button1.png");
        sell->setEnabled(kind.goods == Goods::Owned);
        addButton(ItemAction::Move, "button3.png", {0.72f * WIDTH, middle.y}, size,
                  _options.item->getCount() > 1 ? "0010" : "0546");
    }
    if (kind.action == ItemAction::None) return;
    const Size size = hasThree ? Size{145, 24.3f} : Size{138, 27};
    const Vec2 place = hasThree ? middle - Vec2{0, size.height + 1.5f} : middle;
    RVKControlButton* button =
        addButton(kind.action, "button0.png", place, size, kind.price == Price::Auction ? nullptr : kind.caption);
    if (kind.price != Price::Auction) return;
    Sprite* coin = makeCurrencyIcon(Currency::Gold);
    coin->setScale(0.7f);
    addCaptionRow(button, {coin, makeLabel(text(kind.caption), 10)}, 1);
}

RVKControlButton* QuickMenu::addButton(ItemAction action, const char* picture, Vec2 place, Size size,
                                       const char* caption) {
    return addAt(_bg,
                 makeButton({.picture = picture,
                             .size = size,
                             .text = caption ? text(caption) : "",
                             .fontSize = 10,
                             .shadow = SHADOW_SMALL,
                             .tag = static_cast<int>(action),
                             .onClick = [this, action] { onClickBtn(action); }}),
                 place);
}

void QuickMenu::onClickBtn(ItemAction action) {
    if (refusesWhileBusy()) return;
    const RefPtr<QuickMenu> alive = this;
    const auto act = std::move(_options.onAction);
    const RefPtr<Item> item = _options.item;
    const ItemInfoKind infoType = _options.infoType;
    close();
    if (action == ItemAction::Info) {
        openPopup(ItemInfoPopup::create(item, infoType));
    } else if (act) {
        act(action);
    }
}

}  // namespace game
