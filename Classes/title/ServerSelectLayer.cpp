/*
 * Lets the player pick a region from a horizontal list and reports it once it has been confirmed.
 * A touch on a row sets _selected, reloads the list so that makeRegion() draws the mark on that
 * row, and enables the button. The button opens an alert, whose second button leads to choose()
 * and so to the callback with the region's index.
 */
#include "title/ServerSelectLayer.h"

#include "constants/ServerRegions.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ListView.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size POPUP{250, 165};
constexpr float LIST_MARGIN = 13;
constexpr float LIST_Y = 46;
constexpr float LIST_HEIGHT = 72;
// The regions numbered below DEVELOPMENT_SERVER are offered, so its number doubles as their count.
// Raising it without new entries in REGION_TEXTS would leave null keys there.
constexpr int OFFERED_REGIONS = DEVELOPMENT_SERVER;

struct RegionTexts {
    const char* name;
    const char* language;
};
constexpr RegionTexts REGION_TEXTS[OFFERED_REGIONS] = {{"0802", "0805"}, {"0803", "0806"}};

}  // namespace

bool ServerSelectLayer::init(std::function<void(int serverNo)> onChosen) {
    _onChosen = std::move(onChosen);
    return Popup::init();
}

void ServerSelectLayer::build() {
    makeBg();
    makeList();
}

void ServerSelectLayer::makeBg() {
    NinePatch* panel = makePanel({.size = POPUP, .title = text("0800"), .closeButton = false});
    addAt(panel, makeLabel(text("0801"), 8), {POPUP.width / 2, POPUP.height - 30}, ANCHOR_CENTER, 3);

    _confirm = makeButton({.picture = "button3.png", .size = {79, 28}, .text = text("0001"), .onClick = [this] {
                               askForConfirmation();
                           }});
    _confirm->setPicture(ControlState::Disabled, "button1.png");
    // _selected starts at -1 and askForConfirmation() uses it as an index, so the button must stay
    // disabled until a row has been touched.
    _confirm->setEnabled(false);
    addAt(panel, _confirm, {POPUP.width / 2, 26.5f}, ANCHOR_CENTER, 3);
}

void ServerSelectLayer::makeList() {
    for (int region = 0; region < OFFERED_REGIONS; ++region) _regions.push_back(region);
    const Rect place{LIST_MARGIN, LIST_Y, POPUP.width - 2 * LIST_MARGIN, LIST_HEIGHT};
    // The rows lie side by side, so rowHeight is measured along the width: with two regions it is
    // (250 - 26 - 8) / 2 = 108, and both fit into the 224 of the box.
    _list = addListBox(getPanel(), place, ListBox::Framed, &_regions,
                       {.makeRow = [this](int region, RowPlace row) { return makeRegion(region, row.width); },
                        .onTouchRow =
                            [this](int index) {
                                _selected = index;
                                _list->reloadData(true);
                                _confirm->setEnabled(true);
                            },
                        .rowHeight = (place.size.width - 8) / OFFERED_REGIONS,
                        .direction = ScrollDirection::Horizontal});
    _list->setBounceable(false);
}

Node* ServerSelectLayer::makeRegion(int index, float width) {
    const ServerRegion& region = serverRegion(index);
    NinePatch* button = NinePatch::create("btn_menu.png", {width - 10, LIST_HEIGHT - 18});
    const Vec2 middle = centreOf(button);
    Sprite* flag = addAt(button, Sprite::create(region.flagImage), {middle.x, button->getHeight() - 5}, ANCHOR_TOP, 1);
    flag->setScale(0.7f);
    addAt(button, makeLabel(region.name, 9), {middle.x, 9.5f}, ANCHOR_BOTTOM, 1);
    if (index == _selected) {
        Node* mark =
            addAt(button, NinePatch::create("item_selected.png", {button->getWidth() + 1, button->getHeight() + 1}),
                  middle, ANCHOR_CENTER, 2);
        mark->runAction(
            action::repeatForever(action::sequence({action::fadeTo(0.5f, 196), action::fadeTo(0.5f, 255)})));
    }
    return button;
}

// The first button gets no action, so _selected is kept and the player can still pick another
// region.
void ServerSelectLayer::askForConfirmation() {
    const auto& [name, language] = REGION_TEXTS[_selected];
    Alert::show({.message = text("0804", text(name), text(language), text(name)),
                 .label1 = text("0004"),
                 .label2 = text("0001"),
                 .onButton2 = [this] { choose(); },
                 .asker = this});
}

void ServerSelectLayer::choose() {
    removeFromParent();
    _onChosen(_selected);
}

}  // namespace game
