/*
 * Sets out the toolkit's widgets on gallery pages, each in states picked to show its limits:
 * empty, full, disabled, very long or very large. A page function usually lays down a plain
 * background, creates widgets and passes them to place(), which positions and shows them and hands
 * them back for further changes. Some functions then run the gallery so that what they opened can
 * settle. Number pads and guides are given data through the shared player, which is filled before
 * they are created. PAGES at the end ties the functions to their names.
 */
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/TouchDispatcher.h"
#include "lib/JsonView.h"
#include "model/Character.h"
#include "model/Player.h"
#include "screens/Gallery.h"
#include "toolkit/CountBubble.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/DropDown.h"
#include "toolkit/ExplanationLayer.h"
#include "toolkit/FocusLayer.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/ListPage.h"
#include "toolkit/Outline.h"
#include "toolkit/Price.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/RVKClippingLayer.h"
#include "toolkit/RVKControlSlider.h"
#include "toolkit/TabBar.h"
#include "toolkit/UnlockSlider.h"

// The toolkit's widgets in their main states.
namespace game {
namespace {

constexpr Color4B BACKGROUND{60, 66, 78, 255};

// Returns the node with its own type, so a caller can go on with calls such as setValue() or
// setEnabled() in the same statement.
template <class T>
T* place(Gallery& gallery, T* node, float x, float y) {
    node->setPosition(x, y);
    return gallery.show(node);
}

void showWidgets(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));

    float y = 296;
    // The gauges cover the places for the number, with and without a title, and extreme values: 1
    // of 1000 leaves almost no fill, and two nine-digit numbers need the most room. The last sets
    // just its value and takes the defaults for the rest.
    const GaugeOptions gauges[] = {
        {.size = {150, 10}, .color = GAUGE_GOLD, .value = 30},
        {.size = {150, 10}, .color = GAUGE_RED, .number = NUMBER_CENTER, .value = 1, .maximum = 1000},
        {.size = {150, 10}, .color = GAUGE_BLUE, .value = 123'456'789, .maximum = 987'654'321, .title = "EXP"},
        {.size = {150, 10}, .color = GAUGE_GREEN, .number = NUMBER_NONE, .value = 100, .title = "MAX LEVEL"},
        {.size = {150, 10}, .color = GAUGE_GREY, .number = NUMBER_LEFT, .value = 50},
        {.value = 0},
    };
    // Six gauges, 16 apart, run from y 296 down to 216, which keeps them above the tab bar at 185.
    for (const GaugeOptions& gauge : gauges) {
        place(gallery, GaugeLayer::create(gauge), 10, y);
        y -= 16;
    }

    float x = 185;
    // One to four digits, with 999 and 1000 on either side of a change in length, then the two
    // special values. Seven bubbles, 42 apart, reach from x 185 to 437.
    for (int count : {1, 2, 12, 999, 1000, CountBubble::ATTENTION, CountBubble::NEW}) {
        place(gallery, CountBubble::create(count), x, 300);
        x += 42;
    }

    // The value equals a minimum that isn't 0, so this slider stands at its lower end. The next
    // two show the middle and a disabled one at 100.
    place(gallery, RVKControlSlider::create({.minimum = 12.5f, .value = 12.5f}), 330, 262);
    place(gallery, RVKControlSlider::create({.value = 50}), 330, 232);
    place(gallery, RVKControlSlider::create({.value = 100}), 330, 202)->setEnabled(false);
    // The tracks are shown before the unlock sliders at the same two places, so that they lie
    // behind them.
    for (const float track : {170.0f, 135.0f}) place(gallery, NinePatch::create("slider_bg.png", {205, 7}), 330, track);
    place(gallery, UnlockSlider::create({}), 330, 170);
    UnlockSlider* open = place(gallery, UnlockSlider::create({}), 330, 135);
    // The slider above keeps its starting value; this one shows the handle pulled most of the way.
    open->setValue(90);

    place(gallery, TabBar::create({.labels = {text("0068"), text("0197"), text("0177")}, .chosen = 1}), 10, 185);

