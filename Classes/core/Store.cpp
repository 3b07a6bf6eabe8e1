/*
 * Asks the platform for the prices of a fixed list of products, keeps the answered texts by
 * product id, and looks up the ids of badges in the deployment data.
 */
#include "core/Store.h"

#include <algorithm>

#include "core/Deployment.h"
#include "lib/JsonValues.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

constexpr const char* PRODUCT_IDS[] = {
    "rvk_diamond_1", "rvk_diamond_2", "rvk_diamond_3", "rvk_diamond_4", "rvk_diamond_5",
    "rvk_package_1", "rvk_package_2", "rvk_package_3", "rvk_package_4",
};

}  // namespace

Store& store() {
    static auto* instance = new Store();
    return *instance;
}

void Store::requestPrices() {
    const ValueList ids(std::begin(PRODUCT_IDS), std::end(PRODUCT_IDS));
    JNI::JNIManager::requestProductInfo(listToJson(ids));
}

void Store::setPrices(const JsonView& prices) {
    if (!prices.isObject()) return;
    for (const char* id : PRODUCT_IDS) _prices[id] = prices[id].asText();
}

// An answer makes an entry for each product, with or without a price, so the texts are tested and
// not the size of the map.
bool Store::hasPrices() const {
    return std::ranges::any_of(_prices, [](const auto& price) { return !price.second.empty(); });
}

std::string Store::getAchievementId(int badgeNo) {
    // Badges count from 1 and the list from 0: badge 3 is read at index 2.
    return Deployment::get("achievementIds")[std::max(badgeNo, 0) - 1].asText("NOT_FOUND");
}

}  // namespace game
