/*
 * Plays a list of dialogue lines over a dimmed screen. After the dim has faded in, showLine builds
 * a speaker and starts a timer that calls typeOn for each character; a second timer then leads
 * through nextLine to the following line, until showEndMark waits for a touch. Touches take the
 * same path early, by finishLine and nextLine. _line is the shared position: once it equals the
 * number of lines, a touch calls endTalkList instead.
 */
#include "battle/hud/TalkLayer.h"

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/base/Utf8.h"
#include "engine/render/NinePatch.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int DIM = 125;
constexpr float FADE_SECONDS = 0.5f;
constexpr float TYPE_SECONDS = 0.05f;
constexpr float REST_SECONDS = 0.5f;  // the player has read along
constexpr float TOUCH_PAUSE = 0.2f;

constexpr float MARGIN = 12;  // to the edges of the screen
constexpr float FACE_SCALE = 1.5f;
constexpr Size BUBBLE{206, 52};
constexpr float OVERLAP = 9;      // the bubble begins below the face's frame
constexpr float FRAME_SIDE = 20;  // from there to the text
constexpr float OTHER_SIDE = 10;
constexpr float TEXT_TOP = 12;  // below the name, which stands on the bubble's edge
constexpr float NAME_HEIGHT = 16;

enum ZOrder { Z_DIM = 1, Z_SPEAKER = 100 };
enum SpeakerZOrder { Z_BUBBLE = 1, Z_FACE = 2 };

// Together with isTop this makes 1 the upper right corner, 3 the lower right, 5 the lower left and
// 7 the upper left.
bool isRight(Direction corner) {
    return corner == 1 || corner == 3;
}

bool isTop(Direction corner) {
    return corner == 1 || corner == 7;
}

bool isMonster(const Unit& unit) {
    return unit.getUnitType() == UnitType::Monster;
}

Node* makeNamePlate(const Unit& unit) {
    Label* name = makeLabel(unit.getName(), 10, isMonster(unit) ? COLOR_CORAL : COLOR_GOLD);
    NinePatch* plate = NinePatch::create("surrender_bg.png", {name->getWidth() + 14, NAME_HEIGHT});
    addAt(plate, name, centreOf(plate));
    return plate;
}

// Each node gets its own action, so frame, picture, plate and text all fade together.
void fadeAway(Node* node) {
    node->runAction(action::fadeOut(FADE_SECONDS));
    for (const auto& child : node->getChildren()) fadeAway(child.get());
}

}  // namespace

TalkLayer::TalkLayer() = default;
TalkLayer::~TalkLayer() = default;

TalkLayer* TalkLayer::create(Options options) {
    return make<TalkLayer>(std::move(options));
}

bool TalkLayer::init(Options options) {
    _options = std::move(options);
    _dim = coverScreen(this, 0, Z_DIM);
    _dim->setPosition({});
    // Touches stay blocked through the fade and the pause after it, 0.5 + 0.2 seconds, so none can
    // start a line before the first one.
    _dim->runAction(action::sequence({action::fadeTo(FADE_SECONDS, DIM), action::call([this] {
                                          showLine();
                                          allowTouchSoon();
                                      })}));
    return Layer::init();
}

void TalkLayer::allowTouchSoon() {
    scheduleOnce("touchScheduler", TOUCH_PAUSE, [this](float) { _isTouchAllowed = true; });
}

// --- Lines ---

void TalkLayer::showLine() {
    // With an empty list nothing is shown, and the first touch goes straight to endTalkList.
    if (_line >= _options.lines.size()) return;
    const Line& line = _options.lines[_line];
    // A reference into the map: the new speaker replaces the old one in this corner, while those
    // in other corners stay on the screen.
    Node*& speaker = _speakers[line.direction];
    if (speaker) speaker->removeFromParent();
    speaker = makeSpeaker(line);
    addChild(speaker, Z_SPEAKER);
    _typedBytes = 0;
    schedule("mentScheduler", TYPE_SECONDS, [this](float) { typeOn(); });
}

