/*
 * Tests the way of pictures from files to the screen: sheets with trimmed and turned frames,
 * shared textures, damaged files, decoding ahead, bitmap fonts and shaders. Tests write small
 * files into a temporary folder with one part for shipped resources and one for downloads, call
 * index() to make them known, then draw and compare single pixels. The texture and frame caches
 * are singletons that outlive a test, so setup and teardown clear them. Teardown removes sheets by
 * their shipped names only; a test that adds one under a download path removes it itself.
 */
#include <unistd.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <functional>
#include <random>

#include "engine/base/Log.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Shader.h"
#include "engine/render/Sprite.h"
#include "engine/render/SpriteFrame.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Files.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "support/RenderTest.h"
#include "support/RunUntil.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr Color4B YELLOW{255, 255, 0};
constexpr Color4B CLEAR{0, 0, 0, 0};

// 8 x 12 pixels, each quarter in a colour of its own.
Color4B quarters(int x, int y) {
    // Rows count from the top: red is upper left, green upper right, blue lower left and yellow
    // lower right.
    return y < 6 ? (x < 4 ? RED : GREEN) : (x < 4 ? BLUE : YELLOW);
}

// Pictures and sheets in a resource folder of their own.
class PictureTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        // The process id keeps test processes that run at the same time out of each other's files.
        _folder = fs::temp_directory_path() / ("picture-test-" + std::to_string(getpid()));
        fs::create_directories(_folder / "root");
        fs::create_directories(_folder / "downloads");
        // Tests use the same file names again, and a texture cached under such a name would hide
        // the new file.
        TextureCache::getInstance()->removeAll();
    }
    void TearDown() override {
        for (const char* sheet : {"sheet.plist", "other.plist"}) SpriteFrameCache::getInstance()->removeSheet(sheet);
        TextureCache::getInstance()->removeAll();
        fs::remove_all(_folder);
        RenderTest::TearDown();
    }

    // The two folders behave differently: a missing or broken shipped picture still gives a
    // visible sprite, a download gives null.
    std::string shipped(const std::string& name) const { return _folder / "root" / name; }
    std::string downloaded(const std::string& name) const { return _folder / "downloads" / name; }
    void write(const std::string& name, const std::string& content) { files()->write(shipped(name), content); }
    // Makes what was written known.
    void index() {
        files()->setResourceRoot(_folder / "root");
        files()->setWritablePath(_folder / "downloads");
    }

    // A sheet with the quarters upright at (4, 4) and turned clockwise at (20, 4), both trimmed from 12 x 20 pixels.
    void writeSheet(const std::string& name, const std::string& frames) {
        // The turned copy is 12 wide and 8 high. Its upper left pixel (20, 4) reads quarters(0,
        // 11), which is blue: a clockwise turn brings the lower left corner to the upper left.
        makeImage(64, 32, [](int x, int y) {
            if (x >= 4 && x < 12 && y >= 4 && y < 16) return quarters(x - 4, y - 4);
            if (x >= 20 && x < 32 && y >= 4 && y < 12) return quarters(y - 4, 11 - (x - 20));
            return CLEAR;
        }).savePng(shipped(name + ".png"));
        write(name + ".plist", "<plist><dict><key>texture</key><string>" + name +
                                   ".png</string><key>frames</key><dict>" + frames + "</dict></dict></plist>");
    }
    // Width and height are those of the upright picture even if it is turned in the sheet. In the
    // source of 12 x 20 pixels, offsets 2 and 6 leave 6 pixels free above and 12 - 2 - 8 = 2 and
    // 20 - 6 - 12 = 2 at the right and below.
    static std::string frame(const std::string& name, int x, int y, int width = 8, int height = 12,
                             bool rotated = false) {
        const auto number = [](const char* key, int value) {
            return std::string("<key>") + key + "</key><integer>" + std::to_string(value) + "</integer>";
        };
        return "<key>" + name + "</key><dict>" + number("x", x) + number("y", y) + number("width", width) +
               number("height", height) + number("offsetX", 2) + number("offsetY", 6) + number("sourceWidth", 12) +
               number("sourceHeight", 20) + "<key>rotated</key>" + (rotated ? "<true/>" : "<false/>") + "</dict>";
    }

    static Files* files() { return Files::getInstance(); }
    static SpriteFrameCache* frames() { return SpriteFrameCache::getInstance(); }

