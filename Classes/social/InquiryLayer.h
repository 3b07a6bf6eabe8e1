/*
 * Declares a popup that keeps one chosen job and swaps its rows of jobs and cards as the choice
 * and the answers change.
 */
#pragma once

#include <vector>

#include "model/Character.h"
#include "toolkit/Narration.h"
#include "toolkit/Popup.h"
#include "toolkit/TextField.h"

namespace game {

class RVKControlButton;

// Looks characters up: one by its name, or those of a job that players like best.
class InquiryLayer : public Popup, private TypingSound {
public:
    static InquiryLayer* create() { return make<InquiryLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Best {
        RefPtr<Character> character;
        float rating;
        int votes;
    };

    void makeSearch();
    void search();

    void makeJobs();
    void chooseJob(int jobNo);
    RVKControlButton* makeJobButton(Job& job);

    void onBest(const ServerMessage& message);
    // `place` counts from 0.
    Node* makeCard(const Best& best, int place) const;

    // Set by build() before the first row of jobs is made.
    int _jobNo = 0;
    EditBox* _name = nullptr;
    RVKControlButton* _search = nullptr;
    Node* _panel = nullptr;
    Node* _jobs = nullptr;
    // The row of cards, or a label if the answer had none; null until the first answer.
    Node* _cards = nullptr;
    Narration _narration;
};

}  // namespace game
