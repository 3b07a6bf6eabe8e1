/*
 * Reads an item from JSON and works out how it is called and pictured on the screens. setJsonData
 * stores plain numbers and type names, and the getters derive texts and file names from them at
 * each call, so nothing derived can go stale. Numbers find their text by place in a table, names
 * by a search with a fallback. Being unidentified overrides other fields: it hides the required
 * level and the binding, and it lets the item count as fit for auction.
 */
#include "model/Item.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"

namespace game {
namespace {

// The text of a number's place in the table. What lies outside of it can be seen as an error, not as nothing.
template <size_t COUNT>
std::string textAt(const char* const (&keys)[COUNT], int place) {
    // The cast keeps the comparison signed. With nine keys, places 0 to 8 are looked up, while 9
    // and -1 give "error".
    return place >= 0 && place < static_cast<int>(COUNT) ? text(keys[place]) : "error";
}

struct NamedKey {
    std::string_view name;
    const char* key;
};
constexpr NamedKey EQUIP_PARTS[] = {
    {"HEAD", "0651"}, {"CHEST", "0652"}, {"SHOULDER", "0653"}, {"WAIST", "0654"}, {"FOOT", "0655"},
    {"HAND", "0476"}, {"NECK", "0485"},  {"FINGER", "0484"},   {"RUNE", "0825"},
};
constexpr NamedKey TYPES[] = {
    {"MATERIAL", "0488"}, {"RECIPE", "0297"}, {"USE", "0657"}, {"CONSUME", "0658"}, {"FRING", "0861"},
};
// The key for names that the two tables above lack. "ETC" is one of them, so such items get their
// type's text from here.
constexpr const char* SOMETHING_ELSE = "0489";

// Slots are reckoned with; no bag or storage reaches so far.
constexpr int FARTHEST_SLOT = 1'000'000;

struct PictureOfKind {
    std::string_view kind;
    const char* picture;
};
// "HEAD" has no row, because getImageFileName passes "head" as the fallback. In the same way "USE"
// and "FRING" are missing below and end up as "use".
constexpr PictureOfKind PART_PICTURES[] = {
    {"CHEST", "chest"}, {"SHOULDER", "shoulder"}, {"WAIST", "waist"},   {"FOOT", "foot"},
    {"HAND", "hand"},   {"NECK", "neck"},         {"FINGER", "finger"}, {"RUNE", "rune"},
};
constexpr PictureOfKind TYPE_PICTURES[] = {
    {"MATERIAL", "material"},
    {"RECIPE", "recipe"},
    {"CONSUME", "consume"},
    {"ETC", "gold"},
};
constexpr int GOLD_BOX = 1044;

// Taking the array by reference lets the compiler deduce COUNT, so rows can be added without
// keeping a number in step.
template <size_t COUNT>
const char* findPictureOf(const PictureOfKind (&table)[COUNT], std::string_view kind, const char* otherwise) {
    for (const PictureOfKind& row : table)
        if (row.kind == kind) return row.picture;
    return otherwise;
}

template <size_t COUNT>
const char* findKey(const NamedKey (&table)[COUNT], std::string_view name) {
    for (const NamedKey& row : table)
        if (row.name == name) return row.key;
    return SOMETHING_ELSE;
}

}  // namespace

Item* Item::create(const JsonView& json) {
    return makeRecord<Item>(json);
}

// Copies the whole record first and then puts some fields back, so a new field is carried over
// unless it is reset here too.
Item* Item::clone(const Item& other) {
    // A default item supplies the reset values, which keeps them in one place, the header. The
    // durability goes back to -1 this way, not to 0.
    const Item fresh;
    Item* copy = copyRecord(other);
    copy->_userNo = fresh._userNo;
    copy->_isUnidentified = fresh._isUnidentified;
    copy->_enchantDurability = fresh._enchantDurability;
    // The options themselves stay; with their values gone, each option's own value holds.
    copy->_optionValues.clear();
    copy->_cName.clear();
    copy->_magicGrade = fresh._magicGrade;
    copy->_magicName = fresh._magicName;
    copy->_magicDesc = fresh._magicDesc;
    copy->_magicPart = fresh._magicPart;
    copy->_isStandIn = false;
    return copy;
}

void Item::setJsonData(const JsonView& json) {
    read(json, "r_no", _rNo);
    read(json, "user_no", _userNo);
    read(json, "c_no", _cNo);
    read(json, "i_no", _no);
    read(json, "i_imgNo", _imgNo);
    read(json, "i_name", _name);
    read(json, "i_type", _type);
    // Any number but 1 means not stackable. Without the key the flag stays as it was.
    if (const JsonView bundle = json["i_isBundle"]) _isStackable = bundle.asInt() == 1;
    read(json, "i_level", _lv);
    read(json, "i_orgGrade", _orgGrade);
    read(json, "i_grade", _grade);
    read(json, "i_part", _part);
    read(json, "i_useJob", _useJob);
    read(json, "i_reqLevel", _reqLv);
    read(json, "i_baseAbil", _baseAbility);
    read(json, "i_defaultAbil", _plainAbility);
    read(json, "i_price", _price);
    read(json, "i_isUnknown", _isUnidentified);
    read(json, "i_dura", _enchantDurability);
    read(json, "i_desc", _desc);
    read(json, "i_isDrop", _drop);
    read(json, "i_isSale", _sale);
    read(json, "i_canAuction", _auction);
    read(json, "i_belong", _belong);
    read(json, "i_slotNo", _slotNo);
    // Negative slots are kept, down to the same distance: -1 stays -1, while 5,000,000 becomes
    // 1,000,000.
    _slotNo = std::clamp(_slotNo, -FARTHEST_SLOT, FARTHEST_SLOT);
    read(json, "i_cnt", _count);
    // A count below zero is taken as none.
    _count = std::max(_count, 0);
    read(json, "i_enchant", _enchant);
    read(json, "i_magicEnchant", _magicEnchant);
    read(json, "m_grade", _magicGrade);
    read(json, "m_name", _magicName);
    read(json, "m_desc", _magicDesc);
    read(json, "m_part", _magicPart);
    _priceType = readCurrency(json["i_priceType"], _priceType);
    read(json, "i_ownerNo", _ownerNo);
    read(json, "c_name", _cName);
    read(json, "setItemDesc", _setItemDesc);
    // These three lists arrive as text and are replaced whole. A missing key leaves the earlier
    // list in place.
    if (const JsonView list = json["i_orgAbil"]) _originalOptions = parseLevelList(list.asText());
    if (const JsonView list = json["i_optAbil"]) _options = parseLevelList(list.asText());
    if (const JsonView list = json["i_optValue"]) _optionValues = parseLevelList(list.asText());
    if (const JsonView list = json["materialList"]) {
        // Emptied first, so that reading a second time replaces the materials instead of adding
        // them again.
        _materials.clear();
        for (const JsonView material : list)
            _materials.push_back({material["i_no"].asInt(), material["i_name"].asText(), material["i_cnt"].asInt()});
    }
    if (const JsonView list = json["setItems"]) {
        _setItems.clear();
        for (const JsonView member : list)
            _setItems.push_back({member["i_no"].asInt(), member["i_name"].asText(), member["isEquip"].asInt() != 0});
    }
}

std::string Item::getName() const {
    // Covers an empty name only; the default name "error" is not empty and is returned as it is.
    return _name.empty() ? text("0068") : _name;
}

Color3B Item::getGradeColor(int grade) {
    // Needs MAX_GRADE + 1 entries, now six for grades 0 to 5. If MAX_GRADE grows without a new
    // colour here, the lookup below reads past the end.
    constexpr Color3B COLORS[] = {COLOR_GRADE_BASIC, COLOR_GRADE_BASIC, COLOR_GRADE_2,
                                  COLOR_GRADE_3,     COLOR_GRADE_4,     COLOR_GRADE_5};
    return grade >= 0 && grade <= MAX_GRADE ? COLORS[grade] : BLACK;
}

std::string Item::getGradeName(int grade) {
    constexpr const char* KEYS[] = {"", "0340", "0659", "0501", "0187", "0261"};
    // Grade 0 is answered before the lookup, so the table's first entry merely holds the place
    // that puts grade 1 at "0340". Grade 6 or -1 gives "error".
    return grade == 0 ? "-" : textAt(KEYS, grade);
}

std::string Item::getRequiredLevelText() const {
    return text("0647") + " " + (_isUnidentified ? "?" : std::to_string(_reqLv));
}

std::string Item::getUseJobName() const {
    constexpr const char* KEYS[] = {"0262", "0502", "0503", "0504", "0505", "0506", "0507", "0508", "0509"};
    return textAt(KEYS, _useJob);
}

std::string Item::getBaseAbilityKind() const {
    // "error" is the part's default, so an item whose part was never set gets no text, like one
    // that is not worn.
    if (_part == "error" || _part == "NONE") return {};
    if (_part == "HAND") return text("0448");
    if (_part == "NECK" || _part == "FINGER") return text("0660");
    return text(_part == "RUNE" ? "0420" : "0661");
}

std::string Item::getBindingName() const {
    constexpr const char* KEYS[] = {"0510", "0511", "0512"};
    return _isUnidentified ? text("0513") : textAt(KEYS, _belong);
}

bool Item::canBeAuctioned() const {
    // An unidentified item passes whatever its flags say. Otherwise the kind must allow it, and
    // binding stands in the way only together with an owner: binding 1 with owner number 0 still
    // passes.
    return _isUnidentified || (isAuctionKind() && !isBoundToOwner());
}

std::string Item::getAuctionText() const {
    // Unidentified items have left by here, as have those whose auction flag is neither 0 nor 1,
    // so the choice below is made for known flags only.
    if (_isUnidentified || _auction < 0 || _auction > 1) return {};
    return text(canBeAuctioned() ? "0515" : "0514");
}

std::string Item::getPartName() const {
    constexpr int FIRST_GEM = 300;
    constexpr int LAST_GEM = 399;
    if (_type == "EQUIP") return text(findKey(EQUIP_PARTS, _part));
    // Both ends count: materials 300 and 399 get "0656", while 400 goes on to the table and gets
    // "0488".
    if (_type == "MATERIAL" && _no >= FIRST_GEM && _no <= LAST_GEM) return text("0656");
    return text(findKey(TYPES, _type));
}

std::string Item::getTypeName() const {
    return _type == "EQUIP" ? getPartName() + " (" + getUseJobName() + ")" : getPartName();
}

std::string Item::getImageFileName() const {
    // A picture number wins over everything else, so 12 gives "item_12.png". Without one the name
    // comes from part or type: equipment for the neck gives "item_default_neck.png".
    if (_imgNo > 0) return "item_" + std::to_string(_imgNo) + ".png";
    std::string kind =
        _type == "EQUIP" ? findPictureOf(PART_PICTURES, _part, "head") : findPictureOf(TYPE_PICTURES, _type, "use");
    // Turns "gold" into "gold_box", so this one item gives "item_default_gold_box.png".
    if (_type == "ETC" && _no == GOLD_BOX) kind += "_box";
    return "item_default_" + kind + ".png";
}

}  // namespace game
