/*
 * Turns an item's data into rows of text and stacks them into one column. makeItemDetails picks
 * the rows by item type: equipment gets its ability, options, durability, magic and set, a recipe
 * its materials and magic. The helpers above it build one kind of row each and read the item and
 * the game data without changing them. A helper with nothing to tell adds no row, and a column
 * without rows becomes null, so callers have to test the result.
 */
#include "inventory/ItemDetails.h"

#include <algorithm>
#include <string>
#include <vector>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "model/ItemOption.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 8;
constexpr float GAP = 3;
constexpr float INDENT = 8;

constexpr Color3B BETTER{0, 255, 0};
constexpr Color3B ORIGINAL_OPTION{255, 0, 0};

// Above this level each further one opens one more option, the last one first.
constexpr int LEVEL_BEFORE_OPTIONS = 6;

// --- Ability ---

Label* makeComparison(const Item& item, const Item& worn) {
    // The sign tells the direction and not whether it is good. A rune of 20 against a worn one of
    // 25 gives -5, shown as "(-5)" in the colour for better; any other part with the same numbers
    // gets coral.
    const int gain = item.getBaseAbility() - worn.getBaseAbility();
    if (gain == 0) return makeLabel("(=)", FONT_SIZE);
    // A rune's ability is the time to wait for it.
    const bool isBetter = item.getPart() == "RUNE" ? gain < 0 : gain > 0;
    // A negative number brings its own minus sign, so the format adds a sign for gains alone.
    return makeLabel(formatText(gain > 0 ? "(+%d)" : "(%d)", gain), FONT_SIZE, isBetter ? BETTER : COLOR_CORAL);
}

Node* makeAbility(const Item& item, const Item* worn) {
    const std::string unit = item.getPart() == "RUNE" ? text("0421") : "";
    std::vector<Node*> parts{
        makeLabel(item.getBaseAbilityKind() + " " + std::to_string(item.getBaseAbility()) + unit, FONT_SIZE,
                  COLOR_PALE_GREEN),
        makeLabel("[" + std::to_string(item.getPlainAbility()) + "]", 6),
    };
    if (worn) parts.push_back(makeComparison(item, *worn));
    return sideBySide(parts, 2);
}

// --- Options ---

struct OptionLook {
    Color3B text = WHITE;
    Color3B bullet = WHITE;
    bool hasBullet = false;
};

// The index must lie within the option list, or the subtraction below wraps around. An option
// opened by level is tested first and so keeps its look even if it is also an original one.
OptionLook getOptionLook(const Item& item, size_t index) {
    const std::vector<int>& options = item.getOptionList();
    const std::vector<int>& original = item.getOriginalOptionList();
    // Counts from the end, with 1 for the last option. With four options, enchant 7 gives 7 - 6 =
    // 1 and marks index 3, and enchant 8 marks index 2 as well.
    const int fromLast = static_cast<int>(options.size() - index);
    if (item.getEnchant() - LEVEL_BEFORE_OPTIONS >= fromLast) return {COLOR_ICE_BLUE, ORIGINAL_OPTION, true};
    // An option that differs from the original at the same place, or has no original there, stays
    // white and without a bullet.
    if (index >= original.size() || original[index] != options[index]) return {};
    // The bullet turns yellow when the item's grade is now below its original one.
    return {WHITE, item.getGrade() < item.getOriginalGrade() ? COLOR_YELLOW : ORIGINAL_OPTION, true};
}

// --- Recipes and magic ---

std::string listMaterials(const Item& recipe) {
    std::string list;
    for (const Item::Material& material : recipe.getMaterialList())
        list += (list.empty() ? "" : ", ") + material.name + " (" + std::to_string(material.count) + ")";
    // Two materials, A three times and B once, read "A (3), B (1)" behind the leading text.
    return text("0558") + list;
}

// Empty without magic.
std::string describeMagic(const Item& item) {
    // A recipe is found by its own item number, other items by the number of the magic they carry.
    // The first match ends the search.
    const bool isRecipe = item.getType() == "RECIPE";
    for (const MagicEnchantInfo& magic : gameData().getMagicEnchants()) {
        if (isRecipe ? magic.iNo == item.getNo() : magic.meNo == item.getMagicEnchant())
            return text(isRecipe ? "0560" : "0559", magic.meName, magic.meDesc);
    }
    return {};
}

// --- Sets ---

struct SetBonus {
    int neededPieces = 0;
    std::string text;
};

