/*
 * Finds pictures by full path and settles when they are decoded: at once, when first drawn, or on
 * a worker thread. A lookup that misses the known textures ends in `add`, or in the shared pages
 * for a small picture. `loadAhead` and `prepare` queue paths for the `Decoder`, whose results
 * return as tasks on the main thread, fill the waiting texture and hand it over. The maps have no
 * lock, so they belong to the main thread. `getPixels` keeps a store of its own, by name instead
 * of path.
 */
#include "engine/render/TextureCache.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/Image.h"
#include "engine/render/PicturePages.h"
#include "engine/render/SpriteFrame.h"
#include "engine/render/TextureImpl.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

// A framed square with a cross, seen at once and harmless to a layout.
Image makeStandIn() {
    constexpr int SIDE = 64;
    constexpr uint8_t PAPER[4] = {205, 205, 213, 255};
    constexpr uint8_t INK[4] = {224, 40, 28, 255};
    Image image{SIDE, SIDE, std::vector<uint8_t>(size_t{4} * SIDE * SIDE)};
    for (int y = 0; y < SIDE; ++y) {
        for (int x = 0; x < SIDE; ++x) {
            // Both distances are in pixels and start at 0, so the frame is 3 pixels wide. The
            // pixel (10, 52) is 10 from the nearest edge but only |62 - 63| = 1 from the second
            // diagonal, so it gets the ink.
            const int toEdge = std::min({x, y, SIDE - 1 - x, SIDE - 1 - y});
            const int toCross = std::min(std::abs(x - y), std::abs(x + y - SIDE + 1));
            const uint8_t* color = toEdge < 3 || toCross < 2 ? INK : PAPER;
            std::copy_n(color, 4, image.pixels.data() + 4 * ((SIDE * y) + x));
        }
    }
    return image;
}

// Pictures from outside are decoded at once, as nothing else tells whether they are whole. Of shipped ones only the
// size is read; their pixels wait until they are drawn.
Image readPicture(const std::string& path) {
    const Files& files = *Files::getInstance();
    if (!files.exists(path)) return {};
    return files.isWritablePath(path) ? Image::load(path) : readImageSize(path);
}

// Decodes pictures one after the other, beside the frames, and premultiplies them.
class Decoder {
public:
    void add(std::string path, std::function<void(Image)> done) {
        {
            const std::lock_guard lock(_mutex);
            _jobs.push_back({std::move(path), std::move(done)});
            // The flag is tested under the lock, so one thread is started, with the first job. It
            // never ends and uses `this`, so the decoder must live as long as the program.
            if (!_isStarted) std::thread([this] { run(); }).detach();
            _isStarted = true;
        }
        _changed.notify_one();
    }

private:
    struct Job {
        std::string path;
        std::function<void(Image)> done;
    };

    void run() {
        for (;;) {
            std::unique_lock lock(_mutex);
            // The condition also covers a job that was added before the wait began, whose notice
            // would be lost otherwise.
            _changed.wait(lock, [this] { return !_jobs.empty(); });
            Job job = std::move(_jobs.front());
            _jobs.pop_front();
            // Decoding is slow; with the lock held, `add` would stall the main thread.
            lock.unlock();
            // Captures are const in the task, so the pixels could not be moved out of an image
            // held by value. An empty image is passed on too, so that `done` also hears of a
            // failure.
            auto image = std::make_shared<Image>(Image::load(job.path));
            premultiply(*image);
            Director::getInstance()->post([image, done = std::move(job.done)] { done(std::move(*image)); });
        }
    }

    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<Job> _jobs;
    bool _isStarted = false;
};

