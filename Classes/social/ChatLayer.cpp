/*
 * Builds a chat panel out of a frame, an input line and a list, and keeps its own history of
 * lines. Lines from the server and notices from the surrounding screen meet in `addLine`, which
 * drops unknown types, measures the row, stores the line and has the list show the history again.
 * What the player types goes to the server and isn't added to the history here.
 */
#include "social/ChatLayer.h"

#include <algorithm>
#include <string_view>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/WordFilter.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "network/CommonRequests.h"
#include "network/NetworkManager.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float BORDER = 3;
constexpr float SIDE_MARGIN = 10;
constexpr float INPUT_HEIGHT = 44;
constexpr float GAP = 6;
// Added to the panel's width: a panel 200 wide gets an input background of 190, standing at x 4.
constexpr Rect INPUT_BACKGROUND{{4, 7}, {-10, 37}};  // the width is what the panel has more
constexpr int MAX_TEXT = 100;

constexpr float EMBLEM_SCALE = 0.25f;
constexpr Color4B LINE_COLOR{166, 166, 166, 125};
constexpr float NAME_TOP = 4;  // below the row's upper edge
constexpr float ROW_MARGINS = 8;
constexpr float LINE_GAP = 2;

struct Kind {
    std::string_view msgType;
    bool isSystem;
    const char* sound;  // null is none
};

constexpr Kind KINDS[] = {
    {"NORMAL", false, "fx_chat.mp3"}, {"GUILD", false, "fx_chat.mp3"},     {"SYSTEM", true, nullptr},
    {"GUILD_SYSTEM", true, nullptr},  {"COUNTDOWN", true, "fx_clock.mp3"},
};

// The window of the whole server shows it.
constexpr std::string_view GUILD_NOTICE = "GUILD_SYSTEM";

// Gives null for a type that isn't in the table. `addLine` turns such lines away, which is why
// `makeWords` and `makeRow` may use the result unchecked.
const Kind* findKind(const std::string& msgType) {
    const Kind* kind = std::ranges::find(KINDS, msgType, &Kind::msgType);
    return kind == std::end(KINDS) ? nullptr : kind;
}

}  // namespace

bool ChatLayer::init(const ChatOptions& options) {
    if (!Screen::init()) return false;
    _options = options;
    // Has to come before the list is first shown, since the list then keeps a pointer to `_lines`
    // and reads the rows from there.
    _lines = ChatHistory(options.maxLines);
    setContentSize(options.size);
    makeFrame();
    makeInputLine();
    // The list stands on the input line and takes what is left. A panel 200 high with an info
    // height of 30 gives 200 - 30 - 44 - 6 = 120, so the list reaches from 44 to 164.
    const Size size{getWidth() - 2 * SIDE_MARGIN, getHeight() - options.infoHeight - INPUT_HEIGHT - GAP};
    _list =
        addAt(this, ChatList::create(size, [this](const ChatLine& line, float width) { return makeRow(line, width); }),
              {SIDE_MARGIN, INPUT_HEIGHT}, ANCHOR_BOTTOM_LEFT, 3);
    return true;
}

void ChatLayer::onEnter() {
    Screen::onEnter();
    // It is a part of a screen that takes the touches itself.
    setTouchEnabled(false);
    _editBox->setDelegate(this);
}

void ChatLayer::onExit() {
    // The box calls this object through a plain pointer, so it is taken back before the layer
    // leaves; `onEnter` sets it again.
    _editBox->setDelegate(nullptr);
    Screen::onExit();
}

// --- What it shows ---

void ChatLayer::makeFrame() {
    const Size size = getContentSize();
    addAt(this, NinePatch::create(_options.pictures.ground, {size.width - 2 * BORDER, size.height - 2 * BORDER}),
          centreOf(this));
    if (_options.infoHeight > 0)
        addAt(this, NinePatch::create(_options.pictures.info, {size.width - 10, _options.infoHeight}),
              {4, size.height - 7}, ANCHOR_TOP_LEFT, 1);
    addAt(this, NinePatch::create(_options.pictures.frame, size), centreOf(this), ANCHOR_CENTER, 4);
}

void ChatLayer::makeInputLine() {
    const Size size{getWidth() + INPUT_BACKGROUND.size.width, INPUT_BACKGROUND.size.height};
    NinePatch* background = addAt(this, NinePatch::create(_options.pictures.inputGround, size), INPUT_BACKGROUND.origin,
                                  ANCHOR_BOTTOM_LEFT, 2);
    _editBox = makeChatField({size.width - 10, 21}, MAX_TEXT, _options.font, _options.pictures.input);
    addAt(background, _editBox, centreOf(background));
}

