#pragma once

#include <string>
#include <vector>

#include "model/Item.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

class RVKControlButton;

// One letter with what came with it. Whoever opens it asks the server for the letter, and the answer fills it.
class PostDetailPopup : public Popup {
public:
    static PostDetailPopup* create(int letterNo) { return make<PostDetailPopup>(letterNo); }

    bool init(int letterNo);

    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;

private:
    void addHead(const std::string& sender, const std::string& date);
    void addWords(float y);
    void addDelivery();
    void showClaim(bool isReceived);
    void claim(const RefPtr<Control>& button);
    bool fitsIntoBag() const;
    void showPrize(const ServerMessage& message) const;
    void showGain(const ServerMessage& message) const;

    void onLetter(const ServerMessage& message);
    void onReceived(const ServerMessage& message);
    void onBag(const ServerMessage& message);
    void onBagSlots(const ServerMessage& message);
    void onFailure(const ServerMessage& message);

    int _letterNo = 0;
    std::vector<std::string> _words;  // one text, which scrolls
    RefPtr<Item> _item;               // null for a mere letter
    Node* _claim = nullptr;
    int _bagSlots = 0;
    int _bagItems = 0;
};

}  // namespace game
