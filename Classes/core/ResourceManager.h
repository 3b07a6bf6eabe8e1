#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Types.h"

namespace engine {
class Label;
class Node;
class Sprite;
class Texture;
}

namespace game {

// The pictures that arrive after the installation, and the animated icons of all screens.
class ResourceManager {
public:
    // --- Pictures of the writable directory; null when they are missing ---
    static std::string getDocumentPath(const std::string& name);
    static Sprite* createSpriteFromWritablePath(const std::string& name);
    // Only that part, in points from the upper left.
    static Sprite* createSpriteFromWritablePath(const std::string& name, Rect part);
    static Texture* createTexture2DFromWritablePath(const std::string& name);
    // An empty sprite of that size in place of a missing picture, so that what is built upon it stays in order.
    static Sprite* createSpriteOrEmpty(const std::string& name, Size sizeWhenMissing);

    // --- Another picture for a sprite ---
    // A file. The sprite keeps its size and shows as much of the picture.
    static void replaceImg(Sprite* sprite, const std::string& name);
    // An atlas frame.
    static void replaceImgWithSpriteFrame(Sprite* sprite, const std::string& name);

    // --- Animated icons ---
    static Sprite* createDiamondImage();
    static Sprite* createCoinImage();
    static Sprite* createArenaTicketImage() { return createCoinImage(); }
    // "VICTORY" or "FAIL"; null for anything else.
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
