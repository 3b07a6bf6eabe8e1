/*
 * Shows the server-wide chat either folded, as a button with a strip that flashes the newest line,
 * or unfolded, as a window with a list and an input line. Lines pass through `addLine`, which
 * measures them and sorts them into one history for everybody and one for the guild; the current
 * channel decides which of them the list shows. `_shown` and `_view` hold the state, and `refresh`
 * derives from them what is visible and whether the back key belongs to the chat. Typed text must
 * pass a check for repeats and bursts before it is sent.
 */
#include "social/EntireChatLayer.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>

#include "constants/Colours.h"
#include "core/BackKeyStack.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "core/WordFilter.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/CutText.h"
#include "model/Character.h"
#include "model/Me.h"
#include "network/CommonRequests.h"
#include "network/NetworkManager.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// Where the chat button stands: from the right edge of the screen and from its foot.
constexpr Vec2 BUTTON_PLACES[] = {
    {-12.5f, 11.5f},  // the village
    {8.5f, 11.5f},    // out of the way of a room or a list
    {8.5f, 28.5f},    // of a building's menu
    {8.5f, 48},       // of the battle
};
constexpr Size BUTTON_SIZE{21, 21};

constexpr float STRIP_TEXT_SIZE = 7;
constexpr int STRIP_TEXT_WIDTH = 240;
constexpr float STRIP_SECONDS = 2.5f;
constexpr float FADE_SECONDS = 0.2f;
constexpr float STRIP_MARGIN = 3;
constexpr int STRIP_SHADE = 127;

constexpr int WINDOW_SHADE = 215;
constexpr int SCREEN_SHADE = 130;  // on the bright scene around the window

// On a screen of 480 by 320 the window is 460 by 249, which leaves 10 at the right and 62 at the
// top.
constexpr Rect WINDOW_PLACE{{10, 9}, {-20, -71}};  // the size is what the screen has more
constexpr Size CLOSE_SIZE{27, 27};
constexpr float OVERHANG = 5;
constexpr Size SWITCH_SIZE{38, 21};
constexpr int MAX_TEXT = 39;

constexpr float ROW_MARGIN = 4;
constexpr float ROW_MIDDLE = 7.5f;  // of the last line
constexpr float EMBLEM_SCALE = 0.27f;
constexpr float NAME_GAP = 3;

constexpr float TIP_SECONDS = 300;
constexpr float BURST_SECONDS = 5;
constexpr int BURST_TEXTS = 2;
constexpr size_t REPEATED_TEXTS = 2;

constexpr const char* FROM_ADMIN = "NORMAL_SYSTEM_ADMIN";
constexpr const char* FROM_PLAYER = "NORMAL_CHAT";
constexpr const char* FROM_MEMBER = "GUILD_CHAT";

struct Kind {
    std::string_view msgType;
    bool isForEverybody;
    bool isForGuild;
    bool isSystem;
    Color3B color;
};

// The first two flags pick the histories that `addLine` fills, so a line can go into both. The
// order of the rows has no meaning, as they are found by type.
constexpr Kind KINDS[] = {
    {FROM_ADMIN, true, true, true, {255, 128, 116}},
    {"NORMAL_SYSTEM", true, true, true, {255, 186, 0}},
    {"NORMAL_SYSTEM_ADVERTISE", true, false, true, COLOR_GREEN},
    {"GUILD_SYSTEM", false, true, true, {255, 77, 47}},
    {FROM_PLAYER, true, false, false, WHITE},
    {FROM_MEMBER, false, true, false, COLOR_GOLD},
};

// Null for lines of other places, such as a room.
const Kind* findKind(const std::string& msgType) {
    const Kind* kind = std::ranges::find(KINDS, msgType, &Kind::msgType);
    return kind == std::end(KINDS) ? nullptr : kind;
}

Color3B colorOf(const ChatLine& line, const Kind& kind) {
    return !kind.isSystem && line.isOwn() ? COLOR_LIGHT_CREAM : kind.color;
}

// Cuts at the byte count that `bytesWithinWidth` gives, by its absolute value. Only a count that
// isn't negative adds dots: "abcdef" becomes "abcd.." with 4, but "abcd" with -4.
std::string shorten(const std::string& text) {
    const int fitting = bytesWithinWidth(text, STRIP_TEXT_WIDTH);
    size_t end = std::min(text.size(), static_cast<size_t>(std::abs(fitting)));
    // No character is cut in two, whatever script it is of.
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
    return text.substr(0, end) + (fitting >= 0 && end < text.size() ? ".." : "");
}

}  // namespace

