#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Game.h"
#include "engine/base/Types.h"

namespace game {

// The pieces of a divided text. Behind the last one there are only empty texts.
class TextPieces {
public:
    explicit TextPieces(std::vector<std::string> pieces) : _pieces(std::move(pieces)) {}

    const std::string& operator[](size_t index) const;
    size_t size() const { return _pieces.size(); }
    auto begin() const { return _pieces.begin(); }
    auto end() const { return _pieces.end(); }

private:
    std::vector<std::string> _pieces;
};

// Small helpers that every screen uses. Texts are UTF-8; a Korean character takes three bytes.
class Util {
public:
    // Replaces every occurrence. What has been inserted is not searched again.
    static std::string replaceString(std::string_view text, std::string_view search, std::string_view replacement);
    // Divides a text at any of the given characters. There are no empty pieces, and at most 256.
    static TextPieces strSplit(std::string_view text, std::string_view delimiters);
    static void trim(std::string& text);   // removes blanks, wherever they stand
    static void trim2(std::string& text);  // removes line breaks
    static std::string removeTabEnter(std::string text);
    static std::string removeTabEnterWhiteSpace(std::string text);

    // Reads a colour as the game data writes it: "r:g:b".
    static Color3B parseColor(std::string_view text);
    // Adds what came from outside; the sum stays within the numbers that there are.
    static int addSafely(int a, int b);
    // A number with thousands separators.
    static std::string comma(int64_t number);

    enum CutMode {
        CUT_BYTES = 0,         // how many of `limit` bytes belong to whole characters
        CUT_WIDTH = 1,         // how many bytes fill the display width `limit`; negative when a line feed ends them
        COUNT_CHARACTERS = 2,  // how many whole characters `limit` bytes hold
    };
    // Measures the beginning of a text, as the mode says. Any other mode gives 0.
    static int CutHan(std::string_view text, int limit, int mode);
    // Cuts a text to a display width and marks the cut with "...".
    static std::string addPointsToString(const std::string& text, float width);

    static int Calculate_NL(std::string_view text);
    // Counts empty lines: pairs of line feeds that follow one another.
    static int Calculate_Sequence_NL(std::string_view text);

    // Chooses the particle for a word that ends in `piece`: `closed` after a final consonant, else `open`.
    static std::string_view wordParticle(std::string_view piece, std::string_view closed, std::string_view open);
    // Settles the particles that a text leaves open behind an inserted word: "검을??를" becomes "검을".
    static std::string stringFixJosa(std::string text);

    // Puts a "*" in place of each word that players may not write.
    static std::string filterStr(const std::string& text);
    static std::string filterStr(std::string text, std::span<const std::string> words);

    // Whether a player may type a text. An empty one passes, except as an e-mail address.
    static bool nameRegularExpression(std::string_view text);  // Korean, Latin letters, digits
    static bool codeRegularExpression(std::string_view text);  // Latin letters, digits
    static bool onlyEnglishRegularExpression(std::string_view text);
    static bool emailReqularExpression(std::string_view text);

    // A time as minutes, seconds and hundredths, with hours in front where there are any; and each part alone.
    static std::string timeTrans(int milliseconds);
    static std::string timeTrans_m(int milliseconds);
    static std::string timeTrans_s(int milliseconds);
    static std::string timeTrans_ms(int milliseconds);

    // The distance in tenths of a point, as ranges are compared.
    static int getDistanceBetweenTwoPoint(Vec2 a, Vec2 b);
    // The direction from one point to another, as a node turns: 0 to the right, 90 downwards.
    static float getDegreeTwoPoint(Vec2 a, Vec2 b);

    // The pixel at a point of a picture, counted from the top; nothing outside of it.
    static Color4B pixelAt(const std::string& picture, Vec2 point, float scale);

    // Compresses a text in zlib's format. These two throw a `std::runtime_error` when zlib fails.
    static std::string compress_string(std::string_view text, int level = -1);
    static std::string decompress_string(std::string_view text);
    static std::string base64_encode(std::string_view bytes);
    // Decodes a text up to the first character that is none of the alphabet.
    static std::string base64_decode(std::string_view text);

    enum ObjectEvent { OBJECT_REMOVED, OBJECT_MADE };
    // Notes an object's beginning or end in a file of the writable directory, for the hunt after leaks.
    static void memoryCheck(ObjectEvent event, int number, std::string_view name);

    // The first three numbers of a version, to be compared in this order.
    static std::array<int, 3> versionNumbers(std::string_view version);
    // Whether the app is older than a version.
    static bool isRunningModule(std::string_view version);
};

}  // namespace game
