#pragma once

#include <optional>
#include <string>

#include "toolkit/Popup.h"

namespace game {

// Whose sheet is shown, by number or by name.
struct CharacterOptions {
    int no = 0;
    std::string name = {};
    std::optional<int> clearNo = {};  // as the character was in that battle; 0 is one that was not recorded
    RefPtr<Node> beside = nullptr;    // in place of the player's rating
};

// Another player's character sheet, with the ratings it has got beside it.
class CharacterPopup : public Popup {
public:
    static CharacterPopup* create(CharacterOptions options) { return make<CharacterPopup>(std::move(options)); }

    bool init(CharacterOptions options);
    void onTouchEnded(Touch* touch) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    bool isMeant(const ServerMessage& message) const;
    void onCharacter(const ServerMessage& message);
    void onFighter(const ServerMessage& message);
    void onRefused(const ServerMessage& message);
    void show(const JsonView& character, const JsonView& items);

    CharacterOptions _options;
};

// Shows a character over everything else, on a dark ground: showCharacter({.no = 7}), showCharacter({.name = "Garam"}).
CharacterPopup* showCharacter(CharacterOptions options);

}  // namespace game
