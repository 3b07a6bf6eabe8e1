/*
 * Compresses and decompresses texts with zlib, turns bytes into Base64 and back, and appends notes
 * about objects to a file. Both zlib methods only open a stream; `run` drives it to its end,
 * closes it and reports failures. The methods share no state between calls.
 */
#include <zlib.h>

#include <array>
#include <fstream>
#include <stdexcept>

#include "core/Util.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace game {
namespace {

constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr size_t BLOCK = 32768;

// Feeds the whole text to a zlib stream and gathers what comes out.
std::string run(z_stream& stream, std::string_view text, int (*step)(z_stream*, int), int flush, int (*end)(z_stream*),
                const char* what) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = static_cast<uInt>(text.size());
    std::string result;
    std::array<char, BLOCK> block;
    int state = Z_OK;
    // Each round offers an empty block and appends the part that was filled. zlib answers Z_OK
    // while there is more to do, Z_STREAM_END when it is done, and an error when it can't go on,
    // as with compressed data that breaks off early.
    while (state == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(block.data());
        stream.avail_out = BLOCK;
        state = step(&stream, flush);
        result.append(block.data(), BLOCK - stream.avail_out);
    }
    // The message is copied before the stream is closed, and the stream is closed before the
    // throw, so that a zlib failure leaves no stream open.
    const std::string reason = stream.msg ? stream.msg : "";
    end(&stream);
    if (state != Z_STREAM_END)
        throw std::runtime_error(std::string("Exception during zlib ") + what + ": (" + std::to_string(state) + ") " +
                                 reason);
    return result;
}

}  // namespace

std::string Util::compress_string(std::string_view text, int level) {
    // The zeroed fields make zlib use its own allocation functions. A level of -1 means its
    // default; one that it does not know makes `deflateInit` fail.
    z_stream stream{};
    if (deflateInit(&stream, level) != Z_OK) throw std::runtime_error("deflateInit failed while compressing.");
    return run(stream, text, deflate, Z_FINISH, deflateEnd, "compression");
}

std::string Util::decompress_string(std::string_view text) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw std::runtime_error("inflateInit failed while decompressing.");
    return run(stream, text, inflate, Z_NO_FLUSH, inflateEnd, "decompression");
}

std::string Util::base64_encode(std::string_view bytes) {
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        uint32_t group = 0;
        // Three bytes make a group of 24 bits; bytes beyond the end count as zero.
        for (size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0u);
        // The group is read from the top in steps of six bits, and places without data become "=".
        // "M" is 77, the group 0x4D0000, which gives the indices 19 and 16: "TQ==".
        for (size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? BASE64[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::string Util::base64_decode(std::string_view text) {
    std::string bytes;
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const size_t value = BASE64.find(c);
        if (value == std::string_view::npos) break;
        bits = bits << 6 | static_cast<uint32_t>(value);
        count += 6;
        // A byte is taken as soon as eight bits are there, and the rest waits for the next
        // character. "TQ" brings twelve bits: the upper eight are 77, "M", and the four left over
        // are dropped.
        if (count < 8) continue;
        count -= 8;
        bytes += static_cast<char>(bits >> count & 255);
    }
    return bytes;
}

void Util::memoryCheck(ObjectEvent event, int number, std::string_view name) {
    const bool made = event == OBJECT_MADE;
    const std::string path = Files::getInstance()->getWritablePath() + (made ? "memory_make.txt" : "memory_remove.txt");
    // The file is opened to append and closed again on each call, so earlier notes stay and each
    // new one is written out at once.
    std::ofstream file(path, std::ios::app);
    if (!file) {
        LOG_WARNING("read not file %s", path.c_str());
        return;
    }
    file << (made ? "Make(" : "Remove(") << number << ") > " << name << '\n';
}

}  // namespace game