Node* TalkLayer::makeSpeaker(const Line& line) {
    const bool isAtRight = isRight(line.direction);
    const Size screen = _dim->getContentSize();
    Node* speaker = Node::create();

    Sprite* frame = Sprite::create(line.unit && isMonster(*line.unit) ? "box_character_4.png" : "box_character.png");
    frame->setScale(FACE_SCALE);
    const Size face{frame->getWidth() * FACE_SCALE, frame->getHeight() * FACE_SCALE};
    const Vec2 centre{isAtRight ? screen.width - MARGIN - face.width / 2 : MARGIN + face.width / 2,
                      isTop(line.direction) ? screen.height - MARGIN - face.height / 2 : MARGIN + face.height / 2};
    addAt(speaker, frame, centre, ANCHOR_CENTER, Z_FACE);
    if (line.unit) addAt(frame, createSpriteFromWritablePath(line.unit->getImageFileName()), centreOf(frame));

    // The bubble starts this far from the face's centre, towards the middle of the screen, and
    // lies under the frame by its lower z-order.
    const float edge = face.width / 2 - OVERLAP;
    NinePatch* bubble = NinePatch::create("text_bg2.png", BUBBLE);
    addAt(speaker, bubble, centre + Vec2{isAtRight ? -edge : edge, 0}, isAtRight ? ANCHOR_RIGHT : ANCHOR_LEFT,
          Z_BUBBLE);
    // The wide margin belongs to the side under the face, so the text is 206 - 20 - 10 = 176 wide
    // on either side.
    const float left = isAtRight ? OTHER_SIDE : FRAME_SIDE;
    const float width = BUBBLE.width - FRAME_SIDE - OTHER_SIDE;
    if (line.unit) addAt(bubble, makeNamePlate(*line.unit), {left - 4, BUBBLE.height}, ANCHOR_LEFT);
    // From here on the typing writes into this label; those of earlier speakers keep their text.
    _text = Label::create({.size = 8.8f, .color = BLACK, .box = {width, 0}, .align = HAlign::Left});
    addAt(bubble, _text, {left, BUBBLE.height - TEXT_TOP}, ANCHOR_TOP_LEFT);
    return speaker;
}

void TalkLayer::typeOn() {
    const std::string& text = _options.lines[_line].text;
    std::string_view rest = std::string_view(text).substr(_typedBytes);
    // The tick after the last character ends the line, so an empty text also passes through here
    // and gets its rest.
    if (rest.empty()) {
        finishLine();
        scheduleOnce("nextMentScheduler", REST_SECONDS, [this](float) { nextLine(); });
        return;
    }
    // This shortens the rest by one whole character, which may be several bytes, so the text is
    // never cut inside one.
    takeCharacter(rest);
    _typedBytes = text.size() - rest.size();
    _text->setText(text.substr(0, _typedBytes));
}

// Reads the line at _line, so it has to run before nextLine moves on.
void TalkLayer::finishLine() {
    unschedule("mentScheduler");
    _text->setText(_options.lines[_line].text);
}

void TalkLayer::nextLine() {
    ++_line;
    if (_line < _options.lines.size())
        showLine();
    else
        showEndMark();
}

// Nothing more comes by itself.
void TalkLayer::showEndMark() {
    // The label is still that of the last line, so its parent is the bubble that needs the mark.
    Node* bubble = _text->getParent();
    Sprite* mark =
        addAt(bubble, Sprite::create("order2.png"),
              {(isRight(_options.lines.back().direction) ? BUBBLE.width - FRAME_SIDE : BUBBLE.width) - 14, 12});
    mark->runAction(action::repeatForever(action::flip(0.5f, 0, 180)));
}

void TalkLayer::touchEnded() {
    if (!_isTouchAllowed) return;
    // Each accepted touch closes the gate. The last branch leaves it closed, so further touches
    // don't call endTalkList again.
    _isTouchAllowed = false;
    // No speakers although there are lines: this is the state cleanLayer leaves, so the touch
    // starts from the first line.
    if (_speakers.empty() && !_options.lines.empty()) {
        showLine();
        allowTouchSoon();
    } else if (_line < _options.lines.size()) {
        // If the line was already resting, its timer would otherwise fire later and skip part of
        // the next one.
        unschedule("nextMentScheduler");
        finishLine();
        nextLine();
        allowTouchSoon();
    } else if (_options.endTalkList) {
        _options.endTalkList();
    }
}

void TalkLayer::cleanLayer() {
    // The timers must stop before the speakers go, since typeOn writes into a label that hangs on
    // one of them.
    for (const char* timer : {"mentScheduler", "nextMentScheduler"}) unschedule(timer);
    for (const auto& [corner, speaker] : _speakers) speaker->removeFromParent();
    _speakers.clear();
    _line = 0;
    _typedBytes = 0;
}

// The dim fades as long as the speakers do, so didCloseLayer comes when all have faded. The layer
// itself is not detached here.
void TalkLayer::removeLayer() {
    for (const auto& [corner, speaker] : _speakers) fadeAway(speaker);
    _dim->runAction(action::sequence({action::fadeOut(FADE_SECONDS), action::call([this] {
                                          if (_options.didCloseLayer) _options.didCloseLayer();
                                      })}));
}

}  // namespace game
