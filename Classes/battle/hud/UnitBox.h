#pragma once

#include <functional>
#include <vector>

#include "battle/unit/Unit.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

class GaugeLayer;

// The panel of one unit: its face, gauges and buffs. The player's own looks to the other side.
class UnitBox : public Layer {
public:
    static constexpr Size SIZE{147.5f, 55};

    struct Options {
        RefPtr<Unit> unit;
        bool isMine = false;
        std::function<void(UnitBox*)> onClickFace;
    };
    static UnitBox* create(Options options) { return make<UnitBox>(std::move(options)); }
    bool init(Options options);

    Unit* getUnit() const { return _options.unit; }
    bool isMine() const { return _options.isMine; }

    void updateOwnerEmblem();
    void updateHp();
    void updateMp();
    void updateBuffIcon();
    // Counts the last seconds of each buff, every frame.
    void updateBuffTime();

private:
    struct BuffIcon {
        RefPtr<Buff> buff;
        Node* picture = nullptr;
        Label* seconds = nullptr;
        int shown = 0;
    };

    void makeFace(bool isEnemy);
    void makePlate();
    BuffIcon makeBuffIcon(Buff* buff) const;

    Options _options;
    Vec2 _faceCentre;
    Sprite* _crown = nullptr;
    GaugeLayer* _hp = nullptr;
    GaugeLayer* _mp = nullptr;
    std::vector<BuffIcon> _buffs;
};

}  // namespace game
