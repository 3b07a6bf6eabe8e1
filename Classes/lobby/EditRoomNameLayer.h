#pragma once

#include <functional>
#include <string>

#include "toolkit/Popup.h"

namespace game {

class RoomNameField;

// Where the owner of a room types another name for it.
class EditRoomNameLayer : public Popup {
public:
    // `onConfirm` takes the name as it may be shown; the field starts with `name`.
    static EditRoomNameLayer* create(std::function<void(const std::string& name)> onConfirm,
                                     const std::string& name = {});

    bool init(std::function<void(const std::string& name)> onConfirm, const std::string& name);

protected:
    void build() override;

private:
    void confirm();

    std::function<void(const std::string&)> _onConfirm;
    std::string _name;
    RoomNameField* _field = nullptr;
};

}  // namespace game
