// How long a frame takes, beside the same picture drawn with SFML. Run it on one core:
//
//     taskset -c 0 xvfb-run -a build/release/render_bench

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <SFML/Graphics.hpp>
#include <cstdlib>

#include "IdleDriver.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/control/TableView.h"
#include "engine/platform/Application.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Layer.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/storage/Files.h"
#include "engine/text/Label.h"
#include "support/Allocations.h"

namespace engine {
namespace {

// In pixels. The engine's places lie within 480 x 320 units, so one unit is two pixels, and the
// peer's benchmarks double every place and size to draw the same picture.
constexpr Size SCREEN{960, 640};
constexpr int SPRITES = 10000;
constexpr int LABELS = 1000;
constexpr float TEXT_SIZE = 8;

Director& director() {
    return *Director::getInstance();
}

// Our engine with an empty stage, or the peer's window: one context at a time.
class Stage {
public:
    // The window comes before the scene, and the step makes the scene the running one, without
    // which root() would have nothing to give.
    Stage() {
        Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
        openWindow({.title = "Benchmark", .size = SCREEN, .hidden = true});
        director().replaceScene(Scene::create());
        director().step(0);
    }
    // The old scene has to go while the window's context still exists, as its nodes may hold
    // textures. So an empty one is brought on first and the window closed last.
    ~Stage() {
        director().replaceScene(Scene::create());
        director().step(0);
        closeWindow();
    }

    Node* root() const { return director().getRunningScene(); }
    void run(benchmark::State& state) const {
        // Two frames beforehand, so that what happens only at first, such as giving the labels
        // their first text, is neither timed nor counted among the allocations.
        director().step(1.0f / 60);
        director().step(1.0f / 60);
        const int before = allocations;
        for (auto _ : state) {
            director().step(1.0f / 60);
            // Waits until everything is drawn; otherwise the time would end with handing over the
            // commands. With an idle driver there is nothing to wait for.
            if (!isDriverIdle) glFinish();
        }
        // The scheduled functions refer to local variables of the benchmark, such as its frame
        // number and its sprites. Those are gone before the stage's destructor steps the director
        // again, so the functions must be taken off here.
        director().getScheduler().unscheduleAll(root());
        state.counters["calls"] = director().getRenderer().getDrawCalls();
        // Given per frame: 3000 allocations in 100 frames are shown as 30.
        state.counters["allocations"] = benchmark::Counter(allocations - before, benchmark::Counter::kAvgIterations);
    }
};

class PeerWindow : public sf::RenderWindow {
public:
    // With a stencil buffer, as ours has.
    PeerWindow()
        : sf::RenderWindow(sf::VideoMode(960, 640), "Benchmark", sf::Style::Default, sf::ContextSettings(0, 8)) {}

