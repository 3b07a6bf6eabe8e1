#pragma once

#include <istream>
#include <map>
#include <string>

#include "Model.h"
#include "TextLine.h"

namespace figures {

// All models, colours and movements, read from text; data/figures/README.md explains it.
class ModelBook {
public:
    // Throws std::runtime_error that names file and line.
    void read(std::istream& input, const std::string& name);

    // These throw std::runtime_error when the name is unknown.
    const Model& getModel(const std::string& name) const;
    // The style's own movement, such as "bow walk", or else the plain "walk".
    const Movement& getMovement(const std::string& style, const std::string& name) const;
    // A moment of it, on top of the style's stance.
    Pose getPose(const std::string& style, const std::string& movement, float moment) const;
    const Colors& getColors() const { return _colors; }

    // A colour's name, or "#a03020".
    Surface parseColor(const std::string& text) const;

private:
    void readLine(TextLine& line);
    void readBone(TextLine& line, bool isPair);
    void readUse(TextLine& line);
    void readSolid(TextLine& line);
    void readColor(TextLine& line);
    void readKey(TextLine& line);
    void addPart(Part part);
    void paint(const std::string& from, const std::string& to);

    std::map<std::string, Model> _models;
    std::map<std::string, Movement> _movements;
    Colors _colors;
    Model* _model = nullptr;
    Movement* _movement = nullptr;
    std::string _bone;  // that solids go to; "" is the ground
};

}  // namespace figures
