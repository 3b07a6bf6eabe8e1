#pragma once

#include <jni.h>

#include <string>

namespace engine {

// A static Java method, ready to be called on this thread.
struct JavaMethod {
    JNIEnv* env = nullptr;
    jclass owner = nullptr;
    jmethodID id = nullptr;

    explicit operator bool() const { return id != nullptr; }
};

// The Java machine that this process runs in or, on the desktop, one that the program starts.
class Java {
public:
    static void setVirtualMachine(JavaVM* machine);
    // Starts a Java machine; false, with a log line, where no Java is installed.
    static bool startVirtualMachine(const std::string& classPath);
    static bool isRunning();
    static JNIEnv* getEnvironment();

    // Finds a static method and remembers it; empty without Java or without such a method.
    static JavaMethod findStaticMethod(const char* className, const char* method, const char* signature);
    // Drops the exception of the last call; true, after one log line, when there was one.
    static bool clearException(JNIEnv* env, const char* method);

    // Texts go to and from Java through UTF-16, so that every character passes.
    static jstring toJava(JNIEnv* env, const std::string& text);
    static std::string fromJava(JNIEnv* env, jstring text);
};

}  // namespace engine
