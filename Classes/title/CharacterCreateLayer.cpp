/*
 * Lets the player pick a job and a name and asks the server for the new character. build lays out
 * the faces, the two boxes and the name field and then shows the job in _jobNo; a tap on another
 * face changes that number, and selectJob fills the popup from it. The reply to the request comes
 * through onNetworkCallback to onCreated, which removes the popup and hands the character to the
 * caller. The narration runs beside this and is stopped before sending and on leaving.
 */
#include "title/CharacterCreateLayer.h"

#include <array>

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "engine/render/DrawNode.h"
#include "engine/render/Sprite.h"
#include "lib/Strings.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/JobSkin.h"
#include "network/CharacterSelectRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/PlayerName.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr Size POPUP{414, 250};
constexpr Size FACE{44, 45};
constexpr float FACE_SCALE = 0.82f;
constexpr float FACE_DISTANCE = 37;
constexpr Size INFO_BOX{112, 152};
constexpr Size STAT_BOX{112, 119};
// This is 172: the info box then reaches down to 20, while the stat box ends at 53, above the name
// field and its button.
constexpr float BOX_TOP = POPUP.height - 78;
constexpr int TAG_STATS = 301;

// The chart's corners: strength, wisdom, vitality and agility.
constexpr std::array<Vec2, 4> CORNERS{{{56, 100}, {12, 56}, {56, 12}, {100, 56}}};
constexpr Vec2 CENTRE{56, 56};
constexpr float GRID_STEP = 9;
constexpr int GRID_LEVELS = 4;

// From each corner so many grid levels towards the centre.
std::array<Vec2, 4> diamond(const std::array<float, 4>& levels) {
    std::array<Vec2, 4> points;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec2 way = CENTRE - CORNERS[i];
        // The corners lie 44 from the centre, so level 1 ends 9 inwards, 35 from it, and level 4
        // ends 36 inwards, 8 from it. A level above 44 / 9, about 4.9, would cross the centre.
        points[i] = CORNERS[i] + way / way.length() * (levels[i] * GRID_STEP);
    }
    return points;
}

// The best value reaches the outermost level, 10 the innermost.
float levelOf(int stat) {
    // 25 gives 1, 18 gives 2.4 and 10 gives 4; the cast keeps the fraction. A stat of 5 would give
    // 5 and land beyond the centre.
    return static_cast<float>(25 - stat) / 5 + 1;
}

NinePatch* addDarkBox(Node* parent, Size size, Vec2 anchor, Vec2 place) {
    NinePatch* box = NinePatch::create("intro_box_cover.png", size);
    box->setColor(BLACK);
    box->setOpacity(96);
    addAt(parent, box, place, anchor, 1);
    return box;
}

Label* addLine(Node* parent, const std::string& words, float size, Color3B color, Vec2 place) {
    Label* label = makeLabel(words, size, color);
    addAt(parent, label, place, ANCHOR_LEFT);
    return label;
}

Label* addParagraph(Node* parent, Size box, float top) {
    Label* label = Label::create({.size = 7.5f, .box = box, .align = HAlign::Left, .shadow = SHADOW_SMALL});
    addAt(parent, label, {8, parent->getHeight() - top}, ANCHOR_TOP_LEFT);
    return label;
}

Job* findJob(int jobNo) {
    return gameData().findJob(jobNo);
}

}  // namespace

bool CharacterCreateLayer::init(CharacterCreateOptions options) {
    // Kept before Popup::init, so that the slot number and the callbacks are there for whatever
    // that sets off.
    _options = std::move(options);
    return Popup::init();
}

void CharacterCreateLayer::onExit() {
    // The voice must not go on after the popup has left, whichever way it goes.
    _narration.stop();
    Popup::onExit();
}

void CharacterCreateLayer::build() {
    makePanel({.size = POPUP, .title = text("0060")});
    // The order counts: the parts hang on the panel, and selectJob writes into the faces, labels
    // and stat box made before it.
    makeFaces();
    makeInfoBox();
    makeStatBox();
    makeNameBox();
    selectJob();
    speak();
}

