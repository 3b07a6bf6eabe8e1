#pragma once

#include <string>
#include <vector>

#include "toolkit/Popup.h"

namespace game {

// The glossary: the game's words, each with its explanation.
class ExplanationLayer : public Popup {
public:
    static ExplanationLayer* create() { return make<ExplanationLayer>(); }

    void onEnter() override;

private:
    struct Entry {
        std::string word;
        std::string meaning;
    };
    Node* makeEntry(const Entry& entry, float width) const;

    std::vector<Entry> _entries;
};

}  // namespace game
