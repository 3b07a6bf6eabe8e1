#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Mix.h"
#include "Patch.h"

namespace sound {

// A piece of music as it is written in data/sound/music; the README there explains the notation.
class Song {
public:
    // Reads the players that all pieces share, then the piece itself. Complains on stderr when it gives nothing.
    static std::optional<Song> parse(std::string_view name, std::string_view orchestra, std::string_view text);

    double getSeconds() const { return _beats * _secondsPerBeat; }
    Mix render() const;

private:
    struct Player {
        std::string name;
        Instrument instrument;
    };
    struct Event {
        size_t player;
        double beat;
        double length;
        double pitch;  // 0: the instrument's own
    };
    friend class SongReader;

    std::string _name;
    double _secondsPerBeat = 0.75;
    double _beats = 0;
    std::vector<Player> _players;
    std::vector<Event> _events;
};

}  // namespace sound
