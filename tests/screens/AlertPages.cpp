#include "core/ConfigManager.h"
#include "core/ResourceManager.h"
#include "core/Screen.h"
#include "screens/Gallery.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/LoadingLayer.h"

namespace game {
namespace {

// What popups hang on.
void showRoot(Gallery& gallery) {
    class Root : public Screen {};
    gallery.show(Sprite::create("intro2.jpg"))->setPosition(240, 160);
    gallery.show(make<Root>());
}

Item* sword() {
    const char* json = R"({"i_no":7,"i_imgNo":7,"i_name":"새벽의 검","i_type":"EQUIP","i_part":"HAND","i_grade":4})";
    return Item::create(JsonDocument::parse(json).root());
}

const GalleryPage message("alert_message", [](Gallery& gallery) {
    showRoot(gallery);
    showMessage(text("0142") + " " + text("0142") + " " + text("0142"));
    gallery.run(1);
});

const GalleryPage question("alert_question", [](Gallery& gallery) {
    showRoot(gallery);
    askPlayer(nullptr, text("0111"), [] {});
    gallery.run(1);
});

const GalleryPage price("alert_price", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show({.message = text("0142"), .label1 = text("0004"), .btnType = BTN_DIAMOND, .amount = 1500});
    gallery.run(1);
});

const GalleryPage item("alert_item", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show({.message = text("0142"), .label1 = text("0001"), .item = sword()});
    gallery.run(1);
});

const GalleryPage itemPrice("alert_item_price", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show({.message = text("0142"), .label1 = text("0004"), .label2 = text("0003"), .item = sword()});
    gallery.run(1);
});

const GalleryPage picture("alert_picture", [](Gallery& gallery) {
    showRoot(gallery);
    showNotEnoughDiamonds();
    gallery.run(1);
});

const GalleryPage rewardBox("alert_reward", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show(
        {.message = text("0082"), .label1 = text("0001"), .item = sword(), .animate = true, .goldAmount = 12500});
    gallery.run(2.6f);
});

const GalleryPage roulette("alert_roulette", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show({.message = "", .label1 = text("0001"), .itemList = {sword(), sword(), sword(), sword()}});
    gallery.run(1);
});

const GalleryPage choice("alert_choice", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show({.message = text("0142"),
                 .label1 = text("0004"),
                 .label2 = text("0003"),
                 .amount = 30,
                 .picture = ResourceManager::createDiamondImage()});
    gallery.run(1);
});

const GalleryPage accounts("alert_extra_text", [](Gallery& gallery) {
    showRoot(gallery);
    Alert::show({.message = text("0142"), .label1 = text("0001"), .extraText = "garam\nnaru\nhaneul"});
    gallery.run(1);
});

// Long texts in every form, at half the size.
const GalleryPage longTexts("alert_long_texts", [](Gallery& gallery) {
    showRoot(gallery);
    const std::string sentence = text("0142") + " ";
    const std::string message = sentence + sentence + sentence + sentence + sentence + sentence + sentence;
    const auto longItem = [] {
        Item* item = sword();
        item->setName("The Everlasting Longsword of the Northern Dawn");
        return item;
    };
    const std::string label = text("0143") + " " + text("0143");
    const AlertOptions alerts[] = {
        {.message = message, .label1 = label},
        {.message = message, .label1 = label, .label2 = label, .btnType = BTN_GOLD, .amount = 150'000'000},
        {.message = message, .label1 = text("0001"), .item = longItem()},
        {.message = message, .label1 = text("0004"), .label2 = label, .btnType = BTN_SEAL, .item = longItem()},
        {.message = message, .label1 = label, .picture = ResourceManager::createDiamondImage()},
        {.message = message,
         .label1 = label,
         .label2 = label,
         .amount = 30,
         .picture = ResourceManager::createDiamondImage()},
        {.message = message, .label1 = text("0001"), .item = longItem(), .animate = true, .goldAmount = 12'500},
        {.message = message, .label1 = text("0001"), .extraText = "garam\na.very.long.address@mail.example.com\nnaru"},
        {.label1 = text("0001"), .itemList = {sword(), longItem()}},
    };
    int i = 0;
    for (AlertOptions options : alerts) {
        options.dimBackground = false;
        Alert* alert = gallery.show(Alert::create(std::move(options)));
        alert->setScale(0.5f);
        alert->setPosition(static_cast<float>(i % 3 - 1) * 160, static_cast<float>(1 - i / 3) * 106);
        ++i;
    }
    gallery.run(1);
});

const GalleryPage lines("transient_messages", [](Gallery& gallery) {
    showRoot(gallery);
    ErrorAlert* alerts = ErrorAlert::getInstance();
    alerts->showErrorAlert(text("0144"));
    alerts->showErrorAlert(text("0147"));
    alerts->showCustomAlert2({255, 210, 0}, "가람", "hits for %1 1,250 % damage");
    alerts->showCustomAlert3({255, 210, 0}, "Ogre", "prepares %0 Earthquake %!");
    gallery.run(0.2f);
});

const GalleryPage waiting("loading", [](Gallery& gallery) {
    showRoot(gallery);
    auto* overlay = gallery.show(LoadingLayer::create());
    overlay->showLabel(text("0517"));
});

}  // namespace
}  // namespace game
