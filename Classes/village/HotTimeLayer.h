#pragma once

#include "model/GameData.h"
#include "toolkit/Popup.h"

namespace game {

struct HotTimeInfo;

// What the hot time of each weekday brings; today stands out.
class HotTimeLayer : public Popup {
public:
    static HotTimeLayer* create() { return make<HotTimeLayer>(); }

protected:
    void build() override;

private:
    void addDay(const HotTimeInfo& day, float x, bool isToday);
};

}  // namespace game
