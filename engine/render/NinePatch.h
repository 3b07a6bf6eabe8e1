#pragma once

#include <string>

#include "engine/render/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace engine {

// Distances from the picture's edges, in points, that do not stretch.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;
};

// A picture that grows to any size while its corners keep theirs. Placed by its centre.
class NinePatch : public Node {
public:
    // Makes one from a picture. The insets are one third of it each unless given.
    static NinePatch* create(const std::string& name, Size size = {});
    static NinePatch* create(const std::string& name, Size size, Insets insets);
    static NinePatch* create(SpriteFrame* frame, Size size = {});
    // Makes a plain container without a picture.
    static NinePatch* create();

    NinePatch();
    // A null frame makes a plain container.
    bool init(SpriteFrame* frame, Size size);

    void setFrame(SpriteFrame* frame);
    void setInsets(Insets insets);
    Size getOriginalSize() const;

    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    RefPtr<SpriteFrame> _frame;
    Insets _insets;
};

}  // namespace engine
