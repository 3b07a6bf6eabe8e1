/*
 * Builds the panel of one unit and keeps it up to date. init makes the face first, because the
 * plate is placed from the face's centre, and then the buffs; later the update methods read the
 * unit again and change just their own part. isMine decides the side and the mirroring, while
 * enmity to the player's hero decides the colour of the frame. A change in the list of buffs needs
 * updateBuffIcon; updateBuffTime merely renews the numbers on icons that exist.
 */
#include "battle/hud/UnitBox.h"

#include "battle/rules/Reach.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "model/GameData.h"
#include "model/Terrain.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size FACE{44.5f, 45.5f};
constexpr float FACE_X = 29;  // from the outer edge
constexpr float EMBLEM_WIDTH = 13;
constexpr float BLINK_TIME = 2.4f;
enum ZOrder { Z_FACE = 1, Z_CROWN = 2 };

// In rows below the plate; beside the rows of the other side there is the aggro panel.
struct BuffRows {
    // x is where the first icon of each row stands, and length is how many fit before a new row
    // begins.
    float x;
    size_t length;
};
constexpr BuffRows OWN_BUFFS{53, 8};
constexpr BuffRows OTHER_BUFFS{7, 5};
constexpr float FIRST_ROW = 2.5f;
constexpr Size BUFF_STEP{12.5f, 11.5f};
// Buffs with more time left than this show no number.
constexpr double LAST_SECONDS = 9;

// Where things stand on the plate; that of the other side is mirrored.
struct PlateLayout {
    const char* picture;
    Vec2 emblem;  // from the upper left
    Vec2 name;
    float gaugeTitle;
    float gauge;
};
// The heights of emblem and name count down from the plate's top; the other values run from its
// left edge, also on the mirrored plate.
constexpr PlateLayout OWN_PLATE{"box_character2.png", {7.5f, 4}, {22, 7.5f}, 15, 20};
constexpr PlateLayout OTHER_PLATE{"box_character2_2.png", {2, 3}, {16.5f, 6.5f}, 9.5f, 15};
constexpr Vec2 MONSTER_NAME{6, 7.5f};

// An unknown number falls back to a general picture. A terrain that isn't found does so too,
// without being looked up as a skill.
std::string getPicture(const Buff& buff) {
    if (buff.source == Buff::Source::Item) return "buff_item_" + std::to_string(buff.no) + ".png";
    if (buff.source == Buff::Source::Terrain) {
        if (const Terrain* terrain = gameData().findTerrain(buff.no)) return terrain->getBuffFileName();
    } else if (const Skill* skill = gameData().findSkill(buff.no)) {
        return skill->getBuffFileName();
    }
    return "skill_1.png";
}

}  // namespace

bool UnitBox::init(Options options) {
    // Everything below reads the unit, so a box without one is refused.
    if (!options.unit) return false;
    _options = std::move(options);
    setContentSize(SIZE);
    makeFace(isEnemy(myHero(), _options.unit));
    makePlate();
    updateBuffIcon();
    return true;
}

void UnitBox::makeFace(bool isEnemy) {
    const bool isSelf = _options.isMine;
    // The face touches the top of the box: 55 - 45.5 / 2 = 32.25 high, and 29 from the left for
    // the player's own or 118.5 for others.
    _faceCentre = {isSelf ? FACE_X : SIZE.width - FACE_X, SIZE.height - FACE.height / 2};
    RVKControlButton* button =
        makeButton({.picture = isEnemy ? "box_character_4.png" : "box_character.png", .size = FACE, .onClick = [this] {
                        _options.onClickFace(this);
                    }});
    addAt(this, button, _faceCentre, ANCHOR_CENTER, Z_FACE);
    addAt(button, createSpriteFromWritablePath(_options.unit->getImageFileName()), centreOf(button));
    Sprite* level = addAt(button, Sprite::create(isEnemy ? "box_level_2.png" : "box_level.png"),
                          {isSelf ? 4.5f : FACE.width - 4.5f, 4});
    addAt(
        level,
        BitmapLabel::create({.text = std::to_string(_options.unit->getLevel()), .font = BM_FONT_PRICE, .scale = 0.8f}),
        centreOf(level));
    // The crown hangs on the box and not on the button, and stays hidden until updateOwnerEmblem
    // finds an owner.
    _crown = addAt(this, Sprite::create("crown.png"), _faceCentre + Vec2{3 - FACE.width / 2, FACE.height / 2 - 7},
                   ANCHOR_CENTER, Z_CROWN);
    _crown->setVisible(false);
}

