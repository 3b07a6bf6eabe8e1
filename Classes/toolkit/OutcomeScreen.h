#pragma once

#include <functional>
#include <string>

#include "core/Screen.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

// The stage on which something plays out that the server decides: enchanting, or a new companion. An opening runs while
// the answer is under way; the outcome follows once both are there. The player can leave then, and also when no answer
// comes.
class OutcomeScreen : public Screen {
public:
    // Presses the button that leaves, once there is one.
    void onBackKey() override;
    // Without a word to who asked.
    void leave();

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
    // "FAILURE", whose letters hop one after the other.
    void addFailure();
    // Says what has happened, below the picture in the middle.
    Label* addStatus(const std::string& text, Color3B color);
    // Two wheels of light that turn against each other.
    void addLights(const std::string& picture, Vec2 place, int opacity = 255);
    // Streaks of light that shoot out of a point again and again.
    void startRays(const std::string& picture, Vec2 origin, float reach, float every);
    // `shift` moves it off the middle.
    Node* addConfirmButton(float after = 0, float shift = 0);

    void close();

private:
    void checkSteps();
    void addRay(const std::string& picture, Vec2 origin, float reach);

    RefPtr<Node> _asker;
    std::function<void()> _onClose;
    Node* _stage = nullptr;
    Node* _confirm = nullptr;
    int _tune = -1;
    bool _isOpeningOver = false;
    bool _isAnswered = false;
};

// Lets a node glow up and down for good.
void pulse(Node* node);

}  // namespace game