private:
    fs::path _folder;
};

TEST_F(PictureTest, TurnedAndTrimmedFramesLookLikeTheirPicture) {
    writeSheet("sheet", frame("upright.png", 4, 4) + frame("turned.png", 20, 4, 8, 12, true));
    index();
    ASSERT_TRUE(frames()->addSheet("sheet.plist"));

    for (const char* name : {"upright.png", "turned.png"}) {
        SCOPED_TRACE(name);
        Sprite* sprite = Sprite::create(name);
        // The size is that of the untrimmed source, 12 x 20 pixels at two pixels a point.
        EXPECT_EQ(sprite->getContentSize(), (Size{6, 10}));
        sprite->setAnchorPoint({0, 0});
        sprite->setPosition(100, 100);
        scene()->addChild(sprite);
        draw();
        // 3 points are left free above, 1 at the sides and below.
        EXPECT_EQ(colorAt(101, 106.5f), RED);
        EXPECT_EQ(colorAt(104.5f, 106.5f), GREEN);
        EXPECT_EQ(colorAt(101, 101), BLUE);
        EXPECT_EQ(colorAt(104.5f, 101), YELLOW);
        EXPECT_EQ(colorAt(100.5f, 106), BLACK);
        EXPECT_EQ(colorAt(103, 107), BLACK);

        // Flipping mirrors the whole source with its free margins, not just the trimmed picture.
        // The 3 free points are now below, so the picture moves from 101 to 107 up to 103 to 109.
        sprite->setFlippedX(true);
        sprite->setFlippedY(true);
        draw();
        EXPECT_EQ(colorAt(101, 108.5f), YELLOW);
        EXPECT_EQ(colorAt(104.5f, 103.5f), RED);
        sprite->removeFromParent();

        // A part counts from the picture's upper-left corner, wherever it lies in the sheet.
        Sprite* part = Sprite::create(findPicture(name)->getPart({3, 3, 2, 6}));
        // The part is the right half of the picture. Centred on (200, 100) it covers 199 to 201
        // and 97 to 103, green above 100 and yellow below.
        part->setPosition(200, 100);
        scene()->addChild(part);
        draw();
        EXPECT_EQ(colorAt(199.5f, 102), GREEN);
        EXPECT_EQ(colorAt(200.5f, 98), YELLOW);

        // The pixels come back upright and with their margins, also for the turned frame: (2, 6)
        // is the first coloured pixel, (9, 17) the last, and (1, 6) is still margin.
        const auto pixels = TextureCache::getInstance()->getPixels(name);
        ASSERT_TRUE(pixels);
        EXPECT_EQ(pixels->width, 12);
        EXPECT_EQ(colorOf(*pixels, 2, 6), RED);
        EXPECT_EQ(colorOf(*pixels, 9, 17), YELLOW);
        EXPECT_EQ(colorOf(*pixels, 1, 6).a, 0);
    }
}

TEST_F(PictureTest, FramesStayWhileASheetStillBringsThem) {
    writeSheet("sheet", frame("shared.png", 4, 4) + frame("own.png", 4, 4));
    writeSheet("other", frame("shared.png", 4, 4));
    index();
    frames()->addSheet("sheet.plist");
    // Adding a sheet twice counts once, so the single removal below ends it. own.png goes with it,
    // while shared.png stays because the other sheet brings it too.
    frames()->addSheet("sheet.plist");
    frames()->addSheet("other.plist", true);
    frames()->removeSheet("sheet.plist");
    EXPECT_TRUE(frames()->find("shared.png"));
    EXPECT_FALSE(frames()->find("own.png"));
    frames()->removeSheet("other.plist");
    EXPECT_FALSE(frames()->find("shared.png"));
}

