#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/GameData.h"
#include "core/JsonView.h"
#include "core/Screen.h"

namespace game {

class ChatWindow;

// What nearly every screen shares: the registered screens, the back-key stack, the game-data lists and the values of
// one run of the game.
class DataManager : public GameData {
public:
    static DataManager* getInstance();

    // --- Registered screens, oldest first; the root layer carries popups and alerts ---
    int addLayer(Screen* screen);
    int removeLayer(Screen* screen);
    void removeAllLayerList();
    const std::vector<RefPtr<Screen>>& getLayerList() const { return _layers; }
    Screen* getRootLayer() const { return _layers.empty() ? nullptr : _layers.front().get(); }
    Screen* getLastLayer() const { return _layers.empty() ? nullptr : _layers.back().get(); }
    // The first registered screen of that role, or null.
    Screen* findLayer(ScreenRole role) const;
    bool isRegistered(const Screen* screen) const;
    // Calls each registered screen; those that leave meanwhile are skipped, and those that come.
    void forEachLayer(const std::function<void(Screen&)>& call) const;
    // After a change of who the player is or of what waits for them.
    static void refreshNews();

    // --- What the device's back key acts on: the node pushed last ---
    void addNode(Ref* node);
    void removeNode(Ref* node);
    void removeAllNodeList() { _nodes.clear(); }
    const std::vector<RefPtr<Ref>>& getNodeList() const { return _nodes; }
    Ref* getTopNode() const { return _nodes.empty() ? nullptr : _nodes.front().get(); }

    // --- The whole-server chat; all but the first do nothing while it does not exist ---
    static void showEntireChatLayer();
    static ChatWindow* getEntireChatLayer();
    // Shows or hides the chat as the main screen wants it.
    static void entireChatLayerVisible(bool visible);
    // Hides the chat whatever the main screen wants, until each caller has taken its word back. Screens say
    // `hideChat()`.
    static void entireChatLayerCovered(bool covered);
    static void entireChatLayerUpdateLocation(int preset);
    static void entireChatLayerUpdateView(int mode);
    static void entireChatLayerRemoveData();

    // Whether the village, when it is the root layer, takes touches.
    static void villageSceneAllTouchEnabled(bool enabled);

    // --- Server ---
    void setKey(const std::string& key) { _key = key; }
    // Whether a message key is the server's last one; any is, until the server has sent one.
    bool isCurrentKey(const std::string& key) const { return _key.empty() || _key == key; }
    // The key as the cipher wants it: the first 16 characters moved behind the next 32.
    std::string getKey() const;
    void setResourceUrl(const std::string& url) { _resourceUrl = url; }
    std::string getResuouceUrl() const { return _resourceUrl; }
    void setNoticeUrl(const std::string& url) { _noticeUrl = url; }
    const std::string& getNoticeUrl() const { return _noticeUrl; }
    void setAccountUrl(const std::string& url) { _accountUrl = url; }
    const std::string& getAccountUrl() const { return _accountUrl; }
    void setGameServerUrl(const std::string& url) { _gameServerUrl = url; }
    const std::string& getGameServerUrl() const { return _gameServerUrl; }

    // --- Sound switches; the setters toggle and store ---
    void setIsSoundBgm();
    bool getIsSoundBgm() const { return _soundBgm; }
    void setIsSoundEffect();
    bool getIsSoundEffect() const { return _soundEffect; }

    // --- Rooms and battles ---
    // How the player enters the battle: 0 from a room, 1 into a running battle, 2 the tutorial.
    void setEnterBattleType(int type) { _enterBattleType = type; }
    int getEnterBattleType() const { return _enterBattleType; }
    void addLeftRoom(int roomNo) { _leftRooms.push_back(roomNo); }
    bool isValidEnterRoomForLeftRoom(int roomNo) const;
    void setAltarMaterialCount(int count) { _altarMaterialCount = count; }
    int getAltarMaterialCount() const { return _altarMaterialCount; }

    // --- Store ---
    void requestInAppProduct();
    void setProductPrice(const JsonView& prices);
    // Price texts by product id.
    const std::unordered_map<std::string, std::string>& getInAppProduct() const { return _productPrices; }
    std::string getAchievementIDForGPG(int badgeNo) const;

private:
    DataManager() = default;
    void init();

    std::vector<RefPtr<Screen>> _layers;
    std::vector<RefPtr<Ref>> _nodes;
    std::string _key;
    std::string _resourceUrl;
    std::string _noticeUrl;
    std::string _accountUrl;
    std::string _gameServerUrl;
    std::unordered_map<std::string, std::string> _productPrices;
    std::vector<int> _leftRooms;
    int _enterBattleType = 0;
    int _altarMaterialCount = 0;
    int _chatCovers = 0;
    bool _isChatWanted = true;
    bool _soundBgm = true;
    bool _soundEffect = true;
};

}  // namespace game
