/*
 * Declares a guild overlay that comes in two kinds, picked at create() and kept in _kind. Text
 * settings are held as Field records in _fields and the rate as a pair of floats, so that what is
 * entered and what the server has stay apart. Server messages enter through the two public
 * overrides.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "guild/GuildPage.h"
#include "model/Guild.h"
#include "toolkit/TextField.h"

namespace game {

class RVKControlButton;
class RVKControlSlider;

enum class GuildSettings { OfMember, OfMaster };

// What members set for themselves, or the master for the guild. Each value is sent by a button of its own.
class GuildSettingLayer : public GuildOverlay, private TypingSound {
public:
    static GuildSettingLayer* create(GuildSettings kind) { return make<GuildSettingLayer>(kind); }
    bool init(GuildSettings kind);

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    // The pointers are plain ones, unlike the RefPtr of _guild, so a Field does not keep its box
    // or button alive.
    struct Field {
        EditBox* box = nullptr;
        RVKControlButton* apply = nullptr;
        std::string saved;  // what the server has
        std::string sent;
        const char* request = nullptr;
    };
    struct FieldOptions {
        const char* captionKey;
        const char* placeholderKey;
        std::string text;
        const char* request;
        // A plain function pointer: a lambda passed here must not capture anything, and works from
        // the text alone.
        void (*send)(const std::string& text);
    };
    struct RateOptions {
        const char* captionKey;
        std::string note;
        float minimum;
        float value;
        const char* request;
        void (*send)(double rate);
    };

    void showForMember(const JsonView& member);
    void showForMaster();
    void addCaption(float top, const char* key, const std::string& note);
    void addField(float top, const FieldOptions& options);
    void addRate(float top, const RateOptions& options);
    // Takes a std::function, unlike the send pointers in the options, so this handler may capture
    // the layer or an index.
    RVKControlButton* addApply(float top, std::function<void()> onClick);
    void addEnd(float x, const char* textKey, const char* questionKey, const char* request, void (*send)());
    void offerToRecruit(const RefPtr<Control>& button);

    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void editBoxReturn(EditBox* box) override;

    void onMessage(const ServerMessage& message);
    void onSaved(const ServerMessage& message);
    void onNotSaved(const ServerMessage& message);
    void onLeft(const ServerMessage& message);
    void onRecruited(const ServerMessage& message);
    void onNotRecruited(const ServerMessage& message);

    GuildSettings _kind = GuildSettings::OfMember;
    RefPtr<Guild> _guild;
    Node* _content = nullptr;
    // Growing the vector may move its elements, so a handler made while fields are still being
    // added must not keep a Field pointer or reference.
    std::vector<Field> _fields;
    float _rate = 0;
    float _savedRate = 0;
    RVKControlButton* _applyRate = nullptr;  // null where there is no rate to set
};

}  // namespace game
