/*
 * Describes pictures as parts of textures and finds them by name. A sheet's property list is read
 * into frames, each with its place in the texture in pixels and its untrimmed size in points, and
 * these are filed under their names together with the sheet that brought them. Lookups try the
 * sheets first and then the texture cache. Smaller parts can be cut from a frame, even when it was
 * trimmed or lies turned in its sheet.
 */
#include "engine/render/SpriteFrame.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/PropertyList.h"
#include "engine/render/TextureCache.h"
#include "engine/render/TextureImpl.h"
#include "engine/storage/Files.h"

namespace engine {

// The placement is in sheet pixels, the size in points. Corners are computed anew here, so a
// caller may pass a copied placement whose corners are out of date.
SpriteFrame* SpriteFrame::create(Texture* texture, const Placement& placement, Size size, bool hasNeighbours) {
    auto* frame = new SpriteFrame();
    frame->autorelease();
    frame->_texture = texture;
    frame->_size = size;
    frame->_hasNeighbours = hasNeighbours;
    frame->_placement = placement;
    // Takes pixels counted from the upper-left corner of the upright picture. Turned, the
    // picture's height runs along the sheet's x: with left 10, top 20, width 30 and height 40, the
    // upper-left corner lies at (50, 20) and the lower-right one at (10, 50).
    const auto pixel = [&](float u, float v) {
        const Vec2 inSheet = placement.rotated ? Vec2{placement.left + placement.height - v, placement.top + u}
                                               : Vec2{placement.left + u, placement.top + v};
        return Vec2{inSheet.x / static_cast<float>(texture->getPixelsWide()),
                    inSheet.y / static_cast<float>(texture->getPixelsHigh())};
    };
    Vec2* corners = frame->_placement.corners;
    // The order is the one drawQuad expects: lower-left, lower-right, upper-left, upper-right.
    corners[0] = pixel(0, placement.height);
    corners[1] = pixel(placement.width, placement.height);
    corners[2] = pixel(0, 0);
    corners[3] = pixel(placement.width, 0);
    return frame;
}

// The part is in points, counted from the texture's upper-left corner, whereas the visible area
// counts from the lower-left one.
SpriteFrame* SpriteFrame::create(Texture* texture, Rect part) {
    const float scale = Director::getInstance()->getContentScaleFactor();
    const Placement placement{.left = part.minX() * scale,
                              .top = part.minY() * scale,
                              .width = part.size.width * scale,
                              .height = part.size.height * scale,
                              .visible = {{}, part.size}};
    const Size whole = texture->getContentSize();
    // A part that covers the whole texture has nothing beside it, so drawing need not keep away
    // from its edges.
    const bool isWhole = part.size.width >= whole.width && part.size.height >= whole.height;
    return create(texture, placement, part.size, !isWhole);
}

SpriteFrame* SpriteFrame::create(Texture* texture) {
    return create(texture, Rect({}, texture->getContentSize()));
}

SpriteFrame* SpriteFrame::getPart(Rect part) const {
    // A frame that fills its texture is neither trimmed nor turned, so the part can be cut from
    // the texture directly.
    if (!_hasNeighbours && _size == _texture->getContentSize()) return create(_texture, part);

    // What is left of the part within the visible area, both counted from the picture's lower-left corner.
    const Rect& visible = _placement.visible;
    // The part counts from the top: in a height of 100, one at 20 that is 30 high has its bottom
    // at 50.
    const float partBottom = _size.height - part.maxY();
    const float left = std::max(part.minX(), visible.minX());
    // A part that misses the visible area ends with a width of zero, not a negative one; the top
    // is held in the same way.
    const float right = std::max(std::min(part.maxX(), visible.maxX()), left);
    const float bottom = std::max(partBottom, visible.minY());
    const float top = std::max(std::min(partBottom + part.size.height, visible.maxY()), bottom);

    const float scale = Director::getInstance()->getContentScaleFactor();
    // Distances within the upright picture, in pixels, to the corner where the remaining piece
    // begins.
    const float fromLeft = (left - visible.minX()) * scale;
    const float fromTop = (visible.maxY() - top) * scale;
    Placement placement = _placement;
    placement.width = (right - left) * scale;
    placement.height = (top - bottom) * scale;
    // In a turned picture the sheet's x grows towards the top, so the new left edge is the piece's
    // bottom: a height of 40, 5 from the top and 10 high, moves it by 25. This needs the old
    // height, as the copy's has been replaced by now.
    placement.left += _placement.rotated ? _placement.height - fromTop - placement.height : fromLeft;
    placement.top += _placement.rotated ? fromLeft : fromTop;
    // Counted from the part's own corner. The frame keeps the full size of the part, so trimmed
    // margins remain as empty space.
    placement.visible = {left - part.minX(), bottom - partBottom, right - left, top - bottom};
    return create(_texture, placement, part.size, true);
}

namespace {

// One frame as the list describes it, in pixels.
struct FrameEntry {
    int x, y, width, height, offsetX, offsetY, sourceWidth, sourceHeight;
    bool rotated;

