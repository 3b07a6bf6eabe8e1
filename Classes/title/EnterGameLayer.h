#pragma once

#include <string>

#include "core/ResourceDownload.h"
#include "core/Screen.h"
#include "engine/net/Http.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

class Character;
class GaugeLayer;

// The loading screen between the login and the game: it brings data and pictures up to the server's versions, connects
// and enters the game where the player left it.
class EnterGameLayer : public Screen {
public:
    static EnterGameLayer* create() { return make<EnterGameLayer>(); }
    // The picture behind it, also for others that wait; drawn on a black cover.
    static Sprite* addPicture(Node* cover);

    // Fetches some chapters before it enters the game; for a player who is already connected.
    void prepareChapterDownload(int firstChapter, int count);

    ScreenRole getRole() const override { return ScreenRole::GameEntry; }
    void onExit() override;
    void onTouchEnded(Touch* touch) override;

    void onNetworkConnect() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void makeUi();
    // Shows a failure that only a new start from the title can mend.
    void showFailure(const std::string& message);

    // --- The server's versions and the game data ---
    void post(const char* path, void (EnterGameLayer::*done)(const std::string& body, const JsonDocument& reply));
    void onPatchVer(const std::string& body, const JsonDocument& reply);
    void checkDefaultDataVer();
    void onDefaultData(const std::string& body, const JsonDocument& reply);

    // --- Patches and chapters ---
    void checkPatchVer();
    bool checkChapter(const Character& character);
    void downloadChapter();
    // What the two kinds of download have in common.
    DownloadSteps makeSteps(void (EnterGameLayer::*next)());
    void showProgress(int percentage);
    void showDownload(const std::string& status);
    void waitForTouch();
    void offerWayOn(const std::string& words);

    // --- Into the game ---
    void startGame();
    void sendEnterGame();
    void onEnterGame(const ServerMessage& message);
    void onEntryRefused(const ServerMessage& message);
    void onStructureList(const ServerMessage& message);
    void onStructureListRefused(const ServerMessage& message);
    bool showBadges();
    void onBadgeClosed(bool shared);
    static void enterVillage();

    Node* _background = nullptr;
    Label* _status = nullptr;
    GaugeLayer* _gauge = nullptr;
    Label* _percentage = nullptr;
    RefPtr<ResourceDownload> _downloader;
    int _reqPatchVer = 0;
    int _reqDataVer = 0;
    int _patchesStarted = 0;
    int _firstChapter = 0;
    int _chapterCount = 0;
    int _chapterIndex = 0;
    size_t _openBadges = 0;
    bool _hasShared = false;  // one of the badges
    bool _chaptersFirst = false;
    bool _prologueMusic = false;
    bool _isNewcomer = false;
    bool _waitsForTouch = false;
};

}  // namespace game
