#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "model/Item.h"
#include "toolkit/OutcomeScreen.h"

namespace game {

enum class Upgrade { Enchant, Magic, Transcend, Dismantle, Synthesis, OptionReset, OptionRetry };

// What became of an item that was enchanted, as the server writes it.
enum EnchantCondition { ENCHANT_BROKEN = 0, ENCHANT_BETTER = 1, ENCHANT_UNCHANGED = 2, ENCHANT_WORSE = 3 };

// The server's answer; each upgrade fills its own part of it.
struct UpgradeOutcome {
    RefPtr<Item> item;  // as it is now
    int condition = ENCHANT_BETTER;
    bool isSaved = false;             // by its durability
    std::vector<RefPtr<Item>> items;  // what came out; for new options the item before and after
    bool isJackpot = false;
    int discount = 0;        // on another try, in percent
    int64_t retryPrice = 0;  // of that, in diamonds
};

struct UpgradeResultOptions {
    Upgrade upgrade = Upgrade::Enchant;
    RefPtr<Item> item;  // as it was before
    std::function<void()> onClose;
    std::function<void()> onRetry = {};  // in place of `onClose`
    RefPtr<Node> asker;
};

// The great moment of every item that the smithy works on. Each kind of outcome is a class of its own.
class EnchantResultLayer : public OutcomeScreen {
public:
    static EnchantResultLayer* create(const UpgradeResultOptions& options);

    bool init(UpgradeResultOptions options);

    void showOutcome(UpgradeOutcome outcome);

protected:
    void playOpening() override;

    const UpgradeResultOptions& getOptions() const { return _options; }
    const UpgradeOutcome& getOutcome() const { return _outcome; }
    Item& getItem() const { return *_options.item; }

    // The item in the middle, or null once the opening has taken it away.
    Node* getIcon() const { return _icon; }
    // Its name below its icon.
    Node* addName(const Item& item, Vec2 iconPlace);
    // Another icon in the place of the one in the middle.
    void replaceIcon(const Item& item, bool showEnchant);
    void fadeGlow();

private:
    void addCircles();

    UpgradeResultOptions _options;
    UpgradeOutcome _outcome;
    Node* _icon = nullptr;
    Node* _glow = nullptr;
};

}  // namespace game
