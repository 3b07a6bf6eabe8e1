/*
 * Tells a story in pages, each an animated scene with words, which the player turns with BACK and
 * NEXT. The pages lie side by side on a strip in a scroll view; when it reports a new page,
 * animatePrologueAtIndex clears all pages and plays the scene of the one in view. A scene's pieces
 * are children of its page, so clearing ends the scene and a return plays it from the start. The
 * picture sheets sit in the shared frame cache: loadAhead can fetch them early, init adds them and
 * onExit removes them.
 */
#include "title/PrologueView.h"

#include <cmath>
#include <memory>

#include "constants/Colours.h"
#include "constants/ScreenSizes.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/PagingScrollView.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr const char* SHEETS[] = {"prologuePack0.plist", "prologuePack1.plist", "prologuePack2.plist",
                                  "prologuePack3.plist"};
// In the design's size; the pages take the same share of any other screen.
constexpr Size DESIGN_PAGE{DESIGN_SIZE.width, 228};
constexpr Color3B SHADE{127, 127, 127};
constexpr float DUSK_HEIGHT = 70;  // behind the words

Action* swing(Action* action) {
    return action::ease(Ease::SineInOut, action);
}
Action* glide(Action* action) {
    return action::ease(Ease::SineOut, action);
}

// Moves a piece forever between its place and another one.
void drift(Node* piece, float seconds, Vec2 distance) {
    // The second move is the exact opposite of the first, so the piece does not creep away however
    // often this repeats.
    piece->runAction(action::repeatForever(
        action::sequence({swing(action::moveBy(seconds, distance)), swing(action::moveBy(seconds, -distance))})));
}

void removeSheets() {
    for (const char* sheet : SHEETS) SpriteFrameCache::getInstance()->removeSheet(sheet);
}

}  // namespace

void PrologueView::loadAhead(Node* owner, std::function<void()> done) {
    // Shared by the callback copies given to the sheets; it starts at 4 and reaches 0 with the
    // last one to finish, whatever their order.
    const auto left = std::make_shared<size_t>(std::size(SHEETS));
    // The reference keeps the owner alive until every sheet has reported. The flag is ignored, so
    // each report counts, whatever it says.
    const auto loaded = [owner = RefPtr<Node>(owner), done = std::move(done), left](bool) {
        if (--*left > 0) return;
        // If the owner has left the screen, done is not called and no view would follow to remove
        // the sheets on its exit, so they go here.
        if (owner->isRunning()) {
            done();
        } else {
            removeSheets();
        }
    };
    for (const char* sheet : SHEETS) SpriteFrameCache::getInstance()->addSheetAhead(sheet, loaded);
}

PrologueView* PrologueView::create(Size background) {
    return make<PrologueView>(background);
}

bool PrologueView::init(Size background) {
    if (!Layer::init()) return false;
    // Must come before makePages, whose sprites take their pictures from these sheets.
    for (const char* sheet : SHEETS) SpriteFrameCache::getInstance()->addSheet(sheet);
    // Takes the full width and the design's share of the height: on a background twice as high as
    // the design, the view is 456 high instead of 228.
    setContentSize({background.width, background.height * DESIGN_PAGE.height / DESIGN_SIZE.height});
    setPosition(0, background.height - getHeight() - 32);
    ColorLayer* ground = ColorLayer::create({30, 30, 30, 255}, getContentSize());
    addChild(ground);
    makePages();
    makeButtons();
    // The scroll view reports only turns, so the first page is started by hand. It needs the pages
    // and both buttons to exist already.
    animatePrologueAtIndex(0);
    return true;
}

void PrologueView::onExit() {
    removeSheets();
    Layer::onExit();
}

void PrologueView::makePages() {
    const Size page = getContentSize();
    Node* strip = Node::create();
    strip->setContentSize({page.width * PAGES, page.height});
    for (int i = 0; i < PAGES; ++i) {
        Sprite* picture = Sprite::create("prologue_scene_" + std::to_string(i + 1) + ".png");
        // Rounding down keeps the centres on whole units when the width is odd: at 321 the first
        // two pages stand at 160 and 481.
        addAt(strip, picture, {std::floor(page.width / 2) + static_cast<float>(i) * page.width, page.height / 2});
        _pages[static_cast<size_t>(i)] = picture;
    }
    _view = PagingScrollView::create(page, strip);
    _view->setPageSize(page);
    // The pages turn by the buttons alone.
    _view->setTouchEnabled(false);
    _view->onPage([this] { animatePrologueAtIndex(_view->getPageX()); });
    addChild(_view, 1);
    addAt(this, Sprite::create("logo2.png"), {page.width / 2, page.height - 22}, ANCHOR_CENTER, 5);
}

