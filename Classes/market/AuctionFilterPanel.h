#pragma once

#include <functional>
#include <vector>

#include "engine/render/NinePatch.h"
#include "network/AuctionRequests.h"
#include "toolkit/TextField.h"

namespace game {

class RVKControlButton;

// The conditions of a search at the auction house. They show at once what the player has chosen, and count once the
// player searches.
class AuctionFilterPanel : public Node, private TypingSound {
public:
    static constexpr Size SIZE{350, 65};

    static AuctionFilterPanel* create(std::function<void()> onSearch) {
        return make<AuctionFilterPanel>(std::move(onSearch));
    }

    bool init(std::function<void()> onSearch);

    // What the player looks for, without page and order.
    AuctionFilter getFilter() const;

private:
    void editBoxReturn(EditBox* box) override;

    void makeGrades();
    void toggleGrade(int grade);
    void showGrade(int grade);
    void makeDropDowns();
    void makeLevels();
    RVKControlButton* makeLevelBox(int AuctionFilter::*level);
    void setLevel(int AuctionFilter::*level, int value);
    void showLevels();
    void makeSearch();
    void search();

    std::function<void()> _onSearch;
    AuctionFilter _filter;
    std::vector<int> _grades;  // in the order in which they were chosen
    std::vector<RVKControlButton*> _gradeButtons;
    RVKControlButton* _minLevel = nullptr;
    RVKControlButton* _maxLevel = nullptr;
    RVKControlButton* _search = nullptr;
    EditBox* _text = nullptr;
};

}  // namespace game
