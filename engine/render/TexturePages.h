#pragma once

#include <vector>

#include "engine/render/Texture.h"

namespace engine {

// Room for many small pictures on a few shared textures, so that they are drawn together.
class TexturePages {
public:
    // The side of a page. It is no power of two, like the sheets of the artwork: a mixture costs software renderers a
    // new program.
    static constexpr int SIDE = 1016;

    struct Place {
        Texture* texture;  // null when the picture is larger than a page
        int x, y;
    };
    // Takes a free place. The caller writes premultiplied pixels there and calls `rowsChanged`.
    Place take(int width, int height);

    // Full pages are thrown away, and so are all places on them; whatever is shown keeps the old textures. The number
    // changes then.
    int getEdition() const { return _edition; }
    void clear();

private:
    struct Page {
        RefPtr<Texture> texture;
        int x = 0, y = 0, rowHeight = 0;

        bool makeRoom(int width, int height);
        void keepRows(int count);
    };

    std::vector<Page> _pages;
    int _edition = 1;
};

}  // namespace engine
