#include "inventory/SelectItemTicketLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "model/Item.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size PANEL{250, 240};
constexpr Rect LIST{15, 17, 220, 180};
constexpr float ROW_HEIGHT = 45;
constexpr float NAME_X = 48;
constexpr Size SELECT{44, 28};
// Of whatever material the player chooses.
constexpr int GIVEN = 3;

}  // namespace

struct SelectItemTicketLayer::Kind {
    const char* title;
    const char* explanation;
    const char* button;
    const char* question;
    const char* emptyText;
    const char* key;
    void (*exchange)(const Item& chosen, int ticketRNo);
};

const SelectItemTicketLayer::Kind& SelectItemTicketLayer::getKind() const {
    static constexpr Kind KINDS[] = {
        {"0921", "0922", "0923", "0924", nullptr, KEY_MATERIAL_EXCHANGE,
         [](const Item& chosen, int ticketRNo) { request::materialExchange(chosen.getNo(), ticketRNo); }},
        {"0953", "0954", "0957", "0955", "0956", KEY_EQUIP_EXCHANGE,
         [](const Item& chosen, int ticketRNo) { request::equipExchange(ticketRNo, chosen.getRNo()); }},
    };
    return KINDS[static_cast<size_t>(_ticket)];
}

bool SelectItemTicketLayer::init(Ticket ticket, std::vector<RefPtr<Item>> offers, int ticketRNo, const ItemSlots& bag) {
    _ticket = ticket;
    _offers = std::move(offers);
    _ticketRNo = ticketRNo;
    _bag = bag;
    if (ticket == Ticket::Materials)
        for (const auto& offer : _offers) offer->setCount(GIVEN);
    return Popup::init();
}

void SelectItemTicketLayer::build() {
    const Kind& kind = getKind();
    makePanel({.size = PANEL, .title = text(kind.title)});
    Label* explanation = makeLabel(text(kind.explanation), 8, COLOR_SILVER);
    fitWidth(explanation, LIST.size.width);
    addAt(getPanel(), explanation, {LIST.minX(), PANEL.height - 34}, ANCHOR_LEFT);
    addListBox(getPanel(), LIST, ListBox::Framed, &_offers,
               {.makeRow = [this](const RefPtr<Item>& item, RowPlace place) { return makeRow(item, place); },
                .rowHeight = ROW_HEIGHT,
                .emptyText = kind.emptyText ? text(kind.emptyText) : ""});
}

std::string SelectItemTicketLayer::nameGiven(const Item& offer) const {
    const Item* given = _bag.find(offer.getRNo());
    if (!given) return "";
    return given->getEnchant() > 0 ? formatText("%s +%d", given->getName(), given->getEnchant()) : given->getName();
}

Node* SelectItemTicketLayer::makeRow(const RefPtr<Item>& item, RowPlace place) {
    NinePatch* row = makeListRow(place, "list_bg3.png");
    const float middle = row->getHeight() / 2;
    addAt(row, makeItemButton(item), {24, middle})->setScale(0.9f);
    std::vector<Node*> lines{makeLabel(item->getName(), 9, item->getGradeColor())};
    const std::string given = nameGiven(*item);
    if (!given.empty()) lines.push_back(makeLabel(text("0988", given), 8, COLOR_SILVER));
    for (Node* line : lines) fitWidth(line, row->getWidth() - NAME_X - SELECT.width - 12);
    addAt(row, oneBelowAnother(lines, 4), {NAME_X, middle}, ANCHOR_LEFT);
    addAt(row,
          makeButton({.picture = "button4s.png",
                      .size = SELECT,
                      .text = text(getKind().button),
                      .fontSize = 8.5f,
                      .onClick = [this, item] { onClickSelectBtn(item); }}),
          {row->getWidth() - 6, middle}, ANCHOR_RIGHT);
    return row;
}

void SelectItemTicketLayer::onClickSelectBtn(const RefPtr<Item>& item) {
    const Kind& kind = getKind();
    const std::string given = nameGiven(*item);
    // The voucher goes in any case.
    Alert::show({.message = _ticket == Ticket::JobChange ? text(kind.question, given.empty() ? text(kind.title) : given)
                                                         : text(kind.question),
                 .label1 = text("0004"),
                 .label2 = text("0003"),
                 .onButton2 = [this, item] { exchange(item); },
                 .asker = this,
                 .item = item});
}

void SelectItemTicketLayer::exchange(const RefPtr<Item>& item) {
    if (!startWaiting(this, getKind().key)) return;
    _chosen = item;
    getKind().exchange(*item, _ticketRNo);
}

void SelectItemTicketLayer::onNetworkCallback(const ServerMessage& message) {
    if (!message.is(getKind().key) || !_chosen || !message.mayAnswer("rNo", _ticketRNo)) return;
    if (message.isRefused()) {
        showRefusal(message);
        return;
    }
    SoundManager::playSound(CHANNEL_EFFECT, "fx_item reward-2.mp3");
    showSpeech(_chosen->getGradeColor(), _chosen->getName(), text("0157"));
    removeFromParent();
}

}  // namespace game
