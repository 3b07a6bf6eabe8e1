/*
 * Turns the text of the cast into roles, one for each line that has words. A role takes its
 * leading words in order, then the options it knows by name, and treats whatever options are left
 * as colours, so a new option has to be read before that step. Models and colours are looked up in
 * the book right away, while the number of the line is still at hand for the message.
 */
#include "Cast.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace figures {
namespace {

// "a,b,c"; each piece must be known.
std::vector<std::string> splitList(const std::string& text) {
    std::vector<std::string> pieces;
    std::istringstream stream(text);
    // An empty text gives no pieces at all, and "a,b," gives two; "a,,b" has an empty one in the
    // middle.
    for (std::string piece; std::getline(stream, piece, ',');) pieces.push_back(piece);
    return pieces;
}

std::vector<std::string> readModels(TextLine& line, const std::string& option, const ModelBook& book) {
    std::vector<std::string> models = splitList(line.option(option).value_or(""));
    // The result is not used: the lookup is there to reject an unknown name.
    for (const std::string& model : models) book.getModel(model);
    return models;
}

// All that a fighter can do, unless the line says otherwise.
const char* defaultMoves(const std::string& kind) {
    if (kind == "skin") return "wait,walk,die,natt,cast,skill1,skill2";
    // Other kinds get an empty text, which splitList() turns into no moves.
    return kind == "monster" ? "wait,walk,die,natt,cast,skill1" : "";
}

Role readRole(TextLine& line, const ModelBook& book) {
    constexpr std::string_view KINDS[] = {"skin", "monster", "item", "fring", "map"};
    Role role;
    role.kind = line.word();
    if (std::ranges::find(KINDS, role.kind) == std::end(KINDS)) {
        throw std::runtime_error("there is no role of a " + role.kind);
    }
    role.number = line.word();
    // A map has no word for a model, so its options follow the number directly.
    if (role.kind != "map") {
        role.model = line.word();
        book.getModel(role.model);
    }
    role.border = readModels(line, "border", book);
    role.litter = readModels(line, "litter", book);
    role.grass = line.number("grass", 1);
    role.moves = splitList(line.option("moves").value_or(defaultMoves(role.kind)));
    role.style = line.option("style").value_or("");
    role.turn = line.vector("turn", {});
    role.look = line.vector("look", {});
    role.size = line.number("size", 1);
    role.zoom = line.number("zoom", 1);
    for (const auto& [name, color] : line.takeOptions()) {
        if (!book.getColors().contains(name)) throw std::runtime_error("there is no colour " + name);
        role.colors[name] = book.parseColor(color);
        // A dyed cloth stays cloth, and painted steel stays steel.
        if (color.starts_with('#')) {
            // A "#" colour says nothing about the material, so shine and glow come from the colour
            // it replaces. A colour given by name keeps those that parseColor() returned.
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
    for (int number = 1; std::getline(input, text); ++number) {
        try {
            TextLine line(text);
            // Skipped lines still count, as the loop's own step raises the number.
            if (!line.hasWord()) continue;
            cast.push_back(readRole(line, book));
            // Inside the try block, so that a complaint about the rest of the line also gets file
            // and line number.
            line.finish();
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(name + ", line " + std::to_string(number) + ": " + error.what());
        }
    }
    return cast;
}

}  // namespace figures
