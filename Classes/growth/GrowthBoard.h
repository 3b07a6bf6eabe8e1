#pragma once

#include "toolkit/ListPage.h"

namespace game {

class Character;

// A board of the player's own skills or talents. It asks the server for them, keeps the player's character up to date
// after each change, and shows the one that is chosen on the page beside it.
class GrowthBoard : public ListPage {
public:
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

    // Adds everything that changes with the character to an empty board of the frame's size.
    virtual void showCharacter(Node* board, const Character& me) = 0;
    // Shows the chosen skill or talent beside the board.
    virtual void showChosen(const Character& me) = 0;
    // What is chosen until the player chooses.
    virtual int getFirstNo(const Character& me) const = 0;

    void refresh();
    void choose(int no);
    int getChosenNo() const { return _chosenNo; }
    // The page beside the board, if it is one of that kind.
    template <class Page>
    Page* findPage() const {
        return dynamic_cast<Page*>(findPageBeside());
    }

    // Adds a box under a heading, whose upper edge is given, and returns it.
    static Node* addSection(Node* board, float top, Size size, const std::string& heading);

private:
    Node* findPageBeside() const;
    void onChange(const ServerMessage& message);
    void onSkillsReset(const ServerMessage& message);
    void onNotReset(const ServerMessage& message);
    void showChange();

    Node* _board = nullptr;
    int _chosenNo = 0;
};

}  // namespace game
