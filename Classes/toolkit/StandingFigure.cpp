/*
 * Makes a sprite that loops a character's waiting frames, looked up by the skin's number. The
 * figure holds on to its picture sheet and, when destroyed, asks the sheet to stay for a frame, so
 * that a rebuilt list can reuse it.
 */
#include "toolkit/StandingFigure.h"

#include <string>
#include <vector>

#include "core/PictureSheet.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/JobSkin.h"

namespace game {
namespace {

constexpr int WAIT_FRAMES = 9;
constexpr float WAIT_DELAY = 0.1f;
constexpr Size FIGURE_SIZE{300, 300};

class StandingFigure : public Sprite {
public:
    static StandingFigure* create(SpriteFrame* frame, PictureSheet* sheet) {
        auto* figure = make<StandingFigure>(frame);
        figure->_sheet = sheet;
        return figure;
    }

protected:
    // A list that is filled anew makes the same figures again at once.
    ~StandingFigure() override { _sheet->keepForFrame(); }

private:
    // Must not be null, as the destructor uses it unchecked. makeStandingFigure() ensures this,
    // since without a sheet it finds no frames and returns earlier.
    RefPtr<PictureSheet> _sheet;
};

}  // namespace

Sprite* makeStandingFigure(const JobSkin* skin) {
    if (!skin) return nullptr;
    const std::string no = std::to_string(skin->getNo());
    const std::string name = "character_" + no + "_front_wait";
    PictureSheet* sheet = PictureSheet::get("skin/" + no + "/" + name + ".plist");

    std::vector<RefPtr<SpriteFrame>> frames;
    // Names run from _0001 to _0009; the fixed zeros suit one digit only. Missing frames are
    // skipped, which shortens the loop of 0.9 s.
    for (int i = 1; sheet && i <= WAIT_FRAMES; ++i)
        if (auto* frame = SpriteFrameCache::getInstance()->find(name + "_000" + std::to_string(i) + ".png"))
            frames.emplace_back(frame);
    if (frames.empty()) return Sprite::createEmpty(FIGURE_SIZE);

    auto* figure = StandingFigure::create(frames.front(), sheet);
    figure->runAction(action::repeatForever(action::animate({.frames = frames, .delayPerFrame = WAIT_DELAY})));
    return figure;
}

}  // namespace game
