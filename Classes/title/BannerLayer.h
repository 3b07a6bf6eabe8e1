#pragma once

#include <string>

#include "engine/render/SpriteFrame.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

class RVKControlButton;

// The news of the day: a picture that slides in over the title and leads to a page.
class BannerLayer : public Layer {
public:
    static BannerLayer* create() { return make<BannerLayer>(); }

    void setPictureUrl(const std::string& address) { _pictureUrl = address; }
    void setLinkUrl(const std::string& address) { _linkUrl = address; }
    void setAllTouchEnabled(bool enabled);

    void onEnter() override;
    void onExit() override;

private:
    void showBanner();
    void openLink();
    void slideAway();
    void removeCloseButton();
    void removeUi();

    std::string _pictureUrl;
    std::string _linkUrl;
    RefPtr<SpriteFrame> _picture;  // while it waits to be shown
    RVKControlButton* _banner = nullptr;
    RVKControlButton* _close = nullptr;
    bool _touchEnabled = true;
};

}  // namespace game
