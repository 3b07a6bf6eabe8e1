/*
 * Looks for faults in the texts on a stage. Collector walks the node tree and lists the texts and
 * pictures in sight, in the order in which they are drawn, so that a later entry lies over an
 * earlier one. findTextFaults compares each text with the screen, its panel and the texts after
 * it, and findHiddenTexts then measures on drawn frames whether pictures cover a text. Moving
 * nodes are left out, as their place is not final. findOpenParticles is a separate walk that looks
 * at the wording alone.
 */
#include "screens/TextCheck.h"

#include <algorithm>
#include <cmath>

#include "core/Screen.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "inventory/QuickMenu.h"
#include "lib/Particles.h"
#include "support/FindText.h"

namespace game {
namespace {

constexpr int FAINTEST = 60;       // opacity of what counts as drawn
constexpr float TOLERANCE = 1.5f;  // points

// A text or a picture in sight, in drawing order.
struct Drawn {
    Node* node;
    const Label* label;  // null for a picture
    const Node* screen;
    int dim;    // how many times everything before it was covered
    Rect area;  // of the stage
    bool moves;
};

Director& director() {
    return *Director::getInstance();
}

Rect getScreenArea() {
    return {director().getVisibleOrigin(), director().getVisibleSize()};
}

// Areas that do not meet give a size of zero, not a negative one: spans of 0 to 10 and 20 to 30
// have their ends at 20 and 10, and the width of -10 is raised to 0.
Rect getCommonArea(const Rect& a, const Rect& b) {
    const Vec2 from{std::max(a.minX(), b.minX()), std::max(a.minY(), b.minY())};
    const Vec2 to{std::min(a.maxX(), b.maxX()), std::min(a.maxY(), b.maxY())};
    return {from, {std::max(to.x - from.x, 0.0f), std::max(to.y - from.y, 0.0f)}};
}

bool overlap(const Rect& a, const Rect& b) {
    const Size common = getCommonArea(a, b).size;
    return common.width > TOLERANCE && common.height > TOLERANCE;
}

// The inner area may stick out by less than the tolerance. If it is 100 wide, 99 within the outer
// one are enough, as 99 > 98.5, but 98 are not.
bool isInside(const Rect& inner, const Rect& outer) {
    const Size common = getCommonArea(inner, outer).size;
    return common.width > inner.size.width - TOLERANCE && common.height > inner.size.height - TOLERANCE;
}

// What opens over a screen may hide it.
bool areSideBySide(const Drawn& a, const Drawn& b) {
    return a.screen == b.screen && a.dim == b.dim;
}

// The node and each of its ancestors is asked, because a clip set higher up also cuts what lies
// below it.
bool isClippedAway(const Node* node, Vec2 point) {
    for (; node; node = node->getParent())
        if (node->isClippedAway(point)) return true;
    return false;
}

// The letters without the room above and below them.
Rect getLetterArea(const Label& label) {
    // Two lines with a height of 40 in all lose 0.22 * 40 / 2 = 4.4 at the top and at the bottom,
    // which leaves 31.2. The lower bound of 1 avoids a division by zero for a label without lines.
    constexpr float ROOM = 0.22f;  // of a line
    const Rect lines = label.getTextArea();
    const float room = ROOM * lines.size.height / static_cast<float>(std::max(label.getLineCount(), 1));
    return {lines.minX(), lines.minY() + room, lines.size.width, lines.size.height - 2 * room};
}

class Collector {
public:
    std::vector<Drawn> drawn;

    void visit(Node* node, const Transform& parentToStage, const Node* screen, bool moves) {
        if (!node->isVisible()) return;
        const Transform toStage = parentToStage * node->getTransformToParent();
        if (dynamic_cast<const Screen*>(node) || dynamic_cast<const QuickMenu*>(node)) screen = node;
        // moves is passed by value, so an action makes everything below its node count as moving
        // but leaves the siblings alone.
        moves |= node->getRunningActionsCount() > 0 || isMap(node);

        // Children with a negative z-order come before the node itself and the rest after it. The
        // first loop stops at the first child that is not negative, so it relies on the children
        // being sorted.
        const ChildList children = node->getChildren();
        auto child = children.begin();
        for (; child != children.end() && (*child)->getZOrder() < 0; ++child) visit(*child, toStage, screen, moves);
        add(node, toStage, screen, moves);
        for (; child != children.end(); ++child) visit(*child, toStage, screen, moves);
    }

private:
    // A node larger than the screen both ways counts as moving, so texts that lie across the
    // screen's edge on it are no faults. A large Sprite is an ordinary picture and is excepted.
    static bool isMap(const Node* node) {
        const Size screen = director().getVisibleSize();
        return node->getWidth() > screen.width + 1 && node->getHeight() > screen.height + 1 &&
               !dynamic_cast<const Sprite*>(node);
    }