TEST_F(PictureTest, MissingPicturesAreVisibleOnlyWhereTheyWereShipped) {
    index();
    // A sprite is made even for a shipped name without a file, so only pictureExists tells whether
    // there is a picture.
    EXPECT_TRUE(Sprite::create("nowhere.png"));
    EXPECT_FALSE(pictureExists("nowhere.png"));
    EXPECT_FALSE(Sprite::create(downloaded("face.png")));

    // The download is found without another index(), and the failed attempt before must not be
    // remembered.
    makeImage(4, 4, quarters).savePng(downloaded("face.png"));
    const Sprite* face = Sprite::create(downloaded("face.png"));
    ASSERT_TRUE(face);
    EXPECT_EQ(face->getContentSize(), (Size{2, 2}));
}

TEST_F(PictureTest, BrokenFilesDoNoHarm) {
    makeImage(40, 40, quarters).savePng(shipped("whole.png"));
    const std::string whole = *files()->readText(shipped("whole.png"));
    std::string huge = whole;
    // In a PNG, bytes 16 and 20 are the highest bytes of width and height. The header now claims
    // 0x7F000028 = 2130706472 pixels each way, so nothing may be allocated on its word.
    huge[16] = huge[20] = '\x7F';
    // Nothing at all, another format, a PNG cut in its header, one cut in its data, one with huge
    // measures and the mere start of a JPEG. The last needs its length given, as it holds a zero
    // byte.
    const std::string files_[] = {"",
                                  "GIF89a",
                                  whole.substr(0, 30),
                                  whole.substr(0, whole.size() / 2),
                                  huge,
                                  std::string("\xFF\xD8\xFF\xE0\0\x10JFIF", 10)};
    for (size_t i = 0; i < std::size(files_); ++i) {
        SCOPED_TRACE(i);
        const std::string name = "broken" + std::to_string(i) + ".png";
        write(name, files_[i]);
        files()->write(downloaded(name), files_[i]);
        // Each round adds a shipped file, which has to be made known before it is used.
        index();
        Sprite* sprite = Sprite::create(name);
        ASSERT_TRUE(sprite);
        scene()->addChild(sprite);
        EXPECT_FALSE(Sprite::create(downloaded(name)));
    }
    draw();

    // The rate asks for far more particles than maxParticles allows. With a life of 9 seconds none
    // ends within the step, so exactly 10 are left.
    write("storm.plist",
          "<plist><dict><key>maxParticles</key><integer>10</integer><key>life</key><real>9</real>"
          "<key>emissionRate</key><real>1e30</real></dict></plist>");
    write("sheet.plist", "<plist><dict><key>texture</key>");
    index();
    ParticleSystem* storm = ParticleSystem::create("storm.plist");
    scene()->addChild(storm);
    step();
    EXPECT_EQ(storm->getParticleCount(), 10);
    EXPECT_FALSE(frames()->addSheet("sheet.plist"));
    EXPECT_FALSE(frames()->addSheet("nowhere.plist"));
    // The sheet is 64 pixels wide. "beyond" ends at 60 + 8 = 68, and "turned beyond" at 54 + 12 =
    // 66, though its unturned width would fit. The entry "odd" is no dictionary. Each bad entry is
    // dropped alone, so the good frame still arrives.
    writeSheet("sheet", frame("beyond.png", 60, 4) + frame("before.png", -4, 4) +
                            frame("large.png", 4, 4, 2000000000, 12) + frame("turned beyond.png", 54, 4, 8, 12, true) +
                            "<key>odd</key><string/>" + frame("good.png", 4, 4));
    index();
    EXPECT_TRUE(frames()->addSheet("sheet.plist"));
    EXPECT_TRUE(frames()->find("good.png"));
    for (const char* name : {"beyond.png", "before.png", "large.png", "turned beyond.png", "odd"})
        EXPECT_FALSE(frames()->find(name)) << name;
}

