#pragma once

#include "model/Record.h"

namespace game {

class Item;

// A look of one job. Its pictures are downloaded.
class JobSkin : public Record {
public:
    JobSkin();
    JobSkin(const JobSkin& other);
    ~JobSkin() override;
    static JobSkin* create(const JsonView& json = {});
    // Copies a skin without the bonus item and the mark as new.
    static JobSkin* clone(const JobSkin& other);
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setJobNo(int jobNo) { _jobNo = jobNo; }
    int getJobNo() const { return _jobNo; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }
    void setPrice(int64_t price) { _price = price; }
    int64_t getPrice() const { return _price; }
    bool isVisible() const { return _isVisible; }
    void setEffectData(const JsonDocument& data) { _effectData = data; }
    const JsonDocument& getEffectData() const { return _effectData; }
    bool isNew() const { return _isNew; }
    // The item that comes with the skin; null when it comes alone.
    Item* getBonusItem() const { return _bonusItem; }

    // The portrait's file in the writable directory.
    std::string getImageFileName() const;

private:
    int _no = 0;
    int _jobNo = 0;
    std::string _name;
    std::string _desc;
    int64_t _price = 0;
    bool _isVisible = false;
    JsonDocument _effectData;
    bool _isNew = false;
    RefPtr<Item> _bonusItem;
};

}  // namespace game