// The untrimmed, upright picture of a frame, cut out of the pixels of its whole sheet.
Image cutOut(const Image& sheet, const SpriteFrame& frame) {
    const SpriteFrame::Placement& part = frame.getPlacement();
    const float scale = Director::getInstance()->getContentScaleFactor();
    const int width = static_cast<int>(std::lround(frame.getSize().width * scale));
    const int height = static_cast<int>(std::lround(frame.getSize().height * scale));
    const int fromLeft = static_cast<int>(std::lround(part.visible.minX() * scale));
    // `visible` counts upwards from the bottom, image rows downwards from the top. With a height
    // of 100, an upper side at 90 and a scale of 2, the part starts at row (100 - 90) * 2 = 20.
    const int fromTop = static_cast<int>(std::lround((frame.getSize().height - part.visible.maxY()) * scale));

    Image image{width, height, std::vector<uint8_t>(size_t{4} * std::max(width, 0) * std::max(height, 0))};
    for (int v = 0; v < static_cast<int>(part.height); ++v) {
        for (int u = 0; u < static_cast<int>(part.width); ++u) {
            // In a turned part, the upright columns run down the sheet and the upright rows run
            // from right to left. For an upright part of 3 x 2 pixels stored at (0, 0), the pixel
            // (0, 0) comes from (1, 0) and the pixel (2, 1) from (0, 2).
            const int x = static_cast<int>(part.left) + (part.rotated ? static_cast<int>(part.height) - 1 - v : u);
            const int y = static_cast<int>(part.top) + (part.rotated ? u : v);
            const int toX = fromLeft + u;
            const int toY = fromTop + v;
            // Pixels outside the sheet stay transparent, as the trimmed border does; an empty
            // sheet gives a wholly transparent picture.
            if (x < 0 || y < 0 || x >= sheet.width || y >= sheet.height) continue;
            if (toX < 0 || toY < 0 || toX >= width || toY >= height) continue;
            std::copy_n(sheet.pixels.data() + (size_t{4} * sheet.width * y) + (size_t{4} * x), 4,
                        image.pixels.data() + (size_t{4} * width * toY) + (size_t{4} * toX));
        }
    }
    return image;
}

}  // namespace

struct TextureCache::State {
    std::unordered_map<std::string, RefPtr<Texture>> textures;
    PicturePages pages;
    std::unordered_map<std::string, std::shared_ptr<const Image>> pixels;
    // What is being decoded though nobody waits for it.
    std::unordered_set<std::string> ahead;
    // The whole picture that the last frame was cut from: more of its frames are likely to follow.
    std::string sheetPath;
    Image sheet;
    Decoder decoder;
    int waiting = 0;

    // `done` gets the picture on the main thread.
    void decode(const std::string& path, std::function<void(Image)> done) {
        ++waiting;
        // The count drops before `done` runs, so `isLoading` no longer includes this picture
        // there.
        decoder.add(path, [this, done = std::move(done)](Image image) {
            --waiting;
            done(std::move(image));
        });
    }
};

namespace {

// False for a texture of which only the size is known, and again after a lost context once its
// pixels were dropped.
bool hasPicture(const Texture::Impl& impl) {
    return !impl.pixels.pixels.empty() || impl.isOnGraphicsUnit();
}

// Hands decoded pixels to a texture that still waits for them.
void fill(Texture::Impl& impl, Image image) {
    // Another size would not match the frames already laid out on the texture, so such pixels are
    // discarded.
    if (hasPicture(impl) || image.width != impl.width || image.height != impl.height) return;
    impl.pixels = std::move(image);
    impl.premultiplied = true;
}

}  // namespace

TextureCache::TextureCache() : _state(new State) {}

TextureCache* TextureCache::getInstance() {
    // Never deleted, as the worker and the tasks it posts keep pointers into the state.
    static auto* instance = new TextureCache;
    return instance;
}

Texture* TextureCache::get(const std::string& name) {
    const std::string path = Files::getInstance()->getFullPath(name);
    const auto found = _state->textures.find(path);
    return found != _state->textures.end() ? found->second.get() : add(path, readPicture(path));
}

SpriteFrame* TextureCache::getFrame(const std::string& name) {
    const std::string path = Files::getInstance()->getFullPath(name);
    if (SpriteFrame* frame = _state->pages.find(path)) return frame;
    const auto found = _state->textures.find(path);
    if (found != _state->textures.end()) return SpriteFrame::create(found->second);

    Image picture = readPicture(path);
    if (PicturePages::isSmall(picture)) {
        // Only the size may have been read so far, but a page needs the pixels. If loading fails,
        // the picture is now empty and `add` treats it as missing.
        if (picture.pixels.empty()) picture = Image::load(path);
        if (!picture.isEmpty()) return _state->pages.add(path, std::move(picture));
    }
    Texture* texture = add(path, std::move(picture));
    return texture ? SpriteFrame::create(texture) : nullptr;
}

Texture* TextureCache::add(const std::string& path, Image image) {
    const bool isMissing = image.isEmpty();
    if (isMissing && Files::getInstance()->isWritablePath(path)) return nullptr;
    if (isMissing) LOG_ERROR("The picture %s is missing", path.c_str());
    Texture* texture = Texture::create(isMissing ? makeStandIn() : std::move(image));
    if (!isMissing) texture->impl().path = path;
    _state->textures.insert_or_assign(path, texture);
    return texture;
}

