#pragma once

#include <string>
#include <vector>

#include "model/Item.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"
#include "toolkit/TextField.h"

namespace game {

class TabBar;

// What players write about an item; all copies of it share one board.
class ItemTalkLayer : public Popup, private TypingSound {
public:
    static ItemTalkLayer* create(const Item& item) { return make<ItemTalkLayer>(item); }

    bool init(const Item& item);

    void onEnter() override;
    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    enum Order { ORDER_POPULAR = 0, ORDER_NEWEST = 1 };
    struct Comment {
        int no = 0;
        std::string writer;
        std::string text;
        int likes = 0;
    };
    using Place = std::vector<Comment>::iterator;

    void makeUi();
    void makeItem();
    void makeInput();
    void makeList();
    static float getRowHeight(const Comment& comment, float width);
    Node* makeRow(const Comment& comment, RowPlace place);

    void chooseOrder(int order);
    void askForPage(int limit);
    void onClickWriteBtn();
    void onClickLikeBtn(int no);
    void onClickDeleteBtn(int no);

    void onComments(const ServerMessage& message);
    void onWritten(const ServerMessage& message);
    void onLiked(const ServerMessage& message);
    void onDeleted(const ServerMessage& message);
    // Finds a comment by its number; the end when there is none.
    Place find(int no);
    void showChange(const std::string& words);

    RefPtr<Item> _item;
    std::string _reqLevel;
    std::vector<Comment> _comments;
    int _order = ORDER_POPULAR;
    int _limit = 0;  // how far the board has been read
    TabBar* _tabs = nullptr;
    EditBox* _input = nullptr;
    RVKControlButton* _writeButton = nullptr;
    ListView* _list = nullptr;
};

}  // namespace game