void CharacterCreateLayer::makeFaces() {
    const Size size{POPUP.width - 40, 57};
    NinePatch* bar = NinePatch::create("info_bg.png", size);
    addAt(getPanel(), bar, {POPUP.width / 2, POPUP.height - 14 - size.height / 2}, ANCHOR_CENTER, 1);
    addLine(bar, text("0407"), 8.5f, COLOR_KHAKI, {10, size.height / 2});

    const size_t jobs = gameData().getJobs().size();
    const auto& skins = gameData().getJobSkins();
    // Stops at the shorter list, so skins beyond the number of jobs get no face.
    for (size_t i = 0; i < jobs && i < skins.size(); ++i) {
        // The default skins come first, numbered like their jobs.
        const int jobNo = skins[i]->getNo();
        RVKControlButton* face =
            makeButton({.picture = "box_character_2.png", .size = FACE, .tag = jobNo, .onClick = [this, jobNo] {
                            onClickFaceBtn(jobNo);
                        }});
        face->setZoomOnTouch(false);
        face->setScale(FACE_SCALE);
        // A face is 44 * 0.82 = 36.08 wide, so steps of 37 leave not quite 1 between neighbours.
        face->setPosition(58 + FACE_DISTANCE * static_cast<float>(i), size.height / 2);
        addAt(face, createSpriteFromWritablePath(skins[i]->getImageFileName()), centreOf(face), ANCHOR_CENTER, 5);
        bar->addChild(face);
        _faces.push_back(face);
    }
}

void CharacterCreateLayer::makeInfoBox() {
    NinePatch* box = addDarkBox(getPanel(), INFO_BOX, {0, 1}, {22, BOX_TOP});
    _name = makeLabel("", 11, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD);
    addAt(box, _name, {INFO_BOX.width / 2, INFO_BOX.height - 13});
    const auto addHeading = [box](const char* key, float top) {
        return addLine(box, text(key), 8, COLOR_SILVER, {8, INFO_BOX.height - top});
    };
    const Label* race = addHeading("0408", 28);
    _race = addLine(box, "", 7.5f, WHITE, {8 + race->getWidth() + 5, INFO_BOX.height - 28});
    addHeading("0409", 42);
    _description = addParagraph(box, {96, 44}, 49);
    addHeading("0410", 98);
    _feature = addParagraph(box, {96, 38}, 105);
}

void CharacterCreateLayer::makeStatBox() {
    _statBox = addDarkBox(getPanel(), STAT_BOX, {1, 1}, {POPUP.width - 24, BOX_TOP});
    addLine(_statBox, text("0412"), 8, COLOR_SILVER, {6, STAT_BOX.height - 8});

    DrawNode* grid = DrawNode::create();
    for (int level = 1; level <= GRID_LEVELS; ++level) {
        const auto step = static_cast<float>(level);
        grid->drawPolygon(diamond({step, step, step, step}), {0, 0, 0, 0}, 0.3f, {128, 128, 128, 178});
    }
    _statBox->addChild(grid, 1);

    // These follow the order of CORNERS, as the values in drawStats do; the keys are therefore not
    // in numeric order.
    constexpr const char* NAMES[] = {"0055", "0056", "0058", "0057"};
    for (size_t i = 0; i < CORNERS.size(); ++i) {
        addAt(_statBox, makeLabel(text(NAMES[i]), 7.5f), CORNERS[i], ANCHOR_CENTER, 3);
    }
}

void CharacterCreateLayer::makeNameBox() {
    _complete = makeButton({.picture = "button3.png",
                            .size = {97.5f, 29},
                            .text = text("0001"),
                            .fontSize = 11,
                            .font = FONT_BOLD,
                            .onClick = [this] { onClickCompleteBtn(); }});
    addAt(getPanel(), _complete, {POPUP.width - 78, 30}, ANCHOR_CENTER, 2);

    constexpr Size FIELD{110, 22};
    _nameBox = EditBox::create({.size = FIELD,
                                .picture = "box_input.png",
                                .font = FONT_REGULAR,
                                .fontSize = 8,
                                .color = COLOR_CHARCOAL,
                                .placeholder = text("0413"),
                                .placeholderColor = COLOR_DARK_GREY,
                                .maxLength = LONGEST_PLAYER_NAME});
    _nameBox->setDelegate(this);
    // Placed from the button, which must exist by now: 336 - 48.75 - 8 - 55 puts the field's
    // centre at 224.25.
    addAt(getPanel(), _nameBox, {_complete->getPositionX() - _complete->getWidth() / 2 - 8 - FIELD.width / 2, 30},
          ANCHOR_CENTER, 9999);
}

