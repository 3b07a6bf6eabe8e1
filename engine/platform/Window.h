#pragma once

namespace engine {

// Seconds since some moment in the past.
double getSeconds();
// Sleeps until a time of `getSeconds`; input ends the sleep early only while no frames are drawn.
void waitUntil(double seconds);

}  // namespace engine
