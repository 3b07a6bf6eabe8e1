#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "toolkit/TextField.h"

namespace game {

// Where a room's name is typed. Once the typing ends, the name is short enough for the list of rooms and free of words
// that players may not write.
class RoomNameField : public Node, private TypingSound {
public:
    static RoomNameField* create(Size size, const std::string& name = {});

    bool init(Size size, const std::string& name);
    void onEnter() override;
    void onExit() override;

    // The name as it may be shown.
    std::string getName() const;

private:
    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxReturn(EditBox* box) override;

    EditBox* _box = nullptr;
};

}  // namespace game
