#pragma once

#include <functional>
#include <string>
#include <vector>

#include "inventory/ItemTaker.h"
#include "inventory/PaymentPanel.h"
#include "toolkit/ListPage.h"
#include "toolkit/OutcomeScreen.h"

namespace game {

class RVKControlButton;

// A page beside the bag on which an item of the bag becomes something else. From top to bottom: the item, an arrow with
// what the work needs, what will come of it, and the button that starts. `draw` makes all of it anew after each change:
//
//     void TranscendenceLayer::draw() {
//         addItem(text("0978"), ...);
//         if (getItem()) {
//             addMaterials();
//             addPreview(*_after, ...);
//             addStartButton(text("0975"), [this] { onClickStart(); }, hasMaterials());
//         } else { ... }
//     }
//
// `takeItem` asks the server for the terms, and its answer calls `setItem`. What the page holds is out of the bag's
// sight. Once the server has worked on it, the bag is asked for anew.
class WorkPage : public ListPage, public ItemTaker {
public:
    const Node* getDropArea() const override { return getFrame(); }
    std::vector<TakenItem> getTakenItems() const override;
    void onBagChanged() override;
    bool keepsOutcome() const override { return _outcome != nullptr; }

protected:
    void build() override;
    virtual std::string getTitle() const;
    virtual void draw() = 0;
    // After a change of anything that `draw` shows, or of what lies here.
    void redraw();

    Node* getContent() const { return _content; }  // what `draw` fills
    // Says why an item does not fit, and returns false.
    static bool refuse(const std::string& reason);

    // --- What lies here ---
    // The item that lies here; null as soon as the server has worked on it.
    Item* getItem() const { return _isSpent ? nullptr : _item.get(); }
    // The same item, also after the work, until the bag has arrived.
    Item* getHeldItem() const { return _item; }
    // Takes an item in place of the one that lay here, which is seen in the bag again.
    void setItem(Item* item, std::vector<RefPtr<Item>> materials = {});
    // Whether the bag holds all materials.
    bool hasMaterials() const;
    // Gives all back to the bag; pages forget their own notes.
    virtual void putBack();

    // --- Its rows ---
    // The item; its icon, which is returned, opens a menu with the way back into the bag. Without one the prompt,
    // with a pale picture of what belongs there.
    Node* addItem(const std::string& prompt, const std::vector<Node*>& lines,
                  const char* picture = "item/item_default_head.png");
    // An icon with its name and what else there is to say, in the item's place or in that of the preview.
    static constexpr float ITEM_Y = 0.76f;
    static constexpr float PREVIEW_Y = 0.3f;
    Node* addRow(float y, Node* icon, const std::vector<Node*>& lines);
    // Returns its icon.
    Node* addPreview(const Item& item, const std::string& title, const std::vector<Node*>& lines);
    Node* addEmptyPreview();
    // Shows in place of a preview what may come out, or that nobody knows.
    void addCandidates(const std::vector<RefPtr<Item>>& items, void (*showDetails)(Item* item));
    void addSecret();

    Node* addArrow(const char* picture, const std::string& caption = {});
    // The arrow with the materials on it, behind an item with a caption in place of a count.
    void addMaterials(Item* first = nullptr, const std::string& caption = {});
    // A pale picture where something is to be registered.
    void addPlace(Node* arrow, float x, const char* picture, const std::string& caption);

    RVKControlButton* addStartButton(const std::string& caption, std::function<void()> onClick, bool isReady = true);
    // The small button at the arrow's side that stays in.
    void addSwitch(const std::string& caption, bool isOn, std::function<void()> onClick);
    // Shows the ways to pay over the rows, until they are made anew.
    void openPayments(std::vector<Payment> payments);

    // --- The work ---
    // Shows how it begins, before the server is asked for it.
    void openOutcome(OutcomeScreen* outcome);
    OutcomeScreen* getOutcome() const { return _outcome; }
    // The server has done it, and `getOutcome`, if it is still there, has been told.
    void finish();
    // The server has refused it.
    void onWorkRefused(const ServerMessage& message);
    // The player has seen enough, or has given up waiting.
    void onOutcomeClosed();

private:
    // Puts a row in the middle, at that part of the page's height.
    Node* placeRow(float y, Node* row);

    Node* _content = nullptr;
    RefPtr<Item> _item;
    std::vector<RefPtr<Item>> _materials;
    RefPtr<OutcomeScreen> _outcome;
    bool _isSpent = false;
};

// The name of an item's ability and its value.
Node* describeAbility(const Item& item);

}  // namespace game
