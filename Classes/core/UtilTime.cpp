/*
 * Turns millisecond counts into clock text, measures distance and angle between two points, reads
 * one pixel of a picture and compares dotted version numbers. The functions share no state. The
 * clock text is joined from the three part functions, which can also be used alone, and the
 * version test compares two parsed triples.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>

#include "core/Util.h"
#include "engine/render/TextureCache.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

constexpr int HOUR = 3'600'000;
constexpr int MINUTE = 60'000;
constexpr int SECOND = 1'000;

std::string twoDigits(int number) {
    char digits[16];
    // A negative count leaves a negative remainder, which is shown as "00".
    std::snprintf(digits, sizeof digits, "%02d", std::max(0, number));
    return digits;
}

}  // namespace

std::string Util::timeTrans(int milliseconds) {
    const std::string rest =
        timeTrans_m(milliseconds) + ":" + timeTrans_s(milliseconds) + ":" + timeTrans_ms(milliseconds);
    // Hours appear from one full hour on: 3,725,430 ms gives "01:02:05:43", but 65,430 ms gives
    // "01:05:43". The last part is hundredths of a second.
    return milliseconds >= HOUR ? twoDigits(milliseconds / HOUR) + ":" + rest : rest;
}

std::string Util::timeTrans_m(int milliseconds) {
    return twoDigits(milliseconds % HOUR / MINUTE);
}
std::string Util::timeTrans_s(int milliseconds) {
    return twoDigits(milliseconds % MINUTE / SECOND);
}
std::string Util::timeTrans_ms(int milliseconds) {
    return twoDigits(milliseconds % SECOND / 10);
}

int Util::getDistanceBetweenTwoPoint(Vec2 a, Vec2 b) {
    // The result is in tenths, cut off and not rounded: a distance of 1.57 gives 15.
    return static_cast<int>(10 * a.distance(b));
}

float Util::getDegreeTwoPoint(Vec2 a, Vec2 b) {
    const Vec2 way = b - a;
    // With x as the first argument the angle runs clockwise from the y axis. Less 90, a point to
    // the right gives 0, one straight up -90 and one straight down 90.
    return static_cast<float>(std::atan2(way.x, way.y) * 180 / std::numbers::pi - 90);
}

Color4B Util::pixelAt(const std::string& picture, Vec2 point, float scale) {
    const auto pixels = TextureCache::getInstance()->getPixels(picture);
    if (!pixels || point.x < 0 || point.y < 0) return {0, 0, 0, 0};
    const float column = point.x * scale;
    const float row = point.y * scale;
    // Asked this way round, a NaN coordinate is refused too, as it fails both comparisons.
    if (!(column < static_cast<float>(pixels->width) && row < static_cast<float>(pixels->height))) return {0, 0, 0, 0};
    // Rows follow one another at four bytes a pixel: in a picture 100 wide, column 3 of row 2
    // starts at byte 812.
    const size_t at = (static_cast<size_t>(row) * static_cast<size_t>(pixels->width) + static_cast<size_t>(column)) * 4;
    const uint8_t* pixel = pixels->pixels.data() + at;
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

std::array<int, 3> Util::versionNumbers(std::string_view version) {
    std::array<int, 3> numbers{};
    // Parts that can't be read stay 0, so "1.2" counts as 1.2.0.
    std::sscanf(std::string(version).c_str(), "%d.%d.%d", &numbers[0], &numbers[1], &numbers[2]);
    return numbers;
}

bool Util::isRunningModule(std::string_view version) {
    // Arrays compare from the first element on, as numbers: 1.9.0 is below 1.10.0. Equal versions
    // give false.
    return versionNumbers(JNI::JNIManager::getCurVersion()) < versionNumbers(version);
}

}  // namespace game
