/*
 * Puts a scripted guild on the village map and checks who is drawn there, how they react to server
 * messages, taps and zooming fingers, and where they walk. SetUp fills the shared game data and
 * answers the map's request for people; the tests then push messages into the village and look
 * people up by the texts drawn with them. Each test starts with lookAround("Naru"), which lets
 * time pass until that figure is there, since nobody can be tapped or compared before.
 */
#include <algorithm>

#include "engine/render/Sprite.h"
#include "engine/render/SpriteFrame.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/Player.h"
#include "support/ChildProcess.h"
#include "support/RunUntil.h"
#include "support/game/FindBuilding.h"
#include "support/game/VillageTest.h"
#include "toolkit/MapScrollView.h"
#include "village/MapLayer.h"
#include "village/MapPerson.h"

namespace game {
namespace {

// The player is number 5, of the guild's members Naru is in the village, Bora in the lobby and Dami away.
class MapPeopleTest : public VillageTest {
protected:
    void SetUp() override {
        VillageTest::SetUp();
        Files::getInstance()->setWritablePath(engine::getProjectPath("build/download/"));
        // Skins 1 and 9 are known here, so 9 can be put on later while 77 can't be drawn.
        gameData().setJobSkins(readRecords<JobSkin>(JsonDocument::parse(R"([{"js_no": 1}, {"js_no": 9}])")));
        gameData().setJobs(readRecords<Job>(JsonDocument::parse(R"([{"j_no": 1}])")));
        me->setName("Garam");
        me->setJob(gameData().findJob(1));
        me->setJobSkin(1);
        // Being in the village takes both channelNo 0 and is_online 1: Bora fails by the channel,
        // Dami by is_online.
        answer("getGuildPeopleForVillageMap", R"({"guildPeople": [
            {"c_no": 5, "c_name": "Garam", "j_no": 1, "c_jobSkin": 1, "channelNo": 0, "is_online": 1},
            {"c_no": 6, "c_name": "Naru", "j_no": 1, "c_jobSkin": 1, "channelNo": 0, "is_online": 1},
            {"c_no": 7, "c_name": "Bora", "j_no": 1, "c_jobSkin": 1, "channelNo": 2, "is_online": 1},
            {"c_no": 8, "c_name": "Dami", "j_no": 1, "c_jobSkin": 1, "channelNo": 0, "is_online": 0}]})");
    }
    void TearDown() override {
        VillageTest::TearDown();
        // The game data outlives a test, so its records are taken out again.
        gameData().setJobSkins({});
        gameData().setJobs({});
    }

    static void update(const std::string& type, const std::string& more) {
        receive(makeAnswer("updateGuildPeople", R"({"type": ")" + type + "\", " + more + "}"));
    }
    Node* nameOf(const std::string& name) const { return findText(village->getMapLayer(), name); }
    MapPerson* find(const std::string& name) const {
        // Climbs from the label to the figure that holds it. The result is null if the text isn't
        // drawn or if no MapPerson is above it.
        Node* node = nameOf(name);
        while (node && !dynamic_cast<MapPerson*>(node)) node = node->getParent();
        return dynamic_cast<MapPerson*>(node);
    }
    // Who is to be seen, once their pictures are there.
    std::string lookAround(const std::string& awaited) const {
        runUntil([&] { return find(awaited) != nullptr; });
        std::string people;
        // The names come out in this fixed order with a space after each, whatever the order in
        // which the figures appeared.
        for (const char* name : {"Garam", "Naru", "Bora", "Dami", "Sora"})
            if (find(name)) people += name + std::string(" ");
        return people;
    }
};

TEST_F(MapPeopleTest, ThoseOfTheGuildWhoAreInTheVillageStrollAboutIt) {
    EXPECT_EQ(lookAround("Naru"), "Garam Naru ");
    // Bora changes from channel 2 to 0 and appears, Naru goes to channel 3 and vanishes. Number 7
    // was never drawn before, so the map has to remember the details of absent members too.
    update("update", R"("cNo": 7, "channelNo": 0, "isOnline": 1)");
    update("update", R"("cNo": 6, "channelNo": 3, "isOnline": 1)");
    EXPECT_EQ(lookAround("Bora"), "Garam Bora ");
    update("add", R"("cNo": 9, "cName": "Sora", "j_no": 1, "cJobSkin": 1, "channelNo": 0, "isOnline": 1)");
    EXPECT_EQ(lookAround("Sora"), "Garam Bora Sora ");
    update("remove", R"("cNo": 7)");
    EXPECT_EQ(lookAround("Sora"), "Garam Sora ");
    // Nobody can see one whose clothes this device doesn't have.
    update("update", R"("cNo": 9, "channelNo": 0, "isOnline": 1, "cJobSkin": 77)");
    // Number 9 is a member without a figure now, and talking must cope with that.
    village->getMapLayer()->letMemberTalk(9, "Where am I?");
    EXPECT_EQ(lookAround("Garam"), "Garam ");
    // Losing the guild doesn't take the player's own figure away.
    announce("exileGuildMyCharacter");
    EXPECT_EQ(lookAround("Garam"), "Garam ");
}

