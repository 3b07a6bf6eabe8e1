#pragma once

#include <cstdint>
#include <functional>

#include "model/Item.h"
#include "toolkit/Popup.h"

namespace engine {
class BitmapLabel;
}

namespace game {

enum class NumberPad {
    Count,  // of an item that is owned
    Buy,    // of an item: as many as fit the bag and the purse
    Price,  // up to a given maximum
    Level,
};

struct QuantityOptions {
    NumberPad pad = NumberPad::Count;
    RefPtr<Item> item;  // for Count and Buy
    int64_t value = 0;
    int64_t maximum = 0;  // for Price
    // Gets the number, or 0 when the popup was cancelled. The popup has left by then.
    std::function<void(int64_t value)> onClose;
};

// The number pad. What is above the maximum can't be typed.
class QuantityInputPopup : public Popup {
public:
    static constexpr int KEY_MAX = 10;
    static constexpr int KEY_CLEAN = 11;
    static constexpr int KEY_CANCEL = 100;
    static constexpr int KEY_OK = 101;

    static QuantityInputPopup* create(QuantityOptions options);

    bool init(QuantityOptions options);

    int64_t getValue() const { return _options.value; }
    int64_t getMaximum() const { return _options.maximum; }
    // Does what the key of a tag does; 0 to 9 are the digits.
    void pressKey(int tag);

    void onExit() override;

protected:
    void build() override;

private:
    int64_t findMaximum() const;
    void buildHeader();
    void buildMaximum(float x);
    void buildKeys();
    void setValue(int64_t value);
    void close(int64_t value);

    QuantityOptions _options;
    BitmapLabel* _number = nullptr;
};

}  // namespace game
