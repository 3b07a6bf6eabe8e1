/*
 * Turns server messages into chat lines, stores them newest first up to a limit, and feeds them to
 * a table that fills from the bottom. Index 0 is the newest line in both the history and the
 * table.
 */
#include "social/ChatList.h"

#include <algorithm>
#include <utility>

#include "core/ServerMessage.h"
#include "model/Me.h"

namespace game {

ChatLine ChatLine::from(const ServerMessage& message) {
    ChatLine line{.cNo = message["cNo"].asInt(),
                  .name = message["cName"].asText(),
                  .msgType = message["msgType"].asText(),
                  .msg = message["msg"].asText()};
    // Without an emblem the guild stays empty, even if the message has a guild number.
    if (const JsonView emblem = message["gEmblem"]) {
        line.guild->setEmblem(JsonDocument::copy(emblem));
        line.guild->setNo(message["gNo"].asInt());
    }
    return line;
}

ChatLine ChatLine::fromSystem(const std::string& msgType, const std::string& text) {
    return {.name = "SYSTEM", .msgType = msgType, .msg = text};
}

bool ChatLine::isOwn() const {
    return isMe(cNo);
}

void ChatHistory::add(ChatLine line) {
    _lines.push_front(std::move(line));
    // One line comes in per call, so dropping one is enough: with a limit of 101, the 102nd pushes
    // out the first.
    if (size() > _maxLines) _lines.pop_back();
}

bool ChatList::init(Size size, MakeRow makeRow) {
    _size = size;
    _makeRow = std::move(makeRow);
    return TableView::init(this, size, ScrollDirection::Vertical, TableFill::BottomUp);
}

void ChatList::show(const ChatHistory& history) {
    // Only the address is kept, so the history must outlive its use by the list.
    _history = &history;
    float height = 0;
    for (int i = 0; i < history.size(); ++i) height += history[i].height;
    // Few lines stand at the foot, too. This builds the rows anew.
    setContentSize({_size.width, std::min(height, _size.height)});
    setContentOffset({});
}

int ChatList::numberOfCellsInTableView(TableView*) {
    // No rows before the first `show`; the two methods below read `_history` unchecked and rely on
    // this.
    return _history ? _history->size() : 0;
}

Size ChatList::tableCellSizeForIndex(TableView*, int index) {
    return {_size.width, (*_history)[index].height};
}

TableViewCell* ChatList::tableCellAtIndex(TableView*, int index) {
    TableViewCell* cell = TableViewCell::create();
    cell->addChild(_makeRow((*_history)[index], _size.width));
    return cell;
}

}  // namespace game