bool EntireChatLayer::init() {
    if (!Layer::init()) return false;
    setContentSize(Director::getInstance()->getVisibleSize());
    _button = makeButton({.picture = "btn_chat2.png", .size = BUTTON_SIZE, .onClick = [this] { unfold(); }});
    addChild(_button, 10);
    // The window brings the edit box that `refresh` uses, and the button must exist before
    // `updateLocation` places it, so those two calls come last.
    makeWindow();
    updateLocation(0);
    refresh();
    return true;
}

void EntireChatLayer::onEnter() {
    ChatWindow::onEnter();
    addTip();
    schedule("tip", TIP_SECONDS, [this](float) { addTip(); });
}

void EntireChatLayer::onExit() {
    _editBox->setDelegate(nullptr);
    // `refresh` may have put the chat on this stack while it was unfolded; it must not stay there
    // once the layer has left.
    backKeyStack().remove(this);
    ChatWindow::onExit();
}

// --- What it shows ---

void EntireChatLayer::makeWindow() {
    const Size size{getWidth() + WINDOW_PLACE.size.width, getHeight() + WINDOW_PLACE.size.height};
    _window = addAt(this, ColorLayer::create({0, 0, 0, 0}, size), WINDOW_PLACE.origin, ANCHOR_BOTTOM_LEFT, 10);
    // As a child of the window it appears and vanishes with it. The negative offset takes it back
    // to the layer's corner, so that it covers the whole layer and not just the window.
    addAt(_window, ColorLayer::create({BLACK, SCREEN_SHADE}, getContentSize()), -WINDOW_PLACE.origin,
          ANCHOR_BOTTOM_LEFT, -1);
    NinePatch* shade = addAt(_window, NinePatch::create("box_general.png", size), centreOf(_window));
    shade->setColor(BLACK);
    shade->setOpacity(WINDOW_SHADE);

    _closeButton = makeButton({.picture = "exit.png", .size = CLOSE_SIZE, .onClick = [this] { fold(); }});
    // Smaller than its picture, which must stay round.
    _closeButton->getPicture(ControlState::Normal)->setInsets({});
    addAt(_window, _closeButton, {size.width + OVERHANG, size.height + OVERHANG}, ANCHOR_TOP_RIGHT, 100);
    makeInputLine();
    _list = addAt(_window, ChatList::create({size.width, size.height - SWITCH_SIZE.height}, makeRow),
                  {0, SWITCH_SIZE.height}, ANCHOR_BOTTOM_LEFT, 5);
}

void EntireChatLayer::makeInputLine() {
    _switch = RVKControlButton::create("button15_3.png", SWITCH_SIZE);
    _switch->setZoomOnTouch(false);
    _switch->onClick([this] { switchChannel(); });
    addAt(_window, _switch, {}, ANCHOR_BOTTOM_LEFT, 20);

    // The box starts 1.5 before the switch ends, and the switch lies above it.
    const float left = SWITCH_SIZE.width - 1.5f;
    _editBox = makeChatField({_window->getWidth() - left, SWITCH_SIZE.height}, MAX_TEXT);
    _editBox->setDelegate(this);
    addAt(_window, _editBox, {left, 0}, ANCHOR_BOTTOM_LEFT, 10);
    // Needs both the switch and the box. The list doesn't exist yet at this point, which is why
    // `showChannel` must not reload it.
    showChannel(Channel::Everybody);
}

Node* EntireChatLayer::makeRow(const ChatLine& line, float width) {
    // Takes only lines of a known type; `addLine` sorts out the others before a row is made.
    const Kind& kind = *findKind(line.msgType);
    const Color3B color = colorOf(line, kind);
    const float size = kind.isSystem ? 9 : 8;
    Node* row = Node::create();
    // Starts from the default height of a single line, not from `line.height`, because `addLine`
    // calls this method to find that height.
    row->setContentSize({width, ChatLine{}.height});
    float x = ROW_MARGIN;
    if (!kind.isSystem) {
        Sprite* emblem = addAt(row, makeEmblemPicture(*line.guild), {x - 1, ROW_MIDDLE}, ANCHOR_LEFT);
        emblem->setScale(EMBLEM_SCALE);
        x += emblem->getWidth() * EMBLEM_SCALE + 1;
    }
    const Label* name = addAt(row, makeLabel(line.name, size, color), {x, ROW_MIDDLE}, ANCHOR_LEFT);
    x += name->getWidth() + NAME_GAP;
    // What the game itself has to say can be longer than what players may type.
    const float room = width - ROW_MARGIN - x;
    Label* words = makeLabel(line.msg, size, color);
    if (words->getWidth() > room) words = makeParagraph(line.msg, size, color, room);
    // Rows are laid out for one line and then stretched upwards. With a name 10 high and words 30
    // high this is 20: name and emblem move up to 27.5, the words are centred at 17.5, and both
    // end at 32.5 at the top. The row becomes 36 high.
    const float furtherLines = words->getHeight() - name->getHeight();
    // Runs before the words are added, since they move by only half as much.
    for (const auto& part : row->getChildren()) part->setPositionY(ROW_MIDDLE + furtherLines);
    addAt(row, words, {x, ROW_MIDDLE + furtherLines / 2}, ANCHOR_LEFT);
    row->setContentSize({width, row->getHeight() + furtherLines});
    return row;
}

