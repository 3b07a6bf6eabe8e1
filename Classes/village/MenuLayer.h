#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Screen.h"
#include "toolkit/WalletBar.h"

namespace engine {
class Label;
class NinePatch;
}  // namespace engine

namespace game {

class RVKControlButton;

struct MenuOptions {
    int structureNo = 0;
    int tab = -1;       // the building's first page
    bool dims = false;  // darkens what is behind; the village does so by itself
    // In place of the building's tabs: one page of its own, beside the bag.
    RefPtr<Node> page;
    // The question before the menu closes; empty for none.
    std::string farewell;
    // Asked after a yes to that question; tells the player why the menu stays.
    std::function<bool()> refusesToClose = {};
    std::function<void()> closed = {};
};

// The frame through which the player walks a building: tabs on its left, a page, and for buildings that work with items
// the bag beside it. What stands on which tab is listed in MenuPages.cpp.
class MenuLayer : public Screen {
public:
    static constexpr Size SIZE{426, 270};
    static constexpr float COLUMN = 45;  // the tabs
    static constexpr float HALF = (SIZE.width - COLUMN) / 2;
    static constexpr int BELOW_WALLET = WalletBar::Z_ORDER - 1;  // for a popup that asks for some of it

    // Makes the menu of a building; null for one without.
    static MenuLayer* create(MenuOptions options);
    // The menu that a page stands in, or null.
    static MenuLayer* around(const Node* page);

    bool init(MenuOptions options);

    void openTab(int tab);
    int getTab() const { return _tab; }
    int getStructureNo() const { return _options.structureNo; }
    Node* getLeft() const { return _left; }
    Node* getRight() const { return _right; }

    // Closes the menu as its close button does.
    void close();
    // Shows the tabs anew, or what is new behind them, after any of it has changed.
    void refreshTabs();
    // What the player owns, at the foot of the screen. Pages that have it all the time say so in MenuPages.cpp.
    void showWallet();
    void hideWallet();
    // Switches the tabs off while a page waits for its first answer.
    void setTabsEnabled(bool enabled);

    void onExit() override;
    void refreshWallet() override;
    void refreshNews() override;

protected:
    void build() override;

private:
    struct Tab {
        int no;
        std::string icon;
        RVKControlButton* button;
        Label* name;
        Color3B color;  // of the name, while another tab is chosen
    };

    using MakeRight = Node* (*)(int structureNo);

    void makeFrame();
    void addHelp(Node* (*makeHelp)(int tab));
    void showChosenTab();
    void onClickTab(int tab);
    void setLeft(Node* page);
    void setRight(MakeRight makeRight);
    void slide(bool isIn);
    void onClickClose();
    void leave();

    MenuOptions _options;
    int _tab = -1;
    Node* _frame = nullptr;
    Node* _left = nullptr;
    Node* _right = nullptr;
    MakeRight _makeRight = nullptr;
    RVKControlButton* _exit = nullptr;
    RVKControlButton* _help = nullptr;
    std::vector<Tab> _tabs;
    WalletBar* _wallet = nullptr;
    bool _isClosing = false;
};

}  // namespace game
