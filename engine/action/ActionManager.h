#pragma once

#include <memory>

namespace engine {

class Action;
class Node;

// Advances the actions of all nodes. Calls that fall due in one frame run in the order of their due times.
class ActionManager {
public:
    ActionManager();
    ~ActionManager();

    void add(Action* action, Node* target, bool paused);
    void remove(Action* action);
    void removeByTag(int tag, Node* target);
    void removeAll(Node* target);
    Action* find(int tag, const Node* target) const;
    int getCount(const Node* target) const;
    void pause(Node* target);
    void resume(Node* target);
    // Brings what was started in this frame to its beginning, so that it is drawn so.
    void start();
    void update(float dt);

private:
    friend class Node;
    void forget(Node* target);

    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
