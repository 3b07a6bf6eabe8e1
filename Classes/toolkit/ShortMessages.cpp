#include "toolkit/ShortMessages.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 10;
constexpr float STAY = 2;
constexpr float FADE = 1;
// Of the plate around the words.
constexpr Size MARGIN{12, 5};

constexpr float LOW = 0.3f;  // of the height
constexpr size_t MOST_IN_BATTLE = 2;
// From the top of the screen: between the battle's clock and the panel that counts until the revival, two lines fit.
constexpr float WARNING_TOP = 82;

float atHeight(float part) {
    const Layer* root = screens().getRoot();
    return root ? root->getHeight() * part : 0;
}

Action* stayAndFade() {
    return action::sequence({action::delay(STAY), action::fadeOut(FADE)});
}

// Coloured words are hard to read on most pictures.
void addPlate(Node* message, float x, float width) {
    NinePatch* plate =
        NinePatch::create("popup2.png", {width + 2 * MARGIN.width, message->getHeight() + 2 * MARGIN.height});
    plate->runAction(stayAndFade());
    addAt(message, plate, {x - MARGIN.width, -MARGIN.height}, ANCHOR_BOTTOM_LEFT, -1);
}

// Takes a message away with the screen that is in front once the current click or answer is dealt with.
void leaveWithScreen(Node* message) {
    message->schedule("screen", 0, [message, screen = RefPtr<Screen>()](float) mutable {
        if (!screen) {
            screen = screens().getLast();
            // The message itself hangs on this one.
            if (screen == screens().getRoot()) message->unschedule("screen");
        } else if (!screen->isRunning()) {
            message->removeFromParent();
        }
    });
}

// "before %c marked% after", where c is one character that chooses the colour.
struct Marked {
    std::string before;
    char code;
    std::string middle;
    std::string after;
};

std::optional<Marked> findMark(const std::string& text) {
    const size_t first = text.find('%');
    const size_t last = text.rfind('%');
    if (first == std::string::npos || first == 0 || last < first + 2) return std::nullopt;
    return Marked{text.substr(0, first), text[first + 1], text.substr(first + 2, last - first - 2),
                  text.substr(last + 1)};
}

using Messages = std::vector<RefPtr<Node>>;

struct Piece {
    std::string text;
    Color3B color;
    float gap;  // to the piece before it
};

// What is on the screen, by its place. It never ends, as nodes may not outlive the engine.
struct Places {
    Messages centre;
    Messages upper;
    Messages lower;
    float roomAbove = 0;
};
Places& places = *new Places;

// Leaves room for one more.
void keepNewest(Messages& messages) {
    std::erase_if(messages, [](const auto& message) { return !message->isRunning(); });
    while (messages.size() >= MOST_IN_BATTLE) {
        messages.front()->removeFromParent();
        messages.erase(messages.begin());
    }
}

void show(Messages& messages, Node* message, int zOrder) {
    const float top = screens().getRoot()->getHeight() + message->getHeight();
    std::erase_if(messages, [top](const auto& older) {
        older->setPositionY(older->getPositionY() + older->getHeight() + 2 * MARGIN.height);
        // Those whose screen has left take their place no more.
        if (!older->isRunning()) return true;
        if (older->getPositionY() < top) return false;
        older->removeFromParent();
        return true;
    });

    messages.emplace_back(message);
    message->runAction(action::sequence({action::delay(STAY + FADE), action::call([&messages, message] {
                                             std::erase_if(messages, [=](const auto& one) { return one == message; });
                                             message->removeFromParent();
                                         })}));
    screens().getRoot()->addChild(message, zOrder);
}

Node* showStrip(Messages& messages, float y, const std::vector<Piece>& pieces) {
    Layer* root = screens().getRoot();
    if (!root) return nullptr;

    Node* strip = Node::create();
    std::vector<Label*> labels;
    float width = 0;
    // A label leaves out the blanks at its end, so the next one begins with them.
    std::string blanks;
    for (const Piece& piece : pieces) {
        const std::string text = std::exchange(blanks, "") + piece.text;
        const size_t end = text.find_last_not_of(' ') + 1;
        blanks = text.substr(end);
        Label* label = makeLabel(text.substr(0, end), FONT_SIZE, piece.color);
        label->setAnchorPoint({0, 0.5f});
        label->runAction(stayAndFade());
        strip->addChild(label);
        labels.push_back(label);
        width += label->getWidth();
    }

    strip->setContentSize({Director::getInstance()->getVisibleSize().width, labels.front()->getHeight()});
    strip->setPosition(0, y);
    float x = (strip->getWidth() - width) / 2;
    addPlate(strip, x, width);
    for (size_t i = 0; i < labels.size(); ++i) {
        x += pieces[i].gap;
        labels[i]->setPosition(x, strip->getHeight() / 2);
        x += labels[i]->getWidth();
    }
    show(messages, strip, Z_STRIP);
    return strip;
}

}  // namespace

void showError(const std::string& text) {
    Layer* root = screens().getRoot();
    if (!root) return;
    // On a low screen they reach almost to its middle.
    const bool isLow = std::ranges::any_of(places.upper, [](const auto& line) { return line->isRunning(); });
    if (isLow) keepNewest(places.lower);
    Label* line = makeLabel(text, FONT_SIZE, COLOR_CORAL);
    line->setPosition(root->getWidth() / 2, atHeight(isLow ? LOW : 0.5f));
    line->runAction(stayAndFade());
    addPlate(line, 0, line->getWidth());
    show(isLow ? places.lower : places.centre, line, Z_ERROR_LINE);
    leaveWithScreen(line);
}

void showSpeech(Color3B color, const std::string& name, const std::string& text) {
    showStrip(places.centre, atHeight(0.5f), {{name + " ", color, 0}, {text, WHITE, 2}});
}

Node* showBelow(Color3B color, const std::string& name, const std::string& text) {
    std::vector<Piece> pieces{{name + " ", color, 0}};
    if (const auto mark = findMark(text)) {
        pieces.push_back({mark->before, WHITE, 2});
        pieces.push_back({mark->middle, mark->code == '0' ? COLOR_CORAL : COLOR_SKY_BLUE, 1});
        pieces.push_back({mark->after, WHITE, 0});
    } else {
        pieces.push_back({text, WHITE, 2});
    }
    keepNewest(places.lower);
    return showStrip(places.lower, atHeight(LOW), pieces);
}

void showAbove(Color3B color, const std::string& name, const std::string& text) {
    std::vector<Piece> pieces{{name + " ", color, 0}};
    if (const auto mark = findMark(text)) {
        pieces.push_back({mark->before, COLOR_CORAL, 2});
        pieces.push_back({mark->middle, COLOR_CREAM, 1});
        pieces.push_back({mark->after, COLOR_CORAL, 0});
    } else {
        pieces.push_back({text, COLOR_CORAL, 2});
    }
    keepNewest(places.upper);
    const Director* director = Director::getInstance();
    const float top = director->getVisibleOrigin().y + director->getVisibleSize().height;
    showStrip(places.upper, top - WARNING_TOP - places.roomAbove, pieces);
}

void clearAbove() {
    for (const auto& line : places.upper) line->removeFromParent();
    places.upper.clear();
}

void setRoomAbove(float height) {
    for (const auto& line : places.upper) line->setPositionY(line->getPositionY() + places.roomAbove - height);
    places.roomAbove = height;
}

}  // namespace game
