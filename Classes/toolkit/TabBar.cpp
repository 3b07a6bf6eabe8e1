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
    const float step = _options.size.width + _options.gap;
    for (const std::string& label : _options.labels) {
        const int index = static_cast<int>(_tabs.size());
        RVKControlButton* tab = makeButton({.size = _options.size,
                                            .text = label,
                                            .fontSize = _options.fontSize,
                                            .tag = index,
                                            .onClick = [this, index] { onClickTab(index); }});
        addAt(this, tab, {step * static_cast<float>(index) + _options.size.width / 2, _options.size.height / 2});
        _tabs.push_back(tab);
    }
    setContentSize({step * static_cast<float>(_tabs.size()) - _options.gap, _options.size.height});
    setChosen(_options.chosen);
    return Node::init();
}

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
    setChosen(index);
    if (_options.onChoose) _options.onChoose(index);
}

}  // namespace game