    place(gallery, makePriceButton({.picture = "button3.png", .size = {79, 28}}, Currency::Diamond, 50), 50, 160);
    place(gallery,
          makePriceButton({.picture = "button0.png", .size = {110, 28}, .text = text("0381")}, Currency::Gold, 1500),
          150, 160);
    // The tightest case: a text and a nine-digit price on a button only 79 wide.
    place(gallery,
          makePriceButton({.picture = "button3.png", .size = {79, 28}, .text = text("0381")}, Currency::Gold,
                          150'000'000),
          50, 128);
    place(gallery, makePriceButton({.picture = "button4.png", .size = {79, 28}}, Currency::Seal, 3), 150, 128);

    Sprite* picture = Sprite::create("exit.png");
    picture->setPosition(40, 80);
    // Shown before the picture itself, so that the picture lies over the outline.
    gallery.show(makeOutline(picture, 3, COLOR_GOLD, 255));
    gallery.show(picture);
    RVKClippingLayer* clipping = gallery.show(RVKClippingLayer::create({20, 20, 60, 255}, {80, 50, 100, 60}));
    Sprite* clipped = Sprite::create("popup4.png");
    // Near a corner of the clipping area, so that part of the picture sticks out and is cut off.
    clipped->setPosition(90, 60);
    clipping->addChild(clipped);
    gallery.run(0.4f);
}

// Callers pick entries by index, so the order matters: 0 is a plain one, 1 to 4 have jobs and a
// tag equal to the job number, 5 has the overlong name, and 6 has three entries of its own. Each
// call builds a new list with new jobs.
std::vector<DropDownEntry> makeEntries() {
    std::vector<DropDownEntry> entries = {{.name = text("0068")}};
    for (int no = 1; no <= 4; ++no) {
        Job* job = Job::create();
        job->setNo(no);
        JobSkin* skin = JobSkin::create();
        skin->setNo(no);
        job->wearJobSkin(skin);
        entries.push_back({.name = text("0381"), .tag = no, .job = job});
    }
    entries.push_back({.name = "A name that is much too long for it", .tag = 9, .color = COLOR_GOLD});
    entries.push_back(
        {.name = text("0389"), .subEntries = {{.name = text("0383")}, {.name = text("0384")}, {.name = text("0385")}}});
    return entries;
}

void showDropDowns(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    DropDown* closed = place(gallery, DropDown::create({.entries = makeEntries()}), 20, 270);
    // The chosen entry comes from a second list, not from the one the widget was given. Index 5 is
    // the overlong name, so this shows how a closed drop-down copes with it.
    closed->setChosen(makeEntries()[5]);
    place(gallery, DropDown::create({.entries = makeEntries()}), 20, 230)->setChosen(makeEntries()[2]);
    DropDown* open = place(gallery, DropDown::create({.entries = makeEntries()}), 180, 270);
    open->open();
    gallery.run(0.3f);
    // The entry with others beside it.
    TouchDispatcher& finger = Director::getInstance()->getTouchDispatcher();
    // Beginning and ending at one point makes this a tap. The run before it gives the list time to
    // open, and the point has to move along if the drop-down or its entries do.
    finger.touchBegan(0, {232, 150});
    finger.touchEnded(0, {232, 150});
}

// A list page with a chosen number of rows. The numbers in _people are not read: makeRow ignores
// its first argument and uses the place, so just the length of the vector counts.
class PeoplePage : public ListPage {
public:
    static PeoplePage* create(int count) {
        PeoplePage* page = make<PeoplePage>();
        page->_people.resize(static_cast<size_t>(count));
        return page;
    }

protected:
    void build() override {
        makeFrame(text("0931"));
        TabBar* tabs =
            TabBar::create({.labels = {text("0068"), text("0197"), text("0518"), text("0648"), text("0177")}});
        // Centres the tabs in the frame: with a frame 400 wide and tabs 300 wide, x would be 50.
        tabs->setPosition((getFrame()->getWidth() - tabs->getWidth()) / 2, 215);
        getFrame()->addChild(tabs);
        // The list gets a pointer to _people, not a copy, so the vector must stay a member that
        // lives as long as the page.
        makeList(190, &_people, {.makeRow = makeRow, .emptyText = text("0378")})->showPage(true, true);
    }

private:
    static Node* makeRow(int, RowPlace place) {
        // The second row has the other background, so a page of three shows both pictures. The
        // index starts at 0 and the number in the name at 1.
        NinePatch* row = makeListRow(place, place.index == 1 ? "list_bg7_2.png" : "list_bg7.png");
        Label* name = makeLabel(std::to_string(place.index + 1) + ". " + text("0381"), 10, WHITE, SHADOW_MEDIUM);
        name->setAnchorPoint({0, 0.5f});
        name->setPosition(15, row->getHeight() / 2);
        row->addChild(name);
        addSeparator(row, 162);
        addSeparator(row, row->getWidth() - 48);
        return row;
    }

