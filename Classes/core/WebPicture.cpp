/*
 * Fills a sprite with a picture from the web, taken from a kept file if there is one and otherwise
 * requested. The file and a settings flag share one name, which is derived from the address; an
 * empty name means that nothing is kept. init tries the file first and falls back on fetch, whose
 * answer is decoded, stored and then shown. The callback is moved out of its field before it is
 * called, so it can't run twice.
 */
#include "core/WebPicture.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/Strings.h"

namespace game {
namespace {

// 8,388,608 bytes, the limit that fetch sets for the body of an answer.
constexpr size_t LARGEST_PICTURE = 8u << 20;

// The last part of the address, when it names a picture and nothing else: it becomes a file and a settings key, and
// neither may be one that the game uses otherwise.
std::string cacheName(const std::string& address) {
    // Without a slash rfind gives npos, and adding 1 wraps it to 0: the whole address is the name
    // then.
    const std::string name = address.substr(address.rfind('/') + 1);
    const size_t dot = name.rfind('.');
    if (dot == std::string::npos || dot == 0) return {};
    // The ending runs to the end of the address, so "a.png?v=2" has the ending ".png?v=2" and
    // isn't kept.
    const std::string ending = name.substr(dot);
    if (ending != ".png" && ending != ".jpg" && ending != ".jpeg") return {};
    const bool plain = std::all_of(name.begin(), name.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '-' || c == '.' || c == ' ';
    });
    return plain && name[0] != '.' && name != "temp.png" ? name : std::string();
}

}  // namespace

WebPicture* WebPicture::create(const std::string& address, Arrived arrived) {
    return make<WebPicture>(address, cacheName(address), Rect{}, std::move(arrived));
}

WebPicture* WebPicture::createUncached(const std::string& address, Rect part, Arrived arrived) {
    return make<WebPicture>(address, std::string(), part, std::move(arrived));
}

bool WebPicture::init(const std::string& address, const std::string& keptName, Rect part, Arrived arrived) {
    if (!Sprite::init(nullptr)) return false;
    _part = part;
    _arrived = std::move(arrived);
    // The flag alone isn't enough: if the file is gone or can't be shown, the picture is fetched
    // again.
    if (!keptName.empty() && Settings::getInstance()->getBool(keptName) && showFile(keptName)) return true;
    if (!address.empty()) fetch(address, keptName);
    return true;
}

bool WebPicture::showFile(const std::string& name) {
    const RefPtr<SpriteFrame> frame = findPicture(Files::getInstance()->getWritablePath() + name);
    if (!frame) return false;
    setFrame(frame);
    // On this way the callback runs inside init, before create has returned the picture to its
    // caller.
    if (_arrived) std::exchange(_arrived, {})(this);
    return true;
}

void WebPicture::fetch(const std::string& address, const std::string& keptName) {
    // The request keeps the picture until the answer has been dealt with.
    Http::send(
        {.address = replaceAll(address, " ", "%20"),
         .connectTimeout = 10,
         .timeout = 30,
         .maxBodySize = LARGEST_PICTURE},
        [picture = RefPtr<WebPicture>(this), name = keptName](const HttpResponse& response) {
            // On a failure the sprite stays without a picture and the callback is dropped
            // uncalled.
            if (!response.success) return;
            const auto* data = reinterpret_cast<const uint8_t*>(response.body.data());
            Image image = Image::decode(data, response.body.size(), "picture from the web");
            // Decoding comes before storing, so that an answer which is no picture never becomes a
            // kept file.
            if (image.isEmpty()) return;
            if (!name.empty() &&
                Files::getInstance()->write(Files::getInstance()->getWritablePath() + name, response.body)) {
                // The flag follows a successful write, or the next start would look for a file
                // that isn't there. If writing fails, the picture is still shown this time.
                Settings::getInstance()->setBool(name, true);
                Settings::getInstance()->flush();
            }
            Texture* texture = Texture::create(std::move(image));
            const Rect& part = picture->_part;
            picture->setFrame(part == Rect{} ? SpriteFrame::create(texture) : SpriteFrame::create(texture, part));
            // Whoever waited for a picture that has left the stage may be gone, too.
            if (picture->_arrived && picture->getParent()) std::exchange(picture->_arrived, {})(picture);
        });
}

}  // namespace game