    void add(Node* node, const Transform& toStage, const Node* screen, bool moves) {
        const auto* label = dynamic_cast<const Label*>(node);
        const bool isPicture = dynamic_cast<const Sprite*>(node) || dynamic_cast<const NinePatch*>(node) ||
                               dynamic_cast<const ColorLayer*>(node);
        if ((!label && !isPicture) || node->getOpacity() < FAINTEST) return;
        if (label && label->getText().find_first_not_of(" \n") == std::string::npos) return;
        const Rect area = toStage.apply(label ? getLetterArea(*label) : Rect{{}, node->getContentSize()});
        if (!overlap(area, getScreenArea()) || isClippedAway(node, {area.midX(), area.midY()})) return;
        // The count rises before the entry is stored, so a picture that fills the screen belongs
        // to what follows it. A text before it has dim 0, the picture and the dialog on it have 1,
        // and areSideBySide keeps them apart.
        if (!label && isInside(getScreenArea(), area)) ++_dim;
        drawn.push_back({node, label, screen, _dim, area, moves});
    }

    int _dim = 0;
};

// How much the texts add to the picture within each one's area.
class Contrast {
public:
    // _with is drawn in the initializer list, before the body hides the texts. Making them all
    // visible again restores the stage, since Collector takes only nodes that were visible.
    explicit Contrast(const std::vector<const Drawn*>& texts) : _with(draw()) {
        for (const Drawn* text : texts) text->node->setVisible(false);
        _without = draw();
        for (const Drawn* text : texts) text->node->setVisible(true);
    }

    int64_t get(const Rect& area) const {
        const float scale = director().getPixelsPerPoint();
        const Rect screen = getScreenArea();
        const Rect seen = getCommonArea(area, screen);
        const auto from = static_cast<int>((seen.minX() - screen.minX()) * scale);
        const auto to = static_cast<int>((seen.maxX() - screen.minX()) * scale);
        // Rows of the image count from the top, while y on the stage grows upwards. On a screen
        // from 0 to 320 at a scale of 2, an area from 100 to 110 covers the rows 420 to 439.
        const auto top = static_cast<int>((screen.maxY() - seen.maxY()) * scale);
        const auto bottom = static_cast<int>((screen.maxY() - seen.minY()) * scale);
        int64_t sum = 0;
        for (int y = top; y < bottom; ++y)
            for (int i = (y * _with.width + from) * 4; i < (y * _with.width + to) * 4; ++i)
                sum += std::abs(_with.pixels[i] - _without.pixels[i]);
        return sum;
    }

private:
    static Image draw() {
        // A step of zero draws a frame without letting time pass, so that two pictures differ only
        // by what was changed between them.
        director().step(0);
        return director().getRenderer().readScreen();
    }

