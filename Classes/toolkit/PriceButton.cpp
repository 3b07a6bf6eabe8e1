/*
 * Builds a button whose caption is the optional text followed by a price layer. The text is taken
 * out before makeButton runs, lest it be drawn twice; the handler passes through without a check
 * of the balance.
 */
#include "toolkit/PriceButton.h"

#include <utility>

#include "core/DataManager.h"

namespace game {

RVKControlButton* makePriceButton(ButtonOptions options, const std::string& currency, int64_t amount) {
    std::vector<Node*> parts;
    if (!options.text.empty())
        parts.push_back(makeLabel(std::exchange(options.text, {}), options.fontSize, options.textColor, options.shadow,
                                  options.font));
    parts.push_back(DataManager::getPriceLayer(currency, amount));

    RVKControlButton* button = makeButton(std::move(options));
    addCaptionRow(button, parts, 4);
    return button;
}

}  // namespace game
