#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/Game.h"
#include "engine/base/Ref.h"
#include "engine/base/Types.h"

namespace engine {
class Label;
class Node;
class Sprite;
class Texture;
}  // namespace engine

namespace game {

enum class DownloadError { Download, Unpacking, Start };

// What follows a download, on the main thread: any number of percentages, then one of the others. All may be empty.
struct DownloadSteps {
    std::function<void(int percentage)> onProgress;
    std::function<void()> onComplete;
    std::function<void(DownloadError error)> onError;
};

// Fetches the packs of pictures that arrive after the installation, and makes the pictures in them. One instance
// serves one pack at a time; letting it go gives the download up.
class ResourceManager : public Ref {
public:
    // --- Downloads ---
    static ResourceManager* create();
    bool init() { return true; }
    // Fetches the patch after the one that was installed last, on the way to the one that the server requires.
    void updateResource(int requiredPatch, DownloadSteps steps);
    int getReqPatchVer() const { return _requiredPatch; }
    void updateChapter(int chapter, DownloadSteps steps);

    // --- Pictures of the writable directory; null when they are missing ---
    static std::string getDocumentPath(const std::string& name);
    static Sprite* createSpriteFromWritablePath(const std::string& name);
    // Makes a sprite of a picture's part, in points from the upper left.
    static Sprite* createSpriteFromWritablePath(const std::string& name, Rect part);
    static Texture* createTexture2DFromWritablePath(const std::string& name);
    // Makes a sprite, or an empty one of the right size for a missing picture, so that what is built upon it stays in
    // order.
    static Sprite* createSpriteOrEmpty(const std::string& name, Size sizeWhenMissing);

    // --- Another picture for a sprite ---
    // Gives a sprite the picture of a file. It keeps its size and shows as much of the picture.
    static void replaceImg(Sprite* sprite, const std::string& name);
    // Gives a sprite the picture of an atlas frame.
    static void replaceImgWithSpriteFrame(Sprite* sprite, const std::string& name);

    // --- Animated icons ---
    static Sprite* createDiamondImage();
    static Sprite* createCoinImage();
    // An arena ticket turns as a coin does.
    static Sprite* createArenaTicketImage() { return createCoinImage(); }
    // The icon of "GOLD", "DIAMOND", "SEAL" or "CRYSTAL".
    static Sprite* createCurrencyImage(const std::string& currency);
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

protected:
    ~ResourceManager() override;

private:
    struct Transfer;

    void start(const std::string& path, const char* setting, int firstNumber, DownloadSteps steps);
    void report();

    std::shared_ptr<Transfer> _transfer;
    DownloadSteps _steps;
    const char* _setting = nullptr;  // counts the installed packs
    int _firstNumber = 0;
    int _requiredPatch = 0;
};

}  // namespace game
