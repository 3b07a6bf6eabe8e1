#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

class VillageScene;

// The empty stage on which a page of the gallery shows something.
class Gallery {
public:
    // --- The stage ---
    template <class T>
    T* show(T* node) {
        _scene->addChild(node);
        return node;
    }
    // What is on no stage, but is needed until the page is drawn.
    template <class T>
    T* keep(T* object) {
        _kept.emplace_back(object);
        return object;
    }
    // A landscape behind what does not fill the screen.
    void showLandscape();
    // A screen with nothing but the landscape, for popups to open on.
    void showEmptyScreen();

    // --- The player ---
    // Signs in Garam, a knight of level 12 with a wallet, and loads what the server tells: the game's data and the
    // village's buildings. Members of `changes` take the place of the character's own: {"c_level": 60}.
    void signIn(const std::string& changes = "{}");
    // Signs in and enters the village; popups open over it as in the game.
    VillageScene* enterVillage(const std::string& changes = "{}");

    // --- What happens ---
    // Lets time pass, frame by frame.
    void run(float seconds);
    // Hands in a server message as if it had just arrived.
    void receive(const std::string& json);
    // The answer to a request, with what it holds: gallery.answer("getSendPostPrice", R"({"sendPostPrice": 5})").
    void answer(const std::string& key, const std::string& content = "{}");
    // Touches a point of the stage, or the middle of a node.
    void tap(Vec2 point);
    void tap(const Node* node, Vec2 shift = {});
    // Touches the first text in sight that begins so, or what lies beside it: gallery.tapText(text("0001")).
    void tapText(const std::string& words, Vec2 shift = {});

    // For pages on which texts lie on each other, or over an edge, by design. Rare: say why.
    void allowCrowdedTexts() { _allowsCrowdedTexts = true; }

private:
    friend class GalleryRun;
    explicit Gallery(Scene* scene) : _scene(scene) {}

    RefPtr<Scene> _scene;
    std::vector<RefPtr<Ref>> _kept;
    bool _allowsCrowdedTexts = false;
};

// What the server tells in the player's language.
std::string inLanguage(const char* korean, const char* english);

// A page is a global of its source file:
//
//     const GalleryPage skills("skills", [](Gallery& gallery) {
//         gallery.enterVillage();
//         openPopup(SkillLayer::create());
//         gallery.receive(SKILLS);
//         gallery.tapText(text("0123"));
//         gallery.run(1);
//     });
//
// Once the function returns, the stage is drawn and written to "skills_kr.png" and "skills_en.png". The page fails when
// the game has logged a warning or an error, such as a missing text or picture, and when texts can't be read:
// TextCheck.h says when.
struct GalleryPage {
    using Show = void (*)(Gallery&);

    GalleryPage(const char* name, Show show);
};

}  // namespace game
