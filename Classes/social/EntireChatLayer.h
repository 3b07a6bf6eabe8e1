#pragma once

#include <deque>
#include <string>

#include "core/ChatWindow.h"
#include "social/ChatList.h"
#include "toolkit/TextField.h"

namespace engine {
class ColorLayer;
}

namespace game {

class RVKControlButton;

// The chat of the whole server, for everybody and for the guild. Folded, it is a small button that flashes each new
// line beside it; unfolded, a window over the scene.
class EntireChatLayer : public ChatWindow, private TypingSound {
public:
    static EntireChatLayer* create() { return make<EntireChatLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setAllVisible(bool visible) override;
    void updateLocation(int preset) override;
    void updateView(int mode) override;
    void clearLines() override;
    void showPublicChannel() override;
    void refreshNews() override;
    void pressCloseButton() override;
    void addSystemLine(const std::string& text) override;

    // Adds a line as if the server had sent it to everybody.
    void addLine(const ChatLine& line);
    void onNetworkCallback(const ServerMessage& message) override;

private:
    enum View { FOLDED = 1, UNFOLDED = 2 };
    enum class Channel { Everybody, Guild };

    // --- What it shows ---
    void makeWindow();
    void makeInputLine();
    static Node* makeRow(const ChatLine& line, float width);
    void flash(const ChatLine& line);
    void placeStrip();
    void refresh();
    void showChannel(Channel channel);
    void reload();

    // --- What the player does ---
    void unfold();
    void fold();
    void switchChannel();
    void editBoxReturn(EditBox* box) override;
    // Whether a text may be sent: neither the same words over and over nor many at once.
    bool accepts(const std::string& text);

    void addTip();

    RVKControlButton* _button = nullptr;
    RefPtr<Node> _strip;
    ColorLayer* _window = nullptr;
    RVKControlButton* _closeButton = nullptr;
    RVKControlButton* _switch = nullptr;
    EditBox* _editBox = nullptr;
    ChatList* _list = nullptr;

    ChatHistory _everybodyLines;
    ChatHistory _guildLines;
    std::deque<std::string> _recentTexts;  // of the player, newest first
    int _burst = 0;                        // texts since the burst began
    std::string _tip;                      // the last one
    int _tipNo = -1;
    int _view = FOLDED;
    Channel _channel = Channel::Everybody;
    bool _shown = true;
};

}  // namespace game
