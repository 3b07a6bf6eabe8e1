/*
 * Puts the game's popups, alerts and passing messages on an otherwise empty screen, one gallery
 * page for each form. A page is a constant that pairs a name with a function, and the function
 * clears the screen, opens its popup with fixed content and, as a rule, lets some time run so that
 * it can unfold. The content is made here, so no answer from a server is needed. One page gathers
 * long texts in many forms at once, to show whether they still fit.
 */
#include "core/Screens.h"
#include "core/Texts.h"
#include "screens/Gallery.h"
#include "title/DeviceAccountsPopup.h"
#include "toolkit/Alert.h"
#include "toolkit/ChoicePopup.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/PicturePopup.h"
#include "toolkit/RewardBoxPopup.h"
#include "toolkit/RoulettePopup.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// Parsed anew for each call, so that one page can rename its sword without changing another's.
Item* sword() {
    const char* json = R"({"i_no":7,"i_imgNo":7,"i_name":"새벽의 검","i_type":"EQUIP","i_part":"HAND","i_grade":4})";
    return Item::create(JsonDocument::parse(json));
}

const GalleryPage message("alert_message", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    showMessage(text("0142") + " " + text("0142") + " " + text("0142"));
    gallery.run(1);
});

const GalleryPage question("alert_question", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    // There is no node to belong to and the action is empty: only the look of the question
    // matters.
    askPlayer(nullptr, text("0111"), [] {});
    gallery.run(1);
});

const GalleryPage price("alert_price", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    // A single label together with a currency and an amount, so the price has just one button to
    // go with.
    Alert::show({.message = text("0142"), .label1 = text("0004"), .currency = Currency::Diamond, .amount = 1500});
    gallery.run(1);
});

const GalleryPage item("alert_item", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    Alert::show({.message = text("0142"), .label1 = text("0001"), .item = sword()});
    gallery.run(1);
});

const GalleryPage itemPrice("alert_item_price", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    // Differs from the page before by its second label; neither currency nor amount is set.
    Alert::show({.message = text("0142"), .label1 = text("0004"), .label2 = text("0003"), .item = sword()});
    gallery.run(1);
});

const GalleryPage picture("alert_picture", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    showNotEnoughDiamonds();
    gallery.run(1);
});

const GalleryPage rewardBox("alert_reward", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    gallery.show(RewardBoxPopup::create({.message = text("0082"), .item = sword(), .gold = 12500}));
    // Longer than the 1 of the other popups; a shorter run would show an earlier moment of this
    // one.
    gallery.run(2.6f);
});

const GalleryPage roulette("alert_roulette", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    // Candidates and prize are all the same sword, so the items look alike whichever one comes up.
    gallery.show(RoulettePopup::create({.candidates = {sword(), sword(), sword()}, .won = sword()}));
    gallery.run(1);
});

const GalleryPage choice("alert_choice", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    gallery.show(ChoicePopup::create(
        {.question = text("0142"), .freeLabel = text("0004"), .paidLabel = text("0003"), .price = 30}));
    gallery.run(1);
});

const GalleryPage pictureOnly("alert_picture_only", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    gallery.show(PicturePopup::create(Sprite::create("logo1.png")));
    gallery.run(1);
});

// Long texts in every form, at half the size.
const GalleryPage longTexts("alert_long_texts", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    const std::string sentence = text("0142") + " ";
    // Seven times the sentence, far more than an alert on the other pages has to hold.
    const std::string message = sentence + sentence + sentence + sentence + sentence + sentence + sentence;
    const auto longItem = [] {
        Item* item = sword();
        item->setName("The Everlasting Longsword of the Northern Dawn");
        return item;
    };
    const std::string label = text("0143") + " " + text("0143");
    // Each row joins the long message with another mix of labels, price, item and picture, since
    // each of them takes room from the text.
    const AlertOptions alerts[] = {
        {.message = message, .label1 = label},
        {.message = message, .label1 = label, .label2 = label, .currency = Currency::Gold, .amount = 150'000'000},
        {.message = message, .label1 = text("0001"), .item = longItem()},
        {.message = message, .label1 = text("0004"), .label2 = label, .currency = Currency::Seal, .item = longItem()},
        {.message = message, .label1 = label, .picture = makeCurrencyIcon(Currency::Diamond)},
    };
    std::vector<Node*> popups;
    for (const AlertOptions& options : alerts) popups.push_back(Alert::create(options));
    popups.push_back(ChoicePopup::create({.question = message, .freeLabel = label, .paidLabel = label, .price = 30}));
    popups.push_back(RewardBoxPopup::create({.message = message, .item = longItem(), .gold = 12'500}));
    popups.push_back(DeviceAccountsPopup::create(message, "garam\na.very.long.address@mail.example.com\nnaru"));
    popups.push_back(RoulettePopup::create({.candidates = {sword()}, .won = longItem()}));
    int i = 0;
    for (Node* alert : popups) {
        gallery.show(alert);
        // Every popup in the list must have a ColorLayer among its children, as the result is used
        // unchecked.
        alert->findChild<ColorLayer>()->setVisible(false);  // it would dim the others
        alert->setScale(0.5f);
        // Three columns and three rows around the middle: popup 0 goes to (-160, 106), 4 to (0, 0)
        // and 8 to (160, -106). The five alerts and four other popups fill the nine places; a
        // tenth would begin a row further down at -212. The index is signed, as the first column
        // and the last row need negative numbers.
        alert->setPosition(static_cast<float>(i % 3 - 1) * 160, static_cast<float>(1 - i / 3) * 106);
        ++i;
    }
    gallery.run(1);
});

const GalleryPage lines("transient_messages", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    showError(text("0144"));
    showError(text("0147"));
    showBelow({255, 210, 0}, "가람", "hits for %1 1,250 % damage");
    showAbove({255, 210, 0}, "Ogre", "prepares %0 Earthquake %!");
    // A short run, to catch all four messages soon after they appear.
    gallery.run(0.2f);
});

const GalleryPage waiting("loading", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    // The only page here that doesn't run the game itself after opening its layer.
    LoadingLayer::show(screens().getRoot(), text("0517"));
});

}  // namespace
}  // namespace game
