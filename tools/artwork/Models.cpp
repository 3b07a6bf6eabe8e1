#include "Models.h"

#include <stdexcept>

#include "Kinds.h"
#include "figures/Camera.h"
#include "figures/ModelBook.h"

namespace artwork {
namespace {

figures::ModelBook book;

// Options: model, zoom (pixels a unit), foot (where its ground lies, as a share of the height), move and moment.
void drawModelPicture(Canvas& canvas, const Picture& picture) {
    ModelView view;
    view.zoom = picture.value("zoom", view.zoom);
    view.foot = picture.value("foot", view.foot);
    view.movement = picture.text("move");
    view.moment = picture.value("moment", 0);
    drawModel(canvas, picture.text("model"), view);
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
    camera.tilt = 32;
    camera.isOutdoors = true;
    try {
        const figures::Pose pose =
            view.movement.empty() ? figures::Pose() : book.getPose("", view.movement, view.moment);
        canvas.place(photograph(build(book.getModel(model), pose, {}, book.getColors()), camera), 0, 0);
    } catch (const std::runtime_error& error) {
        throw std::invalid_argument(error.what());
    }
}

Kinds modelKinds() {
    return {{"model", drawModelPicture}};
}

}  // namespace artwork
