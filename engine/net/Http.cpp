#include "engine/net/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdlib>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/base/Director.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr int IDLE_MILLISECONDS = 60000;
constexpr long MOST_REDIRECTS = 5;

template <auto CLEAN_UP>
struct CleanUp {
    template <class Handle>
    void operator()(Handle* handle) const {
        CLEAN_UP(handle);
    }
};

struct Transfer {
    int id = 0;
    HttpRequest request;
    std::string certificateFile;
    std::string body;
    std::unique_ptr<curl_slist, CleanUp<curl_slist_free_all>> headers;
    std::unique_ptr<CURL, CleanUp<curl_easy_cleanup>> handle;
};

size_t receive(char* data, size_t size, size_t count, void* userData) {
    auto* transfer = static_cast<Transfer*>(userData);
    const size_t length = size * count;
    if (length > transfer->request.maxBodySize - transfer->body.size()) return 0;
    transfer->body.append(data, length);
    return length;
}

// Never 0, which would be no limit at all.
long toMilliseconds(float seconds) {
    return std::max(static_cast<long>(seconds * 1000), 1L);
}

void setMethod(CURL* handle, const HttpRequest& request) {
    if (request.method == "GET") return;
    if (request.method == "HEAD") {
        curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
        return;
    }
    curl_easy_setopt(handle, CURLOPT_POST, 1L);
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    if (request.method != "POST") curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

void prepare(Transfer& transfer) {
    const HttpRequest& request = transfer.request;
    transfer.handle.reset(curl_easy_init());
    CURL* handle = transfer.handle.get();

    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(handle, CURLOPT_URL, request.address.c_str());
    setMethod(handle, request);
    for (const std::string& line : request.headers) {
        transfer.headers.reset(curl_slist_append(transfer.headers.release(), line.c_str()));
    }
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers.get());
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);

    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // Nothing leads out of a secure connection.
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR,
                     request.address.starts_with("http:") ? "http,https" : "https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    // The system's certificates are also found one by one in their folder.
    if (!transfer.certificateFile.empty()) {
        curl_easy_setopt(handle, CURLOPT_CAINFO, transfer.certificateFile.c_str());
    }

    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, toMilliseconds(request.connectTimeout));
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, toMilliseconds(request.timeout));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // A name that is still being looked up must not hold up the end of the program.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
}

// Lives as long as the process. The callbacks never leave the main thread: the worker knows them by number.
class Worker {
public:
    static Worker& getInstance() {
        static auto* instance = new Worker;
        return *instance;
    }

    void send(HttpRequest request, Http::Done done) {
        if (!_thread.joinable()) start();
        auto transfer = std::make_unique<Transfer>();
        transfer->id = ++_lastId;
        transfer->request = std::move(request);
        transfer->certificateFile = certificateFile;
        _callbacks[transfer->id] = std::move(done);
        {
            const std::lock_guard lock(_mutex);
            _waiting.push_back(std::move(transfer));
        }
        curl_multi_wakeup(_multi.get());
    }

    void shutDown() {
        stopThread();
        // A callback's last owner may send again from its destructor.
        std::exchange(_callbacks, {}).clear();
    }

    std::string certificateFile;

private:
    Worker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        // After the line above, so that the thread ends before the TLS library does.
        std::atexit([] { getInstance().stopThread(); });
    }

    void start() {
        _multi.reset(curl_multi_init());
        _stopping = false;
        _thread = std::thread([this] { run(); });
    }

    void stopThread() {
        if (!_thread.joinable()) return;
        {
            const std::lock_guard lock(_mutex);
            _stopping = true;
            _waiting.clear();
        }
        curl_multi_wakeup(_multi.get());
        _thread.join();
        _multi.reset();
    }

    void run() {
        while (takeWaiting()) {
            int running = 0;
            curl_multi_perform(_multi.get(), &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(_multi.get(), &left)) {
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            }
            curl_multi_poll(_multi.get(), nullptr, 0, IDLE_MILLISECONDS, nullptr);
        }
        for (const auto& transfer : _running) curl_multi_remove_handle(_multi.get(), transfer->handle.get());
        _running.clear();
    }

    // False when the worker is to end.
    bool takeWaiting() {
        const std::lock_guard lock(_mutex);
        for (auto& transfer : _waiting) {
            prepare(*transfer);
            curl_multi_add_handle(_multi.get(), transfer->handle.get());
            _running.push_back(std::move(transfer));
        }
        _waiting.clear();
        return !_stopping;
    }

    void finish(CURL* handle, CURLcode result) {
        Transfer* transfer = nullptr;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(_multi.get(), handle);

        HttpResponse response;
        response.code = result == CURLE_OK ? static_cast<int>(status) : static_cast<int>(result);
        response.success = result == CURLE_OK && status >= 200 && status < 300;
        response.body = std::move(transfer->body);
        response.tag = std::move(transfer->request.tag);
        if (result == CURLE_OK) {
            LOG_DEBUG("HTTP request \"%s\": status %ld", response.tag.c_str(), status);
        } else {
            LOG_WARNING("HTTP request \"%s\": %s", response.tag.c_str(), curl_easy_strerror(result));
        }

        Director::getInstance()->post(
            [this, id = transfer->id, response = std::move(response)] { answer(id, response); });
        _running.remove_if([transfer](const auto& running) { return running.get() == transfer; });
    }

    void answer(int id, const HttpResponse& response) {
        const auto callback = _callbacks.extract(id);
        if (callback && callback.mapped()) callback.mapped()(response);
    }

    // Main thread.
    int _lastId = 0;
    std::map<int, Http::Done> _callbacks;
    std::thread _thread;

    std::mutex _mutex;
    std::list<std::unique_ptr<Transfer>> _waiting;
    bool _stopping = false;

    // Worker; others only wake it.
    std::unique_ptr<CURLM, CleanUp<curl_multi_cleanup>> _multi;
    std::list<std::unique_ptr<Transfer>> _running;
};

}  // namespace

void Http::send(HttpRequest request, Done done) {
    Worker::getInstance().send(std::move(request), std::move(done));
}

void Http::setCertificateFile(const std::string& path) {
    Worker::getInstance().certificateFile = path;
}

void Http::shutDown() {
    Worker::getInstance().shutDown();
}

}  // namespace engine
