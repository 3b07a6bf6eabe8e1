#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

// A calendar date and time of day.
struct DateTime {
    static DateTime from(const std::tm& calendar);

    int year = 1970;
    int month = 1;  // 1 to 12
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;
    int weekday = 4;  // 0 is Sunday

    bool operator==(const DateTime&) const = default;
};

// Where the game reads date, time and chance, so that a test can set them.
class Clock {
public:
    // Milliseconds since 1970-01-01 00:00 UTC.
    static int64_t getMilliseconds();
    static int getSeconds() { return static_cast<int>(getMilliseconds() / 1000); }
    // The date and time in the device's time zone.
    static DateTime getDateTime();

    // Stops the clock at the given time; it then moves with the director's steps. A negative time starts it again.
    static void setForTest(int64_t milliseconds);
    static void advanceForTest(double seconds);
};

// An evenly distributed number, both ends included.
int randomInt(int lowest, int highest);
// An evenly distributed number from 0 up to, but not including, 1.
float randomFloat();
void seedRandom(uint32_t seed);

}  // namespace engine
