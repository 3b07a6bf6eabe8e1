#include "Cast.h"

#include <sstream>
#include <stdexcept>

namespace figures {
namespace {

Role readRole(TextLine& line, const ModelBook& book) {
    Role role;
    role.kind = line.word();
    if (role.kind != "skin" && role.kind != "monster" && role.kind != "item" && role.kind != "fring") {
        throw std::runtime_error("there is no role of a " + role.kind);
    }
    role.number = line.word();
    role.model = line.word();
    book.getModel(role.model);
    role.style = line.option("style").value_or("");
    role.turn = line.vector("turn", {});
    role.size = line.number("size", 1);
    role.zoom = line.number("zoom", 1);
    role.look = line.vector("look", {});
    std::istringstream moves(line.option("moves").value_or(""));
    for (std::string move; std::getline(moves, move, ',');) role.moves.push_back(move);
    for (const auto& [name, color] : line.takeOptions()) {
        if (!book.getColors().contains(name)) throw std::runtime_error("there is no colour " + name);
        role.colors[name] = book.parseColor(color);
        // A dyed cloth stays cloth, and painted steel stays steel.
        if (color.starts_with('#')) {
            role.colors[name].shine = book.getColors().at(name).shine;
            role.colors[name].glow = book.getColors().at(name).glow;
        }
    }
    return role;
}

}  // namespace

std::vector<Role> readCast(std::istream& input, const std::string& name, const ModelBook& book) {
    std::vector<Role> cast;
    std::string text;
    for (int number = 1; std::getline(input, text); number++) {
        try {
            TextLine line(text);
            if (!line.hasWord()) continue;
            cast.push_back(readRole(line, book));
            line.finish();
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(name + ", line " + std::to_string(number) + ": " + error.what());
        }
    }
    return cast;
}

}  // namespace figures
