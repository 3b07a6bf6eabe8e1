#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Screen.h"
#include "toolkit/Reply.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

class Item;

// The stage on which something plays out that the server decides: enchanting, or a new companion. An opening runs while
// the answer is under way; the outcome follows once both are there. The player can leave then, and also when no answer
// comes.
class OutcomeScreen : public Screen {
public:
    // Presses the button that leaves, once there is one.
    void onBackKey() override;
    // The answer won't come any more.
    void onReconnect() override { endPatience(); }
    // Closes the screen without a word to who asked.
    void leave();
    void onExit() override;

protected:
    enum class Banner { Success, Complete, SilverComplete };

    // `onClose` runs when the player has left, if the screen that asked is still there.
    bool init(Node* asker, std::function<void()> onClose);
    void build() override;

    virtual void playOpening() = 0;
    virtual void playOutcome() = 0;
    // Each to be called once, in any order.
    void endOpening() { _isOpeningOver = true; }
    void takeAnswer() { _isAnswered = true; }

    // --- What it is made of ---
    Node* getStage() const { return _stage; }
    // A point of the stage, in parts of its width and height.
    Vec2 at(float x, float y) const;
    // Plays a sound that ends with the next one, or when the player leaves.
    void playTune(const std::string& file);
    void addBanner(Banner banner);
    // "FAILURE", whose letters hop one after the other. Returns when the last one has.
    float addFailure(float after = 0);
    // Says what has happened, below the picture in the middle.
    Label* addStatus(const std::string& text, Color3B color);
    // An item as one picture, in the middle of it all.
    Node* addIcon(const Item& item, Vec2 place, bool showCount, bool showEnchant);
    // A name below an icon.
    Node* addName(const std::string& name, Color3B color, Vec2 iconPlace);
    // A whirl of light.
    Node* addCloud(Vec2 place, Color3B color);
    // Lets a glow rise on an icon and returns it.
    static Node* addGlow(Node* icon, const char* picture);
    // An opening in which a whirl of light swallows an icon that shakes, and its name. Ends the opening.
    void swallow(Node* icon, Node* name, float seconds, Color3B cloud);
    // Lets the whirl that has swallowed something shrink away. Returns where it was.
    Vec2 shrinkCloud(float seconds);
    // A small whirl carries what has come of it to its place, where it appears.
    void carryIn(Vec2 origin, Vec2 place, Color3B cloud, const std::vector<Node*>& things);
    // Two wheels of light that turn against each other.
    void addLights(const std::string& picture, Vec2 place, int opacity = 255);
    // Streaks of light that shoot out of a point again and again.
    void startRays(const std::string& picture, Vec2 origin, float reach, float every);
    // `shift` moves it off the middle.
    Node* addConfirmButton(float after = 0, float shift = 0);

    // How high on the stage the things stand, and the status below them.
    static constexpr float ICON_Y = 0.55f;
    static constexpr float STATUS_Y = 0.25f;

    // Runs the function in place of `onClose`, under the same condition.
    void leaveFor(const std::function<void()>& next);

private:
    void checkSteps();
    // Without an answer the player can leave all the same.
    void endPatience();

    RefPtr<Node> _asker;
    std::function<void()> _onClose;
    Node* _stage = nullptr;
    Node* _confirm = nullptr;
    Node* _cloud = nullptr;
    int _tune = -1;
    bool _isOpeningOver = false;
    bool _isAnswered = false;
};

// Lets a node glow up and down for good.
void pulse(Node* node);

}  // namespace game
