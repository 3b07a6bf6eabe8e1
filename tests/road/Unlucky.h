#pragma once

#include <string>

#include "core/Screen.h"
#include "lib/JsonView.h"
#include "road/Villager.h"

namespace game {

// A player whose answers come late, out of order, twice or not at all, on the real server. A test says where they ask,
// and how one sees afterwards that the game shows what the server says.
class Unlucky : public Villager {
public:
    virtual ~Unlucky() = default;

protected:
    struct Request {
        const char* key;
        const char* answer = key;
    };

    // Goes through each trouble with the request.
    void tryEverything(const Request& request);

    // Everybody has again what they began with, and nothing is open.
    virtual void prepare() = 0;
    // To the page where the player asks, and away from it.
    virtual void open() = 0;
    virtual void close() = 0;
    virtual void ask() = 0;
    // To another page beside it, where there is one.
    virtual void turnAway() {}
    // Where nothing keeps the player from it, there are two answers.
    virtual void askTwice();
    virtual void compare() = 0;

    // The server answers in order, so that all that was asked before is here, and once more what that has led to.
    void settle();
    void waitForAnswers(int count);
    // The server does what is asked and keeps the answer to itself.
    void hold(const std::string& more = "");
    void release(int answers = 1);
    // Any message ends the waiting that keeps the player from going on.
    void hearSomething();

    JsonDocument askServer() const { return JsonDocument::parse(gamer.post("/test/player", R"({"id": "garam"})")); }
    // All that a page shows, in any order: its words, what lies in its slots, and what can't be pressed.
    static std::string readPage(const Node* page);

private:
    // Hears of each answer, and of a connection that is back.
    class Witness : public Screen {
    public:
        void onNetworkCallback(const ServerMessage& message) override;
        void onReconnect() override { isBack = true; }

        std::string key;
        int answers = 0;
        int successes = 0;
        bool isBack = false;
    };

    void leaveThePage();
    void turnToAnotherPage();
    void hearOthersFirst();
    void hearItTwice();
    void loseTheLine();

    Request _request{};
    RefPtr<Witness> _witness;
};

}  // namespace game
