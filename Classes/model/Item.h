#pragma once

#include "engine/base/Types.h"
#include "model/Currency.h"
#include "model/Record.h"

namespace game {

// An item that someone owns, sells or may win.
class Item : public Record {
public:
    struct Material {
        int no = 0;
        std::string name;
        int count = 0;
    };
    struct SetMember {
        int no = 0;
        std::string name;
        bool isEquip = false;
    };
    static constexpr int MAX_GRADE = 5;

    static Item* create(const JsonView& json = {});
    // Copies what the item is and where it lies; not its owner's name, its magic enchant's texts and the like.
    static Item* clone(const Item& other);
    void setJsonData(const JsonView& json);

    // The server's id of the owned piece.
    void setRNo(int no) { _rNo = no; }
    int getRNo() const { return _rNo; }
    void setUserNo(int no) { _userNo = no; }
    int getUserNo() const { return _userNo; }
    // The number of the character in whose bag the item lies; 0 elsewhere.
    void setCharacterNo(int no) { _cNo = no; }
    int getCharacterNo() const { return _cNo; }
    // The number of the item's kind in the game data.
    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setImgNo(int no) { _imgNo = no; }
    int getImgNo() const { return _imgNo; }
    void setName(const std::string& name) { _name = name; }
    std::string getName() const;
    // What the item is for: "EQUIP", "USE", "CONSUME", "MATERIAL", "RECIPE", "FRING" or "ETC".
    void setType(const std::string& type) { _type = type; }
    const std::string& getType() const { return _type; }
    // Whether such items lie in one stack.
    bool isStackable() const { return _isStackable; }
    void setLevel(int level) { _lv = level; }
    int getLevel() const { return _lv; }
    // The grade that items of this kind begin with.
    int getOriginalGrade() const { return _orgGrade; }
    void setGrade(int grade) { _grade = grade; }
    int getGrade() const { return _grade; }
    // Where the item is worn: "HEAD", "CHEST", "SHOULDER", "WAIST", "FOOT", "HAND", "NECK", "FINGER", "RUNE" or "NONE".
    void setPart(const std::string& part) { _part = part; }
    const std::string& getPart() const { return _part; }
    // The job that can use the item; 0 is every job.
    void setUseJob(int jobNo) { _useJob = jobNo; }
    int getUseJob() const { return _useJob; }
    bool isForJob(int jobNo) const { return _useJob <= 0 || _useJob == jobNo; }
    void setRequiredLevel(int level) { _reqLv = level; }
    int getRequiredLevel() const { return _reqLv; }
    // What it does as it is, and as it came, before any enchant.
    void setBaseAbility(int value) { _baseAbility = value; }
    int getBaseAbility() const { return _baseAbility; }
    int getPlainAbility() const { return _plainAbility; }
    // How many enchants the item still stands; -1 when the server has not told it.
    int getEnchantDurability() const { return _enchantDurability; }
    const std::vector<int>& getOriginalOptionList() const { return _originalOptions; }
    // The item's options, as numbers of `ItemOption`s, and the value of each; without values, each option's own holds.
    const std::vector<int>& getOptionList() const { return _options; }
    void setOptionValueList(std::vector<int> values) { _optionValues = std::move(values); }
    const std::vector<int>& getOptionValueList() const { return _optionValues; }
    // The materials that a recipe needs.
    const std::vector<Material>& getMaterialList() const { return _materials; }
    void setPrice(int64_t price) { _price = price; }
    int64_t getPrice() const { return _price; }
    void setDesc(const JsonDocument& desc) { _desc = desc; }
    const JsonDocument& getDesc() const { return _desc; }
    // Whether monsters drop such items, the shop sells them and the auction takes them.
    bool isDropped() const { return _drop == 1; }
    bool isOnSale() const { return _sale == 1; }
    bool isAuctionKind() const { return _auction == 1; }
    // Whom the item belongs to: 0 is free, 1 and 2 are two ways of belonging to someone.
    int getBinding() const { return _belong; }
    bool isBound() const { return _belong > 0; }
    bool isBoundToOwner() const { return isBound() && _ownerNo > 0; }
    void setSlotNo(int slotNo) { _slotNo = slotNo; }
    int getSlotNo() const { return _slotNo; }
    void setCount(int count) { _count = count; }
    int getCount() const { return _count; }
    // Whether the item is not identified yet.
    bool isUnidentified() const { return _isUnidentified; }
    void setEnchant(int level) { _enchant = level; }
    int getEnchant() const { return _enchant; }
    void setMagicEnchant(int level) { _magicEnchant = level; }
    int getMagicEnchant() const { return _magicEnchant; }
    // What the magic enchant is, by its own grade, name, description and the part it is for.
    int getMagicGrade() const { return _magicGrade; }
    const std::string& getMagicName() const { return _magicName; }
    const std::string& getMagicDesc() const { return _magicDesc; }
    const std::string& getMagicPart() const { return _magicPart; }
    // The currency of the price.
    void setPriceType(Currency currency) { _priceType = currency; }
    Currency getPriceType() const { return _priceType; }
    void setOwnerNo(int no) { _ownerNo = no; }
    int getOwnerNo() const { return _ownerNo; }
    // The name of the character that owned or wrote it.
    const std::string& getOwnerName() const { return _cName; }
    const std::vector<SetMember>& getSetItemList() const { return _setItems; }
    const std::string& getSetItemDesc() const { return _setItemDesc; }
    // Whether the item is shown as a pale stand-in for one of its kind.
    void setStandIn(bool isStandIn) { _isStandIn = isStandIn; }
    bool isStandIn() const { return _isStandIn; }

    // --- How it is called on the screens ---
    Color3B getGradeColor() const { return getGradeColor(_grade); }
    static Color3B getGradeColor(int grade);
    std::string getGradeName() const { return getGradeName(_grade); }
    static std::string getGradeName(int grade);
    // The level that the item needs, with a question mark until it is identified.
    std::string getRequiredLevelText() const;
    std::string getUseJobName() const;
    std::string getBaseAbilityKind() const;
    std::string getBindingName() const;
    bool canBeAuctioned() const;
    std::string getAuctionText() const;
    std::string getPartName() const;
    std::string getTypeName() const;

    // The picture's file in the folder "item" of the writable directory.
    std::string getImageFileName() const;

private:
    int _rNo = 0;
    int _userNo = 0;
    int _cNo = 0;
    int _no = 0;
    int _imgNo = 0;
    std::string _name = "error";
    std::string _type = "error";
    bool _isStackable = false;
    int _lv = 0;
    int _orgGrade = 0;
    int _grade = 0;
    std::string _part = "error";
    int _useJob = 0;
    int _reqLv = 0;
    int _baseAbility = 0;
    int _plainAbility = 0;
    int _enchantDurability = -1;
    std::vector<int> _originalOptions;
    std::vector<int> _options;
    std::vector<int> _optionValues;
    std::vector<Material> _materials;
    int64_t _price = 0;
    JsonDocument _desc;
    int _drop = 0;
    int _sale = 0;
    int _auction = 0;
    int _belong = 0;
    int _slotNo = 0;
    int _count = 0;
    bool _isUnidentified = false;
    int _enchant = 0;
    int _magicEnchant = 0;
    int _magicGrade = 0;
    std::string _magicName = "error";
    std::string _magicDesc = "error";
    std::string _magicPart = "error";
    Currency _priceType = Currency::None;
    int _ownerNo = 0;
    std::string _cName;
    std::vector<SetMember> _setItems;
    std::string _setItemDesc;
    bool _isStandIn = false;
};

}  // namespace game
