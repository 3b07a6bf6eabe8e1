/*
 * Stacks a column of small buttons that open the map editor, reset the stored versions, ask for
 * the store's version or hold a large picture sheet in memory. The version buttons write to the
 * settings that the entry into the game compares with the server's numbers, and then tell the
 * owner through the callbacks in the options, both of which must be set.
 */
#include "title/DeveloperMenu.h"

#include <algorithm>
#include <string>

#include "core/Screens.h"
#include "developer/MapEditor.h"
#include "engine/storage/Settings.h"
#include "platform/JNIManager.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr Size BUTTON{60, 18};
constexpr float PITCH = BUTTON.height + 2;
// A large one, to see what a monster takes of the memory.
constexpr const char* SHEET = "monster/10/monster_10_pack(0).plist";

}  // namespace

bool DeveloperMenu::init(DeveloperMenuOptions options) {
    _options = std::move(options);
    addButton("MAP EDITOR", [] { screens().getRoot()->addChild(MapEditor::create(), Z_LOADING); });
    addButton("SERVER", [this] { chooseServer(); });
    addButton("PATCH -1", [this] { stepBack(); });
    addButton("STORE", JNI::JNIManager::requestNewVersion);
    addButton("SHEET", [this] { toggleSheet(); });
    return Node::init();
}

void DeveloperMenu::addButton(const char* caption, std::function<void()> onClick) {
    // The count before the new button is added gives its row: tops at 0, -20, -40 and so on, with
    // a pitch of 18 + 2.
    const float top = -PITCH * static_cast<float>(_buttons.size());
    _buttons.push_back(addAt(
        this,
        makeButton(
            {.picture = "button15.png", .size = BUTTON, .text = caption, .fontSize = 8, .onClick = std::move(onClick)}),
        {0, top}, ANCHOR_TOP_LEFT));
}

void DeveloperMenu::setEnabled(bool isEnabled) {
    for (RVKControlButton* button : _buttons) button->setEnabled(isEnabled);
}

void DeveloperMenu::chooseServer() {
    // With the stored version at 0, the entry fetches the game data again whenever the server
    // names a higher one. It is written out before the callback leaves this menu.
    Settings::getInstance()->setInt("defulatDataVer", 0);
    Settings::getInstance()->flush();
    _options.chooseServer();
}

// The next entry fetches the last patch again.
void DeveloperMenu::stepBack() {
    Settings* settings = Settings::getInstance();
    // 7 becomes 6, while 0 stays 0 and never turns negative.
    settings->setInt("patchVer", std::max(0, settings->getInt("patchVer") - 1));
    settings->flush();
    _options.patchChanged();
}

void DeveloperMenu::toggleSheet() {
    // Dropping the reference gives up only this menu's hold on the sheet; whoever else holds it
    // keeps it loaded.
    _sheet = _sheet ? nullptr : PictureSheet::get(SHEET);
    showError(std::string(SHEET) + (_sheet ? " is loaded" : " is not loaded"));
}

}  // namespace game
