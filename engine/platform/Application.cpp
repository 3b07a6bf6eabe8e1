#include "engine/platform/Application.h"

#include <algorithm>
#include <cassert>

#include "engine/base/Director.h"
#include "engine/platform/Window.h"

namespace engine {
namespace {

Application* application = nullptr;

}  // namespace

Application::Application() {
    assert(!application);
    application = this;
}

Application::~Application() {
    application = nullptr;
}

Application* Application::getInstance() {
    return application;
}

int runApplication() {
    // A frame that took long counts as this long at most, so that nothing jumps after a pause.
    constexpr float LONGEST_FRAME = 0.1f;

    if (!application || !application->applicationDidFinishLaunching()) return 1;
    application->applicationWillEnterForeground();

    const Director& director = *Director::getInstance();
    double last = getSeconds();
    while (!director.hasEnded()) {
        waitUntil(last + director.getAnimationInterval());
        const double now = getSeconds();
        runFrame(std::min(static_cast<float>(now - last), LONGEST_FRAME));
        last = now;
    }
    return 0;
}

}  // namespace engine
