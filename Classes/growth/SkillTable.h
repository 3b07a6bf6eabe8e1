#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Node.h"
#include "growth/SkillLines.h"
#include "toolkit/ListView.h"

namespace game {

// A box with what a skill does at its level and, beside it, at the next one.
class SkillTable : public Node {
public:
    static constexpr float HEIGHT = 105;

    static SkillTable* create(float width) { return make<SkillTable>(width); }

    bool init(float width);

    // Shown again, a skill keeps the reader's place.
    void show(const Skill& skill);

private:
    struct Row {
        std::optional<SkillLine> now;
        std::optional<SkillLine> next;
    };

    static Node* makeRow(const Row& row, RowPlace place);
    void readLines(const Skill& skill);

    int _skillNo = 0;
    std::vector<Row> _rows;
    ListView* _list = nullptr;
    Node* _notLearned = nullptr;
    Node* _isMastered = nullptr;
};

}  // namespace game
