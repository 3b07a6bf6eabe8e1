#pragma once

#include <functional>

#include "core/Screen.h"
#include "fring/FringResultLayer.h"
#include "model/Fring.h"

namespace game {

class Dungeon;
class RVKControlButton;

// A fring in a dungeon, or one of the two.
struct FringPlan {
    RefPtr<Fring> fring;
    int dungeonNo = 0;
    // The chance of success in percent: with this fring, and with any.
    int successRate = 0;
    int defaultRate = 0;
};

struct FringDetailOptions {
    // Whether one more fring may leave.
    std::function<bool()> hasFreeSlot;
    // The server knows something new of a fring, and is to be asked for it.
    std::function<void(int rNo)> onChange;
    std::function<void(Fring* fring)> onUpgrade;
    std::function<void(int rNo)> onRelease;
    std::function<void()> onClose;
};

// Lies over the map and shows a plan with what can be done about it: the fring leaves, comes back early, brings its
// reward, or rises to the next grade.
class FringDetailPopup : public Screen {
public:
    static constexpr Size SIZE{250, 206};

    static FringDetailPopup* create(FringDetailOptions options) { return make<FringDetailPopup>(std::move(options)); }

    bool init(FringDetailOptions options);

    void show(FringPlan plan);
    const FringPlan& getPlan() const { return _plan; }
    const Fring* getFring() const { return _plan.fring; }
    int getDungeonNo() const { return _plan.dungeonNo; }
    // Whether the message answers a request for the fring that is shown.
    bool isMeant(const ServerMessage& message) const;

    void onBackKey() override { _options.onClose(); }
    // The list beside the map stays in reach.
    bool onTouchBegan(Touch* touch) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override { takeBackKey(this); }

private:
    // --- The dungeon ---
    void addDungeon();
    void addEmptyDungeon();
    void addRates(Node* picture);
    const char* getStatusKey() const;

    // --- The fring ---
    void addFring();
    void addAction(Node* box);
    Node* makeActionButton();
    void playUpgrade();

    // --- What the player does ---
    bool refusesToLeave() const;
    void onClickExplore();
    void onClickFinish(int64_t price);
    void onClickUpgrade();
    void onClickReward();

    void onExplored(const ServerMessage& message);
    void onFinished(const ServerMessage& message);
    void onNotFinished(const ServerMessage& message);
    void onUpgraded(const ServerMessage& message);
    void onReward(const ServerMessage& message);
    void onNoReward(const ServerMessage& message);

    FringDetailOptions _options;
    FringPlan _plan;
    Node* _content = nullptr;
    Node* _face = nullptr;  // the fring's picture
    RefPtr<FringResultLayer> _result;
    RefPtr<Node> _question;
};

}  // namespace game
