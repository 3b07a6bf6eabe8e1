#pragma once

#include <functional>

#include "engine/control/ScrollView.h"
#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class Item;

// Where the item is, which decides whom the server asks about it.
enum ItemInfoKind {
    ITEM_INFO_ANY = 789,
    ITEM_INFO_GAMBLE = 900,
    ITEM_INFO_AUCTION = 1000,
    ITEM_INFO_DEVIL_CUBE = 1100,
};

struct ItemPanelOptions {
    const Item* item = nullptr;
    const Item* worn = nullptr;  // to be compared with
    ItemInfoKind type = ITEM_INFO_ANY;
    float maxHeight = 0;  // details that need more room scroll
    std::function<void()> onClickTalk;
};

// All about one item, from its name to its price. An item that is worn looks different.
class ItemPanel : public Node, public ScrollViewDelegate {
public:
    static constexpr float WIDTH = 180;

    static ItemPanel* create(ItemPanelOptions options);

    bool init(ItemPanelOptions options);
    void scrollViewDidScroll(ScrollView* details) override;

private:
    const Item& item() const { return *_options.item; }
    bool isWorn() const;
    Node* makeHeading() const;
    Node* makeSummary() const;
    Node* makeKind() const;
    Node* makeBinding() const;
    Node* makeReqLevelJob() const;
    Node* makePrice() const;
    Node* makeScrolling(Node* details, float height);
    void makeFrame();

    ItemPanelOptions _options;
    Node* _moreMark = nullptr;  // shows that the details go on below
};

}  // namespace game
