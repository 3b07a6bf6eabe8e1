#pragma once

#include <string>

#include "model/Currency.h"
#include "toolkit/ListPage.h"

namespace game {

class Structure;

// What a building does for the player at its grade, and what the next one brings and costs.
class StructureInfoLayer : public ListPage {
public:
    static StructureInfoLayer* create() { return make<StructureInfoLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void showGrades();
    void addGrade(Rect place, int grade, const std::string& title);
    void addCosts();
    void askToPay(Currency currency, int64_t price, const RefPtr<Control>& button);
    void onUpgraded(const ServerMessage& message);
    void onGrades(const ServerMessage& message);

    RefPtr<Structure> _structure;
    Node* _content = nullptr;
    RefPtr<Node> _question;
};

}  // namespace game
