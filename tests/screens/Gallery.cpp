/*
 * Carries out what pages ask of the stage: it signs in a player, adds nodes, hands in server
 * messages and touches the screen. Time moves only in run(), by frames of fixed length, so a page
 * plays the same way each time. Messages and touches each end with one frame, in which the game
 * can react before the next step.
 */
#include "screens/Gallery.h"
#include "core/Texts.h"
#include "model/Player.h"
#include "network/NetworkManager.h"

#include "constants/Languages.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/scene/TouchDispatcher.h"
#include "model/Character.h"
#include "screens/GameData.h"
#include "support/FindText.h"
#include "support/game/HideNews.h"
#include "support/game/ServerData.h"
#include "support/game/ServerMessages.h"
#include "toolkit/Layout.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr float FRAME = 1.0f / 60;
constexpr const char* GARAM = R"({"c_no": 5, "c_name": "Garam", "c_level": 12, "c_exp": 1840, "j_no": 1,
    "c_jobSkin": 1})";

Director& director() {
    return *Director::getInstance();
}

}  // namespace

void Gallery::showLandscape() {
    const Size design = director().getDesignSize();
    show(Sprite::create("intro2.jpg"))->setPosition(design.width / 2, design.height / 2);
}

void Gallery::showEmptyScreen() {
    class Empty : public Screen {};
    // The landscape is added before the screen, so it lies behind it.
    showLandscape();
    show(make<Empty>());
}

void Gallery::signIn(const std::string& changes) {
    loadGameData();
    loadStructures();
    Character* me = Character::create(JsonDocument::parse(GARAM));
    // Comes after GARAM's own data, so a member in `changes` wins over the same one there.
    me->setJsonData(JsonDocument::parse(changes));
    player().setCharacter(me);
    player().setWallet(JsonDocument::parse(R"({"gold": 128450, "diamond": 730, "seal": 7})"));
}

VillageScene* Gallery::enterVillage(const std::string& changes) {
    signIn(changes);
    // Done before the village exists, so that no news opens over the page.
    hideNews();
    show(VillageScene::scene());
    // The village is on the stage by now and can take in both answers.
    answer("getStructureList", R"({"structureList": )" + getStructureList(languageCode(getLanguageNo())) + "}");
    answer("serverTime", R"({"time": "Mon Jan 06 2020 20:15:00"})");
    return VillageScene::find();
}

// Only the last frame is looked at.
void Gallery::run(float seconds) {
    director().setDrawing(false);
    // run(1) makes about 60 steps, run(FRAME) exactly one and run(0) none. Drawing is off
    // meanwhile to save the work, and on again for the frame that draw() steps afterwards.
    for (float time = 0; time < seconds; time += FRAME) director().step(FRAME);
    director().setDrawing(true);
}

void Gallery::receive(const std::string& json) {
    NetworkManager::getInstance()->onMessage(json);
    run(FRAME);
}

void Gallery::answer(const std::string& key, const std::string& content) {
    receive(makeAnswer(key, content));
}

void Gallery::tap(Vec2 point) {
    TouchDispatcher& finger = director().getTouchDispatcher();
    finger.touchBegan(0, point);
    finger.touchEnded(0, point);
    run(FRAME);
}

void Gallery::tap(const Node* node, Vec2 shift) {
    // The shift is added in the node's own space, so a scale or rotation of the node applies to it
    // too.
    tap(node->convertToStageSpace(centreOf(node) + shift));
}

void Gallery::tapText(const std::string& words, Vec2 shift) {
    if (const Node* label = findText(_scene, words)) {
        tap(label, shift);
    } else {
        // The page goes on, but the logged error makes it fail.
        LOG_ERROR("There is nothing to touch that says %s", words.c_str());
    }
}

std::string inLanguage(const char* korean, const char* english) {
    // Any language other than Korean gets the English words.
    return getLanguageNo() == LANGUAGE_KOREAN ? korean : english;
}

}  // namespace game
