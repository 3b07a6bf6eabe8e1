/*
 * Registers two landscape gallery pages with banners: one passes a line from the text table to
 * notify, the other hands the NotificationManager a message made of a title and a body.
 */
#include "core/Texts.h"
#include "screens/Gallery.h"
#include "toolkit/NotificationManager.h"

namespace game {
namespace {

const GalleryPage message("banner_message", [](Gallery& gallery) {
    gallery.showLandscape();
    notify(text("0712"));
    gallery.run(1);
});

// The longest that the server tells.
const GalleryPage mission("banner_mission", [](Gallery& gallery) {
    gallery.showLandscape();
    NotificationManager::getInstance()->addMessage(
        {"JOB", inLanguage("직업이 마법사인 캐릭터로 던전 30회 완료", "Clear 30 dungeons with this Berserker")});
    gallery.run(1);
});

}  // namespace
}  // namespace game
