#pragma once

namespace engine {

// Since some moment in the past.
double getSeconds();
// Sleeps; input ends the sleep early only while no frames are drawn.
void waitUntil(double seconds);

}  // namespace engine
