/*
 * Puts the screens a player passes on the way into the game into the gallery, from the title and
 * login through the characters to the prologue and chapter intro. Each page is a constant that
 * ties a name to a function taking the Gallery. Such a function writes the settings or loads the
 * game data its screen needs, shows the screen, and then runs the gallery for a chosen time, which
 * fixes the moment the page ends on. Settings is shared by the whole program, so its values are
 * written before the screen is created.
 */
#include "core/Doors.h"
#include "engine/base/Director.h"
#include "engine/control/EditBox.h"
#include "engine/storage/Settings.h"
#include "model/Character.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/FindText.h"
#include "title/AgreementForm.h"
#include "title/ChapterIntro.h"
#include "title/CharacterCreateLayer.h"
#include "title/CharacterSelectScene.h"
#include "title/DeviceAccountsPopup.h"
#include "title/LoginLayer.h"
#include "title/PrologueView.h"
#include "title/RegistrationForm.h"
#include "title/ServerSelectLayer.h"
#include "title/TitleScene.h"

namespace game {
namespace {

// The reply for the characters page. It fills both slots of slotCnt 2, with a Korean and a Latin
// name, and just the first character has guildInfo.
constexpr const char* CHARACTERS = R"({"gold": 12500, "diamond": 340,
    "addSlotPrice": 150, "maxCharacterPage": 2, "slotCnt": 2, "characters": [
        {"c_no": 5, "c_name": "가람", "c_level": 42, "j_no": 1, "slotNo": 1, "c_fatigue": 86, "c_jobSkin": 1,
         "guildInfo": {"g_no": 7, "g_name": "새벽"}},
        {"c_no": 6, "c_name": "Moonlight", "c_level": 7, "j_no": 2, "slotNo": 2, "c_fatigue": 100, "c_jobSkin": 2}]})";

// Returns the black layer so that callers can put their view on it. The layer has the visible
// size, not that of the whole stage, so it is moved to the visible origin to cover that area.
Node* blackStage(Gallery& gallery) {
    Node* stage = gallery.show(ColorLayer::create({0, 0, 0, 255}, Director::getInstance()->getVisibleSize()));
    stage->setPosition(Director::getInstance()->getVisibleOrigin());
    return stage;
}

const GalleryPage title("title", [](Gallery& gallery) {
    Settings::getInstance()->setInt("serverNo", -1);
    gallery.show(TitleScene::scene());
    gallery.run(1);
});

const GalleryPage login("login", [](Gallery& gallery) {
    Settings::getInstance()->setInt("userNo", 0);
    gallery.show(LoginLayer::create());
    gallery.run(0.3f);
});

const GalleryPage agreement("login_agreement", [](Gallery& gallery) {
    gallery.show(AgreementForm::create([] {}, [] {}));
    gallery.run(0.1f);
});

const GalleryPage registration("login_registration", [](Gallery& gallery) {
    gallery.show(RegistrationForm::create([](const Registration&) {}, [] {}));
    gallery.run(0.1f);
});

const GalleryPage accounts("login_device_accounts", [](Gallery& gallery) {
    gallery.show(DeviceAccountsPopup::create(
        inLanguage("이 기기로는 계정을 세 개까지 쓸 수 있어요.", "You can have up to three accounts on this device."),
        "garam\nnaru\nhaneul"));
    gallery.run(1);
});

const GalleryPage characters("characters", [](Gallery& gallery) {
    loadGameData();
    Settings::getInstance()->setInt("recentEnterSlotNo", 1);
    Settings::getInstance()->setText("userId", "garam");
    gallery.show(CharacterSelectScene::scene());
    // The reply goes in once the scene is up, and the two seconds afterwards run with the
    // characters present.
    gallery.answer("getUserCharacters", CHARACTERS);
    gallery.run(2);
});

const GalleryPage creation("character_creation", [](Gallery& gallery) {
    loadGameData();
    gallery.show(CharacterCreateLayer::create({}));
    gallery.run(1);
});

const GalleryPage refusedName("character_creation_refused", [](Gallery& gallery) {
    loadGameData();
    // The one-letter name must be in the box before the tap. The search starts at the layer that
    // show() returns, so it can't hit an edit box elsewhere.
    findBelow<EditBox>(gallery.show(CharacterCreateLayer::create({})))->setText("a");
    gallery.tapText(text("0001"));
    gallery.run(0.5f);
});

// The page number is a template argument, so each instance is a plain function of the Gallery and
// can be handed to GalleryPage. It counts from 0, while the gallery names count from 1: prologue_1
// is showPrologue<0>.
template <int PAGE>
void showPrologue(Gallery& gallery) {
    Node* stage = blackStage(gallery);
    PrologueView* prologue = PrologueView::create(stage->getContentSize());
    stage->addChild(prologue);
    prologue->showPage(PAGE);
    gallery.run(9.5f);
}

const GalleryPage prologue1("prologue_1", showPrologue<0>);
const GalleryPage prologue2("prologue_2", showPrologue<1>);
const GalleryPage prologue3("prologue_3", showPrologue<2>);
const GalleryPage prologue4("prologue_4", showPrologue<3>);
const GalleryPage prologue5("prologue_5", showPrologue<4>);

const GalleryPage chapter("chapter_intro", [](Gallery& gallery) {
    loadGameData();
    ChapterIntro::show(blackStage(gallery), 2);
    gallery.run(2.5f);
});

}  // namespace
}  // namespace game
