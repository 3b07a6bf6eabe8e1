#pragma once

#include <utility>

#include "core/Screen.h"
#include "toolkit/BackKey.h"
#include "toolkit/Reply.h"

namespace game {

// The base of a screen that fills a scene of its own and answers the device's back key there:
//
//     class VillageScene : public MainScreen<VillageScene> { ... };
//     Director::getInstance()->replaceScene(VillageScene::scene());
template <class S>
class MainScreen : public Screen {
public:
    // Takes what the screen's `init` takes.
    template <class... Args>
    static Scene* scene(Args&&... args) {
        return Scene::create(make<S>(std::forward<Args>(args)...));
    }

    void onKeyReleased(int keyCode) override {
        if (keyCode == KEY_BACK) handleBackKey();
        if (keyCode == KEY_RETURN) handleReturnKey();
        if (keyCode == KEY_F1) handleDeveloperKey();
    }

protected:
    MainScreen() { setKeyEnabled(true); }
};

}  // namespace game
