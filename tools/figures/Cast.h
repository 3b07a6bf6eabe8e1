#pragma once

#include <istream>
#include <string>
#include <vector>

#include "ModelBook.h"

namespace figures {

// One line of the cast: something that gets its pictures.
struct Role {
    std::string kind;    // "skin", "monster", "item", "fring" or "map"
    std::string number;  // as in the file's name
    std::string model;
    std::string style;
    Colors colors;
    Vector turn;                      // of the whole thing, degrees
    float size = 1;                   // on the map
    float zoom = 1;                   // on a portrait
    Vector look;                      // moves the middle of a portrait away from the head
    std::vector<std::string> border;  // models that stand around a map
    std::vector<std::string> litter;  // and those that lie about on it
    float grass = 1;                  // how much of it grows there
    std::vector<std::string> moves;   // that are drawn from all sides, for the map
};

// Throws std::runtime_error that names file and line.
std::vector<Role> readCast(std::istream& input, const std::string& name, const ModelBook& book);

}  // namespace figures
