#pragma once

#include <string>
#include <vector>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// The empty stage on which a page of the gallery shows something.
class Gallery {
public:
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
    // Lets time pass, frame by frame.
    void run(float seconds);
    // Hands in a server message as if it had just arrived.
    void receive(const std::string& json);

private:
    friend class GalleryRun;
    explicit Gallery(Scene* scene) : _scene(scene) {}

    RefPtr<Scene> _scene;
    std::vector<RefPtr<Ref>> _kept;
};

// A page is a global of its source file:
//
//     const GalleryPage skills("skills", [](Gallery& gallery) { gallery.show(SkillLayer::create()); });
//
// Once the function returns, the stage is drawn and written to "skills_kr.png" and "skills_en.png".
struct GalleryPage {
    using Show = void (*)(Gallery&);

    GalleryPage(const char* name, Show show);
};

}  // namespace game
