#pragma once

#include <vector>

#include "battle/unit/Unit.h"
#include "core/Screen.h"

namespace engine {
class EditBox;
}

namespace game {

// Plays the battle effect of the typed number on units of every size, for ever. Its height can be tried out too.
class EffectTestLayer : public Screen {
public:
    static EffectTestLayer* create() { return make<EffectTestLayer>(); }

    void showEffect(int no);

protected:
    void build() override;

private:
    void makeMap();
    void makeUnits();
    void addUnit(Unit* unit);

    Node* _map = nullptr;
    std::vector<RefPtr<Unit>> _units;
    EditBox* _number = nullptr;
    EditBox* _height = nullptr;
};

}  // namespace game
