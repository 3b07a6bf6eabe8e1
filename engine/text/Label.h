#pragma once

#include <memory>
#include <string>

#include "engine/base/Types.h"
#include "engine/scene/Node.h"

namespace engine {

struct Shadow {
    Vec2 offset;
    int opacity = 0;  // 0 to 255; 0 is no shadow
    float blur = 0;
    Color3B color = BLACK;
};

struct LabelOptions {
    std::string text;
    std::string font;  // "fonts/NanumBarunGothic.ttf" or a bare name; empty is the default font
    float size = 12;
    Color3B color = WHITE;
    // The room for the text: a width wraps it, a height places it, 0 follows it. Text taller than its box is still
    // drawn.
    Size box;
    HAlign align = HAlign::Center;
    VAlign valign = VAlign::Top;
    Shadow shadow;
};

// TrueType text, placed by its centre. Its size is right at once, after every change.
class Label : public Node {
public:
    static Label* create(LabelOptions options);

    Label();
    bool init(LabelOptions options);

    void setText(const std::string& text);
    const std::string& getText() const { return _options.text; }
    void setFont(const std::string& font);
    void setFontSize(float size);
    void setShadow(const Shadow& shadow);
    int getLineCount() const;
    // Where the next character would stand, at the foot of the last line; in the label's points.
    Vec2 getTextEnd() const;
    // What the lines take up, which may be less than the label's box or more; in the label's points.
    Rect getTextArea() const;

    void draw(Renderer& renderer, const Transform& toStage) override;

    // Measures a text without making a label.
    static Size measure(const LabelOptions& options);
    static float getLineHeight(const std::string& font, float size);
    // The width of a text in one line, unwrapped.
    static float getNaturalWidth(const std::string& text, const std::string& font, float size);

protected:
    ~Label() override;

private:
    void layout();

    LabelOptions _options;
    struct Layout;
    std::unique_ptr<Layout> _layout;
};

}  // namespace engine
