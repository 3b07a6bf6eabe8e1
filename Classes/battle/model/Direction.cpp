#include "battle/model/Direction.h"

namespace game {
namespace {

int signOf(int number) {
    return (number > 0) - (number < 0);
}

}  // namespace

Direction directionOfStep(Direction current, Cell from, Cell to) {
    const Cell step = to - from;
    return directionOfWay(current, Vec2(static_cast<float>(step.x - step.y), static_cast<float>(step.x + step.y)));
}

Direction directionOfWay(Direction current, Vec2 way) {
    // By row: the target is lower, level, higher; by column: it is to the left, straight, to the right.
    constexpr Direction DIRECTIONS[3][3] = {{5, 4, 3}, {6, -1, 2}, {7, 0, 1}};
    const int up = signOf(static_cast<int>(way.y));
    const int right = signOf(static_cast<int>(way.x));
    const Direction direction = DIRECTIONS[up + 1][right + 1];
    return direction < 0 ? current : direction;
}

Direction directionTo(Direction current, Cell from, Cell to, int halfSize) {
    const Cell way = to - from;
    if (std::abs(way.x) <= halfSize && way.y != 0) return way.y > 0 ? 7 : 3;
    if (way.x == 0) return current;
    const bool isLevel = std::abs(way.y) <= halfSize;
    if (way.x > 0) return isLevel ? 1 : way.y > 0 ? 0 : 2;
    return isLevel ? 5 : way.y < 0 ? 4 : 6;
}

}  // namespace game
