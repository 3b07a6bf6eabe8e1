/*
 * Loads pictures from a local server and watches three things: whether the picture arrived,
 * whether the server was asked, and what was left in the game's files. The word passed to
 * getAddress() selects how the server answers, such as whole, cut or refused. create() keeps a
 * good picture and shows it the next time without a request, while createUncached() asks each time
 * and stores nothing. The picture file has to be in the server's folder before a load is expected
 * to succeed.
 */
#include "core/WebPicture.h"

#include "core/FileServer.h"
#include "core/Pack.h"
#include "engine/render/Texture.h"
#include "support/RunUntil.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

namespace fs = std::filesystem;

class WebPictureTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        fs::create_directories(folder / "server");
        // Four bytes for each of the 3 by 2 pixels.
        ASSERT_TRUE((engine::Image{3, 2, std::vector<uint8_t>(3 * 2 * 4, 200)}.savePng((folder / "p.png").string())));
        server = std::make_unique<FileServer>(folder / "server");
    }

    // Whether it arrived, and whether the server was asked for it.
    struct Result {
        bool shown, fetched;
        bool operator==(const Result&) const = default;
    };
    // Shows one picture and reports what happened. The callback writes to a local variable, so the
    // picture is taken off the stage before the function returns.
    Result load(const std::string& way, const std::string& name) {
        bool arrived = false;
        WebPicture* picture =
            show(WebPicture::create(server->getAddress(way) + "/" + name, [&](WebPicture*) { arrived = true; }));
        // A kept picture may have arrived already, and then there is nothing to wait for. Where no
        // arrival is expected, the wait is short because it runs its full length.
        if (!arrived) engine::runUntil([&] { return arrived; }, way == "whole" ? 5 : 0.2f);
        EXPECT_EQ(picture->getFrame() != nullptr, arrived);
        // The server writes a line for each request, so an empty answer means it was not asked.
        // After an arrival a short wait is enough, since a request would have come before the
        // picture.
        const bool fetched = !server->process.readLine(arrived ? 0.05f : 1).empty();
        picture->removeFromParent();
        return {arrived, fetched};
    }

    std::unique_ptr<FileServer> server;
};

TEST_F(WebPictureTest, KeepsPlainPicturesOnly) {
    const std::string png = readFile(folder / "p.png");
    writeFile(folder / "server/banner 1.png", png);
    // An error page, a cut answer and a broken picture are all fetched again.
    EXPECT_EQ(load("refused", "banner 1.png"), (Result{false, true}));
    EXPECT_EQ(load("cut", "banner 1.png"), (Result{false, true}));
    writeFile(folder / "server/banner 1.png", "no picture");
    EXPECT_EQ(load("refused", "banner 1.png"), (Result{false, true}));
    writeFile(folder / "server/banner 1.png", png);
    // The first full answer is fetched and kept; the second load is served without the server. The
    // blank in the name has to survive both the address and the file name.
    EXPECT_EQ(load("whole", "banner 1.png"), (Result{true, true}));
    EXPECT_EQ(load("whole", "banner 1.png"), (Result{true, false}));

    // These names mean something else to the game.
    Settings::getInstance()->setInt("userNo", 5);
    // Each picture is shown, but none may be stored under its name.
    for (const char* name : {"userNo", "defaultData.json", "temp.zip", "temp.png", ".png"}) {
        writeFile(folder / "server" / name, png);
        EXPECT_EQ(load("whole", name), (Result{true, true})) << name;
        EXPECT_FALSE(fs::exists(folder / "files" / name)) << name;
    }
    // The download named like this setting must not have replaced its value.
    EXPECT_EQ(Settings::getInstance()->getInt("userNo"), 5);
}

TEST_F(WebPictureTest, FetchesAnewWhatChanges) {
    // Returns the size on the stage, which is half the size in pixels: 3 by 2 becomes 1.5 by 1. An
    // empty part means the whole picture, and a given part is already in stage units, so its 2 by
    // 3 is not halved.
    const auto fetch = [this](Rect part) {
        bool arrived = false;
        const WebPicture* picture = show(WebPicture::createUncached(server->getAddress("whole") + "/live.png", part,
                                                                    [&](WebPicture*) { arrived = true; }));
        EXPECT_TRUE(engine::runUntil([&] { return arrived; }));
        return picture->getContentSize();
    };
    writeFile(folder / "server/live.png", readFile(folder / "p.png"));
    EXPECT_EQ(fetch({}), (Size{1.5f, 1}));
    // Replaces the picture under the same address; an answer kept from before would still have the
    // old size.
    ASSERT_TRUE(
        (engine::Image{8, 8, std::vector<uint8_t>(8 * 8 * 4, 9)}.savePng((folder / "server/live.png").string())));
    EXPECT_EQ(fetch({}), (Size{4, 4}));
    EXPECT_EQ(fetch({1, 0, 2, 3}), (Size{2, 3}));
    EXPECT_FALSE(fs::exists(folder / "files/live.png"));
}

TEST_F(WebPictureTest, MayLeaveTheStageFirst) {
    writeFile(folder / "server/a.png", readFile(folder / "p.png"));
    WebPicture* picture =
        show(WebPicture::create(server->getAddress("whole") + "/a.png", [](WebPicture*) { FAIL() << "nobody waits"; }));
    // The picture goes before the answer is handled. Its callback must then stay silent, yet the
    // download runs on and the file is kept for the next time.
    picture->removeFromParent();
    EXPECT_TRUE(engine::runUntil([this] { return fs::exists(folder / "files/a.png"); }));
}

}  // namespace
}  // namespace game
