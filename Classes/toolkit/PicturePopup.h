#pragma once

#include "toolkit/MessagePopup.h"

namespace game {

// A picture in place of a message, and a button that closes it.
class PicturePopup : public MessagePopup {
public:
    static PicturePopup* create(Sprite* picture) { return make<PicturePopup>(picture); }

    bool init(Sprite* picture) {
        _picture = picture;
        return MessagePopup::init(nullptr, {});
    }

protected:
    void build() override;

private:
    RefPtr<Sprite> _picture;
};

}  // namespace game
