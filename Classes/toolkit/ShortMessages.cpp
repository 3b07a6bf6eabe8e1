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
// Of lines that speak of something that lasts.
constexpr float SHORTEST_STAY = 1;
constexpr float SHORT_FADE = 0.2f;
// Of the plate around the words.
constexpr Size MARGIN{12, 5};

constexpr float LOW = 0.3f;  // of the height
constexpr size_t MOST_IN_BATTLE = 2;
// So that they don't reach up to the warnings.
constexpr size_t MOST_BELOW_WARNINGS = 1;
// From the top of the screen: between the battle's clock and the panel that counts until the revival, two lines fit.
constexpr float WARNING_TOP = 82;
constexpr int TAG_URGENT = 43083;

float atHeight(float part) {
    const Layer* root = screens().getRoot();
    return root ? root->getHeight() * part : 0;
}

// Coloured words are hard to read on most pictures.
void addPlate(Node* message, float x, float width) {
    NinePatch* plate =
        NinePatch::create("popup2.png", {width + 2 * MARGIN.width, message->getHeight() + 2 * MARGIN.height});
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
    Messages question;  // below the lower ones
    std::optional<float> roomAbove = 0;
};
Places& places = *new Places;

bool isInSight(const Messages& messages) {
    return std::ranges::any_of(messages, [](const auto& one) { return one->isRunning() && one->isVisible(); });
}

// Leaves room for one more.
void keepNewest(Messages& messages, size_t most = MOST_IN_BATTLE) {
    std::erase_if(messages, [](const auto& message) { return !message->isRunning(); });
    while (messages.size() >= most) {
        messages.front()->removeFromParent();
        messages.erase(messages.begin());
    }
}

// An urgent line that would be the next to go takes the place of the one below it, which goes instead.
void spareUrgent(Messages& messages) {
    if (messages.size() < MOST_IN_BATTLE) return;
    auto& older = messages.front();
    auto& newer = messages.back();
    if (older->getTag() != TAG_URGENT || newer->getTag() == TAG_URGENT) return;
    older->setPositionY(newer->getPositionY());
    std::swap(older, newer);
}

float heightOf(const Node& message) {
    return message.getHeight() + 2 * MARGIN.height;
}

// Moves them up by one line.
void makeRoom(Messages& messages, const Node& line) {
    const float top = screens().getRoot()->getHeight() + line.getHeight();
    std::erase_if(messages, [top](const auto& older) {
        older->setPositionY(older->getPositionY() + heightOf(*older));
        // Those whose screen has left take their place no more.
        if (!older->isRunning()) return true;
        if (older->getPositionY() < top) return false;
        older->removeFromParent();
        return true;
    });
}

// The message and its parts fade, after a while.
void fadeAway(Messages& messages, Node* message, float after, float seconds) {
    const auto fade = [=] { return action::sequence({action::delay(after), action::fadeOut(seconds)}); };
    message->runAction(fade());
    for (const auto& part : message->getChildren()) part->runAction(fade());
    message->runAction(action::sequence({action::delay(after + seconds), action::call([&messages, message] {
                                             std::erase_if(messages, [=](const auto& one) { return one == message; });
                                             message->removeFromParent();
                                         })}));
}

void show(Messages& messages, Node* message, int zOrder) {
    makeRoom(messages, *message);
    messages.emplace_back(message);
    screens().getRoot()->addChild(message, zOrder);
}