TEST_F(PictureTest, BrokenFontsLeaveTheTextReadable) {
    const std::string good = std::string(std::getenv("GAME_RESOURCES")) + "/fonts/NanumBarunGothic.ttf";
    const std::string whole = files()->readText(good).value_or("");
    // Makes sure that the font was really read; otherwise the cut copies below would all be empty.
    ASSERT_GT(whole.size(), 100000u);
    fs::create_directories(shipped("fonts"));
    // The intact font has to lie in this test's own root, because index() turns away from the
    // game's resources and the labels need something to fall back to.
    fs::copy_file(good, shipped("fonts/NanumBarunGothic.ttf"), fs::copy_options::overwrite_existing);
    std::string noise = whole;
    // A fixed seed makes the same damage in each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int i = 0; i < 20000; ++i) noise[random() % noise.size()] = static_cast<char>(random());
    const std::string broken[] = {"", "no font", whole.substr(0, 300), whole.substr(0, whole.size() / 2), noise};
    for (size_t i = 0; i < std::size(broken); ++i) write("fonts/broken" + std::to_string(i) + ".ttf", broken[i]);
    index();
    for (size_t i = 0; i < std::size(broken); ++i) {
        Label* label = Label::create({.text = "Sword 검", .font = "broken" + std::to_string(i), .size = 20});
        label->setPosition(100, 100);
        scene()->addChild(label);
        draw();
        // The empty name stands for the default font. A damaged font that still opens may have
        // widths of its own, so the text only has to come within 20 points.
        EXPECT_NEAR(label->getWidth(), Label::getNaturalWidth("Sword 검", "", 20), 20) << i;
        label->removeFromParent();
    }
}

TEST_F(PictureTest, DownloadsSurviveRandomDamage) {
    writeSheet("sheet", frame("upright.png", 4, 4) + frame("turned.png", 20, 4, 8, 12, true));
    index();
    const std::string resources = std::string(std::getenv("GAME_RESOURCES")) + "/";
    makeImage(40, 40, quarters).savePng(downloaded("sheet.png"));
    // Each case names an intact file, how many damaged copies to try and what to do with each.
    // Apart from the check that the original was read, nothing is compared: the test passes if all
    // copies are used without a crash or a hang.
    const struct {
        std::string original;
        int rounds;
        std::function<void(const std::string&)> use;
    } cases[] = {
        {downloaded("sheet.png"), 2000, [](const std::string& path) { Image::load(path); }},
        {resources + "images/background/map_bg.jpg", 30, [](const std::string& path) { Image::load(path); }},
        {shipped("sheet.plist"), 2000,
         [this](const std::string& path) {
             frames()->addSheet(path);
             // Damage can cost the sheet one frame, both or none, so each is looked up before use.
             for (const char* name : {"upright.png", "turned.png"})
                 if (SpriteFrame* found = frames()->find(name)) scene()->addChild(Sprite::create(found));
             step();
             // Called even if the sheet was refused, and keeps frames of one round from reaching
             // the next.
             frames()->removeSheet(path);
         }},
        {resources + "particle/spark.plist", 1000,
         [this](const std::string& path) {
             scene()->addChild(ParticleSystem::create(path));
             // Four steps of 0.3 seconds let particles appear, move and perhaps end under the
             // damaged values.
             for (int i = 0; i < 4; ++i) step(0.3f);
         }},
        {resources + "bmFonts/numberFont.fnt", 200,
         [this](const std::string& path) {
             scene()->addChild(BitmapLabel::create({.text = "0123456789", .font = path}));
             step();
         }},
    };
    // Thousands of broken files would otherwise fill the log with warnings.
    setLogLevel(LogLevel::Error);
    std::mt19937 random(1);
    for (const auto& [original, rounds, use] : cases) {
        const std::string whole = files()->readText(original).value_or("");
        // An empty file would also make the remainder by its size below a division by zero.
        ASSERT_FALSE(whole.empty()) << original;
        for (int round = 0; round < rounds; ++round) {
            std::string damaged = whole;
            for (int i = 0; i < 20; ++i) {
                // Texts mostly stay readable, with numbers that nobody expects.
                char& byte = damaged[random() % damaged.size()];
                const bool isNumber = std::isdigit(static_cast<unsigned char>(byte));
                // Ten digits, a minus, an exponent and a point: 120 can become 1-0, 1e0 or 1.0.
                // Other bytes change only once in 50 hits, so tags and keys mostly survive.
                if (isNumber) byte = "0123456789-e."[random() % 13];
                if (!isNumber && random() % 50 == 0) byte = static_cast<char>(random());
            }
            // Every tenth round also cuts the file, at worst to nothing.
            if (round % 10 == 0) damaged.resize(random() % damaged.size());
            // The round goes in front of the file name, as in "7spark.plist", so no cache can
            // answer with an earlier copy, and the ending stays.
            const std::string path = downloaded(std::to_string(round) + original.substr(original.rfind('/') + 1));
            // The temporary stream closes at the end of this statement, so the file is complete
            // before it is used.
            std::ofstream(path, std::ios::binary) << damaged;
            use(path);
            files()->remove(path);
            scene()->removeAllChildren();
        }
    }
    setLogLevel(LogLevel::Info);
}

