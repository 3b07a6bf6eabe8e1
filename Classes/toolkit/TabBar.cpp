/*
 * Lays out one button per label in a row or column and keeps track of the chosen one. Clicks and
 * calls from the program both pass through setChosen(), which repaints all tabs, but only a click
 * on another tab reaches the owner's callback.
 */
#include "toolkit/TabBar.h"

#include "constants/Colours.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {

TabBar* TabBar::create(TabOptions options) {
    return make<TabBar>(std::move(options));
}

bool TabBar::init(TabOptions options) {
    _options = std::move(options);
    const auto& [width, height] = _options.size;
    const float step = _options.gap + (_options.isColumn ? height : width);
    // The last tab has no gap after it: three tabs of width 54 with gap 5 make 3 * 59 - 5 = 172.
    const float length = step * static_cast<float>(_options.labels.size()) - _options.gap;
    setContentSize(_options.isColumn ? Size{width, length} : Size{length, height});
    for (const std::string& label : _options.labels) {
        const int index = static_cast<int>(_tabs.size());
        RVKControlButton* tab = makeButton({.size = _options.size,
                                            .text = label,
                                            .fontSize = _options.fontSize,
                                            .tag = index,
                                            .onClick = [this, index] { onClickTab(index); }});
        const float way = step * static_cast<float>(index);
        // In a column y counts down from the top, so three tabs of height 16 have their upper
        // edges at 58, 37 and 16.
        addAt(this, tab, _options.isColumn ? Vec2{0, length - way} : Vec2{way, height}, ANCHOR_TOP_LEFT);
        _tabs.push_back(tab);
    }
    setChosen(_options.chosen);
    return Node::init();
}

// An index without a tab leaves all of them looking unchosen.
void TabBar::setChosen(int index) {
    _options.chosen = index;
    for (RVKControlButton* tab : _tabs) {
        const bool isChosen = tab->getTag() == index;
        tab->setPicture(ControlState::Normal, isChosen ? _options.chosenPicture : _options.picture);
        tab->setTitleColor(ControlState::Normal, isChosen ? WHITE : COLOR_SILVER);
    }
}

void TabBar::setTabsEnabled(bool enabled) {
    for (RVKControlButton* tab : _tabs) tab->setTouchEnabled(enabled);
}

void TabBar::onClickTab(int index) {
    if (index == _options.chosen) return;
    // Comes before the callback, so that getChosen() already gives the new index there.
    setChosen(index);
    if (_options.onChoose) _options.onChoose(index);
}

}  // namespace game