// --- Jobs ---

void CharacterCreateLayer::selectJob() {
    for (RVKControlButton* face : _faces) {
        const bool chosen = face->getTag() == _jobNo;
        face->setPicture(ControlState::Normal, chosen ? "box_character.png" : "box_character_2.png");
    }
    // The old figure goes before the lookup, so an unknown job leaves no figure, while the texts
    // and the chart stay as they were.
    if (_figure) _figure->removeFromParent();
    _figure = nullptr;
    const Job* job = findJob(_jobNo);
    if (!job) return;

    // A skin made on the spot: a job's default skin has the job's own number, so both numbers are
    // _jobNo. The figure can come back null, and then just the texts and the chart change.
    RefPtr<JobSkin> skin = JobSkin::create();
    skin->setNo(_jobNo);
    skin->setJobNo(_jobNo);
    _figure = makeStandingFigure(skin);
    if (_figure) {
        _figure->setScale(0.7f);
        // The figures stand in the upper half of their pictures.
        _figure->setPosition(POPUP.width / 2, POPUP.height / 2 - 72);
        getPanel()->addChild(_figure, 30);
    }
    _name->setText(job->getName());
    _race->setText(job->getRace());
    _description->setText(job->getDesc());
    _feature->setText(job->getFeature());
    drawStats(*job);
}

void CharacterCreateLayer::drawStats(const Job& job) {
    // Removed by its tag, or the charts of the jobs looked at would pile up. The new one lies
    // above the grid and below the names.
    _statBox->removeChildByTag(TAG_STATS);
    DrawNode* stats = DrawNode::create();
    const auto points =
        diamond({levelOf(job.getStr()), levelOf(job.getWis()), levelOf(job.getVit()), levelOf(job.getAgi())});
    stats->drawPolygon(points, {0, 0, 0, 0}, 0.8f, COLOR_GOLD);
    _statBox->addChild(stats, 2, TAG_STATS);
}

void CharacterCreateLayer::onClickFaceBtn(int jobNo) {
    // The same face again changes nothing and does not start the voice anew.
    if (jobNo == _jobNo) return;
    _jobNo = jobNo;
    selectJob();
    speak();
}

void CharacterCreateLayer::speak() {
    if (const Job* job = findJob(_jobNo)) _narration.play(*job);
}

// --- The name ---

void CharacterCreateLayer::onClickCompleteBtn() {
    _narration.stop();
    // A copy is cleaned; the field keeps its text. Waiting begins after the name has passed, and
    // the request goes out if startWaiting agrees, so a refused name leaves the popup free to
    // close.
    std::string name = _nameBox->getText();
    removeLineBreaks(name);
    if (!refusesName(name) && startWaiting(this, KEY_CREATE_CHARACTER, _complete))
        request::createCharacter(_options.slotNo, name, _jobNo);
}

void CharacterCreateLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<CharacterCreateLayer> REPLIES[] = {
        {KEY_CREATE_CHARACTER, &CharacterCreateLayer::onCreated},
    };
    answer(this, REPLIES, message);
}

void CharacterCreateLayer::onCreated(const ServerMessage& message) {
    Character* character = Character::create(message["character"]);
    character->setSkillPoint(1);
    // The popup leaves before the callback, because the scene's makeUi shows its arrows again when
    // it finds no such popup.
    removeFromParent();
    if (_options.onCreated) _options.onCreated(character);
}

void CharacterCreateLayer::onClickClose() {
    // The new character is told to this popup alone.
    if (isWaiting(KEY_CREATE_CHARACTER)) {
        showError(text("0147"));
        return;
    }
    removeFromParent();
    if (_options.onClose) _options.onClose();
}

}  // namespace game
