#pragma once

#include <string>

#include "core/Screen.h"
#include "social/ChatList.h"
#include "toolkit/TextField.h"

namespace game {

struct ChatOptions {
    Size size;
    std::string msgType = "NORMAL";  // of what the player types
    float infoHeight = 0;            // of the strip at the top that its screen fills; 0 is none
};

// The chat of one place, such as a room, as a part of that place's screen.
class ChatLayer : public Screen, private TypingSound {
public:
    static ChatLayer* create(const ChatOptions& options) { return make<ChatLayer>(options); }

    bool init(const ChatOptions& options);
    void onEnter() override;
    void onExit() override;

    void setAllTouchEnabled(bool enabled);
    // While off, what the server sends is passed over.
    void setIsUpdate(bool isUpdate) { _isUpdate = isUpdate; }
    // Closes the keyboard and forgets what was being typed.
    void closeKeyboard();
    // Adds a notice of the screen around the chat.
    void addSystemLine(const std::string& text);

    void onNetworkCallback(const ServerMessage& message) override;

private:
    void makeFrame();
    void makeInputLine();
    static Node* makeRow(const ChatLine& line, float width);
    void addLine(ChatLine line);

    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxReturn(EditBox* box) override;

    ChatOptions _options;
    EditBox* _editBox = nullptr;
    ChatList* _list = nullptr;
    ChatHistory _lines;
    bool _isUpdate = true;
};

}  // namespace game