// The box has a fixed width and no fixed height, so the label grows with its wrapped lines.
// `addLine` relies on that to measure the text, and `makeRow` uses the same label to show it.
Label* ChatLayer::makeWords(const ChatLine& line, float width) const {
    return Label::create({.text = line.msg,
                          .font = _options.font,
                          .size = _options.fontSize,
                          .color = findKind(line.msgType)->isSystem ? COLOR_CREAM : WHITE,
                          .box = {width, 0},
                          .align = HAlign::Left,
                          .shadow = SHADOW_SMALL});
}

// Places everything downwards from `line.height`, which `addLine` must have set. The width has to
// be the one the text was measured with, or it would wrap differently and no longer fit the row.
Node* ChatLayer::makeRow(const ChatLine& line, float width) const {
    const bool isSystem = findKind(line.msgType)->isSystem;
    const Color3B color = isSystem ? Color3B{255, 54, 54} : line.isOwn() ? COLOR_YELLOW : COLOR_LIGHT_CREAM;
    Node* row = Node::create();
    addAt(row, ColorLayer::create(LINE_COLOR, {width, 1}), {0, line.height - 1}, ANCHOR_BOTTOM_LEFT);
    const Label* name =
        addAt(row, makeLabel(line.name, _options.fontSize, color, SHADOW_SMALL, isSystem ? FONT_NUMBER : FONT_REGULAR),
              {0, line.height - NAME_TOP}, ANCHOR_TOP_LEFT);
    if (!isSystem)
        addAt(row, makeEmblemPicture(*line.guild),
              {name->getWidth() + 2, line.height - NAME_TOP - name->getHeight() / 2 + 0.5f}, ANCHOR_LEFT)
            ->setScale(EMBLEM_SCALE);
    addAt(row, makeWords(line, width), {0, line.height - name->getHeight() - ROW_MARGINS}, ANCHOR_TOP_LEFT, 2);
    return row;
}

void ChatLayer::addLine(ChatLine line) {
    const Kind* kind = findKind(line.msgType);
    if (!kind) return;
    // With a name line of 12 and words 24 high the row gets 12 + 8 + 24 + 2 = 46. `makeRow` then
    // hangs the words at 46 - 12 - 8 = 26, which leaves the gap of 2 at the foot.
    line.height = Label::getLineHeight(_options.font, _options.fontSize) + ROW_MARGINS +
                  makeWords(line, _list->getWidth())->getHeight() + LINE_GAP;
    _lines.add(std::move(line));
    _list->show(_lines);
    // `kind` points into the constant table, so it is still good after the line has been moved
    // away. Silent kinds leave a sound that is already playing alone.
    if (!kind->sound) return;
    SoundManager::stopSound(CHANNEL_EFFECT);
    SoundManager::playSound(CHANNEL_EFFECT, kind->sound);
}

void ChatLayer::addSystemLine(const std::string& text) {
    addLine(ChatLine::fromSystem("SYSTEM", text));
}

// --- What the player does ---

void ChatLayer::setAllTouchEnabled(bool enabled) {
    _list->setTouchEnabled(enabled);
    _editBox->setTouchEnabled(enabled);
}

void ChatLayer::closeKeyboard() {
    _editBox->close();
    _editBox->setText({});
}

void ChatLayer::editBoxEditingDidBegin(EditBox*) {
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
}

void ChatLayer::editBoxReturn(EditBox* box) {
    const std::string words = box->getText();
    // What can't leave now stays in the box.
    if (words.empty() || !NetworkManager::getInstance()->isConnected()) return;
    box->setText({});
    // The box is already empty here, so with touches off the words are dropped without being sent.
    if (box->isTouchEnabled()) request::sendChatMsg(hideForbiddenWords(words), _options.msgType);
}

// --- What the server sends ---

void ChatLayer::onNetworkCallback(const ServerMessage& message) {
    if (!_takesMessages || !message.is(KEY_CHAT_MSG) || !message.isSuccess()) return;
    ChatLine line = ChatLine::from(message);
    // Only the server's notices are held back here; `addLine` itself still takes this type from
    // other callers.
    if (line.msgType == GUILD_NOTICE) return;
    // Only the text from the server gets the mark and the dungeon's name, as in "> Hello (Cave)";
    // lines handed straight to `addLine` stay as they are.
    line.msg = "> " + line.msg;
    if (const Dungeon* dungeon = gameData().findDungeon(message["changeDNo"].asInt()))
        line.msg += " (" + dungeon->getName() + ")";
    addLine(std::move(line));
}

}  // namespace game
