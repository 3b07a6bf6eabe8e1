#pragma once

#include <vector>

#include "records/BingoCard.h"
#include "toolkit/Popup.h"

namespace engine {
class Label;
}

namespace game {

class BingoBoard;
struct AlertOptions;
class RVKControlButton;

// The attendance board of the village. Once a day the player draws a number, and every line that it completes is
// celebrated; after that the board can be left.
class AttendanceLayer : public Popup {
public:
    // Makes the popup of the reply to `getBingoInfo`.
    static AttendanceLayer* create(const JsonView& reply) { return make<AttendanceLayer>(reply); }
    bool init(const JsonView& reply);

    ScreenRole getRole() const override { return ScreenRole::Attendance; }
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void onClickClose() override;

private:
    void addWords();
    void addDrawButton();
    void showCount();
    void claimRewards();
    void letGo(float fadeSeconds);

    void drawNumber();
    void onDrawn(const ServerMessage& message);
    void onNotDrawn(const ServerMessage& message);
    void onRewardRefused(const ServerMessage& message);
    void onBoard(const ServerMessage& message);

    void startRoulette();
    void turnRoulette();
    void land();
    void celebrateNext();
    void handOver(int line);
    void say(AlertOptions message);
    void endDay();

    BingoCard _card;
    JsonDocument _info;
    bool _isAvailable = false;
    std::vector<int> _claimed;  // lines still to be celebrated

    int _drawnNo = 0;
    int64_t _diamonds = 0;
    int _stop = 0;        // of the roulette
    int _framedNo = 0;    // by the roulette
    float _interval = 0;  // from one stop to the next

    BingoBoard* _board = nullptr;
    Label* _count = nullptr;
    RVKControlButton* _draw = nullptr;
    RVKControlButton* _close = nullptr;
};

}  // namespace game
