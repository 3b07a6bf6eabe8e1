#pragma once

#include "model/Record.h"

namespace game {

// A tile effect of the battle map.
class Terrain : public Record {
public:
    static Terrain* create(const JsonView& json = {});
    static Terrain* clone(const Terrain& other);
    void setJsonData(const JsonView& json);

    int getNo() const { return _no; }
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }
    bool showsName() const { return _showsName; }
    void setValue(int value) { _value = value; }
    int getValue() const { return _value; }
    float getInterval() const { return _interval; }
    // How many tiles the effect reaches.
    void setRange(int range) { _range = range; }
    int getRange() const { return _range; }
    void setEffectData(const JsonDocument& data) { _effectData = data; }
    const JsonDocument& getEffectData() const { return _effectData; }

    // Whether the effect is gone once it has struck.
    bool isConsumed() const { return _isConsumed; }

    // The icon beside a unit that stands in the terrain.
    std::string getBuffFileName() const;

private:
    int _no = 0;
    std::string _desc;
    bool _showsName = false;
    int _value = 0;
    float _interval = 0;
    int _range = 0;
    JsonDocument _effectData;
    bool _isConsumed = false;
};

}  // namespace game
