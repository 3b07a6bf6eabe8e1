#pragma once

#include <functional>
#include <string>
#include <vector>

#include "guild/EmblemItem.h"
#include "toolkit/ListView.h"

namespace game {

class TabBar;

struct EmblemPickerOptions {
    std::vector<EmblemItem> items;
    Emblem emblem;
    int guildNo = 0;  // whose parts are open; without one there are no special emblems
    std::function<void(const Emblem& emblem)> onChoose;
    std::function<void(const EmblemItem& item)> onLocked;
};

// Builds an emblem out of its parts and colours, a tab for each kind.
class EmblemPicker : public Node {
public:
    static constexpr Size SIZE{222, 170};

    static EmblemPicker* create(EmblemPickerOptions options) { return make<EmblemPicker>(std::move(options)); }
    bool init(EmblemPickerOptions options);

    const Emblem& getEmblem() const { return _options.emblem; }
    // The guild has bought a part.
    void unlock(int itemNo);

private:
    // Parts side by side, or a heading above colours.
    struct Row {
        std::string heading;
        std::vector<int> items;  // by index
    };

    void onClickTab(int tab);
    void listKind(const char* type);
    void refresh();
    Node* makeRow(const Row& row, RowPlace place);
    Node* makeSlot(int index);
    void choose(int index);

    EmblemPickerOptions _options;
    TabBar* _tabs = nullptr;
    std::vector<Row> _rows;
    ListView* _list = nullptr;
};

}  // namespace game