Texture* TextureCache::getSheet(const std::string& name) {
    const std::string path = Files::getInstance()->getFullPath(name);
    if (const auto found = _state->textures.find(path); found != _state->textures.end()) return found->second;
    Texture* texture = add(path, readImageSize(path));
    if (texture) texture->impl().appearsLate = Files::getInstance()->isWritablePath(path);
    return texture;
}

void TextureCache::loadAhead(const std::string& name, std::function<void(Texture*)> done) {
    const std::string path = Files::getInstance()->getFullPath(name);
    const auto known = _state->textures.find(path);
    const bool isThere =
        _state->pages.find(path) || (known != _state->textures.end() && hasPicture(known->second->impl()));
    // With `done`, the picture is decoded even if it is there, and the answer comes later in a
    // task. Without it, a known picture or one already on its way is skipped; the insertion also
    // notes the path for the next call.
    if (!done && (isThere || !_state->ahead.insert(path).second)) return;

    _state->decode(path, [this, path, done = std::move(done)](Image image) {
        _state->ahead.erase(path);
        RefPtr<Texture> texture;
        // The texture is looked up anew, as it may have been added or removed while the worker was
        // busy.
        if (const auto found = _state->textures.find(path); found != _state->textures.end()) {
            texture = found->second;
            if (texture->impl().path == path) fill(texture->impl(), std::move(image));
        } else if (!image.isEmpty()) {
            texture = add(path, std::move(image));
            // The worker has multiplied the colours already; without this, `takePixels` would do
            // it again.
            texture->impl().premultiplied = true;
        }
        if (done) done(texture);
        // This may free the pixels, so it comes after `done`.
        if (texture) texture->impl().handOver();
    });
}

bool TextureCache::prepare(Texture* texture) {
    Texture::Impl& impl = texture->impl();
    // True also without a context, and for textures that `bind` decodes itself. A late sheet whose
    // context was lost fails the last test and is decoded again.
    if (!impl.appearsLate || !getContextNumber() || hasPicture(impl)) return true;
    if (std::exchange(impl.isBeingDecoded, true)) return false;
    // The task holds a reference, so the texture survives being removed from the cache meanwhile.
    _state->decode(impl.path, [texture = RefPtr<Texture>(texture)](Image image) {
        Texture::Impl& decoded = texture->impl();
        fill(decoded, std::move(image));
        decoded.isBeingDecoded = false;
        // There is nothing to wait for in a broken file.
        decoded.appearsLate = hasPicture(decoded);
        decoded.handOver();
    });
    return false;
}

bool TextureCache::isLoading() const {
    return _state->waiting > 0;
}

void TextureCache::remove(const std::string& name) {
    const std::string path = Files::getInstance()->getFullPath(name);
    _state->textures.erase(path);
    _state->pages.remove(path);
    _state->pixels.erase(name);
    // Clearing the path is enough to make `getPixels` load the sheet again.
    if (_state->sheetPath == path) _state->sheetPath.clear();
}

// Pictures still with the worker are not called off; one from `loadAhead` enters the cache when it
// arrives.
void TextureCache::removeAll() {
    const SpriteFrameCache& frames = *SpriteFrameCache::getInstance();
    std::erase_if(_state->textures, [&](const auto& entry) { return !frames.isStaying(entry.second); });
    _state->pages.clear();
    _state->pixels.clear();
    _state->sheetPath.clear();
    _state->sheet = {};
}

std::shared_ptr<const Image> TextureCache::getPixels(const std::string& name) {
    if (const auto found = _state->pixels.find(name); found != _state->pixels.end()) return found->second;
    if (!pictureExists(name)) return nullptr;

    const SpriteFrame* frame = SpriteFrameCache::getInstance()->find(name);
    const std::string path = frame ? frame->getTexture()->impl().path : Files::getInstance()->getFullPath(name);
    std::shared_ptr<const Image> pixels;
    if (!frame) {
        pixels = std::make_shared<Image>(Image::load(path));
    } else if (path.empty()) {
        return nullptr;
    } else {
        // One sheet is kept at a time, so names that alternate between two sheets decode a whole
        // sheet at each new name.
        if (_state->sheetPath != path) {
            _state->sheet = Image::load(path);
            _state->sheetPath = path;
        }
        pixels = std::make_shared<Image>(cutOut(_state->sheet, *frame));
    }
    // A failure is not stored, so the next call tries again.
    if (pixels->isEmpty()) return nullptr;
    _state->pixels.emplace(name, pixels);
    return pixels;
}

}  // namespace engine
