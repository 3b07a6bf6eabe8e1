#pragma once

namespace game {

// The small turning picture above every scene while a request is unanswered.
class LoadingIcon {
public:
    static void show();
    static void remove();
};

}  // namespace game
