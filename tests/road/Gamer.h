#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "platform/AppDelegate.h"
#include "support/ChildProcess.h"

namespace engine {
class EditBox;
}

namespace game {

// A player before the whole game, who reads what the screen says, taps on it and types, against a server of their own.
class Gamer {
public:
    // Seconds that something may take on a busy machine, where several games and their servers share it.
    static constexpr float PATIENCE = 300;

    // The home folder is the player's own and goes with them. The ports are those of a server that runs already;
    // without them it has one of its own.
    explicit Gamer(const std::filesystem::path& home, std::string ports = "");
    ~Gamer();

    // Starts the game as on a fresh day; what the home folder holds has stayed.
    void launch();

    // Spares the device the first download: it has fetched all but the later chapters before.
    void installPictures() const;

    // Lets the game run until it is so; false when that does not come in time.
    bool waitFor(const std::function<bool()>& condition, float seconds = PATIENCE);
    bool waitForText(const std::string& words, float seconds = PATIENCE);
    bool waitForTextKey(const char* key, float seconds = PATIENCE);
    void run(float seconds);

    // All in sight that hold these words, from back to front.
    std::vector<Node*> findTexts(const std::string& words) const;
    // The front-most one, or null.
    Node* findText(const std::string& words) const;
    // All of a kind in sight, likewise.
    template <class T>
    std::vector<T*> findAll() const {
        std::vector<T*> found;
        visit([&](Node* node) {
            if (auto* match = dynamic_cast<T*>(node)) found.push_back(match);
        });
        return found;
    }
    template <class T>
    T* find() const {
        const auto found = findAll<T>();
        return found.empty() ? nullptr : found.back();
    }

    void tap(const Node* node);
    void tap(Vec2 stagePoint);
    // By the distances from the left and the lower edge; negative ones count from the others.
    void tapAtEdge(Vec2 distance);
    void hold(Vec2 stagePoint, float seconds);
    // Rests a little on the first point, as one who lifts something.
    void carry(Vec2 from, Vec2 to);
    // False when there is no such text in sight.
    bool tapText(const std::string& words);
    bool tapTextKey(const char* key);
    void type(EditBox* box, const std::string& words);
    void pressBackKey();
    // Looks at another app for so long.
    void stayAway(int seconds);

    // Makes the server's next answer to a request go wrong: `{"on": "enterGame", "silent": true}`.
    void breakServer(const std::string& fault) const { post("/test/fault", fault); }
    // Sends the server something from outside the game, and returns its answer.
    std::string post(const std::string& path, const std::string& body) const;
    void stopServer() { _server.reset(); }
    void startServer();
    const std::string& getPorts() const { return _ports; }

    void saveScreenshot(const std::string& name) const;
    // Lets time pass at the server's pace, and saves fifteen pictures a second: what only motion shows.
    void film(const std::string& name, float seconds);

private:
    // With ROAD_TIMES set it tells of each slow one.
    static void runFrame(float dt);
    void findServer();
    void visit(const std::function<void(Node*)>& call) const;

    std::filesystem::path _home;
    std::unique_ptr<engine::ChildProcess> _server;
    std::string _address;
    std::string _ports;
    AppDelegate _game;
};

}  // namespace game
