#pragma once

#include <string>

#include "inventory/EnchantResultLayer.h"

namespace game {

// One item that became better, or not: enchanted, given magic, transcended.
class BetterItemResult : public EnchantResultLayer {
protected:
    void playOutcome() override;

private:
    void playEnchant();
    void playLoss(const Item& item);
    void playBreak(const Item& item);
    void playMagic();
    void playTranscendence();
    void celebrate(bool isMagic);
    void addLine(const std::string& text, Color3B color);
    Node* addLevel(const Item& item);
};

}  // namespace game
