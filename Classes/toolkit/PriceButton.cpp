#include "toolkit/PriceButton.h"

#include <utility>

#include "core/DataManager.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float GAP = 4;
constexpr float MARGIN = 5;

}  // namespace

RVKControlButton* makePriceButton(ButtonOptions options, const std::string& currency, int64_t amount) {
    // The title would stay in the middle, so the text stands beside the price as a label.
    std::vector<Node*> parts;
    if (!options.text.empty())
        parts.push_back(makeLabel(std::exchange(options.text, {}), options.fontSize, options.textColor, options.shadow,
                                  options.font));
    parts.push_back(DataManager::getPriceLayer(currency, amount));

    RVKControlButton* button = makeButton(std::move(options));
    Node* row = Node::create();
    row->setContentSize(button->getContentSize());
    float width = GAP * static_cast<float>(parts.size() - 1);
    for (Node* part : parts) {
        row->addChild(part);
        width += part->getWidth();
    }
    layOutRow(row, parts, GAP);
    if (width > row->getWidth() - 2 * MARGIN) row->setScale((row->getWidth() - 2 * MARGIN) / width);
    button->addChild(row, 1);
    return button;
}

}  // namespace game
