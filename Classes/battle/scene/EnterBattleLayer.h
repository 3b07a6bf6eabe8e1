#pragma once

#include <functional>
#include <vector>

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleScene.h"
#include "battle/scene/EnterBattleView.h"
#include "battle/scene/EntryMember.h"
#include "core/Screen.h"
#include "toolkit/Alert.h"

namespace game {

// The wait before a battle: fetches what the battle is made of, and shows who is still missing. The battle begins a
// second after the last one is there; those who keep the others waiting come later.
class EnterBattleLayer : public Screen {
public:
    struct Options {
        BattleEntry entry = ENTRY_FROM_ROOM;
        // The wait is over, and this screen leaves.
        std::function<void()> onReady;
    };
    static EnterBattleLayer* create(Options options) { return make<EnterBattleLayer>(std::move(options)); }
    bool init(Options options);

    ScreenRole getRole() const override { return ScreenRole::EnterBattle; }
    void onNetworkCallback(const ServerMessage& message) override;
    void onReplyTimeout() override { offerToGiveUp(); }

protected:
    void build() override;
    // Asks to be let in, unless the player is in already.
    void ask() override;

private:
    // --- What the server tells ---
    void onEnterBattle(const ServerMessage& message);
    void onDataLoading(const ServerMessage& message);
    void onMemberLeft(const ServerMessage& message);
    void onDetail(const ServerMessage& message);
    void onNotLetIn(const ServerMessage&) { offerToGiveUp(); }
    void onGivenUp(const ServerMessage& message);
    // Takes in what is told of somebody and returns them; a new one when they aren't known.
    EntryMember& mergeMember(const JsonView& json);
    void onMembersChanged();

    // --- The wait ---
    bool hasDetail() const { return _receivedParts > 0 && _receivedParts >= _partCount; }
    const EntryMember* findMe() const;
    bool isReady(const EntryMember& member) const;
    bool isEverybodyThere() const;
    void checkNetwork();
    void checkTimeout();
    void requestDetail();
    void finishLoading();
    void startBattleLayer();
    void offerToGiveUp();

    Options _options;
    std::vector<EntryMember> _members;
    EnterBattleView::Kind _kind;
    bool _isDetailRequested = false;
    int _partCount = 0;
    int _receivedParts = 0;
    // What has happened since the detail was made; the battle hears of it when it opens.
    std::vector<ServerMessage> _missed;
    RefPtr<Alert> _giveUp;
    EnterBattleView* _view = nullptr;
};

}  // namespace game