TEST_F(PictureTest, SmallPicturesAreDrawnTogetherWithCleanEdges) {
    index();
    constexpr int COUNT = 20;
    // Neighbours differ in colour, so a pixel taken from the next picture in a shared texture
    // would show.
    const auto colorOfNumber = [](int number) { return number % 2 ? RED : GREEN; };
    for (int i = 0; i < COUNT; ++i) {
        const std::string name = downloaded(std::to_string(i) + ".png");
        makeImage(8, 8, [&](int, int) { return colorOfNumber(i); }).savePng(name);
        Sprite* sprite = Sprite::create(name);
        // 8 pixels are 4 points, enlarged to 13.2, so a sprite reaches 6.6 points from its centre
        // and the samples at 6 lie just inside its edges.
        sprite->setScale(3.3f);
        sprite->setPosition(20.0f * static_cast<float>(i) + 20, 100);
        scene()->addChild(sprite);
    }
    draw();
    // Twenty files in one draw call are only possible if their pictures share a texture.
    EXPECT_EQ(renderer().getDrawCalls(), 1);
    for (int i = 0; i < COUNT; ++i)
        for (const float edge : {-6.0f, 0.0f, 6.0f})
            EXPECT_EQ(colorAt(20.0f * static_cast<float>(i) + 20 + edge, 100 + edge), colorOfNumber(i)) << i;

    // A new file of the same name counts once the old picture is let go; what is shown stays.
    makeImage(8, 8, [](int, int) { return BLUE; }).savePng(downloaded("0.png"));
    // Each call puts a new sprite over the one before it at the same place, so the colour read is
    // that of the newest.
    const auto colorOfFirst = [&] {
        Sprite* sprite = Sprite::create(downloaded("0.png"));
        sprite->setPosition(20, 200);
        scene()->addChild(sprite);
        draw();
        return colorAt(20, 200);
    };
    // Still green, as the cache answers by name and does not look at the file again.
    EXPECT_EQ(colorOfFirst(), GREEN);
    TextureCache::getInstance()->remove(downloaded("0.png"));
    EXPECT_EQ(colorOfFirst(), BLUE);
    // The first sprite keeps its old pixels although the cache has let them go.
    EXPECT_EQ(colorAt(20, 100), GREEN);
}

