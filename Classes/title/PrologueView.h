#pragma once

#include <array>
#include <functional>

#include "engine/render/Sprite.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

class PagingScrollView;
class RVKControlButton;

// The story in five moving pages, for those who wait for their first patches.
class PrologueView : public Layer {
public:
    static constexpr int PAGES = 5;

    // Decodes the pictures beside the frames; `done` runs if the owner is still on the stage.
    static void loadAhead(Node* owner, std::function<void()> done);
    // Makes the story for a background of a certain size.
    static PrologueView* create(Size background);

    bool init(Size background);
    // Turns to a page, from 0, without the way there.
    void showPage(int page);
    // Whether the last page has been reached.
    bool isTold() const { return _isTold; }
    void onExit() override;

private:
    void makePages();
    void makeButtons();
    void animatePrologueAtIndex(int page);
    void showText(Sprite* page, int index);
    void bounceNextButton();

    // The scenes of the pages.
    void playTree(Sprite* page);
    void playSeed(Sprite* page);
    void playCliffs(Sprite* page);
    void playLights(Sprite* page);
    void playEyes(Sprite* page);

    std::array<Sprite*, PAGES> _pages{};
    PagingScrollView* _view = nullptr;
    RVKControlButton* _back = nullptr;
    RVKControlButton* _next = nullptr;
    bool _isTold = false;
};

}  // namespace game
