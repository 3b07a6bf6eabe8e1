#pragma once

#include <string>
#include <string_view>

namespace engine {

// What travels in one WebSocket message: Engine.IO 4 with Socket.IO 5 in it, text packets of the main namespace only.
struct SocketIoPacket {
    enum class Type { Open, Ping, Connect, Refusal, Message, Close, Other };

    Type type = Type::Other;
    std::string text;  // the message, or the reason of a refusal
    int silence = 0;   // in an open packet: milliseconds without any packet after which the server is gone
};

// Reads a packet. Whatever is damaged or unknown comes out as `Other`.
SocketIoPacket readPacket(std::string_view packet);

// Writes the event "message" with a text as its one argument.
std::string makeMessagePacket(std::string_view text);

inline constexpr std::string_view PONG_PACKET = "3";
inline constexpr std::string_view CONNECT_PACKET = "40";

}  // namespace engine
