#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

// A part of a texture that stands for a whole picture, perhaps trimmed and stored turned.
class SpriteFrame : public Ref {
public:
    // Makes a frame of a texture's part, in points from the picture's upper-left corner.
    static SpriteFrame* create(Texture* texture, Rect part);
    static SpriteFrame* create(Texture* texture);

    // A part of this frame, in points from the upper-left corner of the untrimmed picture.
    SpriteFrame* getPart(Rect part) const;

    Texture* getTexture() const { return _texture; }
    // The size of the whole picture, before trimming, in points.
    Size getSize() const { return _size; }

    // What the renderer needs, in pixels of the texture; `visible` is in points from the picture's lower-left corner.
    struct Placement {
        float left = 0, top = 0, width = 0, height = 0;  // as the picture stands upright
        bool rotated = false;                            // stored turned clockwise by 90 degrees
        Rect visible;
        // The same area in picture coordinates from 0 to 1: lower-left, lower-right, upper-left, upper-right.
        Vec2 corners[4];
    };
    const Placement& getPlacement() const { return _placement; }

    // The picture coordinate of a point, given in parts of the visible area from its lower-left corner.
    Vec2 getPictureCoordinate(float x, float y) const {
        const Vec2* corners = _placement.corners;
        return corners[0] + (corners[1] - corners[0]) * x + (corners[2] - corners[0]) * y;
    }
    // True for a part that lies right beside others: when it is drawn scaled, its edges must not show them.
    bool hasNeighbours() const { return _hasNeighbours; }

private:
    friend class SpriteFrameCache;
    friend class PicturePages;
    SpriteFrame() = default;
    static SpriteFrame* create(Texture* texture, const Placement& placement, Size size, bool hasNeighbours);

    RefPtr<Texture> _texture;
    Size _size;
    Placement _placement;
    bool _hasNeighbours = false;
};

// The frames of all loaded sheets by name. A frame that several sheets bring stays until the last of them goes.
class SpriteFrameCache {
public:
    static SpriteFrameCache* getInstance();

    // Loads a sheet; one that stays outlives `TextureCache::removeAll`. False, with a log line, when it is missing or
    // broken.
    bool addSheet(const std::string& plist, bool stays = false);
    // Loads a sheet after decoding its picture on a worker; one that is there already is decoded before it is drawn.
    void addSheetAhead(const std::string& plist, std::function<void(bool)> done = {});
    void removeSheet(const std::string& plist);
    // Whether a texture belongs to a sheet that stays.
    bool isStaying(const Texture* texture) const;

    // The frame of a name, or null when no sheet has it.
    SpriteFrame* find(const std::string& name) const;

private:
    SpriteFrameCache();

    struct State;
    State* _state;
};

// The frame of a name: an atlas frame first, then a file through the search paths, then below the resource root.
// Null only for a missing downloaded picture.
SpriteFrame* findPicture(const std::string& name);
bool pictureExists(const std::string& name);
// Cuts a picture into a strip or grid of equal cells, row by row from the upper left.
std::vector<RefPtr<SpriteFrame>> cutIntoCells(const std::string& name, int columns, int rows, int count = -1);

}  // namespace engine
