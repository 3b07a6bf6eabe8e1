#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "model/Job.h"

namespace engine {
class Label;
class NinePatch;
class Sprite;
}  // namespace engine

namespace game {

class RVKControlButton;

struct DropDownEntry {
    std::string name;
    int tag = 0;  // what its owner knows it by
    Color3B color = WHITE;
    RefPtr<Job> job;                        // shown by its portrait once it is chosen
    std::vector<DropDownEntry> subEntries;  // open beside the entry, which can't be chosen itself
};

struct DropDownOptions {
    std::vector<DropDownEntry> entries;  // the first one is chosen
    std::function<void(const DropDownEntry&)> onChoose;
    std::function<void(bool isOpen)> onPress;  // of the button that unfolds and folds the list
    Size size{105, 27};
    Size entrySize{95, 17};
    std::string picture = "btn_dropdown.png";
    std::string entryPicture = "button15.png";
    std::string heldEntryPicture = "button15_3.png";
    std::string listPicture = "box_general.png";
};

// Shows the current choice; a touch unfolds the others below it. While it is open nothing else is touched: a touch
// beside it closes it.
class DropDown : public Node {
public:
    static DropDown* create(DropDownOptions options);

    bool init(DropDownOptions options);

    const DropDownEntry& getChosen() const { return _chosen; }
    // Shows another choice without calling its owner.
    void setChosen(const DropDownEntry& entry);
    void setEnabled(bool enabled);
    bool isOpen() const { return _list != nullptr; }
    void open();
    void close();

    bool onTouchBegan(Touch* touch) override;

private:
    void refresh();
    void foldUp(Node* list);
    void addEntries(Node* list, const std::vector<DropDownEntry>& entries, Vec2 topLeft, bool unfolds);
    void onClickButton();
    // An entry was clicked; `y` is where it stands in the list.
    void onClickEntry(const DropDownEntry& entry, float y);
    void openSubEntries(const DropDownEntry& entry, float y);

    DropDownOptions _options;
    DropDownEntry _chosen;
    RVKControlButton* _button = nullptr;
    Sprite* _arrow = nullptr;
    Label* _label = nullptr;
    Sprite* _portrait = nullptr;
    Node* _list = nullptr;
    NinePatch* _subList = nullptr;
};

}  // namespace game
