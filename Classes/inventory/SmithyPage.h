#pragma once

#include <functional>
#include <string_view>

#include "inventory/EnchantResultLayer.h"
#include "inventory/WorkPage.h"

namespace game {

// What the smithy's five pages share.
class SmithyPage : public WorkPage {
protected:
    static int getSmithyGrade();
    // What comes out needs two slots; says so when they are taken.
    bool refusesWithoutRoom() const;

    // Starts waiting for the answer of that name and opens the result screen. False while another one is under way; the
    // caller then asks the server for nothing.
    bool beginUpgrade(std::string_view key, Upgrade upgrade, std::function<void()> onRetry = {});
    void finishUpgrade(UpgradeOutcome outcome);

    // Whether the player wants a question before each start, as a switch beside the arrow says.
    static bool asksFirst(const char* setting);
    void addQuestionSwitch(const char* setting);
    // Whoever says no takes the item out.
    void askBeforeStart(const std::string& question, std::function<void()> onYes);
};

}  // namespace game
