/*
 * A line with a level to reach and the item given for it, which can be touched. show reads a quest
 * and refresh builds the line from it; receive announces the present reward and then moves on to
 * the next quest. A touch shows the item until the level is reached, and from then on offers to
 * collect it. Without a reward the node stays empty.
 */
#include "village/QuestLine.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "lib/TextFormat.h"
#include "model/Me.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Shade.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float TEXT_SIZE = 8;
constexpr float REWARD_WIDTH = 140;
constexpr float MARGIN = 5;
constexpr Color3B BUNDLE_COLOR = COLOR_GRADE_5;

Label* makeLine(const std::string& text, Color3B color = WHITE) {
    return makeLabel(text, TEXT_SIZE, color, SHADOW_MEDIUM, FONT_BOLD);
}

// Stackable items show their count, others their enchantment, such as "[+7 name]", in the colour
// of their grade.
Label* makeReward(const Item& item) {
    if (item.isStackable()) return makeLine(formatText(text("0813"), item.getName(), item.getCount()), BUNDLE_COLOR);
    return makeLine(formatText("[+%d %s]", item.getEnchant(), item.getName()), item.getGradeColor());
}

}  // namespace

bool QuestLine::init(float width) {
    // refresh fits the goal into this width, so init has to run before show.
    _width = width;
    return Node::init();
}

void QuestLine::show(const JsonView& quest) {
    // A quest without a level gives -1, which stands for no quest: the reward becomes null and
    // refresh clears the line.
    _level = quest["receive_level"].asInt(-1);
    _reward = _level < 0 ? nullptr : Item::create(quest["itemInfo"]);
    refresh();
}

void QuestLine::receive(const JsonView& next) {
    // Has to happen before show, which overwrites _reward.
    if (_reward) {
        const std::string name = _reward->isStackable()
                                     ? formatText(text("0490"), _reward->getName(), _reward->getCount())
                                     : _reward->getName();
        showSpeech(_reward->getGradeColor(), name, text("0549"));
    }
    show(next);
}

void QuestLine::refresh() {
    // The line is rebuilt as a whole, so refresh can be called at any time, for instance after a
    // new level. The pointer is cleared because the return below would otherwise leave it
    // dangling.
    if (_lines) _lines->removeFromParent();
    _lines = nullptr;
    if (!_reward) return;

    // Capped at the goal: at level 35 a goal of 30 reads (30/30) in yellow, at level 12 it reads
    // (12/30) in white.
    const int reached = std::min(myLevel(), _level);
    Node* goal =
        sideBySide({makeLine(formatText(text("0810"), _level)),
                    makeLine(formatText("(%d/%d)", reached, _level), reached == _level ? COLOR_YELLOW : WHITE)},
                   3);
    fitWidth(goal, _width - 2 * MARGIN);
    Label* reward = makeReward(*_reward);
    fitWidth(reward, REWARD_WIDTH);
    Node* lines = oneBelowAnother({goal, reward}, 1);
    const Size size{lines->getWidth() + 2 * MARGIN, lines->getHeight() + 2};
    RVKControlButton* button = makeButton({.size = size, .onClick = [this] { onClick(); }});
    addAt(button, makeShade(size), centreOf(button));
    addAt(button, lines, centreOf(button));
    // Shade and texts are children of the button, so removing this one node clears them all.
    _lines = addAt(this, button, {}, ANCHOR_TOP_LEFT);
}

void QuestLine::onClick() {
    if (myLevel() < _level) {
        showItemDetails(_reward);
        return;
    }
    Alert::show({.message = formatText(text("0811"), _level),
                 .label1 = text("0002"),
                 .label2 = text("0812"),
                 .onButton2 =
                     [] {
                         // Captures nothing and waits on the root, so it doesn't depend on this
                         // line still being there. The request goes out only if the waiting could
                         // start.
                         if (startWaiting(screens().getRoot(), KEY_RECEIVE_QUEST_ITEM)) request::receiveQuestItem();
                     },
                 .asker = this});
}

}  // namespace game
