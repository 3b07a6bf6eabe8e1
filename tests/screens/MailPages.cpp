/*
 * Builds the gallery pages of the post building: the mailbox, an opened letter with and without an
 * item, and the sending form. A page function drives the screens through a Gallery by opening the
 * building, answering requests by name with canned JSON, tapping texts and letting time run.
 * openLetter starts from openMailbox and mail_send from openSending, so a change to either base
 * reaches the pages built on it.
 */
#include "core/Texts.h"
#include "engine/control/EditBox.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"

namespace game {
namespace {

// The posts differ in their fields: r_no 3 has no gift_item, r_no 4 no remainTime, and only r_no 2
// has receive_flag, so the list is drawn with and without each of them.
void openMailbox(Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_POST, 1);
    gallery.answer("getPostList", inLanguage(R"({"newPostCount": 2, "postList": [
        {"r_no": 1, "title": "물건이 팔렸어요#...", "sender": "거래소", "gift_item": {"type": "AUCTION_ITEM"},
         "remainTime": "10일"},
        {"r_no": 2, "title": "선물이 도착했어요#...", "sender": "새벽별", "gift_item": {"type": "POST_ITEM"},
         "remainTime": "9일", "receive_flag": 1, "read_flag": 1},
        {"r_no": 3, "title": "모험가님께", "sender": "마을 사무소", "remainTime": "23시간"},
        {"r_no": 4, "title": "보상이 도착했어요#...", "sender": "마을 사무소", "gift_item": {"type": "ITEM"}, "read_flag": 1}]})",
                                             R"({"newPostCount": 2, "postList": [
        {"r_no": 1, "title": "Item sold#...", "sender": "Auction House", "gift_item": {"type": "AUCTION_ITEM"},
         "remainTime": "10 days"},
        {"r_no": 2, "title": "A gift for you#...", "sender": "Moonlight", "gift_item": {"type": "POST_ITEM"},
         "remainTime": "9 days", "receive_flag": 1, "read_flag": 1},
        {"r_no": 3, "title": "To all adventurers", "sender": "Village Office", "remainTime": "23 hours"},
        {"r_no": 4, "title": "A reward#...", "sender": "Village Office", "gift_item": {"type": "ITEM"},
         "read_flag": 1}]})"));
    gallery.run(1);
}
const GalleryPage mailbox("mailbox", openMailbox);

template <bool IS_DELIVERY>
void openLetter(Gallery& gallery) {
    openMailbox(gallery);
    // The row is found by its sender, which only r_no 1 has; a second post from the same sender
    // would make the target ambiguous.
    gallery.tapText(inLanguage("거래소", "Auction House"));
    gallery.run(0.5f);
    const std::string item = describeItem(R"({"no": 19, "enchant": 4})", 0);
    // The text breaks off inside postInfo, after title, so that itemInfo can join it as one more
    // field. The closing }} then ends postInfo and the whole reply.
    gallery.answer(
        "readPost",
        inLanguage(
            R"({"postInfo": {"r_no": 1, "sender": "거래소", "reg_date": "2026-12-24", "title": "판매 기간이 끝났어요#사려는 사람이 없어 돌려보내요. 가격을 조금 낮추면 더 빨리 팔릴 거예요.")",
            R"({"postInfo": {"r_no": 1, "sender": "Auction House", "reg_date": "2026-12-24", "title": "Offer ended#Nobody bought this. We are sending it back. A lower price may help next time.")") +
            (IS_DELIVERY ? ", \"itemInfo\": " + item : std::string()) + "}}");
    gallery.run(1);
}
const GalleryPage delivery("mail_delivery", openLetter<true>);
const GalleryPage letter("mail_letter", openLetter<false>);

void openSending(Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_POST, 2);
    gallery.answer("getSendPostPrice", R"({"sendPostPrice": 5})");
    gallery.run(1);
}
const GalleryPage sendEmpty("mail_send_empty", openSending);
const GalleryPage sending("mail_send", [](Gallery& gallery) {
    openSending(gallery);
    gallery.answer("getPostItemInfo",
                   R"({"itemInfo": )" + describeItem(R"({"no": 1, "count": 112, "rNo": 606})", 5) + "}");
    gallery.tapText(text("0828"));
    // The tap must come first: the result of getOpenBox is used at once, so an edit box has to be
    // open by now.
    EditBox::getOpenBox()->insertText("Moonlight");
    EditBox::getOpenBox()->pressReturn();
    gallery.tapText(text("0739"));
    gallery.answer("searchCharacter", R"({"cName": "Moonligh", "cLevel": 31, "jNo": 2, "c_jobSkin": 2, "userNo": 9})");
    gallery.run(1);
});

}  // namespace
}  // namespace game