void stayWhile(Messages& messages, Node* message, std::function<bool()> isSo, float shortest, float fade) {
    message->schedule("stay", 0, [=, &messages, isSo = std::move(isSo), shown = 0.0f](float dt) mutable {
        shown += dt;
        if (shown < shortest || isSo()) return;
        fadeAway(messages, message, 0, fade);
        message->unschedule("stay");
    });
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

// Where the next lower line stands: above a question.
float getLowerPlace() {
    const float foot = atHeight(LOW);
    return isInSight(places.question) ? foot + heightOf(*places.question.back()) : foot;
}

struct Colors {
    Color3B plain;
    Color3B marked;
    Color3B markedZero;  // with the code 0
};
constexpr Colors BELOW{WHITE, COLOR_SKY_BLUE, COLOR_CORAL};
constexpr Colors ABOVE{COLOR_CORAL, COLOR_CREAM, COLOR_CREAM};

std::vector<Piece> describe(Color3B color, const std::string& name, const std::string& text, const Colors& colors) {
    const auto mark = findMark(text);
    if (!mark) return {{name + " ", color, 0}, {text, colors.plain, 2}};
    return {{name + " ", color, 0},
            {mark->before, colors.plain, 2},
            {mark->middle, mark->code == '0' ? colors.markedZero : colors.marked, 1},
            {mark->after, colors.plain, 0}};
}

}  // namespace

void showError(const std::string& text) {
    Layer* root = screens().getRoot();
    if (!root) return;
    // On a low screen they reach almost to its middle.
    const bool isLow = isInSight(places.upper);
    if (isLow) keepNewest(places.lower, MOST_BELOW_WARNINGS);
    Messages& messages = isLow ? places.lower : places.centre;
    Label* line = makeLabel(text, FONT_SIZE, COLOR_CORAL);
    line->setPosition(root->getWidth() / 2, isLow ? getLowerPlace() : atHeight(0.5f));
    addPlate(line, 0, line->getWidth());
    show(messages, line, Z_ERROR_LINE);
    fadeAway(messages, line, STAY, FADE);
    leaveWithScreen(line);
}

void showSpeech(Color3B color, const std::string& name, const std::string& text) {
    if (Node* line = showStrip(places.centre, atHeight(0.5f), {{name + " ", color, 0}, {text, WHITE, 2}}))
        fadeAway(places.centre, line, STAY, FADE);
}

void showBelow(Color3B color, const std::string& name, const std::string& text) {
    keepNewest(places.lower);
    if (Node* line = showStrip(places.lower, getLowerPlace(), describe(color, name, text, BELOW)))
        fadeAway(places.lower, line, STAY, FADE);
}

void askBelow(Color3B color, const std::string& name, const std::string& text, std::function<bool()> isAsked) {
    const bool isFirst = !isInSight(places.question);
    keepNewest(places.question, 1);
    Node* line = showStrip(places.question, atHeight(LOW), describe(color, name, text, BELOW));
    if (!line) return;
    if (isFirst) makeRoom(places.lower, *line);
    stayWhile(places.question, line, std::move(isAsked), 0, 0);
}

void showAbove(Color3B color, const std::string& name, const std::string& text, std::function<bool()> isSo,
               bool isUrgent) {
    if (!isUrgent) spareUrgent(places.upper);
    keepNewest(places.upper);
    // An error that came before stays, where it doesn't reach up to the warnings.
    keepNewest(places.centre, MOST_BELOW_WARNINGS + (places.roomAbove.value_or(0) > 0 ? 0 : 1));
    const Director* director = Director::getInstance();
    const float top = director->getVisibleOrigin().y + director->getVisibleSize().height;
    Node* line =
        showStrip(places.upper, top - WARNING_TOP - places.roomAbove.value_or(0), describe(color, name, text, ABOVE));
    if (!line) return;
    line->setVisible(places.roomAbove.has_value());
    if (isUrgent) line->setTag(TAG_URGENT);
    if (isSo) {
        stayWhile(places.upper, line, std::move(isSo), SHORTEST_STAY, SHORT_FADE);
    } else {
        fadeAway(places.upper, line, STAY, FADE);
    }
}

void setRoomAbove(std::optional<float> height) {
    const float lower = height.value_or(0) - places.roomAbove.value_or(0);
    for (const auto& line : places.upper) {
        line->setPositionY(line->getPositionY() - lower);
        line->setVisible(height.has_value());
    }
    places.roomAbove = height;
}

}  // namespace game
