#pragma once

#include <string>
#include <vector>

#include "title/Narration.h"
#include "toolkit/Popup.h"
#include "toolkit/TextField.h"

namespace game {

class Character;
class CharacterCreateLayer;
class Job;

class CharacterCreateLayerDelegate {
public:
    virtual ~CharacterCreateLayerDelegate() = default;
    // The delegate removes the layer in both cases.
    virtual void didCloseLayer(CharacterCreateLayer* layer) = 0;
    virtual void didCreateId(CharacterCreateLayer* layer, const std::string& name, Character* character) = 0;
};

// Makes a new character: the player looks through the jobs, hears them and gives a name.
class CharacterCreateLayer : public Popup, public TypingSound {
public:
    static CharacterCreateLayer* create() { return make<CharacterCreateLayer>(); }

    CharacterCreateLayerDelegate* delegate = nullptr;
    void setSlotNo(int slotNo) { _slotNo = slotNo; }

    void onEnter() override;
    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void onClickClose() override;

private:
    void makeUI();
    void makeFaces();
    void makeInfoBox();
    void makeStatBox();
    void makeNameBox();
    void onClickFaceBtn(int jobNo);
    void onClickCompleteBtn();
    void selectJob();
    void drawStats(const Job& job);
    void speak();

    std::vector<RVKControlButton*> _faces;
    Label* _name = nullptr;
    Label* _race = nullptr;
    Label* _description = nullptr;
    Label* _feature = nullptr;
    Node* _statBox = nullptr;
    Node* _figure = nullptr;
    EditBox* _nameBox = nullptr;
    RVKControlButton* _complete = nullptr;
    Narration _narration;
    int _jobNo = 1;
    int _slotNo = 0;
    bool _isRequesting = false;
    bool _built = false;
};

}  // namespace game