    // A missing position becomes -1, which fits() refuses. The source size falls back on width and
    // height, which works because these are declared, and so initialised, before it.
    explicit FrameEntry(const PropertyList::Dictionary& entry)
        : x(entry.getInt("x", -1)),
          y(entry.getInt("y", -1)),
          width(entry.getInt("width")),
          height(entry.getInt("height")),
          offsetX(entry.getInt("offsetX")),
          offsetY(entry.getInt("offsetY")),
          sourceWidth(entry.getInt("sourceWidth", width)),
          sourceHeight(entry.getInt("sourceHeight", height)),
          rotated(entry.getBool("rotated")) {}

    bool fits(const Texture& sheet) const {
        // Width and height are those of the upright picture; on the sheet a turned one takes up
        // the two exchanged.
        const int wide = rotated ? height : width;
        const int high = rotated ? width : height;
        return x >= 0 && y >= 0 && width > 0 && height > 0 && offsetX >= 0 && offsetY >= 0 &&
               x + wide <= sheet.getPixelsWide() && y + high <= sheet.getPixelsHigh() &&
               offsetX + width <= sourceWidth && offsetY + height <= sourceHeight;
    }

    // The sides on which nothing was trimmed; turned, the top comes to lie on the right.
    PictureArea getArea() const {
        const bool left = offsetX == 0;
        const bool top = offsetY == 0;
        const bool right = offsetX + width == sourceWidth;
        const bool bottom = offsetY + height == sourceHeight;
        // On the sheet, the left, top, right and bottom sides are the picture's bottom, left, top
        // and right.
        if (rotated) return {x, y, height, width, bottom, left, top, right};
        return {x, y, width, height, left, top, right, bottom};
    }
};

std::string getFolder(const std::string& path) {
    // Keeps the slash: "a/b.plist" gives "a/". Without a slash, rfind's npos plus one wraps to 0
    // and the folder is empty.
    return path.substr(0, path.rfind('/') + 1);
}

}  // namespace

// Sheets are kept by full path, frames by plain name. A sheet lists the names it brought so that
// they can be taken out again, and a name that several sheets share keeps its sources in the order
// of adding. No empty source list may remain, since find() takes the front one unchecked.
struct SpriteFrameCache::State {
    struct Sheet {
        std::vector<std::string> names;
        RefPtr<Texture> texture;
        bool stays = false;
    };
    // A frame and the sheet that brought it; the first one counts.
    struct Source {
        std::string sheet;
        RefPtr<SpriteFrame> frame;
    };
    std::unordered_map<std::string, Sheet> sheets;
    std::unordered_map<std::string, std::vector<Source>> frames;
};

SpriteFrameCache::SpriteFrameCache() : _state(new State) {}

SpriteFrameCache* SpriteFrameCache::getInstance() {
    static auto* instance = new SpriteFrameCache;
    return instance;
}

bool SpriteFrameCache::addSheet(const std::string& plist, bool stays) {
    const std::string path = Files::getInstance()->getFullPath(plist);
    if (const auto known = _state->sheets.find(path); known != _state->sheets.end()) {
        // Adding a sheet again can make it stay but does not undo that.
        known->second.stays |= stays;
        return true;
    }

    const PropertyList list(path);
    // The list names its picture relative to its own folder.
    const std::string picture = getFolder(path) + list.getRoot().getText("texture");
    if (!list.getRoot() || !pictureExists(picture)) {
        LOG_ERROR("The sheet %s cannot be used", plist.c_str());
        return false;
    }
    Texture* texture = TextureCache::getInstance()->getSheet(picture);
    if (!texture) return false;

    const float scale = Director::getInstance()->getContentScaleFactor();
    // Entered after the checks above, so a sheet that failed is not taken for a known one and can
    // be tried again.
    State::Sheet& sheet = _state->sheets[path];
    sheet.texture = texture;
    sheet.stays = stays;
    // A texture that already carries areas would otherwise gather them twice.
    texture->impl().areas.clear();
    list.getRoot().getDictionary("frames").forEachDictionary([&](const char* name, const auto& dictionary) {
        const FrameEntry entry(dictionary);
        // One bad frame is left out with a warning; the others still load and the sheet counts as
        // added.
        if (!entry.fits(*texture)) {
            LOG_WARNING("%s: the frame %s does not fit", plist.c_str(), name);
            return;
        }
        const Size size{static_cast<float>(entry.sourceWidth), static_cast<float>(entry.sourceHeight)};
        // The offset counts from the top: a source height of 100, an offset of 10 and a height of
        // 60 leave 30 below.
        const float bottom = size.height - static_cast<float>(entry.offsetY + entry.height);
        const SpriteFrame::Placement placement{
            .left = static_cast<float>(entry.x),
            .top = static_cast<float>(entry.y),
            .width = static_cast<float>(entry.width),
            .height = static_cast<float>(entry.height),
            .rotated = entry.rotated,
            .visible = {static_cast<float>(entry.offsetX) / scale, bottom / scale,
                        static_cast<float>(entry.width) / scale, static_cast<float>(entry.height) / scale}};
        texture->impl().areas.push_back(entry.getArea());
        // Appended behind earlier sources, so a later sheet does not replace a name in use but
        // takes over once the earlier sheet is removed.
        _state->frames[name].push_back({path, SpriteFrame::create(texture, placement, size / scale, false)});
        sheet.names.emplace_back(name);
    });
    return true;
}

void SpriteFrameCache::addSheetAhead(const std::string& plist, std::function<void(bool)> done) {
    const std::string path = Files::getInstance()->getFullPath(plist);
    const auto known = _state->sheets.find(path);
    // For a known sheet the path comes from its texture, which saves reading the list again.
    const std::string picture = known != _state->sheets.end()
                                    ? known->second.texture->impl().path
                                    : getFolder(path) + PropertyList(path).getRoot().getText("texture");
    // The callback owns copies of the name and of done, as it may run after this call has
    // returned. It then adds the sheet in the ordinary way and reports whether that worked; done
    // may be empty.
    TextureCache::getInstance()->loadAhead(picture, [this, plist, done = std::move(done)](Texture*) {
        const bool added = addSheet(plist);
        if (done) done(added);
    });
}

void SpriteFrameCache::removeSheet(const std::string& plist) {
    const auto sheet = _state->sheets.find(Files::getInstance()->getFullPath(plist));
    if (sheet == _state->sheets.end()) return;
    for (const std::string& name : sheet->second.names) {
        const auto frame = _state->frames.find(name);
        // A name listed twice in the sheet may already have lost its entry in an earlier round.
        if (frame == _state->frames.end()) continue;
        std::erase_if(frame->second, [&](const State::Source& source) { return source.sheet == sheet->first; });
        if (frame->second.empty()) _state->frames.erase(frame);
    }
    TextureCache::getInstance()->remove(sheet->second.texture->impl().path);
    // Erased last, because the loop above compares with its key and the texture's path is read
    // through it.
    _state->sheets.erase(sheet);
}

bool SpriteFrameCache::isStaying(const Texture* texture) const {
    // One staying sheet is enough, even if others share the texture.
    return std::any_of(_state->sheets.begin(), _state->sheets.end(), [texture](const auto& entry) {
        return entry.second.stays && entry.second.texture.get() == texture;
    });
}

SpriteFrame* SpriteFrameCache::find(const std::string& name) const {
    const auto found = _state->frames.find(name);
    return found != _state->frames.end() ? found->second.front().frame.get() : nullptr;
}

SpriteFrame* findPicture(const std::string& name) {
    // A frame from a sheet goes before a picture file of the same name.
    if (SpriteFrame* frame = SpriteFrameCache::getInstance()->find(name)) return frame;
    return TextureCache::getInstance()->getFrame(name);
}

bool pictureExists(const std::string& name) {
    return SpriteFrameCache::getInstance()->find(name) || Files::getInstance()->exists(name);
}

std::vector<RefPtr<SpriteFrame>> cutIntoCells(const std::string& name, int columns, int rows, int count) {
    std::vector<RefPtr<SpriteFrame>> cells;
    const SpriteFrame* whole = findPicture(name);
    if (!whole || columns <= 0 || rows <= 0) return cells;

    const int most = columns * rows;
    // A negative count means every cell, and a larger one is cut down: in a grid of 4 x 2, both -1
    // and 10 give 8.
    count = count < 0 ? most : std::min(count, most);
    const Size cell{whole->getSize().width / static_cast<float>(columns),
                    whole->getSize().height / static_cast<float>(rows)};
    cells.reserve(count);
    for (int i = 0; i < count; ++i) {
        // Cells run from left to right and from the top row down: with four columns, cell 6 is in
        // column 2 of row 1.
        const auto column = static_cast<float>(i % columns);
        const auto row = static_cast<float>(i / columns);
        // getPart keeps the cell's full size even where the picture was trimmed, so the cells are
        // equally large and do not jump when shown in turn.
        cells.emplace_back(whole->getPart({column * cell.width, row * cell.height, cell.width, cell.height}));
    }
    return cells;
}

}  // namespace engine