void PrologueView::makeButtons() {
    const auto add = [this](const char* caption, float x, bool forward) {
        RVKControlButton* button = makeButton({.picture = "button3s.png",
                                               .size = {50, 20},
                                               .text = caption,
                                               .font = FONT_NUMBER,
                                               .onClick = [this, forward] { _view->moveContainer(forward); }});
        // The high order keeps the buttons above the scroll view at 1 and the logo at 5.
        addAt(this, button, {x, getHeight() - 12}, ANCHOR_CENTER, 300);
        return button;
    };
    _back = add("BACK", 30, false);
    _next = add("NEXT", getWidth() - 30, true);
}

void PrologueView::showPage(int page) {
    // The strip moves left by one width for each page, so page 2 at a width of 320 needs an offset
    // of -640.
    _view->setContentOffset({-getWidth() * static_cast<float>(page), 0});
    animatePrologueAtIndex(page);
}

void PrologueView::animatePrologueAtIndex(int index) {
    // Once the last page has been shown this stays true, even when the player goes back.
    _isTold |= index == PAGES - 1;
    for (Sprite* page : _pages) {
        // Also ends the timer that the words carry for the button's bounce, so a page left early
        // cannot set it off later.
        page->removeAllChildren();
        // A tint still running from an earlier visit would otherwise overwrite the colour set
        // below.
        page->stopAllActions();
        page->setZOrder(0);
        // The last page waits in black, so that its scene can rise out of the dark; the others
        // wait half shaded.
        page->setColor(page == _pages.back() ? BLACK : SHADE);
    }
    _next->stopAllActions();
    // The bounce may have been stopped in mid-swing, so the button is put back in its place;
    // otherwise the next bounce would start from the wrong spot.
    _next->setPosition(getWidth() - 30, getHeight() - 12);
    _next->setTitleColor(ControlState::Normal, WHITE);
    _back->setVisible(index > 0);
    _next->setVisible(index < PAGES - 1);

    Sprite* page = _pages[static_cast<size_t>(index)];
    // Lifts the page above its neighbours, which wait at 0, so pieces that reach over its edge are
    // not covered by them.
    page->setZOrder(10);
    // The position in this table is the page's index. A further page needs its scene here at the
    // same position, as a missing entry would be a null pointer.
    constexpr void (PrologueView::*SCENES[PAGES])(Sprite*) = {&PrologueView::playTree, &PrologueView::playSeed,
                                                              &PrologueView::playCliffs, &PrologueView::playLights,
                                                              &PrologueView::playEyes};
    const auto play = SCENES[index];
    (this->*play)(page);
    showText(page, index);
}

void PrologueView::showText(Sprite* page, int index) {
    // The picture may be larger than what is seen of it.
    const Size seen = getContentSize();
    const Vec2 middle = centreOf(page);
    ColorLayer* dusk = ColorLayer::createGradient({0, 0, 0, 255}, {0, 0, 0, 0}, {seen.width, DUSK_HEIGHT});
    // Finds the lower left corner of the visible part in the picture's own coordinates: a 400 by
    // 260 picture seen through 320 by 228 has its middle at (200, 130) and this corner at (40,
    // 16).
    dusk->setPosition(middle - Vec2{seen.width / 2, seen.height / 2});
    page->addChild(dusk, 99);
    // The box is centred and takes 90% of the height, so bottom-aligned words keep 5% free below
    // them, about 11 units of 228.
    Label* words = Label::create({.text = texts().getFromList("prologue", index),
                                  .size = 8.5f,
                                  .box = {seen.width * 0.8f, seen.height * 0.9f},
                                  .valign = VAlign::Bottom,
                                  .shadow = SHADOW_LARGE});
    words->setOpacity(0);
    words->runAction(action::fadeTo(2, 230));
    // Runs beside the fade, not after it: the bounce starts six seconds after the page opens.
    words->runAction(action::sequence({action::delay(6), action::call([this] { bounceNextButton(); })}));
    addAt(page, words, middle, ANCHOR_CENTER, 100);
}

void PrologueView::bounceNextButton() {
    // On the last page NEXT is hidden and has nothing to point to.
    if (!_next->isVisible()) return;
    const auto step = [](float seconds, float x) { return action::moveBy(seconds, {x, 0}); };
    // The steps add up to zero, so each round ends where it began. A round takes 3 seconds, half
    // of it movement and half rest.
    _next->runAction(
        action::repeatForever(action::sequence({step(0.6f, -10), step(0.3f, 10), step(0.2f, -2), step(0.2f, 2),
                                                step(0.1f, -1), step(0.1f, 1), action::delay(1.5f)})));
    _next->setTitleColor(ControlState::Normal, COLOR_YELLOW);
}