// "2Dragon's Might2: STR +5" says "Dragon's Might[2]: STR +5" and needs two pieces.
SetBonus readSetBonus(const std::string& entry) {
    // An entry without a leading digit stays as it is and needs 0 pieces, so it shows as active
    // however few are worn.
    if (entry.empty() || entry[0] < '0' || entry[0] > '9') return {0, entry};
    const int pieces = entry[0] - '0';
    const size_t colon = entry.find(':');
    // Without a colon, or with nothing between digit and colon, there is no name to rewrite, and
    // just the digit is dropped: "2STR +5" becomes "STR +5".
    if (colon == std::string::npos || colon < 2) return {pieces, entry.substr(1)};
    // In UTF-8 the bytes after a letter's first one have the form 10xxxxxx.
    const auto isInsideLetter = [&entry](size_t place) { return (entry[place] & 0xC0) == 0x80; };
    // The letter before the colon gives way to the number in brackets. If it takes three bytes,
    // the loop steps back two, so that the cut doesn't leave half a letter. Stopping at 1 keeps
    // the length below from going negative.
    size_t last = colon - 1;
    while (last > 1 && isInsideLetter(last)) --last;
    return {pieces, entry.substr(1, last - 1) + "[" + entry[0] + "]" + entry.substr(colon)};
}

void addSet(std::vector<Node*>& lines, const Item& item, float width) {
    const std::vector<Item::SetMember>& pieces = item.getSetItemList();
    if (pieces.empty()) return;
    const auto wornPieces =
        static_cast<int>(std::count_if(pieces.begin(), pieces.end(), [](const auto& piece) { return piece.isEquip; }));
    lines.push_back(
        makeParagraph(text("0561", wornPieces, static_cast<int>(pieces.size())), FONT_SIZE, COLOR_GOLD, width));
    for (const Item::SetMember& piece : pieces)
        lines.push_back(makeParagraph("  " + piece.name, FONT_SIZE, piece.isEquip ? COLOR_IVORY : COLOR_SILVER, width));
    const JsonDocument bonuses = JsonDocument::parse(item.getSetItemDesc());
    for (const JsonView entry : bonuses) {
        const SetBonus bonus = readSetBonus(entry.asText());
        // With three pieces worn, a bonus that needs two is green and one that needs four is
        // silver.
        lines.push_back(makeParagraph(bonus.text, FONT_SIZE,
                                      bonus.neededPieces <= wornPieces ? COLOR_LIGHT_GREEN : COLOR_SILVER, width));
    }
}

}  // namespace

Node* makeItemOption(const Item& item, size_t index, float width) {
    const int no = item.getOptionList()[index];
    const ItemOption* option = gameData().findItemOption(no);
    // Number 0 is let through: where the lookup finds nothing for it, the row shows the silver
    // text set below.
    if (no != 0 && !option) return nullptr;

    std::string words = text("0317");
    OptionLook look{COLOR_SILVER};
    if (option) {
        const std::vector<int>& values = item.getOptionValueList();
        // The item's own value goes first. The value list may be shorter than the option list, and
        // then the option's general value stands in.
        words = option->getDesc() + " +" + std::to_string(index < values.size() ? values[index] : option->getValue());
        look = getOptionLook(item, index);
    }
    // The indent is taken off with or without a bullet, so that the texts of all rows start at the
    // same place.
    Label* label = makeParagraph(words, FONT_SIZE, look.text, width - INDENT);
    Node* row = Node::create();
    row->setContentSize({width, label->getHeight()});
    addAt(row, label, {INDENT, 0}, ANCHOR_BOTTOM_LEFT);
    if (look.hasBullet) {
        Sprite* bullet = addAt(row, Sprite::create("page2.png"), {0, label->getHeight() / 2}, ANCHOR_LEFT);
        bullet->setScale(0.7f);
        bullet->setColor(look.bullet);
    }
    return row;
}

Node* makeItemDetails(const Item& item, const Item* worn, float width) {
    const bool isEquipment = item.getType() == "EQUIP";
    if (!isEquipment && item.getType() != "RECIPE") return nullptr;

    std::vector<Node*> lines;
    if (isEquipment && !item.isUnidentified()) {
        lines.push_back(makeAbility(item, worn));
        for (size_t i = 0; i < item.getOptionList().size(); ++i)
            if (Node* option = makeItemOption(item, i, width)) lines.push_back(option);
        const int durability = item.getEnchantDurability();
        const int maximum = gameData().getGameConfig().maxEnchantDurability;
        // A negative durability gets no line at all.
        if (durability >= 0)
            lines.push_back(makeParagraph(text("0838", durability, maximum), FONT_SIZE,
                                          durability < maximum ? COLOR_PINK : COLOR_SILVER, width));
    }
    if (!isEquipment && !item.isUnidentified())
        lines.push_back(makeParagraph(listMaterials(item), FONT_SIZE, WHITE, width));
    // Magic and set are added even for an unidentified item; ability, options, durability and
    // materials are held back until it is identified.
    const std::string magic = describeMagic(item);
    if (!magic.empty()) lines.push_back(makeParagraph(magic, FONT_SIZE, COLOR_SKY_BLUE, width));
    if (isEquipment) addSet(lines, item, width);
    return lines.empty() ? nullptr : oneBelowAnother(lines, GAP);
}

}  // namespace game
