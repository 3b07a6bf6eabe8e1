#pragma once

#include <optional>
#include <string>
#include <vector>

#include "lib/JsonView.h"
#include "village/VillageClock.h"

namespace game {

class CharacterBox;
class DailyMission;
class QuestLine;
class VillageButtons;
class VillageScene;
class WalletBox;

// What stands around the village's map.
class VillageHud : public Node {
public:
    static VillageHud* create(VillageScene* village, VillageClock::OnTick onTick) {
        return make<VillageHud>(village, std::move(onTick));
    }
    bool init(VillageScene* village, VillageClock::OnTick onTick);

    void refreshWallet();
    // The character, the quest, the day's missions and what the buttons count.
    void refresh();
    // Says under the diamonds what a purchase brings today.
    void showPurchaseEvent(const std::string& words);
    // While the chat lies over it.
    void setDailyMissionVisible(bool visible);

    VillageClock* getClock() const { return _clock; }
    QuestLine* getQuest() const { return _quest; }

private:
    void addWallet();

    std::vector<WalletBox*> _wallet;
    CharacterBox* _character = nullptr;
    QuestLine* _quest = nullptr;
    DailyMission* _dailyMission = nullptr;
    VillageButtons* _buttons = nullptr;
    VillageClock* _clock = nullptr;
    Node* _purchaseEvent = nullptr;
};

}  // namespace game
