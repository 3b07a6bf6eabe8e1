/*
 * Reads bitmap fonts from their text description and keeps them by the name asked for. The
 * constructor goes through the file line by line: "common" gives the line height, "page" the
 * picture, and "char" one letter cut from the latest picture above it. Pixel measures are divided
 * by the content scale factor to get points.
 */
#include "engine/text/BitmapFont.h"

#include <cstdlib>
#include <memory>
#include <string_view>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

// The value behind " key=", without its quotes.
std::string getText(std::string_view line, std::string_view key) {
    // The space in front keeps "id" from matching the end of a longer key such as "uid".
    const std::string start = " " + std::string(key) + "=";
    const size_t found = line.find(start);
    if (found == std::string_view::npos) return {};
    std::string_view value = line.substr(found + start.size());
    const bool isQuoted = value.starts_with('"');
    if (isQuoted) value.remove_prefix(1);
    // A quoted value runs to the next quote and may hold spaces; a bare one ends at a space or at
    // the "\r" of a Windows line end. Without an end mark, the rest of the line is taken.
    return std::string(value.substr(0, value.find_first_of(isQuoted ? "\"" : " \r")));
}

// A missing key, a text that is no number and a value beyond the limit all give 0: "-3" gives -3,
// "9000" gives 0.
float getNumber(std::string_view line, std::string_view key) {
    constexpr long LARGEST = 8192;
    const long number = std::strtol(getText(line, key).c_str(), nullptr, 10);
    return number >= -LARGEST && number <= LARGEST ? static_cast<float>(number) : 0;
}

std::string findFile(const std::string& name) {
    const Files& files = *Files::getInstance();
    return files.getFullPath(files.exists(name) ? name : "bmFonts/" + name);
}

}  // namespace

const BitmapFont& BitmapFont::get(const std::string& name) {
    static auto& fonts = *new std::unordered_map<std::string, std::unique_ptr<BitmapFont>>;
    std::unique_ptr<BitmapFont>& font = fonts[name];
    // A font whose file is missing is kept as well, so its error is logged once for that name.
    if (!font) font.reset(new BitmapFont(findFile(name)));
    return *font;
}

BitmapFont::BitmapFont(const std::string& path) {
    const auto text = Files::getInstance()->readText(path);
    if (!text) LOG_ERROR("There is no bitmap font %s", path.c_str());
    const float scale = Director::getInstance()->getContentScaleFactor();
    const SpriteFrame* picture = nullptr;
    for (std::string_view rest = text ? *text : std::string_view(); !rest.empty();) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack its line break, and removing more than is left would be
        // undefined.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        if (line.starts_with("common ")) _lineHeight = getNumber(line, "lineHeight") / scale;
        if (line.starts_with("page ")) {
            // The picture's name counts from the font's folder. Without a slash, `rfind` gives
            // npos, which plus 1 is 0, so the folder is empty.
            picture = findPicture(path.substr(0, path.rfind('/') + 1) + getText(line, "file"));
        }
        // The space after "char" keeps out the "chars" line with the count. Letters without a
        // picture above them are skipped.
        if (!line.starts_with("char ") || !picture) continue;

        const Size size = Size{getNumber(line, "width"), getNumber(line, "height")} / scale;
        Letter letter{.offset = Vec2{getNumber(line, "xoffset"), getNumber(line, "yoffset")} / scale,
                      .advance = getNumber(line, "xadvance") / scale};
        // A letter without an area, such as a space, gets no frame but still moves the pen by its
        // advance.
        if (size.width > 0 && size.height > 0)
            letter.frame =
                picture->getPart({getNumber(line, "x") / scale, getNumber(line, "y") / scale, size.width, size.height});
        _letters.insert_or_assign(static_cast<char32_t>(std::strtoul(getText(line, "id").c_str(), nullptr, 10)),
                                  std::move(letter));
    }
}

const BitmapFont::Letter* BitmapFont::find(char32_t code) const {
    const auto found = _letters.find(code);
    return found != _letters.end() ? &found->second : nullptr;
}

}  // namespace engine
