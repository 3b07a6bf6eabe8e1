#pragma once

#include "fring/FringResultLayer.h"

namespace game {

class RVKControlButton;

// A fring tells of its adventure: how it met the boss, who won, what it has learned, and what is in the chest.
class AdventureResult : public FringResultLayer {
protected:
    void playOpening() override;
    void playOutcome() override;

private:
    void clash();
    void addSpark();

    void playVictory();
    void playDefeat();
    void showGrowth();

    void dropChest();
    void openChest();
    void openShop();
    // Of all that stands on the stage; its dark ground stays.
    void setThingsVisible(bool isVisible);
    void showRewards(const std::vector<RefPtr<Item>>& rewards);
    void finish();

    Node* _fring = nullptr;
    Node* _boss = nullptr;
    RVKControlButton* _chest = nullptr;
    Node* _hint = nullptr;  // to touch it
};

}  // namespace game