    // Each frame is cleared, drawn and waited for, as in Stage::run. The window is never asked to
    // display it, so no swap of buffers is timed.
    template <class Function>
    void run(benchmark::State& state, Function draw) {
        for (auto _ : state) {
            clear();
            draw();
            glFinish();
        }
    }
};

// A sheet of 8 x 8 different coins of 16 pixels.
Image makeSheet() {
    Image image{128, 128, {}};
    for (int i = 0; i < 128 * 128; ++i) {
        // The place within the coin, from -8 to 7 each way, with i / 128 as the row of the sheet.
        // A pixel is opaque while x * x + y * y is below 60: (0, 7) gives 49 and belongs to the
        // coin, the corner (-8, -8) gives 128 and is transparent.
        const int x = i % 16 - 8;
        const int y = i / 128 % 16 - 8;
        const auto alpha = static_cast<uint8_t>(x * x + y * y < 60 ? 255 : 0);
        image.pixels.insert(image.pixels.end(), {static_cast<uint8_t>(i), static_cast<uint8_t>(i / 64), 90, alpha});
    }
    return image;
}

// Spreads the things over the screen without chance, so that both engines draw the same: number
// 100 is at (343, 146) in frame 3. Each frame moves it by 1 and 2 units, and at the edge it comes
// in again on the other side.
Vec2 placeOf(int i, int frame) {
    return {static_cast<float>((i * 37 + frame) % 480), static_cast<float>((i * 91 + 2 * frame) % 320)};
}

// The text changes with every frame, so no label can keep its former one: number 1 reads "Damage
// 12648" in frame 1.
std::string textOf(int i, int frame) {
    return "Damage " + std::to_string((i * 7919 + frame * 104729) % 100000);
}

void movingSprites(benchmark::State& state) {
    const Stage stage;
    Texture* sheet = Texture::create(makeSheet());
    std::vector<Sprite*> sprites;
    for (int i = 0; i < SPRITES; ++i) {
        // A coin of 16 pixels is 8 units wide. Sprite 10 takes column 2 and row 1, so its part
        // begins at (16, 8); the peer gives the same one in pixels, at (32, 16).
        sprites.push_back(Sprite::create(sheet, Rect(8.0f * (i % 8), 8.0f * (i / 8 % 8), 8, 8)));
        stage.root()->addChild(sprites.back());
    }
    int frame = 0;
    // The sprites are moved within the step, so the time of moving them counts, as it does in the
    // peer's loop.
    director().getScheduler().scheduleUpdate(stage.root(), 0, [&](float) {
        ++frame;
        for (int i = 0; i < SPRITES; ++i) sprites[i]->setPosition(placeOf(i, frame));
    });
    stage.run(state);
}

void movingSpritesPeer(benchmark::State& state) {
    PeerWindow window;
    const Image image = makeSheet();
    sf::Image pixels;
    pixels.create(128, 128, image.pixels.data());
    sf::Texture sheet;
    sheet.loadFromImage(pixels);
    // SFML leaves smoothing off unless it is asked for. The sprites only point to this texture, so
    // it must outlive them and stay where it is.
    sheet.setSmooth(true);
    std::vector<sf::Sprite> sprites;
    for (int i = 0; i < SPRITES; ++i) sprites.emplace_back(sheet, sf::IntRect(16 * (i % 8), 16 * (i / 8 % 8), 16, 16));
    int frame = 0;
    window.run(state, [&] {
        ++frame;
        for (int i = 0; i < SPRITES; ++i) {
            const Vec2 place = placeOf(i, frame);
            // SFML counts from the top and places the upper left corner, while the engine's height
            // counts from the bottom and its place is the middle. Place (100, 50) gives (192,
            // 532), which puts the middle of the coin at (200, 540), 100 pixels above the lower
            // edge.
            sprites[i].setPosition(2 * place.x - 8, 632 - 2 * place.y);
            window.draw(sprites[i]);
        }
    });
}

// The labels begin empty and stay where they are; only their texts change. The first ones are set
// in the two frames before the timing starts.
void changingLabels(benchmark::State& state) {
    const Stage stage;
    std::vector<Label*> labels;
    for (int i = 0; i < LABELS; ++i) {
        labels.push_back(Label::create({.size = TEXT_SIZE}));
        labels.back()->setPosition(placeOf(i, 0));
        stage.root()->addChild(labels.back());
    }
    int frame = 0;
    director().getScheduler().scheduleUpdate(stage.root(), 0, [&](float) {
        ++frame;
        for (int i = 0; i < LABELS; ++i) labels[i]->setText(textOf(i, frame));
    });
    stage.run(state);
}

void changingLabelsPeer(benchmark::State& state) {
    PeerWindow window;
    // Each text only points to the font, so the font is declared first and goes last.
    sf::Font font;
    font.loadFromFile(Files::getInstance()->getFullPath("fonts/NanumBarunGothic.ttf"));
    std::vector<sf::Text> labels;
    for (int i = 0; i < LABELS; ++i) {
        labels.emplace_back("", font, static_cast<unsigned>(2 * TEXT_SIZE));
        labels.back().setPosition(2 * placeOf(i, 0).x, 2 * placeOf(i, 0).y);
    }
    int frame = 0;
    window.run(state, [&] {
        ++frame;
        for (int i = 0; i < LABELS; ++i) {
            labels[i].setString(textOf(i, frame));
            window.draw(labels[i]);
        }
    });
}

// A table of rows with a panel, a picture and two texts, dragged down and up by a finger.
constexpr int ROWS = 200;
constexpr Size ROW{400, 30};
constexpr float TABLE_HEIGHT = 300;

// Goes up by 7 a frame to 1000 and back again: 700 in frame 100, 600 in frame 200, where the
// distance is 1400. From 2000 on it begins anew, so frame 286 is at 2.
float offsetOf(int frame) {
    const int distance = frame * 7 % 2000;
    return static_cast<float>(distance < 1000 ? distance : 2000 - distance);
}

// Gives the table its cells. Every request makes a new one, as nothing is taken back from the
// table for use again; a row that comes into view therefore costs four nodes and two texts.
class Rows : public TableViewDelegate {
public:
    int numberOfCellsInTableView(TableView*) override { return ROWS; }
    Size tableCellSizeForIndex(TableView*, int) override { return ROW; }
    TableViewCell* tableCellAtIndex(TableView*, int index) override {
        TableViewCell* cell = makeCell();
        cell->findChild<Label>(1)->setText("Sword of row " + std::to_string(index));
        cell->findChild<Label>(2)->setText(textOf(index, 0));
        return cell;
    }

private:
    TableViewCell* makeCell() {
        TableViewCell* cell = TableViewCell::create();
        cell->setContentSize(ROW);
        // Places a node at half the row's height. The tags 1 and 2 are those by which
        // tableCellAtIndex finds the two labels; the panel and the picture have 0, as nobody looks
        // for them.
        const auto add = [cell](Node* node, float x, int tag) {
            node->setPosition(x, ROW.height / 2);
            cell->addChild(node, 0, tag);
        };
        add(NinePatch::create(SpriteFrame::create(_sheet, {8, 0, 8, 8}), ROW), ROW.width / 2, 0);
        add(Sprite::create(_sheet, Rect(0, 0, 32, 28)), 20, 0);
        add(Label::create({.size = TEXT_SIZE}), 120, 1);
        add(Label::create({.size = TEXT_SIZE}), 320, 2);
        return cell;
    }

