/*
 * Finds fragment shader sources by name and keeps one Shader for each name until the process ends.
 * Building is left to getProgram, which compiles on demand and again once the context number has
 * changed.
 */
#include "engine/render/Shader.h"

#include <GLES2/gl2.h>

#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/ShaderImpl.h"
#include "engine/storage/Files.h"

namespace engine {

Shader::Impl::~Impl() {
    // A program of an earlier context went with it, and its number may since stand for another
    // one.
    if (program && context == getContextNumber()) glDeleteProgram(program);
}

unsigned int Shader::Impl::getProgram() {
    if (context != getContextNumber()) {
        context = getContextNumber();
        // A failed build leaves 0, which is kept until the next context instead of being tried at
        // each draw.
        program = source.empty() ? 0 : buildProgram(name.c_str(), source.c_str());
    }
    return program;
}

Shader::Shader() : _impl(std::make_unique<Impl>()) {}

Shader::~Shader() = default;

Shader* Shader::get(const std::string& name) {
    static auto& shaders = *new std::unordered_map<std::string, RefPtr<Shader>>;
    if (const auto found = shaders.find(name); found != shaders.end()) return found->second;

    const Files& files = *Files::getInstance();
    const auto source = files.readText(files.exists(name) ? name : "shader/" + name);
    if (!source) LOG_ERROR("There is no shader %s", name.c_str());
    auto* shader = new Shader();
    shader->autorelease();
    shader->impl().name = name;
    // A missing file is cached with an empty source too, so its error is logged once.
    shader->impl().source = source.value_or("");
    shaders.emplace(name, shader);
    return shader;
}

}  // namespace engine
