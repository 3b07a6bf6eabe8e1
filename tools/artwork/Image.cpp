/*
 * Saves finished pixels as PNG or JPEG, chosen by the file's extension. The PNG path first looks
 * for a small palette and falls back to full RGBA, and the choice sets the colour type, filter and
 * compression together. The file handle belongs to writeImage and closes itself when an exception
 * passes through; the two writers just borrow it.
 */
#include "Image.h"

// jpeglib.h needs <cstdio> before it.
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include <memory>
#include <stdexcept>

#include "Palette.h"

namespace artwork {
namespace {

using File = std::unique_ptr<FILE, int (*)(FILE*)>;

constexpr int JPEG_QUALITY = 90;

// Colour and opacity go to libpng as two tables, so entry i of both must describe the same palette
// colour. Call it between the header and png_write_info, which writes the tables out.
void setPalette(png_structp png, png_infop info, const std::vector<Pixel>& colors) {
    std::vector<png_color> solid;
    std::vector<png_byte> alpha;
    for (const auto& [red, green, blue, opacity] : colors) {
        solid.push_back({red, green, blue});
        alpha.push_back(opacity);
    }
    const auto count = static_cast<int>(colors.size());
    png_set_PLTE(png, info, solid.data(), count);
    png_set_tRNS(png, info, alpha.data(), count, nullptr);
}

// Few colours go into a palette, whose pixels are a quarter as large.
void writePng(const Image& image, FILE* file) {
    const std::optional<PaletteImage> few = findPalette(image);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // Without handlers of its own, libpng reports an error by jumping back to this line. The
    // struct is freed here before the failure goes on as an exception.
    if (setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        throw std::runtime_error("libpng gave up");
    }
    png_init_io(png, file);
    png_set_compression_level(png, few ? 7 : 3);
    // Palette numbers that lie side by side say nothing about similar colours, so filters by
    // difference would not help there. For RGBA, differences to the left and upper pixel usually
    // pack better.
    png_set_filter(png, 0, few ? PNG_FILTER_NONE : PNG_FILTER_SUB | PNG_FILTER_UP);
    png_set_IHDR(png, info, static_cast<png_uint_32>(image.width), static_cast<png_uint_32>(image.height), 8,
                 few ? PNG_COLOR_TYPE_PALETTE : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    if (few) setPalette(png, info, few->colors);
    png_write_info(png, info);
    for (int y = 0; y < image.height; ++y) {
        // A palette row has one byte a pixel and starts at y * width, while an RGBA row has four.
        png_write_row(png,
                      few ? &few->pixels[static_cast<size_t>(y) * static_cast<size_t>(image.width)] : image.at(0, y));
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
}

void writeJpeg(const Image& image, FILE* file) {
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file);
    jpeg.image_width = static_cast<JDIMENSION>(image.width);
    jpeg.image_height = static_cast<JDIMENSION>(image.height);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, JPEG_QUALITY, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    // JPEG has no alpha, so three of the four channels are copied and the opacity is dropped.
    // Pixel 2 goes to bytes 6 to 8 of the row.
    std::vector<uint8_t> row(static_cast<size_t>(image.width) * 3);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            for (int c = 0; c < 3; ++c) row[static_cast<size_t>(x * 3 + c)] = image.at(x, y)[c];
        }
        JSAMPROW rows[] = {row.data()};
        jpeg_write_scanlines(&jpeg, rows, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
}

}  // namespace

void writeImage(const Image& image, const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
    const File file(fopen(path.c_str(), "wb"), &fclose);
    if (!file) throw std::runtime_error("cannot write " + path.string());
    // The match is exact: ".JPG" and ".jpeg" are written as PNG.
    if (path.extension() == ".jpg") {
        writeJpeg(image, file.get());
    } else {
        writePng(image, file.get());
    }
    // The stream remembers a failed write, so one check here covers the writes made so far.
    if (ferror(file.get())) throw std::runtime_error("cannot write " + path.string());
}

}  // namespace artwork