    Image _with;
    Image _without;
};

std::string quote(const Drawn& text) {
    return "\"" + text.label->getText() + "\"";
}

// The panel, row or button that a text stands on.
const Drawn* findPanel(const std::vector<Drawn>& drawn, size_t text) {
    const Rect& area = drawn[text].area;
    // Goes back from the text to the nearest picture under its centre; the condition also ends the
    // loop properly for a text at index 0. If that picture is no NinePatch, the text has no panel
    // and cannot leave one.
    for (size_t i = text; i-- > 0;)
        if (!drawn[i].label && drawn[i].area.contains({area.midX(), area.midY()}))
            return dynamic_cast<const NinePatch*>(drawn[i].node) ? &drawn[i] : nullptr;
    return nullptr;
}

// Also when the panel is put together of pieces side by side.
bool leavesPanel(const std::vector<Drawn>& drawn, size_t text) {
    const Drawn* panel = findPanel(drawn, text);
    if (!panel) return false;
    Rect whole = panel->area;
    // Pieces count if they have the same parent and exactly the same bottom and top. Two from 0 to
    // 50 and from 50 to 120 make one panel from 0 to 120, so a text across the seam stays inside.
    for (const Drawn& piece : drawn) {
        if (piece.node->getParent() != panel->node->getParent() || !dynamic_cast<const NinePatch*>(piece.node) ||
            piece.area.minY() != whole.minY() || piece.area.maxY() != whole.maxY())
            continue;
        const float left = std::min(whole.minX(), piece.area.minX());
        whole = {left, whole.minY(), std::max(whole.maxX(), piece.area.maxX()) - left, whole.size.height};
    }
    return !isInside(drawn[text].area, whole);
}

// Pictures may be transparent where a text is: whether it can be seen is measured, with and without them.
void findHiddenTexts(const std::vector<Drawn>& drawn, std::vector<std::string>& faults) {
    constexpr int LEAST_PART = 4;  // a quarter of the contrast can still be read
    std::vector<const Drawn*> texts;
    std::vector<const Drawn*> covers;
    for (size_t i = 0; i < drawn.size(); ++i) {
        if (!drawn[i].label || drawn[i].moves) continue;
        const size_t known = covers.size();
        for (size_t j = i + 1; j < drawn.size(); ++j)
            if (!drawn[j].label && areSideBySide(drawn[i], drawn[j]) && overlap(drawn[i].area, drawn[j].area))
                covers.push_back(&drawn[j]);
        if (covers.size() > known) texts.push_back(&drawn[i]);
    }
    if (texts.empty()) return;
    // The order matters: the first measurement needs the covers as they are, the second needs them
    // gone. The covers keep an opacity of 0 afterwards, so the stage no longer draws as it did
    // before.
    const Contrast covered(texts);
    for (const Drawn* cover : covers) cover->node->setOpacity(0);
    const Contrast bare(texts);
    // With a bare contrast of 1000, a covered one of 249 is a fault, as 996 < 1000, and 250 is
    // not. A text that adds nothing even when bare is not reported.
    for (const Drawn* text : texts)
        if (covered.get(text->area) * LEAST_PART < bare.get(text->area))
            faults.push_back("The text " + quote(*text) + " is hidden by what lies over it");
}

}  // namespace

std::vector<std::string> findTextFaults(Node* stage) {
    Collector collector;
    collector.visit(stage, {}, nullptr, false);
    const std::vector<Drawn>& drawn = collector.drawn;

    std::vector<std::string> faults;
    for (size_t i = 0; i < drawn.size(); ++i) {
        const Drawn& text = drawn[i];
        if (!text.label || text.moves) continue;
        // A text wholly outside the screen never gets into the list, so this finds those that are
        // partly cut off.
        if (!isInside(text.area, getScreenArea())) faults.push_back("The text " + quote(text) + " leaves the screen");
        if (leavesPanel(drawn, i)) faults.push_back("The text " + quote(text) + " leaves its panel");
        for (size_t j = i + 1; j < drawn.size(); ++j) {
            const Drawn& other = drawn[j];
            if (other.label && !other.moves && areSideBySide(text, other) && overlap(text.area, other.area))
                faults.push_back("The texts " + quote(text) + " and " + quote(other) + " lie on each other");
        }
    }
    findHiddenTexts(drawn, faults);
    return faults;
}

std::vector<std::string> findOpenParticles(const Node* stage) {
    std::vector<std::string> faults;
    // The lambda gets itself as an argument so that it can call itself for the children. Unlike
    // Collector, it also goes into invisible nodes.
    const auto look = [&faults](const auto& self, const Node* node) -> void {
        if (const std::string* shown = getShownText(node)) {
            std::string settled;
            // The shown text is run through the function that settles particles; if that changes
            // anything, a particle had been left open.
            appendWithParticles(settled, *shown);
            if (settled != *shown) faults.push_back("The text \"" + *shown + "\" leaves a particle open");
        }
        for (const auto& child : node->getChildren()) self(self, child);
    };
    look(look, stage);
    return faults;
}

}  // namespace game
