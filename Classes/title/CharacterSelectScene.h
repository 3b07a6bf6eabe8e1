#pragma once

#include <array>
#include <vector>

#include "engine/text/Label.h"
#include "model/Character.h"
#include "toolkit/MainScreen.h"
#include "toolkit/Narration.h"

namespace game {

class CharacterSlot;

// Where the player chooses a character, makes new ones, and sets out for the village.
class CharacterSelectScene : public MainScreen<CharacterSelectScene> {
public:
    static constexpr int SLOTS = 3;

    // Leads back here from the village or a battle, and to the music of the title.
    static void comeBack();

    ScreenRole getRole() const override { return ScreenRole::CharacterSelect; }
    void onExit() override;
    void onTouchEnded(Touch* touch) override;
    void onKeyReleased(int keyCode) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    // --- What it shows ---
    void makeBg();
    float getSunk() const;
    void makeArrows();
    void makeBottomBox();
    void makeUi();
    void slideOut();
    void showBottomBox(bool shown);
    void showArrows(bool shown);

    // --- What the player does ---
    void onClickSlot(int slot);
    void selectSlot(int slot);
    void createCharacterIn(int slot);
    void turnPage(int direction);
    void onCreated(Character* character);
    // While the server works on what the list shows, nothing else is begun.
    bool refusesNow() const;
    void unlockSlot();
    void buySlot();
    void askToDelete();
    void startEntering();
    void enterVillage(Character* character);

    // --- Replies ---
    void onCharacters(const ServerMessage& message);
    void onNoCharacters(const ServerMessage& message);
    void onRemoved(const ServerMessage& message);
    void onSlotAdded(const ServerMessage& message);
    void onPurchaseInfo(const ServerMessage& message);
    void checkChapter();
    static void downloadChapters(int first, int count);

    Character* findCharacter(int slot) const;
    Character* getSelected() const { return findCharacter(_selectedSlot); }

    Node* _background = nullptr;
    Node* _bottomBox = nullptr;
    Node* _leftArrow = nullptr;
    Node* _rightArrow = nullptr;
    Label* _pageLabel = nullptr;
    std::array<CharacterSlot*, SLOTS> _slots{};
    std::vector<RefPtr<Character>> _characters;
    Narration _narration;
    int _page = 0;
    int _maxPage = 1;
    int _openSlots = 0;
    int64_t _addSlotPrice = 0;
    int _selectedSlot = -1;  // from 1
    int _deletedSlotNo = 0;  // counted over all pages
    int _slideDirection = 0;
    bool _isEntering = false;
    bool _bottomShown = false;
    bool _welcomed = false;
    bool _wantsShop = false;
};

}  // namespace game
