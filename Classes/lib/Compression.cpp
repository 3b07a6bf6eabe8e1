/*
 * Compresses and decompresses whole texts with zlib. Both public functions open a stream and hand
 * it to `run` with the matching step and end functions; `run` collects the output and ends the
 * stream before it returns or throws.
 */
#include "lib/Compression.h"

#include <zlib.h>
#include <array>
#include <stdexcept>

namespace game {
namespace {

constexpr size_t BLOCK = 32768;

// Feeds the whole text to a zlib stream and gathers what comes out.
std::string run(z_stream& stream, std::string_view text, int (*step)(z_stream*, int), int flush, int (*end)(z_stream*),
                const char* what) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = static_cast<uInt>(text.size());
    std::string result;
    std::array<char, BLOCK> block;
    int state = Z_OK;
    // All input is given at once, so the turns only make room for more output. Input that breaks
    // off too early ends in `Z_BUF_ERROR`, which leaves the loop and throws below.
    while (state == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(block.data());
        stream.avail_out = BLOCK;
        state = step(&stream, flush);
        result.append(block.data(), BLOCK - stream.avail_out);
    }
    const std::string reason = stream.msg ? stream.msg : "";
    end(&stream);
    if (state != Z_STREAM_END)
        throw std::runtime_error(std::string("Exception during zlib ") + what + ": (" + std::to_string(state) + ") " +
                                 reason);
    return result;
}

}  // namespace

std::string compress(std::string_view text, int level) {
    // The zeroed fields make zlib use its own allocator.
    z_stream stream{};
    if (deflateInit(&stream, level) != Z_OK) throw std::runtime_error("deflateInit failed while compressing.");
    return run(stream, text, deflate, Z_FINISH, deflateEnd, "compression");
}

std::string decompress(std::string_view text) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw std::runtime_error("inflateInit failed while decompressing.");
    return run(stream, text, inflate, Z_NO_FLUSH, inflateEnd, "decompression");
}

}  // namespace game
