#pragma once

#include <functional>
#include <string>

#include "lobby/BattleStart.h"
#include "lobby/Room.h"
#include "toolkit/Popup.h"

namespace game {

class ChatLayer;

// What all rooms look like: the places on the left, the chat on the right with a strip above it that tells where the
// battle will be.
class RoomScreen : public Popup {
public:
    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    static constexpr Size LEFT{225, 265};
    static constexpr Size STRIP{192, 107};  // at the chat's upper edge

    bool init(const RoomInfo& room, std::function<void()> closed);

    // The panel on the left, in which the places go.
    Node* makeFrame();
    Node* getStrip() const { return _strip; }
    ChatLayer* getChat() const { return _chat; }

    Room* getRoom() const { return _room; }
    // Before everybody is known, and while a battle is about to begin, the controls rest.
    bool mayTouch() const { return _room->isLoaded() && !_start->isUnderWay(); }

    virtual void refreshPlace(int place) = 0;
    virtual void refreshRoom() {}
    virtual std::string getName() const = 0;
    virtual void onQuickEntry(bool) {}
    virtual void onCommitted();

    void invite(int place);
    // The button beside one's own place.
    void pressState();
    void showCharacter(const Character& character);
    // Opens a part of this screen over it.
    void openOver(Popup* popup);
    // What leaves with the room, unless the player closes it first.
    void setAlert(Node* alert) { _alert = alert; }
    void onClickClose() override;
    void close();

private:
    void refresh();
    void closeSheet();
    void closeItems();

    std::function<void()> _closed;
    Room* _room = nullptr;
    BattleStart* _start = nullptr;
    Node* _strip = nullptr;
    ChatLayer* _chat = nullptr;
    RefPtr<Node> _alert;
    RefPtr<Node> _sheet;  // of a character
};

}  // namespace game
