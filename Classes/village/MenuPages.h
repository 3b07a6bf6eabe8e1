#pragma once

#include <string>
#include <vector>

#include "engine/base/Types.h"
#include "lib/Game.h"
#include "model/StructureNo.h"

namespace engine {
class Node;
}

namespace game {

// What a building's menu shows on one of its tabs.
struct MenuPage {
    int structureNo;
    int tab;
    // The page, placed by its lower-left corner.
    Node* (*makeLeft)(int tab);
    // What stands beside a page of half the width; a neighbour that the next page wants too stays as it is.
    Node* (*makeRight)(int structureNo) = nullptr;
    bool showsWallet = false;  // in a menu that doesn't show it on every page
};

// The bag beside a page, and what ties the two together: the page takes items from it. Other neighbours know their page
// themselves.
Node* makeBag(int structureNo);
void linkToBag(Node* page, Node* bag);

// The page of a tab; null for an unknown one.
const MenuPage* findMenuPage(int structureNo, int tab);

// A building's menu as a whole.
struct MenuKind {
    int structureNo;
    int firstTab;
    const char* sound;
    int chatPreset;  // where the whole-server chat goes; negative leaves it
    bool showsWallet = false;
    // Explains a page in a popup of its own; not the first one.
    Node* (*makeHelp)(int tab) = nullptr;
};

// The menu of a building; null for one without a menu.
const MenuKind* findMenuKind(int structureNo);
// Whether the building's guide has something to tell; the guild's is for players without one.
bool wantsGuide(int structureNo);

struct MenuTab {
    int tab;
    std::string label;
    std::string icon;  // without ".png" or, for the chosen tab, "_on.png"; none for the first tab
    Color3B color = WHITE;
};

// The tabs of a building as its grade and the player's guild allow them.
std::vector<MenuTab> listMenuTabs(int structureNo);
// What is new behind a tab; a number or one of the marks of `CountBubble`.
int countNews(int structureNo, int tab);

}  // namespace game
