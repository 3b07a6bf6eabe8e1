/*
 * Defines the gallery pages for building details, notices, settings, the account and the review
 * prompt. Where a layer depends on a grade or on stored settings, the page puts them in place
 * before it creates the layer. The notices work the other way round: their layer is opened first
 * and then receives its content as a server message. Each page ends by running for a while, so
 * that the picture it leaves is a settled one.
 */
#include "constants/Languages.h"
#include "core/Texts.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "screens/Gallery.h"
#include "social/ReviewPopupLayer.h"
#include "support/FindText.h"
#include "support/game/ServerData.h"
#include "village/AccountLayer.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"
#include "village/NoticeLayer.h"
#include "village/SystemLayer.h"

namespace game {
namespace {

// --- Buildings ---

template <int STRUCTURE, int GRADE>
void showStructure(Gallery& gallery) {
    // Structure and grade are template parameters, so that each instance takes only the gallery
    // and can be given to GalleryPage directly.
    gallery.showLandscape();
    gallery.signIn();
    player().getStructureList()[STRUCTURE]->setGrade(GRADE);
    gallery.show(MenuLayer::create({.structureNo = STRUCTURE, .tab = 0, .dims = true}));
    gallery.run(1);
}

const GalleryPage structureInfo("structure_info", showStructure<STRUCTURE_BLACKSMITH, 2>);
const GalleryPage structureInfoComplete("structure_info_complete", showStructure<STRUCTURE_SHOP, 5>);

// --- Notices ---

NoticeLayer* showNotices(Gallery& gallery, bool offersToHide) {
    gallery.showLandscape();
    auto* popup = gallery.show(NoticeLayer::create({.offersToHide = offersToHide}));
    // The expression turns the stored notices into a reply: +(i < 2) gives is_new 1 to the first
    // two and 0 to the rest. The data is asked for in the current language.
    popup->onNetworkCallback(
        ServerMessage(askGameData("({mKey: 'common', sKey: 'getNoticeList', result: 1, ...data.notices,"
                                  "noticeList: data.notices.noticeList.map((one, i) => ({...one, is_new: +(i < 2)})),"
                                  "bannerList: data.notices.bannerList.map((one) => ({...one, r_img_url: ''}))})",
                                  languageCode(getLanguageNo()))));
    gallery.run(1);
    return popup;
}

const GalleryPage notices("notices", [](Gallery& gallery) { showNotices(gallery, true); });

const GalleryPage noticesEnd("notices_end", [](Gallery& gallery) {
    auto* list = findBelow<ListView>(showNotices(gallery, false));
    list->setContentOffset({});
    // The picture that the local server sends.
    const std::string banner = "web/dragon_" + std::string(languageCode(getLanguageNo())) + ".png";
    findBelow<WebPicture>(list)->setFrame(findPicture(Files::getInstance()->getWritablePath() + banner));
    // The list is reloaded after the picture has its frame, so that the rows are laid out anew
    // with it.
    list->reloadData(true);
    gallery.run(1);
});

// --- Settings ---

template <bool IS_OF_KAKAO>
void showSettings(Gallery& gallery) {
    // The token is stored before SystemLayer is created, and it is all that differs between the
    // two pages made from this template.
    if (IS_OF_KAKAO) Settings::getInstance()->setText("access_token", "known");
    Settings::getInstance()->setBool("notice", true);
    gallery.showLandscape();
    gallery.show(SystemLayer::create());
    gallery.run(1);
}

const GalleryPage settings("settings", showSettings<false>);
const GalleryPage settingsOfKakao("settings_kakao", showSettings<true>);

const GalleryPage guestLogOut("settings_guest", [](Gallery& gallery) {
    Settings::getInstance()->setBool("isGuest", true);
    showSettings<false>(gallery);
    gallery.tapText(text("0129"));
    gallery.run(1);
});

const GalleryPage account("account", [](Gallery& gallery) {
    gallery.showLandscape();
    Settings::getInstance()->setText("userId", "garam");
    gallery.show(AccountLayer::create());
    gallery.run(1);
});

const GalleryPage review("review_prompt", [](Gallery& gallery) {
    gallery.showLandscape();
    gallery.signIn();
    gallery.show(ReviewPopupLayer::create({}));
    gallery.run(2);
});

}  // namespace
}  // namespace game
