/*
 * Shares one sheet object per path among all who ask, and unloads its frames when the last owner
 * lets go.
 */
#include "core/PictureSheet.h"

#include <unordered_map>

#include "engine/render/SpriteFrame.h"
#include "engine/storage/Files.h"

namespace game {
namespace {

// Never destroyed, so a sheet released at program end still finds the map.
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
    // The map does not retain the sheet; the destructor removes the entry before it can dangle.
    heldSheets().emplace(path, sheet);
    return sheet;
}

PictureSheet::~PictureSheet() {
    heldSheets().erase(_path);
    SpriteFrameCache::getInstance()->removeSheet(_path);
}

}  // namespace game
