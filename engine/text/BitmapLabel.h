/*
 * Declares a text node drawn from bitmap font letters, which lays itself out anew when its text
 * changes.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/scene/Node.h"

namespace engine {

struct BitmapLabelOptions {
    std::string text;
    std::string font;  // "numberFont.fnt"
    float width = 0;   // wraps; 0 follows the text
    HAlign align = HAlign::Left;
    Color3B color = WHITE;
    // Anything not above 0 is taken as 1.
    float scale = 1;
};

// Text from drawn letters, placed by its centre.
class BitmapLabel : public Node {
public:
    static BitmapLabel* create(BitmapLabelOptions options);

    BitmapLabel();
    bool init(BitmapLabelOptions options);

    void setText(const std::string& text);
    const std::string& getText() const { return _options.text; }

    void draw(Renderer& renderer, const Transform& toStage) override;

protected:
    // Protected, so outside code can neither delete a label nor put one on the stack.
    ~BitmapLabel() override;

private:
    // Has to run after any change to the text, font, width or scale.
    void layout();

    BitmapLabelOptions _options;
    struct Layout;
    std::unique_ptr<Layout> _layout;
};

}  // namespace engine
