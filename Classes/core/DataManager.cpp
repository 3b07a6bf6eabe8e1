/*
 * Keeps state shared across the game: the open screens, the nodes their popups leave, sound
 * settings, product prices and the chat's visibility. The first getInstance() reads the settings
 * and asks the store for prices, which come back through setProductPrice(). Both lists hold
 * references, so an entry stays alive until it is removed. Removing one may run code that changes
 * the lists, which is why entries are taken out before they are released.
 */
#include "core/DataManager.h"

#include <algorithm>

#include "core/ChatWindow.h"
#include "core/Deployment.h"
#include "core/Doors.h"
#include "core/JsonHelper.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

// Used twice: as the list sent to the store and as the keys under which prices are kept.
constexpr const char* PRODUCT_IDS[] = {
    "rvk_diamond_1", "rvk_diamond_2", "rvk_diamond_3", "rvk_diamond_4", "rvk_diamond_5",
    "rvk_package_1", "rvk_package_2", "rvk_package_3", "rvk_package_4",
};

// The key's parts as the cipher takes them.
constexpr size_t KEY_HEAD = 16;
// A length, not a position: up to 32 characters after the head.
constexpr size_t KEY_TAIL = 32;

// Flips the member and saves it at once, so the two stay the same.
void toggle(const char* setting, bool& value) {
    value = !value;
    Settings::getInstance()->setBool(setting, value);
    Settings::getInstance()->flush();
}

}  // namespace

DataManager* DataManager::getInstance() {
    // The store may answer while `init` runs, and then finds the instance.
    static auto* instance = new DataManager();
    static bool firstUse = true;
    if (firstUse) {
        // Cleared before init(), so that a call from inside it returns the instance instead of
        // starting init() again.
        firstUse = false;
        instance->init();
    }
    return instance;
}

void DataManager::init() {
    _soundBgm = Settings::getInstance()->getBool("isSndBgm", true);
    _soundEffect = Settings::getInstance()->getBool("isSndEffect", true);
    requestInAppProduct();
}

// Returns the number of screens including this one.
int DataManager::addLayer(Screen* screen) {
    _layers.emplace_back(screen);
    return static_cast<int>(_layers.size());
}

// A screen that isn't listed changes nothing; the current count is returned all the same.
int DataManager::removeLayer(Screen* screen) {
    const auto found = std::find(_layers.begin(), _layers.end(), screen);
    if (found != _layers.end()) {
        // The list may hold the last reference, and the screen's end may change the list.
        const RefPtr<Screen> removed = *found;
        _layers.erase(found);
    }
    return static_cast<int>(_layers.size());
}

void DataManager::removeAllLayerList() {
    // Moved out first, so the screens are released only when this function returns. By then both
    // lists have been cleared, and a screen's end finds no half-emptied list.
    const auto removed = std::move(_layers);
    _layers.clear();
    // What their popups left there belongs to nobody any more.
    removeAllNodeList();
}

// Screens are appended, so among several of one role the one added first is found.
Screen* DataManager::findLayer(ScreenRole role) const {
    const auto found =
        std::find_if(_layers.begin(), _layers.end(), [role](const auto& screen) { return screen->getRole() == role; });
    return found == _layers.end() ? nullptr : found->get();
}

bool DataManager::isRegistered(const Screen* screen) const {
    return std::find(_layers.begin(), _layers.end(), screen) != _layers.end();
}

// Goes through a copy, because a call may open or close screens. With A, B and C listed, if A's
// call removes B, only C is called next. A screen added meanwhile isn't called in this round, and
// the copy keeps removed ones alive until the end.
void DataManager::forEachLayer(const std::function<void(Screen&)>& call) const {
    const std::vector<RefPtr<Screen>> screens = _layers;
    for (const auto& screen : screens)
        if (isRegistered(screen)) call(*screen);
}

void DataManager::refreshNews() {
    getInstance()->forEachLayer([](Screen& screen) { screen.refreshNews(); });
}

void DataManager::addNode(Ref* node) {
    if (!node) return;
    // Put in front, so the newest node comes first.
    _nodes.insert(_nodes.begin(), node);
    LOG_DEBUG("addNode: %zu", _nodes.size());
}

