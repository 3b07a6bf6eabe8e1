#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "lib/Game.h"
#include "road/Gamer.h"
#include "support/ChildProcess.h"
#include "toolkit/Alert.h"

namespace game {

// A player who knows the way: what they do on each screen from the first start to the village.
class Traveller {
public:
    // By the ports of a server that runs already, or with one of their own.
    explicit Traveller(std::string account = "garam", const std::string& ports = "");

    EditBox* findBox(const char* placeholderKey);
    void chooseServer();

    // Reads the notices away and taps on the title until the login shows.
    void passTitle();
    void registerAccount(const std::string& id);

    // Who has no friend here declines.
    void answerRecommender();

    // A friend shows up among those who have entered the player's code.
    void lookAtShareCode();
    void earnBadge(const std::string& name);
    void readBadge(const std::string& name);
    void createCharacter(const std::string& name);
    void enterVillage();
    // They come over everything as soon as the player is in the village.
    void closeNotices();

    // The whole server's window, where the player types.
    EditBox* openChat(bool isForGuild = false);
    // What the player says comes back from the server, as to everybody, or to the guild alone.
    void chat(const std::string& words, bool isForGuild = false);
    // In a room or a lobby.
    void chatInPanel(const std::string& words);

    // From the very first start to the village.
    void beginLife(const std::string& name);

    // Taps on, as one who reads, until it is there.
    void goOnUntil(const std::function<bool()>& condition);

    // The new player learns to fight, falls before the dragon and wakes up in the village.
    void passFirstBattle();
    // Plays the attendance board of the day, which then lets the player go.
    void drawAttendance();
    // As if everybody had played it today.
    void skipAttendance();
    // Walks into each building, and out again.
    void visitBuildings();

    // An account that has been here before, today as well, on a device that has not.
    void startWithAccount();
    // The same on a device that has.
    void startOnOwnDevice();
    void logIn(const std::string& password);
    // From the title, with that character.
    void returnToVillage(const std::string& hero);

    // From the title to the first channel behind the dungeon gate.
    // Goes on where a story has been told that waits for a touch.
    void passStory();
    void goToLobby(const std::string& hero);
    // From the village.
    void enterChannel();
    void leaveLobby();
    // The first one of the first chapter with this level.
    void chooseDungeon(const std::string& level);
    void createRoom();
    // A text of the room that the player is in, or null.
    Node* findInRoom(const char* key) const;
    // The first one there; the player says that they are ready.
    void joinRoom();
    // A friend opens a room and asks the player into it, for as long as their game runs.
    std::unique_ptr<engine::ChildProcess> letFriendInvite() const;
    // As soon as so many others are ready.
    void startBattle(size_t others);

    // Into the battle that waits for the player, whatever is on the way.
    void enterBattle();

    // Waits for a button by its text, and presses it.
    void press(const char* key);
    // Answers the question that comes.
    void confirm(int button = Alert::BUTTON_2);
    // What the player is told, and the way on.
    void readAlert(const char* key);
    bool waitForTitle() { return gamer.waitForTextKey("0023"); }
    void startFromTitle();

    // Passes the story, if there is one, until the text is in sight.
    bool enterUntil(const char* key);
    bool waitForCharacters() { return enterUntil("0400"); }

    // A name of the server's game data, as the region has it.
    static std::string inLanguage(const char* korean, const char* english);

    const std::string account;
    const std::filesystem::path home;
    Gamer gamer;
    std::string friendsCode;
    // Which server the player chooses. ROAD_REGION names another one to whoever wants to look at it.
    std::string region = "Korea";

private:
    void say(EditBox* box, const std::string& words);
};

}  // namespace game
