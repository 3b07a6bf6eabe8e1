/*
 * A popup lists notices, updates and banners from a single server reply. build sets up an empty
 * list over _entries; the reply fills them and reloads it. If the box to tick is offered, the
 * close button stays hidden until update finds the list at its end. The button, a refusal and an
 * empty reply all leave through onClickClose, so the `closed` callback runs in each case.
 */
#include "village/NoticeLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "network/CommonRequests.h"
#include "platform/JNIManager.h"
#include "toolkit/CheckBox.h"
#include "toolkit/CountBubble.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{400, 260.5f};
constexpr float SIDE = 13;
constexpr float TITLE_HEIGHT = 31;
constexpr float CHECK_BOX_HEIGHT = 39;
constexpr Vec2 CHECK_BOX{28, 22};
constexpr Vec2 MORE{PANEL.width - 28, 22};
// The arrow sinks by this much and rises again, each way taking MORE_SECONDS, so one round lasts a
// second.
constexpr float MORE_WAY = 3;
constexpr float MORE_SECONDS = 0.5f;
constexpr float REVEAL_SECONDS = 0.15f;

constexpr float HEADING_HEIGHT = 20;
constexpr float NOTICE_HEIGHT = 40;
constexpr float BANNER_HEIGHT = 67;
constexpr float MARGIN = 12;
constexpr float MARK = 16;  // the room for "new" behind a subject

// The smaller ratio keeps the whole picture inside without distorting it. The room is 400 - 2 *
// (13 + 12) = 350 by 63, so a picture of 700 by 100 is scaled by 0.5, not 0.63. One without a size
// yet is left alone, which avoids a division by zero.
void fitBanner(WebPicture* picture) {
    const Size room{PANEL.width - 2 * (SIDE + MARGIN), BANNER_HEIGHT - 4};
    const Size size = picture->getContentSize();
    if (size.width > 0 && size.height > 0)
        picture->setScale(std::min(room.width / size.width, room.height / size.height));
}

}  // namespace

bool NoticeLayer::init(NoticeOptions options) {
    // Stored before the base is initialised, because build reads them.
    _options = std::move(options);
    return Popup::init();
}

void NoticeLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0059"), .closeButton = false});
    // Made apart from the panel to keep a pointer to it; addCheckBox needs that pointer, so it
    // must come after this.
    _close = addCloseButton();
    if (_options.offersToHide) addCheckBox();
    // The list gives way to the box: it is 260.5 - 31 - 39 = 190.5 high with it and 216.5 without.
    const float bottom = _options.offersToHide ? CHECK_BOX_HEIGHT : SIDE;
    const Rect place{SIDE, bottom, PANEL.width - 2 * SIDE, PANEL.height - TITLE_HEIGHT - bottom};
    // The list is given the address of _entries, not its own rows, so every change to them has to
    // be followed by reloadData.
    _list = addListBox(getPanel(), place, ListBox::Framed, &_entries,
                       {.makeRow = makeRow,
                        .onTouchRow =
                            [](const Entry& entry) {
                                // Headings and notices without a link don't react to a touch.
                                if (!entry.link.empty()) JNI::JNIManager::openURL(entry.link);
                            },
                        .isHeading = [](const Entry& entry) { return entry.kind == Kind::Heading; },
                        .getRowHeight = [](const Entry& entry, float) { return getHeight(entry); }});
}

void NoticeLayer::ask() {
    request::getNoticeList();
}

void NoticeLayer::addCheckBox() {
    // The tick is only remembered here; it reaches the caller when the popup closes.
    Node* box = addAt(getPanel(), makeCheckBox(false, [this](bool isTicked) { _hidesToday = isTicked; }), CHECK_BOX);
    box->setScale(0.9f);
    addAt(getPanel(), makeLabel(text("0061"), 10), CHECK_BOX + Vec2{15, 0}, ANCHOR_LEFT);
    // Transparency alone would leave the button open to touches, so it is disabled too. onNotices
    // later reads that state to see whether update is needed.
    _close->setOpacity(0);
    _close->setEnabled(false);
    _more = addAt(getPanel(), Sprite::create("arrow3.png"), MORE);
    _more->setVisible(false);
    _more->runAction(action::repeatForever(
        action::sequence({action::moveBy(MORE_SECONDS, {0, -MORE_WAY}), action::moveBy(MORE_SECONDS, {0, MORE_WAY})})));
}

// The way out appears at the end of the news.
void NoticeLayer::update(float) {
    _more->setVisible(_list->getContentOffset().y < 0);
    if (_more->isVisible()) return;
    unscheduleUpdate();
    _close->setEnabled(true);
    _close->runAction(action::fadeIn(REVEAL_SECONDS));
}

