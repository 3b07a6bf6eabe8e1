#include "growth/ItemPlaces.h"

#include <algorithm>
#include <utility>

#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {

bool ItemPlaces::init(const std::vector<ItemPlace>& places, float scale, TapItem onTap) {
    _scale = scale;
    _onTap = std::move(onTap);
    for (const ItemPlace& place : places) {
        Item* empty = Item::create();
        empty->setType(place.type);
        empty->setPart(place.part);
        empty->setStandIn(true);
        _places.push_back({place.corner, empty});
    }
    clear();
    return Node::init();
}

void ItemPlaces::put(int place, Item* item) {
    if (place < 0 || place >= static_cast<int>(_places.size())) return;
    auto& [corner, empty, icon, rNo] = _places[static_cast<size_t>(place)];
    if (icon) icon->removeFromParent();
    rNo = item ? item->getRNo() : 0;
    icon = makeItemIcon(item ? *item : *empty, empty->getType() == "USE", true);
    if (item) {
        // Only a real item gets a button. The callback holds a reference to the item, so a tap
        // hands over the one that was put here.
        RVKControlButton* button =
            makeButton({.size = icon->getContentSize(),
                        .onClick = [this, kept = RefPtr<Item>(item)](const RefPtr<Control>& tapped) {
                            _onTap(kept, getStageRect(tapped));
                        }});
        addAt(button, icon, centreOf(button));
        icon = button;
    }
    icon->setScale(_scale);
    // The corner is moved by half the scaled size to get the centre: an icon 40 wide at scale 0.9
    // has its centre 18 to the right of it.
    addAt(this, icon, corner + Vec2{icon->getWidth(), icon->getHeight()} * (_scale / 2));
}

void ItemPlaces::remove(int rNo) {
    const auto place = std::ranges::find(_places, rNo, &Place::rNo);
    if (place != _places.end()) put(static_cast<int>(place - _places.begin()), nullptr);
}

void ItemPlaces::clear() {
    for (int place = 0; place < static_cast<int>(_places.size()); ++place) put(place, nullptr);
}

int ItemPlaces::findPlace(Vec2 stagePoint) const {
    for (size_t place = 0; place < _places.size(); ++place)
        if (_places[place].icon->containsStagePoint(stagePoint)) return static_cast<int>(place);
    return -1;
}

}  // namespace game
