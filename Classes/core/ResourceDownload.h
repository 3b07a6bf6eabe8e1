#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "lib/Game.h"

namespace game {

enum class DownloadError { Download, Unpacking, Start };

// What follows a download, on the main thread: any number of percentages, then one of the others. All may be empty.
struct DownloadSteps {
    std::function<void(int percentage)> onProgress;
    std::function<void()> onComplete;
    std::function<void(DownloadError error)> onError;
};

// Fetches the packs of pictures that arrive after the installation. One instance serves one pack at a time; letting it
// go gives the download up.
class ResourceDownload : public Ref {
public:
    static ResourceDownload* create();
    bool init() { return true; }
    // Fetches the patch after the one that was installed last, on the way to the one that the server requires.
    void updateResource(int requiredPatch, DownloadSteps steps);
    int getRequiredPatch() const { return _requiredPatch; }
    void updateChapter(int chapter, DownloadSteps steps);

protected:
    ~ResourceDownload() override;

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
