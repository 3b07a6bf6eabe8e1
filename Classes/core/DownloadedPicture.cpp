/*
 * Turns the name of a downloaded file into a path in the writable directory and makes sprites or
 * textures from it.
 */
#include "core/DownloadedPicture.h"

#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Files.h"

namespace game {

std::string getDownloadedPath(const std::string& name) {
    // A leading slash is dropped, so "/a.png" and "a.png" name the same file.
    return Files::getInstance()->getWritablePath() + (name.starts_with('/') ? name.substr(1) : name);
}

Sprite* createSpriteFromWritablePath(const std::string& name) {
    return Sprite::create(getDownloadedPath(name));
}

Sprite* createSpriteFromWritablePath(const std::string& name, Rect part) {
    const SpriteFrame* picture = findPicture(getDownloadedPath(name));
    // The part is cut from the whole picture's frame, so a missing picture has to end here.
    return picture ? Sprite::create(picture->getPart(part)) : nullptr;
}

Sprite* createSpriteOrEmpty(const std::string& name, Size sizeWhenMissing) {
    Sprite* sprite = createSpriteFromWritablePath(name);
    return sprite ? sprite : Sprite::createEmpty(sizeWhenMissing);
}

Texture* createTextureFromWritablePath(const std::string& name) {
    return TextureCache::getInstance()->get(getDownloadedPath(name));
}

}  // namespace game
