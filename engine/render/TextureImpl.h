#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

// An area of a picture, and which of its sides are the edges of what it shows.
struct PictureArea {
    int left = 0, top = 0, width = 0, height = 0;
    bool edgeLeft = false, edgeTop = false, edgeRight = false, edgeBottom = false;
};

// Multiplies the colours by their alpha, as the graphics unit gets them.
void premultiply(Image& image);

struct Texture::Impl {
    ~Impl();

    // Where the pixels are read from again; empty for a picture that the program made.
    std::string path;
    int width = 0;
    int height = 0;
    // The picture, kept until the graphics unit has it, or for ever without a path.
    Image pixels;
    bool premultiplied = false;
    // Whether sprites do without the picture while it is decoded beside the frames.
    bool appearsLate = false;
    bool isBeingDecoded = false;
    // The pictures of a sheet. Their outermost pixels are repeated beyond the area, so that they have clean edges when
    // scaled.
    std::vector<PictureArea> areas;

    // Whether the texture is drawn onto instead of filled from pixels.
    bool isTarget = false;
    // Whether `pixels` holds only the first rows, because nothing lies below them yet.
    bool isGrowing = false;

    unsigned int id = 0;
    unsigned int framebuffer = 0;
    unsigned int stencilBuffer = 0;
    int context = 0;
    // Whether the picture was halved, because the graphics unit takes none that large.
    bool isReduced = false;
    // Rows of `pixels` that changed since they were handed over.
    int changedFrom = 0;
    int changedTo = 0;
    // The filter that the graphics unit was told; none at first.
    int filter = 0;

    // Brings the texture into the graphics unit where needed and binds it to the current unit. Where each of its pixels
    // falls on one of the screen, the cheaper look-up without a mean of neighbours gives the same.
    void bind(bool fitsPixels = false);
    // Lets the graphics unit have a decoded picture before it is drawn, so that the heap need not keep it.
    void handOver();
    bool isOnGraphicsUnit() const;
    size_t countBytes() const { return size_t{4} * width * height; }
    // The framebuffer that draws into the texture; 0 without a context.
    unsigned int getFramebuffer();
    // Tells that the program wrote into rows of `pixels`, which are premultiplied then.
    void rowsChanged(int from, int to);

private:
    void upload();
    void applyFilter(bool fitsPixels);
    void takePixels();
};

}  // namespace engine