void EntireChatLayer::flash(const ChatLine& line) {
    const Kind& kind = *findKind(line.msgType);
    // A new line replaces the strip at once, even in the middle of its fading. `_strip` stays set
    // after a strip has removed itself, so being set doesn't mean that it is still on the screen.
    if (_strip) _strip->removeFromParent();
    Label* label =
        makeLabel(shorten(kind.isSystem ? line.msg : line.name + " " + line.msg), STRIP_TEXT_SIZE, colorOf(line, kind));
    // Its end lies under the button.
    _strip = NinePatch::create(
        "box_general.png", {label->getWidth() + 2 * STRIP_MARGIN + BUTTON_SIZE.width / 2, BUTTON_SIZE.height * 0.7f});
    _strip->setColor(BLACK);
    _strip->setOpacity(STRIP_SHADE);
    addAt(_strip.get(), label, {STRIP_MARGIN, _strip->getHeight() / 2}, ANCHOR_LEFT);
    _strip->setAnchorPoint(ANCHOR_RIGHT);
    addChild(_strip, 1);
    placeStrip();

    // Label and strip fade over the same time, and the strip then takes the label away with it.
    label->runAction(action::sequence({action::delay(STRIP_SECONDS), action::fadeOut(FADE_SECONDS)}));
    _strip->runAction(
        action::sequence({action::delay(STRIP_SECONDS), action::fadeOut(FADE_SECONDS), action::removeSelf()}));
}

void EntireChatLayer::placeStrip() {
    if (_strip) _strip->setPosition(_button->getPosition() - Vec2{0, 0.5f});
}

// Safe to repeat after any change of `_shown` or `_view`. Hiding the chat leaves the view as it
// was, so showing it again brings back the same one.
void EntireChatLayer::refresh() {
    const bool isFolded = _shown && _view == FOLDED;
    const bool isUnfolded = _shown && _view == UNFOLDED;
    _button->setVisible(isFolded);
    if (_strip) _strip->setVisible(isFolded);
    _window->setVisible(isUnfolded);
    // The back key folds it.
    backKeyStack().remove(this);
    if (isUnfolded) {
        backKeyStack().add(this);
        // Lines that came in while the window was closed went only into the histories, so the list
        // has to catch up.
        reload();
    } else {
        _editBox->close();
    }
}

// Changes the channel and the look of the input line, but not the list; callers follow it with
// `reload`.
void EntireChatLayer::showChannel(Channel channel) {
    _channel = channel;
    const bool isGuild = channel == Channel::Guild;
    _switch->setTitle(text(isGuild ? "0016" : "0068"), FONT_REGULAR, 9);
    _switch->setTitleColor(ControlState::Normal, isGuild ? COLOR_GOLD : WHITE);
    _switch->getTitleLabel()->setShadow(SHADOW_MEDIUM);
    _editBox->setPlaceholder(text("chatField"));
}

void EntireChatLayer::reload() {
    _list->show(_channel == Channel::Guild ? _guildLines : _everybodyLines);
}

// --- What the other screens ask for ---

void EntireChatLayer::setAllVisible(bool visible) {
    _shown = visible;
    refresh();
}

void EntireChatLayer::updateLocation(int preset) {
    const bool isKnown = preset >= 0 && preset < static_cast<int>(std::size(BUTTON_PLACES));
    // The x values count from the right edge: on a layer 480 wide, preset 0 stands at 467.5 and
    // preset 1 at 488.5. An unknown preset puts the button at the lower-left corner.
    _button->setPosition(isKnown ? BUTTON_PLACES[preset] + Vec2{getWidth(), 0} : Vec2{});
    placeStrip();
}

void EntireChatLayer::updateView(int mode) {
    _view = mode;
    refresh();
}

void EntireChatLayer::clearLines() {
    _everybodyLines.clear();
    _guildLines.clear();
    _editBox->setText({});
    // Also reloads the list, which would otherwise keep rows of lines that are gone.
    showPublicChannel();
}

void EntireChatLayer::showPublicChannel() {
    showChannel(Channel::Everybody);
    reload();
}

// What is half typed was meant for the guild, and stays so until it is sent.
void EntireChatLayer::refreshNews() {
    const bool isTyping = _editBox->isOpen() || !_editBox->getText().empty();
    if (_channel == Channel::Guild && myGuildNo() < 1 && !isTyping) showPublicChannel();
}

