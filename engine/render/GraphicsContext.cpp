/*
 * Numbers the graphics contexts and builds shader programs for the current one. contextCreated
 * gives out a new number and contextLost sets it to 0, so an owner can compare numbers to see
 * whether its graphics objects still exist. buildProgram joins the common vertex shader with a
 * caller's fragment shader and needs a current context.
 */
#include "engine/render/GraphicsContext.h"

#include <GLES2/gl2.h>

#include "engine/base/Log.h"

namespace engine {
namespace {

int currentContext = 0;
// Is not reset when a context is lost, so a number does not come back: what was made under 1
// cannot be mistaken for something made under 2.
int lastContext = 0;

// Corners come in stage points; `u_view` scales and moves them to the target's -1 to 1. A negative picture number
// stands for plain colour.
constexpr const char* VERTEX_SHADER = R"(
attribute vec4 a_place;
attribute vec4 a_color;
attribute float a_picture;
uniform vec4 u_view;
varying vec4 v_color;
varying vec2 v_texCoord;
varying float v_picture;
void main() {
    gl_Position = vec4(a_place.xy * u_view.xy + u_view.zw, 0.0, 1.0);
    v_texCoord = a_place.zw;
    v_color = a_color;
    v_picture = a_picture;
}
)";

// Coordinates in large pictures need more than medium precision.
constexpr const char* FRAGMENT_PRECISION = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
)";

GLuint compile(GLenum kind, const char* name, const char* first, const char* second) {
    const GLuint shader = glCreateShader(kind);
    // The source goes in as two pieces that the compiler reads as one, which puts the precision
    // lines ahead of the caller's fragment shader.
    const char* const parts[] = {first, second};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint compiled = GL_FALSE;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;

    char reason[512] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    LOG_ERROR("Shader %s does not compile: %s", name, reason);
    glDeleteShader(shader);
    return 0;
}

}  // namespace

int getContextNumber() {
    return currentContext;
}

void contextCreated() {
    currentContext = ++lastContext;
}

void contextLost() {
    currentContext = 0;
}

unsigned int buildProgram(const char* name, const char* fragmentShader) {
    // Both shaders are compiled before either result is tested, so one run logs the errors of
    // both.
    const GLuint vertex = compile(GL_VERTEX_SHADER, name, VERTEX_SHADER, "");
    const GLuint fragment = compile(GL_FRAGMENT_SHADER, name, FRAGMENT_PRECISION, fragmentShader);
    GLuint program = 0;
    if (vertex && fragment) {
        program = glCreateProgram();
        glAttachShader(program, vertex);
        glAttachShader(program, fragment);
        // Attribute places take effect only at linking, so they must be bound before it. Fixed
        // numbers let one vertex layout serve all programs built here.
        glBindAttribLocation(program, 0, "a_place");
        glBindAttribLocation(program, 1, "a_color");
        glBindAttribLocation(program, 2, "a_picture");
        glLinkProgram(program);
        GLint linked = GL_FALSE;
        glGetProgramiv(program, GL_LINK_STATUS, &linked);
        if (!linked) {
            LOG_ERROR("Shader %s does not link", name);
            glDeleteProgram(program);
            program = 0;
        }
    }
    // A shader attached to a program lives on until the program goes, and deleting 0 does nothing,
    // so these calls fit success and failure alike.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    return program;
}

}  // namespace engine
