#pragma once

#include <functional>
#include <vector>

#include "lobby/DungeonChoice.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "toolkit/Popup.h"

namespace game {

class DungeonSummary;
class WorldMap;
struct ChapterInfo;
struct ChapterSign;
struct DungeonSign;

enum class SelectMode {
    Filter,  // of the rooms that are shown: all chapters and dungeons will do
    Create,  // for a new room, into which the player must be allowed
    Edit,    // for an open room, into which all its members must be allowed
};

struct SelectDungeonOptions {
    SelectMode mode = SelectMode::Filter;
    int channelNo = 0;
    DungeonChoice choice = {};
    std::vector<RefPtr<Character>> members = {};  // of the open room
    std::function<void(const DungeonChoice& choice)> onChoose = {};
    std::function<void()> onClose = {};  // in any case, after the choice
};

// The choice of difficulty, chapter and dungeon on the map of the world.
class SelectDungeonLayer : public Popup {
public:
    static SelectDungeonLayer* create(SelectDungeonOptions options);

    bool init(SelectDungeonOptions options);

    const DungeonChoice& getChoice() const { return _options.choice; }

protected:
    void build() override;
    void onClickClose() override;

private:
    ChapterSign describeChapter(const ChapterInfo& chapter) const;
    DungeonSign describeDungeon(const Dungeon& dungeon) const;
    void makeTabs();
    void refreshTabs();
    void refreshSummary();

    bool mayEnter(int chapter) const;
    void travel(int chapter);
    void touchDungeon(int dNo);
    void chooseDifficulty(const std::string& difficulty);
    bool refusesHeroTab() const;

    void finish();
    bool refusesChoice() const;
    bool refusesMe(const Dungeon& dungeon) const;
    bool refusesMember(const Dungeon& dungeon) const;

    int getUndecided() const;

    SelectDungeonOptions _options;
    WorldMap* _map = nullptr;
    DungeonSummary* _summary = nullptr;
    Node* _tabs = nullptr;
};

}  // namespace game