// --- The pages' scenes ---

namespace {

// The name is completed here: "2_seed" becomes "prologue_scene_2_seed.png". The piece belongs to
// the page and goes when the page is cleared.
Sprite* addPiece(Sprite* page, const std::string& picture, Vec2 place, int zOrder = 1) {
    Sprite* piece = Sprite::create("prologue_scene_" + picture + ".png");
    addAt(page, piece, place, ANCHOR_CENTER, zOrder);
    return piece;
}

// From beside the page to where it stands now.
void slideIn(Node* piece, float after, float seconds, float fromX, float fromY = 0) {
    // Read before the piece is moved, as this is where it must end. A piece placed at x 70 with
    // fromX -220 starts at -150 and glides back to 70.
    const Vec2 place = piece->getPosition();
    piece->setPosition(place + Vec2{fromX, fromY});
    piece->runAction(action::sequence({action::delay(after), glide(action::moveTo(seconds, place))}));
}

}  // namespace

void PrologueView::playTree(Sprite* page) {
    // Bright at once, while the other scenes tint their page from its waiting colour.
    page->setColor(WHITE);
    const float middle = page->getWidth() / 2;
    const auto riseAndSettle = [](Node* node, float height) {
        // Sinks back by a third of the climb: the tree rises 44 in four seconds, rests for two and
        // settles about 29 above its start.
        node->runAction(action::sequence(
            {swing(action::moveBy(4, {0, height})), action::delay(2), swing(action::moveBy(3, {0, -height / 3}))}));
    };
    riseAndSettle(addPiece(page, "1_bg2", {middle, 10}), 22);
    riseAndSettle(addPiece(page, "1_tree", {middle, 70}, 2), 44);

    const auto cells = cutIntoCells("prologue_scene_1_gem.png", 6, 1);
    Sprite* gem = Sprite::create(cells.front());
    gem->setPosition(middle, 92);
    gem->setOpacity(0);
    gem->setScale(0.1f);
    gem->runAction(action::repeatForever(action::animate({.frames = cells})));
    // Both sequences wait the four seconds of the tree's rise, then run side by side with the
    // turning frames: the gem fades in while it swells to 0.5, shrinks to 0.4 and floats up.
    gem->runAction(action::sequence({action::delay(4), action::fadeIn(1)}));
    gem->runAction(action::sequence({action::delay(4), action::scaleTo(0.3f, 0.5f), action::scaleTo(0.5f, 0.4f),
                                     swing(action::moveBy(3, {0, 25}))}));
    page->addChild(gem, 3);

    const Vec2 end{middle + 62, 120};
    Sprite* guardian = addPiece(page, "1_angel", {middle - 190, 190}, 4);
    guardian->setOpacity(0);
    guardian->runAction(action::sequence({action::delay(5), action::fadeIn(1)}));
    // The second curve starts where the first ends, so the flight is one path. It lasts from
    // second 5 to second 9.
    guardian->runAction(action::sequence(
        {action::delay(5), swing(action::curveTo(2, {middle - 150, 120}, {middle - 90, 90}, {middle - 20, 150})),
         swing(action::curveTo(2, {middle + 30, 190}, {middle + 90, 170}, end)), action::call([guardian] {
             // Started only on arrival, because drift swings around wherever the piece is at that
             // moment.
             drift(guardian, 1.2f, {0, 6});
         })}));
}

void PrologueView::playSeed(Sprite* page) {
    page->runAction(action::tintTo(1, WHITE));
    const float middle = page->getWidth() / 2;
    slideIn(addPiece(page, "2_seedtail", {middle, 168}, 2), 0, 1.2f, 0, 130);
    slideIn(addPiece(page, "2_seed", {middle, 82}, 3), 0, 1.2f, 0, 130);
    for (int i = 0; i < 4; ++i) {
        // The four rows stand at 205, 153, 101 and 49, the right-hand pieces 20 lower. Each row
        // starts 0.15 seconds after the one above, so the last comes to rest after 2.05 seconds.
        const float y = 205 - 52 * static_cast<float>(i);
        const std::string number = std::to_string(i + 1);
        const float after = 0.15f * static_cast<float>(i);
        slideIn(addPiece(page, "2_left" + number, {70, y}, 4), after, 1.6f, -220);
        slideIn(addPiece(page, "2_right" + number, {page->getWidth() - 70, y - 20}, 4), after, 1.6f, 220);
    }
    const auto strike = [&](const char* picture, Vec2 place, float every) {
        Sprite* lightning = addPiece(page, picture, place, 1);
        lightning->setOpacity(0);
        // Two quick flashes take 0.4 seconds after each wait, so waits of 2 and 2.7 give rounds of
        // 2.4 and 3.1 seconds and the two lightnings fall out of step.
        lightning->runAction(
            action::repeatForever(action::sequence({action::delay(every), action::fadeIn(0.1f), action::fadeOut(0.1f),
                                                    action::fadeIn(0.1f), action::fadeOut(0.1f)})));
    };
    strike("2_lightning1", {middle - 110, 130}, 2);
    strike("2_lightning2", {middle + 115, 125}, 2.7f);
}

