#pragma once

#include <string>

#include "engine/render/Shader.h"

namespace engine {

struct Shader::Impl {
    ~Impl();

    std::string name;
    std::string source;
    unsigned int program = 0;
    int context = 0;

    // The shader's program in the current context; 0 when there is none, which stands for the plain one.
    unsigned int getProgram();
};

}  // namespace engine
