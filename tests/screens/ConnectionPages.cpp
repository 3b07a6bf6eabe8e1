/*
 * Shows what the connection puts over the game, a ban notice and the loading icon, on a screen
 * without the village.
 */
#include "network/NetworkManager.h"
#include "screens/Gallery.h"

namespace game {
namespace {

const GalleryPage ban("connection_ban", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    gallery.receive(
        R"({"mKey":"notification","sKey":"banPlayer","msg":"비정상 프로그램 사용","end_date":"2027-01-31"})");
    gallery.run(1);
});

const GalleryPage loadingIcon("connection_loading_icon", [](Gallery& gallery) {
    gallery.showEmptyScreen();
    NetworkManager::getInstance()->showLoading();
    // Time passes before the removal only; a run after it would let the fade go on.
    gallery.run(0.3f);
    NetworkManager::getInstance()->removeLoading();  // it only begins to fade
});

}  // namespace
}  // namespace game
