#pragma once

#include <GLES2/gl2.h>
#include <dlfcn.h>

// While set, what the graphics driver would do at length is left out.
inline bool isDriverIdle = false;

template <class Function>
Function findDriver(const char* name) {
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

// The driver's functions that take long are called through these; one source file of a program includes them.
extern "C" {
void glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices) {
    static const auto driver = findDriver<decltype(&glDrawElements)>("glDrawElements");
    if (!isDriverIdle) driver(mode, count, type, indices);
}
void glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
    static const auto driver = findDriver<decltype(&glBufferData)>("glBufferData");
    if (!isDriverIdle) driver(target, size, data, usage);
}
void glClear(GLbitfield mask) {
    static const auto driver = findDriver<decltype(&glClear)>("glClear");
    if (!isDriverIdle) driver(mask);
}
}
