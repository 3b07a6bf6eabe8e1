/*
 * Looks an item up by number in a small table and, if it is listed, gives it the number, name and
 * grade of a prize.
 */
#include "market/Prize.h"

#include <algorithm>

#include "core/Texts.h"
#include "model/Item.h"

namespace game {
namespace {

constexpr struct {
    int itemNo;
    int shownNo;  // whose picture a prize has that brings none
    const char* names[Item::MAX_GRADE];
} PRIZES[] = {
    {7, 1036, {"0291", "0292", "0293", "0294", "0295"}},
    {17, 1044, {"0966", "0967", "0968", "0969", "0970"}},
};

}  // namespace

bool nameAsPrize(Item& item, int rank) {
    const auto* prize = std::ranges::find(PRIZES, item.getNo(), [](const auto& row) { return row.itemNo; });
    if (prize == std::end(PRIZES)) return false;
    item.setNo(prize->shownNo);
    // A rank outside the table leaves name and grade alone, but the new number stays and the
    // result is still true.
    if (rank >= 1 && rank <= Item::MAX_GRADE) {
        item.setName(text(prize->names[rank - 1]));
        // Grades run against ranks: rank 1 gets MAX_GRADE, rank MAX_GRADE gets 1.
        item.setGrade(Item::MAX_GRADE + 1 - rank);
    }
    return true;
}

}  // namespace game
