/*
 * Reads PNG and JPEG data into RGBA pixels, writes PNG files and finds a picture's size without
 * decoding it. The first bytes choose the decoder, and both decoders check the size before they
 * reserve memory for pixels. Failures end in an empty Image or false. JPEG errors leave the
 * library by a long jump, which dictates how readJpeg and decodeJpeg share their work.
 */
#include "engine/render/Image.h"

#include <png.h>

#include <array>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <fstream>

#include <jpeglib.h>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

// Larger pictures are not ours: a few bytes from outside must not ask for gigabytes.
constexpr uint32_t MAXIMUM_SIDE = 8192;
// Keeps the pixels of one picture within 64 MiB at 4 bytes each: 8192 x 2048 just passes, 8192 x
// 4096 does not.
constexpr uint32_t MAXIMUM_AREA = 4096 * 4096;

bool isUsable(uint32_t width, uint32_t height) {
    // The sides are tested before the product, which therefore stays at or below 8192 * 8192 and
    // cannot overflow 32 bits.
    return width > 0 && height > 0 && width <= MAXIMUM_SIDE && height <= MAXIMUM_SIDE && width * height <= MAXIMUM_AREA;
}

bool isJpeg(const uint8_t* data, size_t size) {
    return size > 3 && data[0] == 0xFF && data[1] == 0xD8;
}

Image decodePng(const uint8_t* data, size_t size, const char* name) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    Image image;
    if (png_image_begin_read_from_memory(&png, data, size) && isUsable(png.width, png.height)) {
        // Must be set before PNG_IMAGE_SIZE, which works out the bytes from the format as well as
        // from width and height.
        png.format = PNG_FORMAT_RGBA;
        std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(png));
        if (png_image_finish_read(&png, nullptr, pixels.data(), 0, nullptr))
            image = {static_cast<int>(png.width), static_cast<int>(png.height), std::move(pixels)};
    }
    // The library leaves no message when only isUsable refused the picture, so an empty one means
    // the size.
    if (image.isEmpty()) LOG_WARNING("Picture %s cannot be read: %s", name, png.message[0] ? png.message : "its size");
    // Needed when the header was read but the pixels were not, since the library then still holds
    // its reading state.
    png_image_free(&png);
    return image;
}

// The library reports an error by a call that must not return.
struct JpegError {
    // Must stay the first member: leaveJpeg gets a pointer to it from the library and casts it to
    // the whole JpegError.
    jpeg_error_mgr manager;
    std::jmp_buf back;
    char message[JMSG_LENGTH_MAX];
};

void leaveJpeg(j_common_ptr info) {
    auto* error = reinterpret_cast<JpegError*>(info->err);
    info->err->format_message(info, error->message);
    std::longjmp(error->back, 1);
}

// `pixels` belongs to the caller, so that nothing needs destroying when an error jumps out of here.
bool readJpeg(jpeg_decompress_struct& jpeg, JpegError& error, const uint8_t* data, size_t size, Image& image,
              bool withPixels) {
    jpeg.err = jpeg_std_error(&error.manager);
    // Set after jpeg_std_error, which fills in the defaults, among them an error_exit that ends
    // the program.
    error.manager.error_exit = leaveJpeg;
    error.manager.emit_message = [](j_common_ptr, int) {};
    // Stands unless leaveJpeg overwrites it, so it is what gets logged when isUsable refuses the
    // picture.
    std::strcpy(error.message, "its size");
    // Must come before the first library call that can fail. An error further down continues here
    // with a value other than 0.
    if (setjmp(error.back)) return false;

    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, data, size);
    jpeg_read_header(&jpeg, TRUE);
    if (!isUsable(jpeg.image_width, jpeg.image_height)) return false;
    image.width = static_cast<int>(jpeg.image_width);
    image.height = static_cast<int>(jpeg.image_height);
    if (!withPixels) return true;

    // Chosen after the header is read, which sets its own default, and before decompression
    // starts. This libjpeg-turbo format writes four bytes per pixel with full alpha.
    jpeg.out_color_space = JCS_EXT_RGBA;
    image.pixels.resize(size_t{4} * image.width * image.height);
    jpeg_start_decompress(&jpeg);
    while (jpeg.output_scanline < jpeg.output_height) {
        // output_scanline moves on with each row read, so it both places the row and ends the
        // loop.
        JSAMPROW row = image.pixels.data() + size_t{4} * image.width * jpeg.output_scanline;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

Image decodeJpeg(const uint8_t* data, size_t size, const char* name, bool withPixels) {
    jpeg_decompress_struct jpeg{};
    JpegError error;
    Image image;
    if (!readJpeg(jpeg, error, data, size, image, withPixels)) {
        LOG_WARNING("Picture %s cannot be read: %s", name, error.message);
        // The size and part of the pixels may already be filled in when an error strikes; callers
        // must get an empty picture.
        image = {};
    }
    // Runs after success and failure alike. The structure was zeroed at the start, so this works
    // even if creating the decompressor failed.
    jpeg_destroy_decompress(&jpeg);
    return image;
}

}  // namespace

Image Image::decode(const uint8_t* data, size_t size, const char* nameForLog) {
    return isJpeg(data, size) ? decodeJpeg(data, size, nameForLog, true) : decodePng(data, size, nameForLog);
}

Image Image::load(const std::string& path) {
    const auto bytes = Files::getInstance()->readBytes(path);
    if (!bytes) {
        LOG_WARNING("There is no picture %s", path.c_str());
        return {};
    }
    return decode(bytes->data(), bytes->size(), path.c_str());
}

// The pixels must hold 4 * width * height bytes; a result of readImageSize has a size but no
// pixels and does not qualify.
bool Image::savePng(const std::string& path) const {
    if (isEmpty()) return false;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width);
    png.height = static_cast<png_uint_32>(height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;  // the game waits for its screenshots
    // Starts as an upper bound for the buffer and is changed by the writer to the bytes really
    // used, so the text is cut to it below.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) {
        LOG_WARNING("Picture %s cannot be written: %s", path.c_str(), png.message);
        return false;
    }
    return Files::getInstance()->write(path, std::string_view(bytes).substr(0, size));
}

Image readImageSize(const std::string& path) {
    // The size of a PNG stands at its beginning, that of a JPEG behind whatever its camera had to say.
    std::array<uint8_t, 24> start{};
    // A missing or short file leaves zeros behind, which fail the signature test or the size test
    // below.
    std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(start.data()), start.size());
    if (isJpeg(start.data(), start.size())) {
        const auto bytes = Files::getInstance()->readBytes(path);
        return bytes ? decodeJpeg(bytes->data(), bytes->size(), path.c_str(), false) : Image{};
    }
    // Behind the 8 bytes of signature come 4 of length and 4 of chunk type, then width and height
    // with the highest byte first: 00 00 01 00 is 256.
    const uint32_t width = png_get_uint_32(start.data() + 16);
    const uint32_t height = png_get_uint_32(start.data() + 20);
    if (png_sig_cmp(start.data(), 0, 8) != 0 || !isUsable(width, height)) {
        LOG_WARNING("%s is no picture", path.c_str());
        return {};
    }
    return {static_cast<int>(width), static_cast<int>(height), {}};
}

}  // namespace engine
