/*
 * Declares a list page whose letters are kept in `_letters` and told apart by their number. There
 * is one handler for each kind of reply: the list, no list, a deletion and a receipt. `_limit`
 * remembers how far the pages have been asked for.
 */
#pragma once

#include <string>
#include <vector>

#include "toolkit/ListPage.h"

namespace game {

// The mailbox, beside the bag.
class PostLayer : public ListPage {
public:
    static PostLayer* create() { return make<PostLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Letter {
        int no = 0;
        std::string subject;
        std::string sender;
        std::string remainTime;
        bool isDelivery = false;  // something comes with it
        bool isRead = false;
        bool isReceived = false;
    };

    void askForMore();
    Node* makeRow(const Letter& letter, RowPlace place) const;
    void open(int no);
    void offerToDelete();
    Letter* find(int no);

    void onList(const ServerMessage& message);
    void onNoList(const ServerMessage& message);
    void onDeleted(const ServerMessage& message);
    void onReceived(const ServerMessage& message);

    ListView* _list = nullptr;
    // Adding or erasing letters can move the others, so no pointer or reference to one outlives a
    // change here.
    std::vector<Letter> _letters;
    int _limit = 0;  // where the last page that was asked for ends
};

}  // namespace game