    std::vector<int> _people;
};

void showList(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    place(gallery, PeoplePage::create(3), 45, 0);
}

void showEmptyList(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    // With no people the list has no rows to make, which is the case emptyText is for.
    place(gallery, PeoplePage::create(0), 45, 0);
}

// A bundle of 12 with a long name, so the count pad has both a stock to count from and a name to
// fit in.
Item* makeItem() {
    return Item::create(JsonDocument::parse(R"({"i_imgNo":3,"i_type":"USE","i_grade":2,"i_isBundle":1,"i_cnt":12,
        "i_name":"Great Potion of Everlasting Health","i_price":300,"i_priceType":"GOLD"})"));
}

void showNumberPads(Gallery& gallery) {
    // Side by side, which the game never does.
    player().setGold(1'000'000);
    // One pad of each kind used here. The price stands exactly at its maximum of ten digits, the
    // widest number on the page.
    const QuantityOptions pads[] = {
        {.pad = NumberPad::Count, .item = makeItem(), .value = 7},
        {.pad = NumberPad::Price, .value = 1'000'000'000, .maximum = 1'000'000'000},
        {.pad = NumberPad::Level, .value = 30},
    };
    // x takes the values -160, 0 and 160, so the middle pad keeps its usual place and the others
    // move to its sides.
    float x = -160;
    for (const QuantityOptions& pad : pads) {
        place(gallery, QuantityInputPopup::create(pad), x, 0);
        x += 160;
    }
    gallery.run(1);
}

void showGlossary(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    gallery.show(ExplanationLayer::create());
    gallery.run(1);
}

// The kind is a template argument so that each guide becomes a plain function that fits into
// PAGES. The player gets a character with a job and skin before the layer is created, so the layer
// can find one.
template <GuideKind KIND>
void showGuide(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    Character* me = Character::create();
    Job* job = Job::create();
    job->setNo(3);
    JobSkin* skin = JobSkin::create();
    skin->setNo(3);
    job->wearJobSkin(skin);
    me->setJob(job);
    player().setCharacter(me);
    gallery.show(DescriptionLayer::create(KIND));
    gallery.run(6);
}

void showFocus(Gallery& gallery) {
    gallery.show(ColorLayer::create(BACKGROUND));
    place(gallery, makeButton({.picture = "button3.png", .size = {79, 28}, .text = text("0001")}), 120, 200);
    place(gallery, Sprite::create("exit.png"), 350, 120);
    // Shown after the button and the picture, so that it lies over them.
    FocusLayer* focus = gallery.show(FocusLayer::create());
    // Same point as the button, but 95 by 42 against its 79 by 28, which leaves a margin of 8 at
    // the sides and 7 above and below.
    focus->addRect({120, 200}, {95, 42}, 1.5f, COLOR_GOLD);
    focus->addCircle({350, 120}, 30);
    gallery.run(1);
}

const GalleryPage PAGES[] = {
    {"toolkit_widgets", showWidgets},
    {"toolkit_dropdown", showDropDowns},
    {"toolkit_list", showList},
    {"toolkit_list_empty", showEmptyList},
    {"toolkit_numbers", showNumberPads},
    {"toolkit_glossary", showGlossary},
    {"toolkit_guide", showGuide<GUIDE_GUILD>},
    {"toolkit_guide_battle", showGuide<GUIDE_BATTLE>},
    {"toolkit_guide_room", showGuide<GUIDE_ROOM>},
    {"toolkit_guide_channel", showGuide<GUIDE_CHANNEL>},
    {"toolkit_focus", showFocus},
};

}  // namespace
}  // namespace game