void UnitBox::makePlate() {
    const Unit* unit = _options.unit;
    const bool isSelf = _options.isMine;
    const PlateLayout& layout = isSelf ? OWN_PLATE : OTHER_PLATE;
    // That is 44.5 / 2 - 8.5 = 13.75 from the face's centre; the sign below turns the plate to the
    // inner side.
    const float edge = FACE.width / 2 - 8.5f;  // it begins below the face's frame
    Sprite* plate = addAt(this, Sprite::create(layout.picture), _faceCentre + Vec2{isSelf ? edge : -edge, 0},
                          isSelf ? ANCHOR_LEFT : ANCHOR_RIGHT);
    const float top = plate->getHeight();

    const auto* hero = dynamic_cast<const Hero*>(unit);
    // Monsters have no emblem, so their name may begin further left.
    const Vec2 namePlace = hero ? layout.name : MONSTER_NAME;
    if (hero) {
        addAt(plate, makeEmblem(hero->getCharacter()->getGuild(), EMBLEM_WIDTH),
              {layout.emblem.x, top - layout.emblem.y}, ANCHOR_TOP_LEFT);
    }
    Label* name = makeLabel(unit->getLabelText(), 8, unit->getLabelColor(), SHADOW_MEDIUM);
    // The name may reach 77 beyond the start of the gauge: 20 + 77 - 22 = 75 wide for a hero on
    // the player's own plate. Longer ones are fitted to that.
    fitWidth(name, layout.gauge + 77 - namePlace.x);
    addAt(plate, name, {namePlace.x, top - namePlace.y}, ANCHOR_TOP_LEFT);

    const auto addGauge = [&](const char* title, float y, GaugeColor color) {
        Label* label = makeLabel(title, 6, WHITE, SHADOW_SMALL, FONT_NUMBER);
        addAt(plate, label, {layout.gaugeTitle, y}, ANCHOR_TOP);
        GaugeLayer* gauge = GaugeLayer::create({.color = color, .number = NUMBER_CENTER});
        // The title hangs from y by its top, so half its height lower the gauge is level with its
        // middle.
        return addAt(plate, gauge, {layout.gauge, y - label->getHeight() / 2}, ANCHOR_LEFT);
    };
    _hp = addGauge("HP", top - 20, GAUGE_RED);
    _mp = addGauge("MP", top - 30, GAUGE_BLUE);
    updateHp();
    updateMp();
}

void UnitBox::updateHp() {
    _hp->setValue(_options.unit->getHp(), _options.unit->getMaxHp());
}

void UnitBox::updateMp() {
    _mp->setValue(_options.unit->getMp(), _options.unit->getMaxMp());
}

void UnitBox::updateOwnerEmblem() {
    const auto* hero = dynamic_cast<const Hero*>(_options.unit.get());
    if (!hero) return;
    // Blinking switches the visibility, so an old blink must end before the crown is set, or it
    // could go on changing it.
    _crown->stopAllActions();
    _crown->setVisible(hero->isOwner());
    if (hero->isOwner()) _crown->runAction(action::blink(BLINK_TIME, 4));
}

// --- Buffs ---

void UnitBox::updateBuffIcon() {
    // All icons are made anew, which keeps their places free of gaps when a buff has gone.
    for (const BuffIcon& icon : _buffs) icon.picture->removeFromParent();
    _buffs.clear();
    const BuffRows& rows = _options.isMine ? OWN_BUFFS : OTHER_BUFFS;
    for (const auto& buff : _options.unit->getBuffList()) {
        // The number of icons so far is the index of the next, so this must come before push_back.
        // On the other side the seventh buff has index 6: column 1, row 1, at x 7 + 12.5 = 19.5
        // and y 2.5 - 11.5 = -9.
        const auto column = static_cast<float>(_buffs.size() % rows.length);
        const auto row = static_cast<float>(_buffs.size() / rows.length);
        _buffs.push_back(makeBuffIcon(buff));
        addAt(this, _buffs.back().picture, {rows.x + column * BUFF_STEP.width, FIRST_ROW - row * BUFF_STEP.height});
    }
    // New icons have no text yet, so the numbers are filled in at once.
    updateBuffTime();
}

UnitBox::BuffIcon UnitBox::makeBuffIcon(Buff* buff) const {
    BuffIcon icon{.buff = buff, .picture = Sprite::create(getPicture(*buff))};
    addAt(icon.picture, Sprite::create(buff->isBuff ? "icon_buff_cover.png" : "icon_debuff_cover.png"),
          centreOf(icon.picture));
    icon.seconds = addAt(icon.picture, makeLabel("", 9, WHITE, SHADOW_LARGE, FONT_NUMBER), centreOf(icon.picture));
    return icon;
}

void UnitBox::updateBuffTime() {
    for (BuffIcon& icon : _buffs) {
        const double left = icon.buff->time.value_or(0);
        // Rounding up keeps a 1 until the time is over: 8.2 shows 9 and 0.3 shows 1, while 9.5
        // gives 0 and stays blank, like a buff without a time.
        const int seconds = left > LAST_SECONDS ? 0 : static_cast<int>(std::ceil(left));
        // This runs every frame, so the label is touched only when the number changes. A new icon
        // starts with 0 and an empty text, which agree.
        if (seconds == icon.shown) continue;
        icon.shown = seconds;
        icon.seconds->setText(seconds > 0 ? std::to_string(seconds) : "");
    }
}

}  // namespace game
