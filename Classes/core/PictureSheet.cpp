#include "core/PictureSheet.h"

#include <unordered_map>
#include <utility>

#include "engine/render/SpriteFrame.h"
#include "engine/storage/Files.h"

namespace game {
namespace {

std::unordered_map<std::string, PictureSheet*>& heldSheets() {
    static auto& sheets = *new std::unordered_map<std::string, PictureSheet*>;
    return sheets;
}

}  // namespace

PictureSheet* PictureSheet::get(const std::string& name) {
    const std::string path = Files::getInstance()->getWritablePath() + name;
    if (const auto held = heldSheets().find(path); held != heldSheets().end()) return held->second;
    if (!Files::getInstance()->exists(path) || !SpriteFrameCache::getInstance()->addSheet(path)) return nullptr;

    auto* sheet = new PictureSheet(path);
    sheet->autorelease();
    heldSheets().emplace(path, sheet);
    return sheet;
}

void PictureSheet::loadAhead(const std::string& name, std::function<void(PictureSheet*)> done) {
    const std::string path = Files::getInstance()->getWritablePath() + name;
    if (heldSheets().contains(path) || !Files::getInstance()->exists(path)) {
        done(get(name));
        return;
    }
    SpriteFrameCache::getInstance()->addSheetAhead(
        path, [name, done = std::move(done)](bool isWhole) { done(isWhole ? get(name) : nullptr); });
}

PictureSheet::~PictureSheet() {
    heldSheets().erase(_path);
    SpriteFrameCache::getInstance()->removeSheet(_path);
}

}  // namespace game