void DataManager::removeNode(Ref* node) {
    const auto found = std::find(_nodes.begin(), _nodes.end(), node);
    if (node && found != _nodes.end()) {
        // Held beyond the erase for the same reason as in removeLayer().
        const RefPtr<Ref> removed = *found;
        _nodes.erase(found);
    }
    LOG_DEBUG("removeNode: %zu", _nodes.size());
}

// Puts the first 16 characters behind the up to 32 that follow them; whatever comes after the 48th
// is left out. A key of 16 characters or fewer is returned as it is.
std::string DataManager::getKey() const {
    if (_key.size() <= KEY_HEAD) return _key;
    return _key.substr(KEY_HEAD, KEY_TAIL) + _key.substr(0, KEY_HEAD);
}

void DataManager::showEntireChatLayer() {
    Node* stage = Director::getInstance()->getNotificationNode();
    if (!stage || getEntireChatLayer() || !doors().chatWindow) return;
    ChatWindow* chat = doors().chatWindow();
    chat->setTag(ChatWindow::TAG);
    chat->setAnchorPoint({0, 0});
    chat->setPosition(Director::getInstance()->getVisibleOrigin());
    stage->addChild(chat, 10);
    chat->onEnter();
}

ChatWindow* DataManager::getEntireChatLayer() {
    Node* stage = Director::getInstance()->getNotificationNode();
    return stage ? stage->findChild<ChatWindow>(ChatWindow::TAG) : nullptr;
}

void DataManager::entireChatLayerVisible(bool visible) {
    DataManager* data = getInstance();
    // The wish is stored apart from the covers, so that the last release can bring it back.
    data->_isChatWanted = visible;
    if (ChatWindow* chat = getEntireChatLayer()) chat->setAllVisible(visible && data->_chatCovers == 0);
}

void DataManager::entireChatLayerCovered(bool covered) {
    DataManager* data = getInstance();
    // Counted rather than switched, since several callers may cover the chat at once. Each cover
    // needs exactly one release.
    data->_chatCovers += covered ? 1 : -1;
    entireChatLayerVisible(data->_isChatWanted);
}

void DataManager::entireChatLayerUpdateLocation(int preset) {
    if (ChatWindow* chat = getEntireChatLayer()) chat->updateLocation(preset);
}

void DataManager::entireChatLayerUpdateView(int mode) {
    if (ChatWindow* chat = getEntireChatLayer()) chat->updateView(mode);
}

void DataManager::entireChatLayerRemoveData() {
    if (ChatWindow* chat = getEntireChatLayer()) chat->updateRemoveData();
}

void DataManager::villageSceneAllTouchEnabled(bool enabled) {
    Screen* root = getInstance()->getRootLayer();
    // Other root screens are left as they are.
    if (root && root->getRole() == ScreenRole::Village) root->setAllTouchEnabled2(enabled);
}

void DataManager::setIsSoundBgm() {
    toggle("isSndBgm", _soundBgm);
}
void DataManager::setIsSoundEffect() {
    toggle("isSndEffect", _soundEffect);
}

bool DataManager::isValidEnterRoomForLeftRoom(int roomNo) const {
    // A room in the list of left rooms may not be entered again while it is listed.
    return std::find(_leftRooms.begin(), _leftRooms.end(), roomNo) == _leftRooms.end();
}

void DataManager::requestInAppProduct() {
    const ValueList ids(std::begin(PRODUCT_IDS), std::end(PRODUCT_IDS));
    JNI::JNIManager::requestProductInfo(JsonHelper::jsonStringFromArray(ids));
}

void DataManager::setProductPrice(const JsonView& prices) {
    // Anything but an object leaves the earlier prices untouched. With an object, the price of
    // each known product is overwritten, and other entries are ignored.
    if (!prices.isObject()) return;
    for (const char* id : PRODUCT_IDS) _productPrices[id] = prices[id].asText();
}

std::string DataManager::getAchievementIDForGPG(int badgeNo) const {
    // Badges count from 1, the list from 0: badge 1 reads entry 0. Badge numbers below 0 are
    // treated like 0.
    return Deployment::get("achievementIds")[std::max(badgeNo, 0) - 1].asText("NOT_FOUND");
}

}  // namespace game
