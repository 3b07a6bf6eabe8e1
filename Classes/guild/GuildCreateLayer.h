#pragma once

#include "guild/EmblemPicker.h"
#include "guild/GuildPage.h"
#include "model/Guild.h"
#include "toolkit/TextField.h"

namespace game {

class RVKControlButton;

// Names a new guild and draws its emblem, or changes the emblem of a guild.
class GuildCreateLayer : public GuildOverlay, private TypingSound {
public:
    // Without a guild it founds one. Only the master may change the emblem; everybody may buy parts for it.
    static GuildCreateLayer* create(Guild* guild = nullptr, bool amMaster = true) {
        return make<GuildCreateLayer>(guild, amMaster);
    }
    bool init(Guild* guild, bool amMaster);

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void showPicker(std::vector<EmblemItem> items);
    void showEmblem(const Emblem& emblem);
    void addNameBox();
    void addConfirmation();
    void offerPart(const EmblemItem& item);
    void found();
    void change();

    void editBoxReturn(EditBox* box) override;

    void onItems(const ServerMessage& message);
    void onNoItems(const ServerMessage& message);
    void onFounded(const ServerMessage& message);
    void onBought(const ServerMessage& message);
    void onChanged(const ServerMessage& message);

    RefPtr<Guild> _guild;
    bool _amMaster = true;
    EmblemPicker* _picker = nullptr;
    Node* _preview = nullptr;
    EditBox* _nameBox = nullptr;
    RVKControlButton* _confirm = nullptr;
};

}  // namespace game
