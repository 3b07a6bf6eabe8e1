/*
 * Shows a popup with a list from the server whose entries can be removed, then puts it into the
 * gallery with a ready reply. Entering the popup builds the panel and asks for the list. Replies
 * are matched by key in REPLIES and passed to a handler, which refills _favorites and reloads the
 * rows from it. A confirmed removal sends a request, and its reply asks for the list again, so the
 * popup doesn't edit its rows itself.
 */
#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "model/Character.h"
#include "network/NetworkManager.h"
#include "screens/Gallery.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/ListView.h"
#include "toolkit/RVKControlButton.h"

// The example of Classes/toolkit/README.md, which a test compares with this one.
namespace game {
namespace {

// The player's favourite characters. A touch on one offers to forget it.
class FavoritesPopup : public Popup {
public:
    static FavoritesPopup* create() { return make<FavoritesPopup>(); }

    void onEnter() override {
        Popup::onEnter();
        NinePatch* panel = makePanel({.size = {260, 220}, .title = text("0751")});
        // The callbacks read _favorites when they are called, so the list keeps no copy of its
        // own. Until the first reply the vector is empty and count gives 0.
        _list = addListBox(panel, {15, 50, 230, 135}, ListBox::Plain,
                           {.count = [this] { return static_cast<int>(_favorites.size()); },
                            .makeRow = [this](int index, float width) { return makeRow(*_favorites[index], width); },
                            .onTouchRow = [this](int index) { offerToForget(*_favorites[index]); },
                            .emptyText = text("0378")});
        addAt(panel,
              makeButton({.picture = "button3.png",
                          .size = {79, 28},
                          .text = text("0001"),
                          .onClick = [this] { onClickClose(); }}),
              {130, 28});
        // Asked last, because the handler of the reply uses _list, which must be set by then.
        NetworkManager::getFavList(2);
    }

    void onNetworkCallback(const ServerMessage& message) override { answer(this, REPLIES, message); }

private:
    // The bound must agree with the number of entries in the definition below, or the code doesn't
    // compile. A new reply needs both changed.
    static const Reply<FavoritesPopup> REPLIES[2];

    Node* makeRow(const Character& character, float width) {
        NinePatch* row = makeListRow(width - 4);
        addAt(row, makeLabel(character.getName(), 10, WHITE, SHADOW_MEDIUM), {12, 21}, ANCHOR_LEFT);
        addSeparator(row, 160);
        addAt(row, makeLabel("LV " + std::to_string(character.getLv()), 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
              {170, 21}, ANCHOR_LEFT);
        return row;
    }

    void offerToForget(const Character& character) {
        // By number and name: the list may have changed when the answer comes.
        askPlayer(this, text("0648") + "?", [no = character.getNo(), name = character.getName()] {
            NetworkManager::deleteFavCharacter(no, name);
        });
    }

    void onFavorites(const ServerMessage& message) {
        // A refusal returns before the vector is touched, so the rows shown so far stay valid.
        if (!message.isSuccess()) {
            showRefusal(message);
            return;
        }
        _favorites.clear();
        for (const JsonView& entry : message["favList"]) _favorites.emplace_back(Character::create(entry));
        // Must follow each change of _favorites: the rows are made by index from it.
        _list->reloadData();
    }

    void onForgotten(const ServerMessage&) { NetworkManager::getFavList(2); }

    // Owns the characters of the rows; clearing it gives them up.
    std::vector<RefPtr<Character>> _favorites;
    ListView* _list = nullptr;
};

const Reply<FavoritesPopup> FavoritesPopup::REPLIES[] = {
    {KEY_GET_FAV_LIST, &FavoritesPopup::onFavorites},
    {KEY_DELETE_FAV_CHARACTER, &FavoritesPopup::onForgotten},
};

// End of the example.

const GalleryPage PAGE("toolkit_example", [](Gallery& gallery) {
    gallery.show(FavoritesPopup::create());
    gallery.run(1);
    // Sent after a second, when the popup has entered and can take it. The two keys lead to
    // onFavorites, and the names vary in length and script.
    gallery.receive(R"({"mKey":"common","sKey":"getFavList","result":1,"favList":[
        {"c_no":1,"c_name":"Arin","c_level":12},{"c_no":2,"c_name":"달빛기사","c_level":30},
        {"c_no":3,"c_name":"Longsword of the North","c_level":7},{"c_no":4,"c_name":"Mo","c_level":1}]})");
    gallery.run(0.5f);
});

}  // namespace
}  // namespace game
