#pragma once

#include <vector>

#include "model/JobSkin.h"
#include "toolkit/ListPage.h"

namespace game {

// The looks of the character's job, side by side: to be bought, and worn.
class SkinLayer : public ListPage {
public:
    static SkinLayer* create() { return make<SkinLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    Node* makeColumn(JobSkin& skin, RowPlace place);
    Node* makeSkinButton(JobSkin& skin);
    bool isOwned(const JobSkin& skin) const;
    void buy(const JobSkin& skin);

    void onSkins(const ServerMessage& message);
    void onBought(const ServerMessage& message);
    void onWorn(const ServerMessage& message);

    std::vector<RefPtr<JobSkin>> _skins;
    std::vector<int> _ownedNos;
    int _chosenNo = 0;
};

}  // namespace game
