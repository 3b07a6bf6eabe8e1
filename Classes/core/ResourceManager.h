#pragma once

#include <string>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Node;
class Sprite;
class Texture;
}  // namespace engine

namespace game {

// Makes the pictures that every screen uses, also those that arrived after the installation.
class ResourceManager {
public:
    // --- Pictures of the writable directory; null when they are missing ---
    static std::string getPicturePath(const std::string& name);
    static Sprite* createSpriteFromWritablePath(const std::string& name);
    // Makes a sprite of a picture's part, in points from the upper left.
    static Sprite* createSpriteFromWritablePath(const std::string& name, Rect part);
    static Texture* createTextureFromWritablePath(const std::string& name);
    // Makes a sprite, or an empty one of the right size for a missing picture, so that what is built upon it stays in
    // order.
    static Sprite* createSpriteOrEmpty(const std::string& name, Size sizeWhenMissing);

    // --- Another picture for a sprite ---
    // Gives a sprite the picture of a file. It keeps its size and shows as much of the picture.
    static void replacePicture(Sprite* sprite, const std::string& name);
    // Gives a sprite the picture of an atlas frame.
    static void replacePictureWithFrame(Sprite* sprite, const std::string& name);

    // The crystal of a result, "VICTORY" or "FAIL"; null for anything else.
    static Sprite* createBattleResultCrystal(const std::string& result);

    struct Shine {
        Color3B barColor;
        Color3B trailColor;
        float width = 15;
        float gap = 5;
        float sweepSeconds = 0.5f;
        float pauseSeconds = 2;
    };
    // Two slanted bars of light sweep across the label's letters again and again.
    static Node* createShinyLabel(Label* label, Vec2 position, const Shine& shine);
};

}  // namespace game