TEST_F(PictureTest, PicturesAndSheetsAreDecodedAhead) {
    writeSheet("sheet", frame("upright.png", 4, 4));
    index();
    // Counts only the expected outcomes, a sheet that was added and a missing picture that gives
    // null, so 2 means that both callbacks came and were right.
    int answers = 0;
    frames()->addSheetAhead("sheet.plist", [&](bool added) { answers += added ? 1 : 0; });
    TextureCache::getInstance()->loadAhead("nowhere.png", [&](Texture* texture) { answers += texture ? 0 : 1; });
    // The frames between the short sleeps let the answers arrive; the bound of 2000 rounds ends
    // the test if one never does.
    for (int i = 0; i < 2000 && answers < 2; ++i) {
        usleep(1000);
        step();
    }
    EXPECT_EQ(answers, 2);
    // Centred on the origin, the sprite shows its picture from -2 to 2 across and -4 to 2 upwards,
    // which puts (1, 0) in the green quarter. The point (-1, -1) is off the screen, where colorAt
    // gives CLEAR.
    scene()->addChild(Sprite::create("upright.png"), 0);
    draw();
    EXPECT_EQ(colorAt(-1, -1), CLEAR);
    EXPECT_EQ(colorAt(1, 0), GREEN);
}

// A figure has a sheet for each motion, and many are never seen.
TEST_F(PictureTest, DownloadedSheetsAreDecodedWhenTheyAreShown) {
    writeSheet("sheet", frame("upright.png", 4, 4));
    // writeSheet writes to the shipped folder only, so both files are moved.
    for (const char* file : {"sheet.plist", "sheet.png"}) fs::rename(shipped(file), downloaded(file));
    makeImage(12, 20, [](int, int) { return BLUE; }).savePng(shipped("before.png"));
    index();
    Sprite* sprite = Sprite::create("before.png");
    scene()->addChild(sprite);
    draw();
    ASSERT_TRUE(frames()->addSheet(downloaded("sheet.plist")));
    // Adding the sheet makes its frames known but does not start decoding the image.
    EXPECT_FALSE(TextureCache::getInstance()->isLoading());

    // Showing the frame is what starts the decoding.
    sprite->setFrame(frames()->find("upright.png"));
    draw();
    EXPECT_EQ(colorAt(1, 0), BLUE) << "the picture before it stays meanwhile";
    EXPECT_TRUE(runUntil([] { return !TextureCache::getInstance()->isLoading(); }));
    draw();
    EXPECT_EQ(colorAt(1, 0), GREEN);
    // Lets the first sheet go, so that the next part starts with an image that is not decoded yet.
    frames()->removeSheet(downloaded("sheet.plist"));

    // One that has broken since is not waited for.
    ASSERT_TRUE(frames()->addSheet(downloaded("sheet.plist")));
    // 40 bytes keep the PNG's signature and header, 33 bytes together, but no usable pixels. The
    // cut comes after the sheet was added, so only decoding can notice it.
    fs::resize_file(downloaded("sheet.png"), 40);
    sprite->setFrame(frames()->find("upright.png"));
    draw();
    EXPECT_TRUE(runUntil([] { return !TextureCache::getInstance()->isLoading(); }));
    draw();
    // The draw before must not start the failed image again, or loading would never come to an
    // end.
    EXPECT_FALSE(TextureCache::getInstance()->isLoading());
    EXPECT_NE(colorAt(1, 0), GREEN);
    frames()->removeSheet(downloaded("sheet.plist"));
}

// As when the game comes back to a screen that the device has taken away.
TEST_F(PictureTest, PicturesDecodedAheadForANewWindowLookAsBefore) {
    // A translucent white shows if decoding ahead treats alpha differently from ordinary loading,
    // which an opaque colour would hide.
    makeImage(200, 200, [](int, int) { return Color4B{255, 255, 255, 40}; }).savePng(shipped("glass.png"));
    index();
    scene()->addChild(Sprite::create("glass.png"));
    // It shares its texture with others.
    makeImage(8, 8, [](int, int) { return GREEN; }).savePng(downloaded("small.png"));
    Sprite* small = Sprite::create(downloaded("small.png"));
    small->setPosition(200, 200);
    scene()->addChild(small);
    draw();
    const Color4B before = colorAt(5, 5);

    closeWindow();
    ASSERT_TRUE(openWindow({.title = "Test", .size = {960, 640}, .hidden = true}));
    bool isDecoded = false;
    TextureCache::getInstance()->loadAhead("glass.png", [&](Texture*) { isDecoded = true; });
    // With drawing off, no frame can load the picture the ordinary way before the decoded one
    // arrives.
    director()->setDrawing(false);
    for (int i = 0; i < 2000 && !isDecoded; ++i) {
        usleep(1000);
        step();
    }
    director()->setDrawing(true);
    draw();
    EXPECT_EQ(colorAt(5, 5), before);
    // The small picture was not loaded ahead and has to come back by itself in the new window.
    EXPECT_EQ(colorAt(200, 200), GREEN);
}

