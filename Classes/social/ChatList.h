#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/control/TableView.h"
#include "lib/Game.h"
#include "model/Guild.h"

namespace game {

class ServerMessage;

// One message of the chat, as it came in.
struct ChatLine {
    int cNo = -1;
    std::string name;
    std::string msgType;
    std::string msg;
    RefPtr<Guild> guild = Guild::create();  // an empty one is none
    float height = 16;                      // of its row

    static ChatLine from(const ServerMessage& message);
    static ChatLine fromSystem(const std::string& msgType, const std::string& text);
    // Whether the player wrote it with the character they play now.
    bool isOwn() const;
};

// The lines of a chat, newest first; the oldest ones are forgotten.
class ChatHistory {
public:
    static constexpr int MAX_LINES = 101;

    explicit ChatHistory(int maxLines = MAX_LINES) : _maxLines(maxLines) {}

    void add(ChatLine line);
    void clear() { _lines.clear(); }
    int size() const { return static_cast<int>(_lines.size()); }
    const ChatLine& operator[](int index) const { return _lines.at(static_cast<size_t>(index)); }

private:
    std::deque<ChatLine> _lines;
    int _maxLines;
};

// Shows a history with the newest line at its foot, where the player types.
class ChatList : public TableView, private TableViewDelegate {
public:
    // The row's children count from the lower-left corner of its place.
    using MakeRow = std::function<Node*(const ChatLine& line, float width)>;

    static ChatList* create(Size size, MakeRow makeRow) { return make<ChatList>(size, std::move(makeRow)); }

    bool init(Size size, MakeRow makeRow);

    // Shows a history, again after each change, and goes to the newest line.
    void show(const ChatHistory& history);

private:
    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;

    Size _size;
    MakeRow _makeRow;
    const ChatHistory* _history = nullptr;
};

}  // namespace game
