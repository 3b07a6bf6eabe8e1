#include "constants/Languages.h"
#include "core/ConfigManager.h"
#include "core/Util.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "screens/Gallery.h"
#include "support/game/ServerData.h"
#include "village/NoticeLayer.h"

namespace game {
namespace {

// As if the local server's banner had been fetched before.
void keepBanner() {
    engine::ChildProcess node({"node", "-e",
                               "import(process.argv[1]).then(m => console.log(m.banner().toString('base64')));",
                               engine::getProjectPath("server/pages.js")});
    Files* files = Files::getInstance();
    files->write(files->getWritablePath() + "banner.png", Util::base64_decode(node.readLine()));
    Settings::getInstance()->setBool("banner.png", true);
}

template <bool OFFERS_TO_HIDE>
void showNotices(Gallery& gallery) {
    keepBanner();
    gallery.show(Sprite::create("intro2.jpg"))->setPosition(240, 160);
    auto* popup = gallery.show(NoticeLayer::create({.offersToHide = OFFERS_TO_HIDE}));
    popup->onNetworkCallback(ServerMessage(askGameData(
        R"(({mKey: 'common', sKey: 'getNoticeList', result: 1, ...data.notices,
             noticeList: data.notices.noticeList.map((entry, i) => ({...entry, is_new: i < 2 ? 1 : 0})),
             bannerList: data.notices.bannerList.map((entry) => ({...entry, r_img_url: '/banner.png'}))}))",
        languageCode(ConfigManager::getLanguage()))));
    if (!OFFERS_TO_HIDE)
        popup->findChild<NinePatch>()->findChild<NinePatch>()->findChild<ListView>()->setContentOffset({});
    gallery.run(1);
}

const GalleryPage notices("notices", showNotices<true>);
const GalleryPage noticesFromSettings("notices_from_settings", showNotices<false>);

}  // namespace
}  // namespace game
