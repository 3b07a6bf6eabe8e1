#pragma once

#include <string>

#include "core/Screen.h"
#include "social/ChatList.h"
#include "toolkit/TextField.h"

namespace game {

// The pictures that a chat is made of.
struct ChatPictures {
    std::string ground = "popup3_bg.png";
    std::string frame = "popup3_frame.png";
    std::string info = "popup3_bg2.png";
    std::string inputGround = "popup3_bg3.png";
    std::string input = "box_input.png";
};

struct ChatOptions {
    Size size;
    std::string msgType = "NORMAL";  // of what the player types
    float infoHeight = 0;            // of the strip at the top that its screen fills; 0 is none
    int maxLines = ChatHistory::MAX_LINES;
    const char* font = FONT_REGULAR;
    float fontSize = 9;
    ChatPictures pictures = {};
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
    void setTakesMessages(bool isUpdate) { _takesMessages = isUpdate; }
    // Closes the keyboard and forgets what was being typed.
    void closeKeyboard();
    // Adds a line as if it had come from the server, whatever is passed over. Lines of other places are left out.
    void addLine(ChatLine line);
    // Adds a notice of the screen around the chat.
    void addSystemLine(const std::string& text);

    void onNetworkCallback(const ServerMessage& message) override;

private:
    void makeFrame();
    void makeInputLine();
    Label* makeWords(const ChatLine& line, float width) const;
    Node* makeRow(const ChatLine& line, float width) const;

    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxReturn(EditBox* box) override;

    ChatOptions _options;
    EditBox* _editBox = nullptr;
    ChatList* _list = nullptr;
    ChatHistory _lines;
    bool _takesMessages = true;
};

}  // namespace game
