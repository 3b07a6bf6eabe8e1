#include "inventory/SmithyPage.h"

#include <utility>

#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "toolkit/Alert.h"
#include "toolkit/ShortMessages.h"

namespace game {

constexpr int NEEDED_SLOTS = 2;

int SmithyPage::getSmithyGrade() {
    const auto& structures = player().getStructureList();
    return structures.size() > STRUCTURE_BLACKSMITH ? structures[STRUCTURE_BLACKSMITH]->getGrade() : 0;
}

bool SmithyPage::refusesWithoutRoom() const {
    return countFreeSlots() < NEEDED_SLOTS && !refuse(text("0164"));
}

// --- The upgrade ---

bool SmithyPage::beginUpgrade(std::string_view key, Upgrade upgrade, std::function<void()> onRetry) {
    if (!startWaiting(this, key)) return false;
    openOutcome(EnchantResultLayer::create({.upgrade = upgrade,
                                            .item = getHeldItem(),
                                            .onClose = [this] { onOutcomeClosed(); },
                                            .onRetry = std::move(onRetry),
                                            .asker = this}));
    return true;
}

void SmithyPage::finishUpgrade(UpgradeOutcome outcome) {
    if (auto* result = dynamic_cast<EnchantResultLayer*>(getOutcome())) result->showOutcome(std::move(outcome));
    finish();
}

// --- The question before it ---

bool SmithyPage::asksFirst(const char* setting) {
    return Settings::getInstance()->getBool(setting, true);
}

void SmithyPage::addQuestionSwitch(const char* setting) {
    addSwitch(text("0694"), asksFirst(setting), [this, setting] {
        const bool asks = !asksFirst(setting);
        Settings::getInstance()->setBool(setting, asks);
        Settings::getInstance()->flush();
        showError(text(asks ? "0692" : "0693"));
        redraw();
    });
}

void SmithyPage::askBeforeStart(const std::string& question, std::function<void()> onYes) {
    askAboutItem({.message = question,
                  .label1 = text("0004"),
                  .label2 = text("0003"),
                  .onButton1 = [this] { putBack(); },
                  .onButton2 = std::move(onYes),
                  .asker = this});
}

}  // namespace game
