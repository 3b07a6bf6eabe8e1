/*
 * A popup whose `build` collects the entries and hands them to a list box, together with the two
 * static functions that make and measure a row.
 */
#pragma once

#include <string>
#include <vector>

#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

// The glossary: the game's words, each with its explanation.
class ExplanationLayer : public Popup {
public:
    static ExplanationLayer* create() { return make<ExplanationLayer>(); }

protected:
    void build() override;

private:
    struct Entry {
        std::string word;
        std::string meaning;
    };
    static Node* makeEntry(const Entry& entry, RowPlace place);
    static float getRowHeight(const Entry& entry, float width);

    // The list box gets a pointer to this.
    std::vector<Entry> _entries;
};

}  // namespace game
