#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/Screen.h"
#include "engine/render/NinePatch.h"
#include "toolkit/ListView.h"
#include "toolkit/Reply.h"

namespace game {

// A page in a building's menu: a framed panel with its title, and as a rule one list. It leaves the touches beside its
// controls to the menu around it.
class ListPage : public Screen {
public:
    static constexpr Size SIZE{381, 270};
    static constexpr float HALF_WIDTH = 190.5f;  // beside the bag

    void onEnter() override;

protected:
    ListPage() = default;

    // Makes the page's frame, whose children count from its lower-left corner.
    NinePatch* makeFrame(const std::string& title, float width = SIZE.width);
    NinePatch* getFrame() const { return _frame; }
    // Makes a list in a box at the frame's lower edge, in place of the list before.
    template <class Entry>
    ListView* makeList(float boxHeight, const std::vector<Entry>* entries, ListOptions<Entry> options) {
        if (_list) _list->getParent()->removeFromParent();
        _list = addListBox(_frame, getListPlace(boxHeight), ListBox::Plain, entries, std::move(options));
        return _list;
    }
    ListView* getList() const { return _list; }

private:
    Rect getListPlace(float boxHeight) const;

    NinePatch* _frame = nullptr;
    ListView* _list = nullptr;
};

}  // namespace game
