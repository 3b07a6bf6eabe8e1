/*
 * Makes the button for learning a talent. What stands in the way is worked out when the button is
 * made, and the tap either tells it or asks the player to confirm before learn runs. A button made
 * before a change therefore has to be replaced after it.
 */
#include "growth/LearnButton.h"

#include <algorithm>
#include <string>
#include <utility>

#include "core/Texts.h"
#include "model/GameData.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "toolkit/Alert.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size BUTTON{79, 28};

std::string getTalentName(int no) {
    const auto& talents = gameData().getTalents();
    const auto found = std::ranges::find_if(talents, [no](const auto& talent) { return talent->getNo() == no; });
    // An unknown number gives an empty name rather than an error.
    return found == talents.end() ? std::string() : (*found)->getName();
}

// Why the talent can't be learned; empty when it can.
std::string findObstacle(const Talent& talent, const Skill& skill, int chosenNo) {
    // The first reason wins, so an unlearned skill is named before any talent. With talent 7
    // already chosen, 7 itself gives the second reason and 8 the third, which names 7.
    if (skill.getLevel() < 1) return text("0586", skill.getName());
    if (chosenNo == talent.getNo()) return text("0583");
    if (chosenNo != Talent::EMPTY_SLOT) return text("0584", getTalentName(chosenNo));
    return {};
}

}  // namespace

RVKControlButton* makeLearnButton(const Talent& talent, const Skill& skill, int chosenNo, Node* asker,
                                  std::function<void()> learn) {
    // Only the talent slot decides the look. A skill that isn't learned can still have an open
    // button, and the tap then explains why it is refused.
    const bool isOpen = chosenNo == Talent::EMPTY_SLOT;
    const auto onClick = [obstacle = findObstacle(talent, skill, chosenNo), name = talent.getName(), asker,
                          learn = std::move(learn)] {
        if (obstacle.empty()) {
            askPlayer(asker, text("0585", name), learn);
        } else {
            showError(obstacle);
        }
    };
    RVKControlButton* button = makeButton({.picture = isOpen ? "button3.png" : "button1.png",
                                           .size = BUTTON,
                                           .text = text(isOpen ? "0049" : "0581"),
                                           .onClick = onClick});
    // Blank talents have a number below 1 and can't be tapped.
    button->setEnabled(talent.getNo() > 0);
    return button;
}

}  // namespace game
