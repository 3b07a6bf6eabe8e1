#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"

namespace engine {

// A fragment shader from the shader folder; one program per file, shared by all who ask for it. It sees
// `varying vec4 v_color; varying vec2 v_texCoord; uniform sampler2D u_texture;` with premultiplied pixels.
class Shader : public Ref {
public:
    // The shader of a file; the plain one, with one log line, when the file is missing or does not compile.
    static Shader* get(const std::string& name);

    struct Impl;
    Impl& impl() { return *_impl; }

private:
    Shader();
    ~Shader() override;

    std::unique_ptr<Impl> _impl;
};

}  // namespace engine
