#pragma once

#include <string>

#include "core/Screen.h"

namespace game {

// What players think of a character, beside its sheet: the stars it has got, those that the player gives, and a way to
// block it.
class CharacterRateLayer : public Screen {
public:
    static CharacterRateLayer* create(int characterNo, const std::string& name) {
        return make<CharacterRateLayer>(characterNo, name);
    }

    bool init(int characterNo, const std::string& name);
    void onEnter() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void ask() override;

private:
    struct Rating {
        float average = 0;
        int votes = 0;
        int mine = 0;  // 0 is none yet
        bool isMyCharacter = false;
        bool mayVote = false;
    };

    void refresh();
    Node* makeAverage() const;
    Node* makeMine();
    void vote(int stars);
    void offerToBlock();

    void onRating(const ServerMessage& message);
    void onVoted(const ServerMessage& message);
    void onBlocked(const ServerMessage& message);

    int _characterNo = 0;
    std::string _name;
    Rating _rating;
    Node* _shown = nullptr;
};

}  // namespace game