void PrologueView::playCliffs(Sprite* page) {
    page->runAction(action::tintTo(1, WHITE));
    const float width = page->getWidth();
    slideIn(addPiece(page, "3_left_1", {50, 70}, 3), 0, 1.6f, -200);
    slideIn(addPiece(page, "3_right_1", {width - 50, 70}, 3), 0, 1.6f, 200);
    // The rear cliffs start 0.4 seconds later but take 0.4 less, so all five come to rest together
    // after 1.6 seconds.
    slideIn(addPiece(page, "3_left_2", {105, 50}, 2), 0.4f, 1.2f, -260);
    slideIn(addPiece(page, "3_left_3", {150, 20}, 1), 0.4f, 1.2f, -300);
    slideIn(addPiece(page, "3_right_2", {width - 115, 40}, 2), 0.4f, 1.2f, 260);

    const auto raiseDust = [&](const std::string& picture, Vec2 place, Vec2 way) {
        Sprite* dust = addPiece(page, picture, place, 5);
        dust->setOpacity(0);
        dust->runAction(action::fadeTo(3, 200));
        // Runs along with the fade and goes on after it, six seconds each way.
        drift(dust, 6, way);
    };
    raiseDust("3_dust_left", {70, 30}, {40, 6});
    raiseDust("3_dust_right", {width - 70, 30}, {-40, 6});
    // One of two pictures, drawn anew each time the scene plays.
    raiseDust("3_dust_" + std::to_string(randomInt(1, 2)), {width / 2, 24}, {30, 10});
}

void PrologueView::playLights(Sprite* page) {
    page->runAction(action::tintTo(1, WHITE));
    const float middle = page->getWidth() / 2;
    const auto pulse = [&](const std::string& picture, Vec2 place, int zOrder) {
        // Gives 0.8 to 1.8 seconds, a draw of 5 making 1.3. The conversion comes before the
        // division, which would otherwise drop the fraction. Each light draws its own time, so
        // they do not pulse together.
        const float seconds = 0.8f + static_cast<float>(randomInt(0, 10)) / 10;
        addPiece(page, picture, place, zOrder)
            ->runAction(
                action::repeatForever(action::sequence({action::fadeTo(seconds, 127), action::fadeTo(seconds, 255)})));
    };
    for (int i = 1; i <= 3; ++i) {
        // Puts the three lights at 80 left of the middle, on it and 80 right of it. Orders 1 and 5
        // place them behind and in front of the tree's parts at 2 to 4.
        const float x = middle + 80 * static_cast<float>(i - 2);
        pulse("4_backlight_" + std::to_string(i), {x, 130}, 1);
        pulse("4_frontlight_" + std::to_string(i), {x + 25, 130}, 5);
    }
    addPiece(page, "4_tree_2", {middle, 28}, 2);
    addPiece(page, "4_tree", {middle, 128}, 3);
    pulse("4_tree_3", {middle, 150}, 4);
    // Moves once and stays; the opposite signs below bring the two rocks towards each other.
    const auto floatAside = [](Node* rock, float x) { rock->runAction(swing(action::moveBy(7, {x, 14}))); };
    floatAside(addPiece(page, "4_rock_left", {75, 60}, 4), 26);
    floatAside(addPiece(page, "4_rock_right", {page->getWidth() - 75, 75}, 4), -26);
}

void PrologueView::playEyes(Sprite* page) {
    page->runAction(action::tintTo(2, WHITE));
    Sprite* eyes = addPiece(page, "5_eyes", {page->getWidth() * 0.5f, page->getHeight() * 0.56f});
    // Squeezed flat, the eyes cannot be seen. They spring open after 2.5 seconds, half a second
    // after the page has reached full brightness.
    eyes->setScaleY(0);
    eyes->runAction(
        action::sequence({action::delay(2.5f), action::ease(Ease::ElasticOut, action::scaleTo(0.2f, 1, 1))}));
}

}  // namespace game
