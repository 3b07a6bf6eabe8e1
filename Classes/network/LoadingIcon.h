#pragma once

#include <functional>

namespace game {

// The small turning picture above every scene while a request is unanswered. Showing it again starts its time anew.
class LoadingIcon {
public:
    static constexpr float TIMEOUT = 15;

    static void show(std::function<void()> timeout);
    static void remove();
};

}  // namespace game