void EntireChatLayer::pressCloseButton() {
    if (_window->isVisible()) _closeButton->click();
}

void EntireChatLayer::addSystemLine(const std::string& text) {
    // This type goes into both histories, so the notice is seen whichever channel is open.
    addLine(ChatLine::fromSystem(FROM_ADMIN, text));
}

// --- What the player does ---

void EntireChatLayer::unfold() {
    // The village ignores touches while the window is open, and `fold` gives them back.
    // `updateView` alone doesn't do this, so the two belong in pairs.
    screens().setVillageTouchable(false);
    updateView(UNFOLDED);
}

void EntireChatLayer::fold() {
    updateView(FOLDED);
    screens().setVillageTouchable(true);
}

void EntireChatLayer::switchChannel() {
    if (_channel == Channel::Everybody && myGuildNo() < 1) {
        addSystemLine(text("0124"));
        return;
    }
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    showChannel(_channel == Channel::Everybody ? Channel::Guild : Channel::Everybody);
    reload();
}

void EntireChatLayer::editBoxReturn(EditBox* box) {
    const std::string words = box->getText();
    // What can't leave now stays in the box.
    if (words.empty() || !NetworkManager::getInstance()->isConnected()) return;
    if (_channel == Channel::Guild && myGuildNo() < 1) {
        // The words stay in the box: the player may want everybody to read them, or not.
        showPublicChannel();
        addSystemLine(text("0124"));
        return;
    }
    // Emptied before the check, so refused words don't stay in the box, unlike those held back
    // above.
    box->setText({});
    if (accepts(words)) {
        // It shows once the server sends it to everybody.
        request::sendChatMsg(hideForbiddenWords(words), _channel == Channel::Guild ? FROM_MEMBER : FROM_PLAYER);
    } else {
        addSystemLine(text("0123"));
    }
}

// Refuses a text that equals both of the last two remembered, and more than two texts in one
// burst. After "hi" and "hi" a third "hi" fails until a different text has been remembered. Such a
// repeat is neither remembered nor counted, while a text refused for the burst is both.
bool EntireChatLayer::accepts(const std::string& text) {
    if (_recentTexts.size() == REPEATED_TEXTS && std::ranges::count(_recentTexts, text) == REPEATED_TEXTS) return false;
    _recentTexts.push_front(text);
    if (_recentTexts.size() > REPEATED_TEXTS) _recentTexts.pop_back();

    if (!isScheduled("burst")) {
        _burst = 0;
        // The empty callback serves as a clock: while it is pending, the burst goes on. The five
        // seconds run from the first text and aren't extended by later ones, so a third text after
        // four seconds is refused, and one after six starts a new burst.
        scheduleOnce("burst", BURST_SECONDS, [](float) {});
    }
    return ++_burst <= BURST_TEXTS;
}

// --- Lines ---

void EntireChatLayer::onNetworkCallback(const ServerMessage& message) {
    if (!message.is(KEY_CHAT_MSG) || !message.isSuccess()) return;
    // A message that lacks one of these is dropped whole, so no line appears without its name or
    // text.
    for (const char* key : {"cNo", "cName", "msgType", "msg"})
        if (!message[key]) return;
    addLine(ChatLine::from(message));
}

void EntireChatLayer::addLine(const ChatLine& line) {
    const Kind* kind = findKind(line.msgType);
    if (!kind) return;
    ChatLine shown = line;
    // A player "Ann" becomes "Ann:" and the system "# SYSTEM:". This must come before measuring,
    // as the name's width decides how much room the words have. The text itself stays unchanged,
    // and `addTip` depends on that when it compares.
    shown.name = (kind->isSystem ? "# " : "") + line.name + ":";
    shown.height = makeRow(shown, _list->getWidth())->getHeight();
    if (kind->isForEverybody) _everybodyLines.add(shown);
    if (kind->isForGuild) _guildLines.add(shown);
    // The line is already stored, so a hidden chat misses only the flash or the reload.
    if (!_shown) return;
    if (_view == FOLDED) flash(shown);
    if (_view == UNFOLDED) reload();
}

// One tip is enough until somebody has said something.
void EntireChatLayer::addTip() {
    const int count = texts().getListSize("systemMsg");
    // Looks at the newest line for everybody, so lines that went to the guild alone don't bring on
    // a new tip.
    if (count == 0 || (_everybodyLines.size() > 0 && _everybodyLines[0].msg == _tip)) return;
    // Starts at a random tip and then goes through the list in order: with five tips, number 4 is
    // followed by 0.
    _tipNo = (_tipNo < 0 ? randomInt(0, count - 1) : _tipNo + 1) % count;
    _tip = texts().getFromList("systemMsg", _tipNo);
    addSystemLine(_tip);
}

}  // namespace game
