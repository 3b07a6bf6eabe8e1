#pragma once

namespace engine {

// The number of the current graphics context; 0 while there is none. What lives in the graphics unit remembers the
// number under which it was made and is made anew under another one.
int getContextNumber();
void contextCreated();
void contextLost();

// Builds a shader program on the renderer's common vertex shader. 0, with a log line, when it does not compile.
unsigned int buildProgram(const char* name, const char* fragmentShader);

}  // namespace engine