    // Made together with the object, so a window must be open by then: draggedTable declares its
    // stage before its rows.
    RefPtr<Texture> _sheet = Texture::create(makeSheet());
};

void draggedTable(benchmark::State& state) {
    const Stage stage;
    Rows rows;
    TableView* table = TableView::create(&rows, {ROW.width, TABLE_HEIGHT});
    table->setContentOffset({0, 0});
    table->setPosition(40, 10);
    stage.root()->addChild(table);
    TouchDispatcher& finger = director().getTouchDispatcher();
    constexpr Vec2 START{200, 300};
    // The finger is set down within the table, which reaches from (40, 10) to (440, 310), before
    // the first move is scheduled.
    finger.touchBegan(0, START);
    int frame = 0;
    director().getScheduler().scheduleUpdate(stage.root(), 0, [&](float) {
        // The place is always reckoned from the start and not from the last one, so the table
        // follows offsetOf without errors adding up. The finger goes far below the screen on its
        // way, down to about -700.
        finger.touchMoved(0, START - Vec2{0, offsetOf(++frame)});
    });
    stage.run(state);
    // The touch ends before its table goes. The table must leave the scene here because the rows,
    // its delegate, are destroyed before the stage, whose destructor steps the director once more.
    finger.touchCancelled(0);
    table->removeFromParent();
}

void draggedTablePeer(benchmark::State& state) {
    PeerWindow window;
    const Image image = makeSheet();
    sf::Image pixels;
    pixels.create(128, 128, image.pixels.data());
    sf::Texture sheet;
    sheet.loadFromImage(pixels);
    sheet.setSmooth(true);
    sf::Font font;
    font.loadFromFile(Files::getInstance()->getFullPath("fonts/NanumBarunGothic.ttf"));

    // The same nine parts of a panel as ours has.
    sf::VertexArray panel(sf::Quads);
    // The edges of the nine parts, for a panel of 800 x 60 pixels. The corners keep a third of the
    // 16-pixel picture, 5.33, at its own size, and what lies between is stretched: the middle part
    // fills 5.33 to 794.67 across.
    const float across[] = {0, 5.33f, 794.67f, 800};
    const float down[] = {0, 5.33f, 54.67f, 60};
    const float picture[] = {0, 5.33f, 10.67f, 16};
    for (int i = 0; i < 9; ++i) {
        const int x = i % 3;
        const int y = i / 3;
        // The corners go around the part, as a quad needs them. The 16 added to the picture's
        // place choose the second coin of the sheet, the one the engine's panel uses.
        for (const auto& [right, below] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}})
            panel.append({{across[x + right], down[y + below]}, {16 + picture[x + right], picture[y + below]}});
    }
    sf::Sprite icon(sheet, {0, 0, 64, 56});
    std::vector<std::pair<sf::Text, sf::Text>> texts;
    for (int i = 0; i < ROWS; ++i) {
        const auto size = static_cast<unsigned>(2 * TEXT_SIZE);
        texts.emplace_back(sf::Text("Sword of row " + std::to_string(i), font, size),
                           sf::Text(textOf(i, 0), font, size));
    }

