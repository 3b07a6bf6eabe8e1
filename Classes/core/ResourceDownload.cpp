/*
 * Fetches one numbered zip at a time from the resource server and unpacks it into the writable
 * directory. A detached thread loads and unpacks, while the main thread looks at the shared
 * Transfer through report, which hands on percentages and then the result. The address and the
 * folder are set before the thread starts; after that the two sides talk through atomics alone.
 * The counter in the settings rises after a successful unpacking, so a patch that failed is the
 * next one again.
 */
#include "core/ResourceDownload.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <mutex>
#include <system_error>
#include <thread>
#include <utility>

#include "core/ServerAddresses.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/Archive.h"

namespace game {
namespace {

constexpr long CONNECT_TIMEOUT = 20;
// A transfer that nearly stands still for so long has failed.
constexpr long STALL_SECONDS = 60;

enum class Outcome { Running, Done, DownloadFailed, UnpackFailed, NotStarted };

}  // namespace

// All that the thread and the download share. The thread keeps it alive; the download may go at any time.
struct ResourceDownload::Transfer {
    std::string address;
    std::string folder;
    // -1 means nothing new since report last looked; it puts the -1 back when it takes a value.
    std::atomic<int> percentage{-1};
    std::atomic<Outcome> outcome{Outcome::Running};
    std::atomic<bool> cancelled{false};

    std::string archive() const { return folder + ARCHIVE_NAME; }
    void run();
    bool download();
};

namespace {

// How many bytes may be written; the settings and the system need some, too.
uint64_t findRoom(const std::string& folder) {
    // 20 MiB: with 50 MiB free, 30 may be written; with 15 free, the min makes it 0, where a plain
    // unsigned subtraction would wrap round to a huge number.
    constexpr uint64_t RESERVE = 20u << 20;
    std::error_code error;
    const uint64_t available = std::filesystem::space(folder, error).available;
    return error ? UINT64_MAX : available - std::min(available, RESERVE);
}

DownloadError getError(Outcome outcome) {
    if (outcome == Outcome::NotStarted) return DownloadError::Start;
    return outcome == Outcome::UnpackFailed ? DownloadError::Unpacking : DownloadError::Download;
}

// curl takes a count other than the bytes it handed over as an error, so a failed write ends the
// transfer.
size_t writeBlock(const char* data, size_t size, size_t count, void* file) {
    return std::fwrite(data, 1, size * count, static_cast<FILE*>(file));
}

}  // namespace

bool ResourceDownload::Transfer::download() {
    FILE* file = std::fopen(archive().c_str(), "wb");
    if (!file) {
        LOG_WARNING("can not create file %s", archive().c_str());
        return false;
    }
    CURL* curl = curl_easy_init();
    bool complete = false;
    if (curl) {
        // The plus makes a plain function pointer of the lambda; curl_easy_setopt is variadic and
        // would not convert it.
        const auto progress = +[](void* transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
            auto* self = static_cast<Transfer*>(transfer);
            // The total is 0 while the size is unknown, which gives 0 percent; 3 MB of 12 gives
            // 25.
            self->percentage = total > 0 ? static_cast<int>(std::clamp<curl_off_t>(now * 100 / total, 0, 100)) : 0;
            // Anything but 0 makes curl abort; this is how giving up reaches a running transfer.
            return self->cancelled ? 1 : 0;
        };
        curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, CONNECT_TIMEOUT);
        // Less than a byte per second over STALL_SECONDS ends the transfer; a slow one that still
        // moves has no time limit.
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, STALL_SECONDS);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_SSL_VERIFYPEER, 1L);
        curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 2L);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, writeBlock);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, file);
        curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, progress);
        curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
        complete = curl_easy_perform(curl) == CURLE_OK;
        curl_easy_cleanup(curl);
    }
    if (std::fclose(file) != 0) complete = false;
    if (!complete) LOG_WARNING("error when download package %s", address.c_str());
    return complete;
}

void ResourceDownload::Transfer::run() {
    // One that was given up may still be on its way out, and both use the same file.
    static std::mutex oneAtATime;
    const std::lock_guard lock(oneAtATime);
    if (cancelled) return;
    Outcome result = Outcome::DownloadFailed;
    if (download())
        result = unpackArchive(archive(), folder, findRoom(folder), cancelled) ? Outcome::Done : Outcome::UnpackFailed;
    std::remove(archive().c_str());
    outcome = result;
}

ResourceDownload* ResourceDownload::create() {
    return make<ResourceDownload>();
}

ResourceDownload::~ResourceDownload() {
    if (_transfer) _transfer->cancelled = true;
}

void ResourceDownload::updateResource(int requiredPatch, DownloadSteps steps) {
    if (!_transfer) _requiredPatch = requiredPatch;
    const int next = Settings::getInstance()->getInt("patchVer") + 1;
    start("/resource/resource_" + std::to_string(next) + ".zip", "patchVer", 0, std::move(steps));
}

void ResourceDownload::updateChapter(int chapter, DownloadSteps steps) {
    start("/resource/chapter_" + std::to_string(chapter) + ".zip", "chapter", 1, std::move(steps));
}

// firstNumber is what a counter that was never stored counts as: the first chapter pack takes it
// from 1 to 2, the first patch from 0 to 1.
void ResourceDownload::start(const std::string& path, const char* setting, int firstNumber, DownloadSteps steps) {
    // A call during a download is dropped, and its steps are never called.
    if (_transfer) return;
    _steps = std::move(steps);
    _setting = setting;
    _firstNumber = firstNumber;
    _transfer = std::make_shared<Transfer>();
    _transfer->address = serverAddresses().resources + path;
    _transfer->folder = Files::getInstance()->getWritablePath();
    try {
        std::thread([transfer = _transfer] { transfer->run(); }).detach();
    } catch (const std::system_error& error) {
        LOG_WARNING("can not start a download: %s", error.what());
        _transfer->outcome = Outcome::NotStarted;
    }
    Director::getInstance()->getScheduler().scheduleUpdate(this, 0, [this](float) { report(); });
}

void ResourceDownload::report() {
    // Whoever hears of it may let it go.
    const RefPtr<ResourceDownload> alive(this);
    const Outcome outcome = _transfer->outcome;
    if (outcome == Outcome::Running) {
        if (const int percentage = _transfer->percentage.exchange(-1); percentage >= 0 && _steps.onProgress)
            _steps.onProgress(percentage);
        return;
    }
    // The update and the transfer are cleared before the steps are called, so that these can start
    // the next pack on this same object.
    Director::getInstance()->getScheduler().unscheduleUpdate(this);
    _transfer = nullptr;
    const DownloadSteps steps = std::exchange(_steps, {});
    if (outcome != Outcome::Done) {
        if (steps.onError) steps.onError(getError(outcome));
        return;
    }
    Settings* settings = Settings::getInstance();
    // Counted before onComplete, so an updateResource called from there already asks for the
    // following number.
    settings->setInt(_setting, settings->getInt(_setting, _firstNumber) + 1);
    settings->flush();
    if (steps.onComplete) steps.onComplete();
}

}  // namespace game