// Also called without a touch, by onRefused and onNotices, even while the button is disabled.
void NoticeLayer::onClickClose() {
    // Leaving the parent may drop the last reference; this one keeps the members readable for the
    // callback below.
    const RefPtr<NoticeLayer> alive(this);
    removeFromParent();
    if (_options.closed) _options.closed(_hidesToday);
}

// --- Replies ---

void NoticeLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<NoticeLayer> REPLIES[] = {
        {KEY_GET_NOTICE_LIST, &NoticeLayer::onNotices, &NoticeLayer::onRefused},
    };
    answer(this, REPLIES, message);
}

void NoticeLayer::onRefused(const ServerMessage& message) {
    // Shown first, as the popup is gone after the next line.
    showRefusal(message);
    onClickClose();
}

void NoticeLayer::onNotices(const ServerMessage& message) {
    // A further reply replaces the list instead of adding to it.
    _entries.clear();
    addEntries(Kind::Notice, text("0059"), message["noticeList"]);
    addEntries(Kind::Notice, text("0646"), message["updateList"]);
    addEntries(Kind::Banner, text("0130"), message["bannerList"]);
    // Headings are added only to lists that have entries, so this means there is no news of any
    // kind.
    if (_entries.empty()) {
        onClickClose();
        return;
    }
    _list->reloadData();
    // Without the box the button is enabled from the start and _more is null, which update would
    // dereference; it must not be scheduled then.
    if (!_close->isEnabled()) scheduleUpdate();
}

void NoticeLayer::addEntries(Kind kind, const std::string& heading, const JsonView& list) {
    // The kind is left at its default, Heading. An empty list gets none.
    if (list.size() > 0) _entries.push_back({.subject = heading});
    for (const JsonView& entry : list) {
        _entries.push_back({.kind = kind,
                            .subject = entry["r_subject"].asText(),
                            .link = entry["r_link"].asText(),
                            .date = entry["reg_date"].asText(),
                            .isNew = entry["is_new"].asInt() == 1});
        // One request for each, however often its row is made.
        if (kind == Kind::Banner) _entries.back().picture = WebPicture::create(entry["r_img_url"].asText(), fitBanner);
    }
}

// --- Rows ---

float NoticeLayer::getHeight(const Entry& entry) {
    // These heights come back to the row makers as place.height, so rows needn't know them.
    switch (entry.kind) {
        case Kind::Heading:
            return HEADING_HEIGHT;
        case Kind::Notice:
            return NOTICE_HEIGHT;
        case Kind::Banner:
            return BANNER_HEIGHT;
    }
    return 0;
}

Node* NoticeLayer::makeRow(const Entry& entry, RowPlace place) {
    switch (entry.kind) {
        case Kind::Heading:
            return makeHeading(entry, place);
        case Kind::Notice:
            return makeNotice(entry, place);
        case Kind::Banner:
            return makeBanner(entry, place);
    }
    return nullptr;
}

Node* NoticeLayer::makeHeading(const Entry& entry, RowPlace place) {
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    addAt(row, makeLabel(entry.subject, 10, COLOR_CREAM), {MARGIN, 2}, ANCHOR_BOTTOM_LEFT);
    return row;
}

Node* NoticeLayer::makeNotice(const Entry& entry, RowPlace place) {
    Node* row = makeListRow(place);
    const float middle = row->getHeight() / 2;
    // Made before the subject, whose room depends on the width of the date.
    const Node* date = addAt(row, makeLabel(entry.date, 8), {row->getWidth() - MARGIN, middle}, ANCHOR_RIGHT);
    Label* subject = makeLabel(entry.subject, 10);
    // The three margins are those at both ends and between the two texts. In a row of 370 with a
    // date of 50, the subject gets 370 - 50 - 36 - 16 = 268.
    fitWidth(subject, row->getWidth() - date->getWidth() - 3 * MARGIN - MARK);
    addAt(row, subject, {MARGIN, middle}, ANCHOR_LEFT);
    if (entry.isNew) {
        // The width doesn't include the scale, so a subject that was shrunk to fit ends earlier:
        // 300 wide at 0.8, it ends at 12 + 240 = 252.
        const float end = MARGIN + subject->getWidth() * subject->getScaleX();
        addAt(row, CountBubble::create(CountBubble::NEW), {end + MARK / 2 + 3, middle})->setScale(0.7f);
    }
    return row;
}

Node* NoticeLayer::makeBanner(const Entry& entry, RowPlace place) {
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    // The picture outlives its rows through the entry's reference. A node can have only one
    // parent, so it has to leave the old row before joining the new one.
    entry.picture->removeFromParent();
    fitBanner(entry.picture);
    addAt(row, entry.picture.get(), centreOf(row));
    return row;
}

}  // namespace game
