/*
 * Looks up the drawing function for a picture's kind in one table merged from many parts, runs it
 * on a fresh canvas and reports invalid arguments as a ListError that names the picture.
 */
#include "Kinds.h"

#include <stdexcept>

#include "PictureList.h"

namespace artwork {

Image drawPicture(const Picture& picture) {
    static const Kinds KINDS = [] {
        Kinds all;
        // The loop takes copies because merge moves entries out of its source. A name that is
        // already in the table stays, so the earlier part wins.
        for (Kinds part : {panelKinds(), plateKinds(), buttonKinds(), iconKinds(), effectKinds(), letteringKinds(),
                           sceneryKinds(), prologueKinds(), worldMapKinds(), villageKinds(), battleEffectKinds(),
                           dungeonKinds(), emblemKinds(), modelKinds(), islandKinds()})
            all.merge(part);
        return all;
    }();
    try {
        const auto found = KINDS.find(picture.kind);
        if (found == KINDS.end()) throw std::invalid_argument("unknown kind " + picture.kind);
        Canvas canvas(picture.width, picture.height);
        found->second(canvas, picture);
        const std::string unused = picture.findUnusedOption();
        if (!unused.empty()) throw std::invalid_argument(picture.kind + " has no option " + unused);
        return canvas.toImage();
    } catch (const std::invalid_argument& error) {
        throw ListError(picture.origin + ": " + picture.name + ": " + error.what());
    }
}

}  // namespace artwork
