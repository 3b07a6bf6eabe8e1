#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "battle/unit/Unit.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

// A dialogue of the tutorial: each line is typed into a bubble beside its speaker, and goes on by itself. The battle
// hands the touches on.
class TalkLayer : public Layer {
public:
    struct Line {
        RefPtr<Unit> unit;
        Direction direction = 5;  // the corner of the screen it speaks from: 1, 3, 5 or 7
        std::string text;
    };
    struct Options {
        std::vector<Line> lines;
        // A touch has come after the last line; `removeLayer` then fades it out.
        std::function<void()> endTalkList;
        std::function<void()> didCloseLayer;
    };
    static TalkLayer* create(Options options);
    bool init(Options options);

    // Goes on to the next line at once.
    void touchEnded();
    // Takes the speakers away and goes back to the beginning; the next touch starts it.
    void cleanLayer();
    void removeLayer();

protected:
    TalkLayer();
    ~TalkLayer() override;

private:
    void allowTouchSoon();
    void showLine();
    Node* makeSpeaker(const Line& line);
    void typeOn();
    void finishLine();
    void nextLine();
    void showEndMark();

    Options _options;
    size_t _line = 0;
    size_t _typedBytes = 0;
    bool _isTouchAllowed = false;
    ColorLayer* _dim = nullptr;
    // The portrait of who spoke last from each corner.
    std::map<Direction, Node*> _speakers;
    Label* _text = nullptr;
};

}  // namespace game
