#pragma once

#include <string>
#include <unordered_map>

#include "engine/render/SpriteFrame.h"

namespace engine {

// Drawn letters from an AngelCode text file; measures in points.
class BitmapFont {
public:
    struct Letter {
        RefPtr<SpriteFrame> frame;
        Vec2 offset;  // from the pen and the line's upper edge to the letter's upper-left corner; y downwards
        float advance = 0;
    };

    // The font of a file, never destroyed. A missing or broken file gives a font without letters.
    static const BitmapFont& get(const std::string& name);

    // The letter of a character, or null when the font lacks it.
    const Letter* find(char32_t code) const;
    float getLineHeight() const { return _lineHeight; }

private:
    explicit BitmapFont(const std::string& path);

    float _lineHeight = 0;
    std::unordered_map<char32_t, Letter> _letters;
};

}  // namespace engine