    int frame = 0;
    // The view shows the table's part of the window at its own size and cuts off what lies
    // outside, so rows at the edge are drawn in part, as in a table.
    window.setView([] {
        sf::View view({80, 20, 800, 600});
        view.setViewport({80.0f / 960, 20.0f / 640, 800.0f / 960, 600.0f / 640});
        return view;
    }());
    window.run(state, [&] {
        const float offset = 2 * offsetOf(++frame);
        for (int i = 0; i < ROWS; ++i) {
            // Row 0 is at the bottom while the offset is 0: its top is at 560, that of row 9 at
            // 20. In frame 100 the offset is 1400 pixels, so row 0 has gone down to 1960 and is
            // left out, while row 25 is drawn at 460.
            const float top = 20 + 600 - 60 * static_cast<float>(i + 1) + offset;
            if (top > 620 || top < -40) continue;
            // The panel's points have no texture of their own, so it comes with the states, as
            // does the row's place. That way one panel serves all rows.
            sf::RenderStates states(&sheet);
            states.transform.translate(80, top);
            window.draw(panel, states);
            icon.setPosition(88, top + 2);
            texts[i].first.setPosition(240, top + 20);
            texts[i].second.setPosition(640, top + 20);
            window.draw(icon);
            window.draw(texts[i].first);
            window.draw(texts[i].second);
        }
    });
}

// 300 tiles, 50 units of 8 moving parts each and 60 nodes of controls and texts, from seven pictures.
void fillBattle(Node* root, bool moves) {
    std::vector<Texture*> sheets;
    // Separate textures though they look alike, as the point is to change between pictures while
    // drawing: the first is for the tiles, the next four are for the units in turn, and the last
    // is for the panels.
    for (int i = 0; i < 6; ++i) sheets.push_back(Texture::create(makeSheet()));
    for (int i = 0; i < 300; ++i) {
        Sprite* tile = Sprite::create(sheets[0], Rect(0, 0, 32, 32));
        // Twenty to a row and closer together than their 32 units, so they overlap and fill the
        // screen: the last tile is at (456, 308).
        tile->setPosition(static_cast<float>(i % 20) * 24, static_cast<float>(i / 20) * 22);
        root->addChild(tile);
    }
    for (int i = 0; i < 50; ++i) {
        Node* unit = Node::create();
        unit->setPosition(placeOf(i, 0));
        root->addChild(unit);
        for (int part = 0; part < 8; ++part) {
            Sprite* sprite = Sprite::create(sheets[1 + i % 4], Rect(8.0f * part, 0, 8, 8));
            sprite->setPosition(static_cast<float>(part % 3) * 6, static_cast<float>(part) * 4);
            unit->addChild(sprite);
            // A part that turns has a new place for its corners in every frame. Without this the
            // whole picture stays as it is.
            if (moves) sprite->runAction(action::repeatForever(action::rotateBy(1, 90)));
        }
    }
    for (int i = 0; i < 30; ++i) {
        NinePatch* panel = NinePatch::create(SpriteFrame::create(sheets[5], {0, 0, 8, 8}), {60, 18});
        panel->setPosition(static_cast<float>(i % 6) * 80 + 40, static_cast<float>(i / 6) * 64 + 20);
        // Order 1 puts panels and labels above the tiles and units, which have the usual 0. They
        // are added in turn, a panel and then its text at the same place.
        root->addChild(panel, 1);
        Label* label = Label::create({.text = "체력 1,250", .size = 9, .shadow = {{0.5f, -0.5f}, 127}});
        label->setPosition(panel->getPosition());
        root->addChild(label, 1);
    }
}

void battleWithoutDriver(benchmark::State& state) {
    const Stage stage;
    fillBattle(stage.root(), true);
    // One frame with the real driver, before it is made idle, so that the first drawing of the
    // scene is done in earnest. What is timed after that is the engine's own work.
    director().step(0);
    isDriverIdle = true;
    stage.run(state);
    // Set back before the stage's destructor runs, which needs the real driver to clear up and
    // close the window.
    isDriverIdle = false;
}

// The same scene with nothing moving and with the driver at work, so it shows what a frame costs
// even when no node changes.
void quietBattle(benchmark::State& state) {
    const Stage stage;
    fillBattle(stage.root(), false);
    stage.run(state);
}

BENCHMARK(movingSprites)->Unit(benchmark::kMillisecond);
BENCHMARK(movingSpritesPeer)->Unit(benchmark::kMillisecond);
BENCHMARK(changingLabels)->Unit(benchmark::kMillisecond);
BENCHMARK(changingLabelsPeer)->Unit(benchmark::kMillisecond);
BENCHMARK(draggedTable)->Unit(benchmark::kMillisecond);
BENCHMARK(draggedTablePeer)->Unit(benchmark::kMillisecond);
BENCHMARK(battleWithoutDriver)->Unit(benchmark::kMillisecond);
BENCHMARK(quietBattle)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine

BENCHMARK_MAIN();
