/*
 * Checks the pictures made from records of the server: guild emblems, effects and dungeon
 * thumbnails. Records are built from short JSON texts and handed to the toolkit's make functions,
 * whose nodes are then examined. The effects need a sheet on disk, which their test writes and
 * deletes itself.
 */
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/Guild.h"
#include "support/game/RecordTest.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/EmblemPicture.h"

namespace game {
namespace {

using RecordPicturesTest = RecordTest;

TEST_F(RecordPicturesTest, EmblemsNeedAllTheirParts) {
    const Sprite* none = Sprite::create("emblem_bg.png");
    // A guild number of 0, a missing emblem or a single part of 0 each lead to the empty picture,
    // even beside a special one. A special emblem is one sprite; an ordinary one carries two more
    // as children.
    struct Case {
        const char* json;
        bool empty;
        int layers;
    } cases[] = {
        {"{'g_no':0,'g_emblem':{'shape':1,'pattern':1,'frame':1,'sigil':1}}", true, 0},
        {"{'g_no':1}", true, 0},
        {"{'g_no':1,'g_emblem':{'special':3,'shape':1,'pattern':1,'frame':1,'sigil':0}}", true, 0},
        {"{'g_no':1,'g_emblem':{'special':3,'shape':1,'pattern':1,'frame':1,'sigil':1}}", false, 0},
        {"{'g_no':1,'g_emblem':{'shape':1,'pattern':1,'frame':1,'sigil':1}}", false, 2},
    };
    for (const Case& c : cases) {
        const Sprite* emblem = makeEmblemPicture(*make<Guild>(c.json));
        ASSERT_TRUE(emblem) << c.json;
        EXPECT_EQ(emblem->getFrame() == none->getFrame(), c.empty) << c.json;
        EXPECT_EQ(emblem->getChildrenCount(), c.layers) << c.json;
    }
}

// Two frames, red and green, in the folder of the downloads.
TEST_F(RecordPicturesTest, EffectsEndAsTheirTypeSays) {
    // 4 x 2 pixels of four bytes make 32. All are 255, so the sheet is plain white and the red
    // checked below comes from the record's colour.
    Image sheet{4, 2, std::vector<uint8_t>(32, 255)};
    const std::string folder = Files::getInstance()->getWritablePath() + "effect";
    std::filesystem::create_directories(folder);
    ASSERT_TRUE(sheet.savePng(folder + "/effect_1.png"));

    const auto isLeftAfter = [](const char* type, float seconds) {
        auto effect = make<Effect>("{'img_no':1,'frame_cnt':2,'dpu_ms':100,'color':'255:0:0','type':'" +
                                   std::string(type) + "'}");
        auto* parent = Node::create();
        scene()->addChild(parent);
        parent->addChild(makeEffectSprite(*effect, 1, 0.3f));
        EXPECT_EQ(parent->findChild<Sprite>()->getColor(), (Color3B{255, 0, 0}));
        run(seconds);
        return parent->getChildrenCount() == 1;
    };
    // Two frames of 100 ms last 0.2 seconds. A hit leaves then, a blast 0.3 seconds later, the
    // time passed to makeEffectSprite, so at 0.5. A bullet stays until somebody removes it.
    EXPECT_TRUE(isLeftAfter("BULLET", 2));
    EXPECT_TRUE(isLeftAfter("HIT", 0.15f));
    EXPECT_FALSE(isLeftAfter("HIT", 0.25f));
    EXPECT_TRUE(isLeftAfter("BLAST", 0.45f));
    EXPECT_FALSE(isLeftAfter("BLAST", 0.55f));
    EXPECT_FALSE(isLeftAfter("EXCEP1", 0.25f));
    // The next test counts on there being no downloaded effects.
    std::filesystem::remove_all(folder);
}

TEST_F(RecordPicturesTest, DoWithoutDownloads) {
    for (const DungeonThumb thumb : {DungeonThumb::Cost, DungeonThumb::Name, DungeonThumb::SmallName})
        EXPECT_TRUE(makeDungeonThumb(*make<Dungeon>("{'d_imgNo':1}"), thumb));
    // Without frames it is made of particles.
    EXPECT_EQ(makeEffectSprite(*make<Effect>("{'type':'TILE'}"))->getChildrenCount(), 1);
    EXPECT_EQ(makeEffectSprite(*make<Effect>("{'frame_cnt':6,'type':'HIT'}")), nullptr);
    // An absurd number of frames must be refused before anything is built for it.
    EXPECT_EQ(makeEffectAnimation(*make<Effect>("{'frame_cnt':2000000000,'type':'HIT'}"), 1), nullptr);
}

}  // namespace
}  // namespace game
