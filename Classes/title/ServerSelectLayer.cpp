#include "title/ServerSelectLayer.h"

#include "constants/ServerRegions.h"
#include "core/ConfigManager.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Labels.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size POPUP{250, 165};
constexpr float LIST_Y = 46;
constexpr float LIST_HEIGHT = 72;
// The development server is not offered.
constexpr int OFFERED_REGIONS = 2;
constexpr int CONFIRM_TAG = 110;

struct RegionTexts {
    const char* name;
    const char* language;
};
constexpr RegionTexts REGION_TEXTS[OFFERED_REGIONS] = {{"0802", "0805"}, {"0803", "0806"}};

void scaleButton(TableViewCell* cell, float scale) {
    if (Node* button = cell->findChild(cell->getIndex())) button->runAction(action::scaleTo(0.1f, scale));
}

}  // namespace

void ServerSelectLayer::onEnter() {
    Popup::onEnter();
    makeBg();
    makeTableView();
}

void ServerSelectLayer::makeBg() {
    NinePatch* panel = makePanel({.size = POPUP, .title = text("0800"), .closeButton = false});
    Label* description = makeLabel(text("0801"), 8);
    description->setPosition(POPUP.width / 2, POPUP.height - 30);
    panel->addChild(description, 3);

    _confirm = makeButton(
        {.picture = "button3.png", .size = {79, 28}, .text = text("0001"), .onClick = [this](RVKControlButton*) {
             askForConfirmation();
         }});
    _confirm->setPicture(ControlState::Disabled, "button1.png");
    _confirm->setPosition(POPUP.width / 2, 26.5f);
    _confirm->setEnabled(false);
    panel->addChild(_confirm, 3);
}

void ServerSelectLayer::makeTableView() {
    const Size frame{POPUP.width - 26, LIST_HEIGHT};
    const Size view{frame.width - 4, frame.height - 8};
    _cellSize = {view.width / OFFERED_REGIONS, view.height};
    const Vec2 place{(POPUP.width - frame.width) / 2, LIST_Y};
    for (const auto& [picture, zOrder] : {std::pair("popup_box.png", 1), std::pair("popup_box_frame.png", 3)}) {
        NinePatch* part = NinePatch::create(picture, frame);
        part->setAnchorPoint({0, 0});
        part->setPosition(place);
        getPanel()->addChild(part, zOrder);
    }
    TableView* table = TableView::create(this, view, ScrollDirection::Horizontal);
    table->setFillOrder(TableFill::TopDown);
    table->setBounceable(false);
    table->setPosition(place + Vec2{2, 4});
    getPanel()->addChild(table, 2);
    table->reloadData();
}

int ServerSelectLayer::numberOfCellsInTableView(TableView*) {
    return OFFERED_REGIONS;
}
Size ServerSelectLayer::tableCellSizeForIndex(TableView*, int) {
    return _cellSize;
}

TableViewCell* ServerSelectLayer::tableCellAtIndex(TableView*, int index) {
    const ServerRegion& region = serverRegion(index);
    TableViewCell* cell = TableViewCell::create();
    NinePatch* button = NinePatch::create("btn_menu.png", {_cellSize.width - 10, _cellSize.height - 10});
    button->setPosition(_cellSize.width / 2, _cellSize.height / 2 - 0.5f);
    button->setTag(index);
    cell->addChild(button);

    Sprite* flag = Sprite::create(region.flagImage);
    flag->setScale(0.7f);
    flag->setAnchorPoint({0.5f, 1});
    flag->setPosition(button->getWidth() / 2, button->getHeight() - 5);
    button->addChild(flag, 1);

    Label* name = makeLabel(region.name, 9);
    name->setAnchorPoint({0.5f, 0});
    name->setPosition(button->getWidth() / 2, 9.5f);
    button->addChild(name, 1);

    if (index == _selected) {
        NinePatch* mark = NinePatch::create("item_selected.png", {_cellSize.width - 9, _cellSize.height - 9});
        mark->setPosition(button->getWidth() / 2, button->getHeight() / 2);
        mark->runAction(
            action::repeatForever(action::sequence({action::fadeTo(0.5f, 196), action::fadeTo(0.5f, 255)})));
        button->addChild(mark, 2);
    }
    return cell;
}

void ServerSelectLayer::tableCellTouched(TableView* table, TableViewCell* cell, Vec2) {
    _selected = cell->getIndex();
    table->reloadData(true);
    _confirm->setEnabled(true);
}

void ServerSelectLayer::tableCellHighlight(TableView*, TableViewCell* cell) {
    scaleButton(cell, 0.98f);
}
void ServerSelectLayer::tableCellUnhighlight(TableView*, TableViewCell* cell) {
    scaleButton(cell, 1);
}

void ServerSelectLayer::askForConfirmation() {
    const auto& [name, language] = REGION_TEXTS[_selected];
    Alert::show({.message = text("0804", text(name), text(language), text(name)),
                 .label1 = text("0004"),
                 .label2 = text("0001"),
                 .tag = CONFIRM_TAG,
                 .delegate = this});
}

void ServerSelectLayer::alertClickedButton(int buttonTag, Alert* alert) {
    alert->removeFromParent();
    if (alert->getTag() == CONFIRM_TAG && buttonTag == Alert::BUTTON_2 && delegate)
        delegate->didCloseLayer(this, _selected);
}

}  // namespace game
