#pragma once

#include <functional>
#include <string>

#include "toolkit/Popup.h"

namespace engine {
class EditBox;
}

namespace game {

// Asks a new player for the share code of the friend who brought them here, until they answer or decline.
class RecommenderLayer : public Popup {
public:
    // `closed` runs when the popup has left.
    static RecommenderLayer* create(const std::string& ownCode, std::function<void()> closed);

    bool init(const std::string& ownCode, std::function<void()> closed);

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void onClickClose() override;

private:
    void onClickSubmit();
    // The key of what is wrong with a code, or null.
    const char* findFault(const std::string& code) const;
    void onAccepted(const ServerMessage& message);
    void close();

    std::string _ownCode;
    std::function<void()> _closed;
    EditBox* _code = nullptr;
    RVKControlButton* _submit = nullptr;
};

}  // namespace game