TEST_F(MapPeopleTest, NewClothesAreSeenAtOnce) {
    lookAround("Naru");
    // The reference keeps the old figure alive after the map has dropped it, so that its parent
    // can still be asked for.
    const RefPtr<MapPerson> before = find("Naru");
    const MapPerson* mine = find("Garam");
    update("update", R"("cNo": 6, "channelNo": 0, "isOnline": 1, "cJobSkin": 9)");
    EXPECT_EQ(before->getParent(), nullptr);
    EXPECT_EQ(lookAround("Naru"), "Garam Naru ");
    // The same pointer as before: only the one who changed clothes is built anew.
    EXPECT_EQ(find("Garam"), mine);
}

// Their pictures are large.
TEST_F(MapPeopleTest, LeaveNoPicturesBehind) {
    const auto hasPicture = [] { return SpriteFrameCache::getInstance()->find("character_1_wait_0_0001.png"); };
    lookAround("Naru");
    EXPECT_TRUE(hasPicture());
    showScene(Scene::create());
    step();
    EXPECT_FALSE(hasPicture());
}

TEST_F(MapPeopleTest, WhoeverIsTappedFallsAndGetsUpAgain) {
    lookAround("Naru");
    // With an empty list the news window goes away by itself, so the tap below reaches the map.
    receive(makeAnswer("getNoticeList", R"({"noticeList": []})"));
    run(1.5f);
    MapPerson* me = find("Garam");
    // Lets time pass in steps of 0.1 seconds and stops as soon as the figure has left its place.
    // False means that it stood still for the whole span.
    const auto walks = [me](float seconds) {
        const Vec2 place = me->getPosition();
        for (float passed = 0; passed < seconds && me->getPosition() == place; passed += 0.1f) run(0.1f);
        return me->getPosition() != place;
    };
    tap(me->convertToStageSpace({0, 1}));
    // Someone who was tapped stays put for at least 4.8 seconds. The 60 seconds after that are
    // only an upper limit, as strollers may pause.
    EXPECT_FALSE(walks(4.8f));
    EXPECT_TRUE(walks(60));
}

// They are all over the village, and so are the fingers that zoom it.
TEST_F(MapPeopleTest, NobodyIsInTheWayOfAZoom) {
    lookAround("Naru");
    receive(makeAnswer("getNoticeList", R"({"noticeList": []})"));
    run(1.5f);
    const MapScrollView* view = village->getMapLayer()->findChild<MapScrollView>();
    const MapPerson* me = find("Garam");
    // Worked out anew for each touch, because both the figure and the zoom can change in between.
    const auto there = [me] { return me->convertToStageSpace({0, 1}); };
    // The first finger lands on the figure and is lifted without having moved, yet this isn't a
    // tap, because a second finger was down meanwhile.
    finger().touchBegan(0, there());
    finger().touchBegan(1, there() - Vec2{100, 0});
    finger().touchEnded(1, there() - Vec2{100, 0});
    finger().touchEnded(0, there());
    EXPECT_FALSE(me->isLying());

    tap(there());
    EXPECT_TRUE(me->isLying());
    EXPECT_GT(view->getZoom(), view->getMinScale());
    // A second tap at the same spot brings the view to its smallest scale within half a second,
    // though a figure is under the finger.
    tap(there());
    run(0.5f);
    EXPECT_FLOAT_EQ(view->getZoom(), view->getMinScale());
}

TEST_F(MapPeopleTest, WhatTheySayToTheGuildIsSeen) {
    lookAround("Naru");
    const auto say = [](int no, const std::string& type, const std::string& words) {
        // The words go into the JSON unescaped, so they mustn't contain quotation marks or
        // backslashes.
        receive(makeAnswer("chatMsg", R"({"cName": "", "cNo": )" + std::to_string(no) + R"(, "msgType": ")" + type +
                                          R"(", "msg": ")" + words + "\"}"));
    };
    say(6, "GUILD_CHAT", "Hello");
    say(6, "GUILD_CHAT", "Who comes along?");
    say(5, "NORMAL_CHAT", "Selling ore");
    say(7, "GUILD_CHAT", "Not me");
    // find() works with any text inside a figure, so equal pointers prove that the words hang on
    // Naru. The later sentence has replaced "Hello", the normal chat isn't shown, and number 7
    // isn't on the map.
    EXPECT_TRUE(find("Who comes along?") && find("Who comes along?") == find("Naru"));
    for (const char* words : {"Hello", "Selling ore", "Not me"}) EXPECT_FALSE(nameOf(words)) << words;
    run(10);
    EXPECT_FALSE(nameOf("Who comes along?"));
}

TEST_F(MapPeopleTest, NobodyWalksThroughBuildings) {
    lookAround("Naru");
    const auto isInside = [](Vec2 place) {
        return std::ranges::any_of(player().getStructureList(), [place](const auto& structure) {
            const Building* building = findBuilding(structure->getNo());
            // The forbidden square reaches from (-18, -30) to (18, 6) around the building's
            // position: an offset of (10, -20) is inside, (10, 10) is not. Structures without a
            // building on the map are skipped.
            return building && Rect{{-18, -30}, {36, 36}}.contains(place - building->getPosition());
        });
    };
    // Places are looked at once a second for two minutes. Both figures have to stay on the map,
    // since find() is used without a null check.
    for (int second = 0; second < 120; ++second) {
        run(1);
        for (const char* name : {"Garam", "Naru"}) EXPECT_FALSE(isInside(find(name)->getPosition())) << name;
    }
}

}  // namespace
}  // namespace game
