/*
 * Declares a popup that turns a job and a name into a request for a new character and reports the
 * outcome through two callbacks. CharacterCreateOptions carries the slot and the callbacks in, and
 * the job number is the state that the faces, texts, chart and request share.
 */
#pragma once

#include <functional>
#include <vector>

#include "toolkit/Narration.h"
#include "toolkit/Popup.h"
#include "toolkit/TextField.h"

namespace game {

class Character;
class Job;

struct CharacterCreateOptions {
    int slotNo = 1;  // counted over all pages
    // The popup has left when either runs.
    std::function<void(Character* character)> onCreated;
    std::function<void()> onClose;
};

// Makes a new character: the player looks through the jobs, hears them and gives a name.
class CharacterCreateLayer : public Popup, public TypingSound {
public:
    static CharacterCreateLayer* create(CharacterCreateOptions options) {
        return make<CharacterCreateLayer>(std::move(options));
    }

    bool init(CharacterCreateOptions options);
    // Lets the scene see whether a freshly loaded page already holds the character asked for here.
    int getSlotNo() const { return _options.slotNo; }

    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void onClickClose() override;

private:
    void makeFaces();
    void makeInfoBox();
    void makeStatBox();
    void makeNameBox();
    void onClickFaceBtn(int jobNo);
    void onClickCompleteBtn();
    void selectJob();
    void drawStats(const Job& job);
    void speak();
    void onCreated(const ServerMessage& message);

    CharacterCreateOptions _options;
    std::vector<RVKControlButton*> _faces;
    Label* _name = nullptr;
    Label* _race = nullptr;
    Label* _description = nullptr;
    Label* _feature = nullptr;
    Node* _statBox = nullptr;
    // Null while the job shown has no figure.
    Node* _figure = nullptr;
    EditBox* _nameBox = nullptr;
    RVKControlButton* _complete = nullptr;
    Narration _narration;
    // Also the number of the job's default skin and the tag of its face.
    int _jobNo = 1;
};

}  // namespace game
