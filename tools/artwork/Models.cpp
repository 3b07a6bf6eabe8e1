#include "Models.h"

#include <stdexcept>

#include "Kinds.h"
#include "figures/Camera.h"
#include "figures/ModelBook.h"

namespace artwork {
namespace {

figures::ModelBook book;

// Options: model, zoom (pixels a unit), foot (where its ground lies, as a share of the height), yaw, move and moment.
void drawModelPicture(Canvas& canvas, const Picture& picture) {
    ModelView view;
    view.zoom = picture.value("zoom", view.zoom);
    view.foot = picture.value("foot", view.foot);
    view.yaw = picture.value("yaw", view.yaw);
    view.movement = picture.text("move");
    view.moment = picture.value("moment", 0);
    drawModel(canvas, picture.text("model"), view);
}

// A thing by itself, from the front. Options: model, zoom.
void drawSign(Canvas& canvas, const Picture& picture) {
    const float zoom = picture.value("zoom", canvas.width() * 0.46f);
    drawModel(canvas, picture.text("model"), {.zoom = zoom, .foot = 0.54f, .yaw = -16, .tilt = 8, .hasGround = false});
}

}  // namespace

void readModels(std::istream& input, const std::string& name) {
    book.read(input, name);
}

void drawModel(Canvas& canvas, const std::string& model, const ModelView& view) {
    figures::Camera camera{.width = canvas.getWidth(), .height = canvas.getHeight(), .zoom = view.zoom};
    camera.originX = canvas.width() / 2;
    camera.originY = canvas.height() * view.foot;
    camera.yaw = view.yaw;
    camera.tilt = view.tilt;
    camera.isOutdoors = view.hasGround;
    try {
        const figures::Pose pose =
            view.movement.empty() ? figures::Pose() : book.getPose("", view.movement, view.moment);
        canvas.place(photograph(build(book.getModel(model), pose, {}, book.getColors()), camera), 0, 0);
    } catch (const std::runtime_error& error) {
        throw std::invalid_argument(error.what());
    }
}

Kinds modelKinds() {
    return {{"model", drawModelPicture}, {"sign", drawSign}};
}

}  // namespace artwork