TEST_F(PictureTest, BitmapLettersFollowTheirFile) {
    // The left half serves as the digit 1 in red, the right half as 2 in green.
    makeImage(16, 8, [](int x, int) { return x < 8 ? RED : GREEN; }).savePng(shipped("digits.png"));
    // Ids 49 to 51 are the characters 1 to 3. The entry for 3 has impossible values, and the last
    // two lines hold no usable letter; none of them may spoil the good ones.
    write("digits.fnt",
          "common lineHeight=12 base=10\npage id=0 file=\"digits.png\"\n"
          "char id=49 x=0 y=0 width=8 height=8 xoffset=2 yoffset=2 xadvance=12\n"
          "char id=50 x=8 y=0 width=8 height=8 xoffset=0 yoffset=2 xadvance=8\n"
          "char id=51 x=900 y=-5 width=-8 height=99999999999 xoffset=x\nchar\nchar id=\n");
    index();
    BitmapLabel* label = BitmapLabel::create({.text = "12?\n2", .font = "digits.fnt", .align = HAlign::Right});
    // The advances 12 + 8 make 20 pixels, or 10 points, and two lines of 12 pixels make 12 points.
    // The question mark has no letter and adds nothing.
    EXPECT_EQ(label->getContentSize(), (Size{10, 12}));
    label->setAnchorPoint({0, 0});
    scene()->addChild(label);
    draw();
    // The 1 starts 2 pixels from the left and the top, so it covers 1 to 5 across and 7 to 11
    // upwards.
    EXPECT_EQ(colorAt(1, 10), RED);
    EXPECT_EQ(colorAt(4.5f, 7.5f), RED);
    EXPECT_EQ(colorAt(0.5f, 10), BLACK);
    EXPECT_EQ(colorAt(6, 10), GREEN);
    // The second line is 4 points wide and stands at the right, from 6 to 10.
    EXPECT_EQ(colorAt(6, 4), GREEN);
    EXPECT_EQ(colorAt(5.5f, 4), BLACK);

    // "12" takes 10 of the 11 points, so the next 1 opens a second line. The width is the given
    // one, not that of the longest line.
    EXPECT_EQ(BitmapLabel::create({.text = "1213", .font = "digits.fnt", .width = 11})->getContentSize(),
              (Size{11, 12}));
    EXPECT_EQ(BitmapLabel::create({.text = "12", .font = "nowhere.fnt"})->getWidth(), 0);
}

TEST_F(PictureTest, ShadersChangeThePixelsOfOneSprite) {
    // The shader lies in the game's resources, not in this test's folder.
    Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
    for (const float x : {20.0f, 40.0f}) {
        Sprite* sprite = Sprite::create(makeTexture(8, 8, {0, 255, 0}));
        sprite->setPosition(x, 20);
        if (x > 30) sprite->setShader(Shader::get("greyScale.fsh"));
        scene()->addChild(sprite);
    }
    draw();
    EXPECT_EQ(colorAt(20, 20), GREEN);
    const Color4B grey = colorAt(40, 20);
    // Green counts for about 0.587 in the usual formula for brightness, and 0.587 * 255 is about
    // 150.
    EXPECT_NEAR(grey.r, 150, 2);
    EXPECT_EQ(grey.r, grey.b);
}

}  // namespace
}  // namespace engine
