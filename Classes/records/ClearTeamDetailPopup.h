#pragma once

#include "records/ClearTeam.h"
#include "toolkit/Popup.h"

namespace game {

// One team's clear of a challenge dungeon: who fought, where, against whom, and how fast.
class ClearTeamDetailPopup : public Popup {
public:
    static ClearTeamDetailPopup* create(const ClearTeam& team) { return make<ClearTeamDetailPopup>(team); }
    bool init(const ClearTeam& team);

protected:
    void build() override;

private:
    void addMembers();
    void addDungeon();
    void addBoss(Node* box, float y);
    void addRecord(Node* box);

    ClearTeam _team;
};

}  // namespace game
