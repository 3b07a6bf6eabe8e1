#pragma once

#include "engine/base/Types.h"
#include "model/Record.h"

namespace game {

// A visual effect of the battle: frames of a downloaded sheet, or particles, played as its type says.
class Effect : public Record {
public:
    static Effect* create(const JsonView& json = {});
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    // How the effect plays: "BULLET", "HIT", "BLAST", "BLAST_ONE_IMG", "TILE", "TILE_RAND", "BODY", "HEAD", "MES" or
    // "EXCEP1".
    void setType(const std::string& type) { _type = type; }
    const std::string& getType() const { return _type; }
    void setImgNo(int no) { _imgNo = no; }
    int getImgNo() const { return _imgNo; }
    // How many frames the sheet holds; 0 is a particle effect.
    int getFrameCount() const { return _frameCount; }
    // How many seconds a frame is shown.
    float getSecondsPerFrame() const { return _dpu; }
    // How many points a projectile flies in a second.
    float getMoveSpeed() const { return _moveSpeed; }
    // Whether it is as large on units of every size; others change by the factor.
    bool keepsScale() const { return _keepsScale; }
    float getScaleFactor() const { return _scaleFactor; }
    void setPosY(float y) { _posY = y; }
    float getPosY() const { return _posY; }
    // Whether the unit's size decides the effect's place.
    void setPlacedBySize(bool bySize) { _isPlacedBySize = bySize; }
    bool isPlacedBySize() const { return _isPlacedBySize; }
    bool hasTail() const { return _hasTail; }
    bool isTurning() const { return _isTurning; }
    void setZOrder(int zOrder) { _zOrder = zOrder; }
    int getZOrder() const { return _zOrder; }
    // The text that a "MES" shows.
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }
    // The colour, "r:g:b" or empty.
    void setColor(const std::string& color) { _color = color; }
    const std::string& getColor() const { return _color; }
    // Whether the effect plays for ever, whatever its type.
    void setPlaysForever(bool forever) { _playsForever = forever; }
    bool playsForever() const { return _playsForever; }

    std::string getFileName() const;
    // The sheet's columns and rows; 3 columns or more for more than two frames.
    int getColumnCount() const;
    int getRowCount() const;

    // How large the effect is drawn on a unit of a size class.
    float getScaleFor(int unitSize) const;
    Vec2 getPositionFor(int unitSize, Size picture) const;
    Vec2 getPositionForTile(Vec2 point) const { return {point.x, point.y + _posY}; }

private:
    int _no = 0;
    std::string _type;
    int _imgNo = 0;
    int _frameCount = 0;
    float _dpu = 0;
    float _moveSpeed = 0;
    bool _keepsScale = false;
    float _scaleFactor = 0;
    float _posY = 0;
    bool _isPlacedBySize = false;
    bool _hasTail = false;
    bool _isTurning = false;
    int _zOrder = 0;
    std::string _desc;
    std::string _color;
    bool _playsForever = false;
};

}  // namespace game
