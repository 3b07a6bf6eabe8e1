/*
 * Gives C++ code a way into a Java virtual machine, which is handed in, found running in the
 * process, or started from an installed library. A caller gets an environment for its own thread,
 * which is attached on demand, and static methods that are looked up once and kept. Java's
 * exceptions are logged and cleared after a look-up, because JNI allows few calls while one is
 * pending. Strings cross as UTF-16 units, not in JNI's own variant of UTF-8.
 */
#include "engine/platform/Java.h"

#include <dlfcn.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <mutex>
#include <sstream>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr jint VERSION = JNI_VERSION_1_6;

JavaVM* machine = nullptr;

// Where the machine's library may lie: the chosen Java, the one that the shell would start, then whatever is installed.
std::vector<fs::path> listLibraries() {
    std::vector<fs::path> homes;
    std::error_code ignored;
    if (const char* home = std::getenv("JAVA_HOME")) homes.emplace_back(home);
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');) {
        // Follows links: if `/usr/bin/java` leads to `/usr/lib/jvm/some-java/bin/java`, two steps
        // up give the home `/usr/lib/jvm/some-java`. Where there is no such program the path comes
        // out empty.
        const fs::path program = fs::canonical(fs::path(folder) / "java", ignored);
        if (!program.empty()) homes.push_back(program.parent_path().parent_path());
    }
    homes.emplace_back("/usr/lib/jvm/default-java");
    // If the folder is missing, the error code makes this an empty loop instead of an exception.
    for (const auto& entry : fs::directory_iterator("/usr/lib/jvm", ignored)) homes.push_back(entry.path());

    std::vector<fs::path> libraries;
    for (const fs::path& home : homes) libraries.push_back(home / "lib/server/libjvm.so");
    return libraries;
}

void* openLibrary() {
    std::error_code ignored;
    for (const fs::path& library : listLibraries()) {
        if (!fs::exists(library, ignored)) continue;
        // `RTLD_GLOBAL` lets `findRunningMachine` and libraries loaded later see its symbols. The
        // handle is not closed, as the machine's code must stay loaded.
        if (void* handle = dlopen(library.c_str(), RTLD_NOW | RTLD_GLOBAL)) return handle;
        LOG_WARNING("Cannot open %s: %s", library.c_str(), dlerror());
    }
    return nullptr;
}

JavaVM* findRunningMachine() {
    // Looked up at run time, so the program needs no Java library to start. Null means that none
    // is loaded where the search can see it.
    const auto getMachines =
        reinterpret_cast<decltype(&JNI_GetCreatedJavaVMs)>(dlsym(RTLD_DEFAULT, "JNI_GetCreatedJavaVMs"));
    JavaVM* found = nullptr;
    jsize count = 0;
    return getMachines && getMachines(&found, 1, &count) == JNI_OK && count > 0 ? found : nullptr;
}

// Java must not know a thread any more when it ends.
struct Attachment {
    // Runs when the thread ends, as `getEnvironment` keeps one of these for each thread. Threads
    // that Java knew already have the flag unset and are left alone.
    ~Attachment() {
        if (isAttached) machine->DetachCurrentThread();
    }
    bool isAttached = false;
};

// `owner` is a global reference that is kept for good. `id` is null if the method was not found.
struct StaticMethod {
    jclass owner = nullptr;
    jmethodID id = nullptr;
};

StaticMethod lookUp(JNIEnv* env, const char* className, const char* method, const char* signature) {
    const jclass found = env->FindClass(className);
    if (Java::clearException(env, className) || !found) return {};
    // The reference from `FindClass` is good only on this thread and for a limited time. The
    // global one can be shared, and it keeps the class loaded, without which the method's id would
    // become invalid.
    StaticMethod result{static_cast<jclass>(env->NewGlobalRef(found)),
                        env->GetStaticMethodID(found, method, signature)};
    env->DeleteLocalRef(found);
    // A missing method throws, and the exception must be gone before the next JNI call.
    if (Java::clearException(env, method)) result.id = nullptr;
    return result;
}

}  // namespace

void Java::setVirtualMachine(JavaVM* running) {
    machine = running;
}

// If a machine is running already, the answer is true and `classPath` has no effect.
bool Java::startVirtualMachine(const std::string& classPath) {
    if (isRunning()) return true;
    void* library = openLibrary();
    const auto create =
        library ? reinterpret_cast<decltype(&JNI_CreateJavaVM)>(dlsym(library, "JNI_CreateJavaVM")) : nullptr;
    if (!create) {
        LOG_WARNING("No Java is installed: what it does on a phone is left out");
        return false;
    }
    std::string classes = "-Djava.class.path=" + classPath;
    // Small; signals stay the program's own.
    const char* texts[] = {classes.c_str(), "-Xrs", "-Xmx64m", "-XX:+UseSerialGC"};
    std::vector<JavaVMOption> options;
    // The options only point to the texts, so `classes` must live until `create` has returned.
    for (const char* text : texts) options.push_back({const_cast<char*>(text), nullptr});
    // `JNI_TRUE` lets the machine pass over options of the -X kind that it does not know.
    JavaVMInitArgs arguments{VERSION, static_cast<jint>(options.size()), options.data(), JNI_TRUE};
    JNIEnv* env = nullptr;
    const jint result = create(&machine, reinterpret_cast<void**>(&env), &arguments);
    if (result == JNI_OK) return true;
    LOG_ERROR("The Java machine does not start: error %d", result);
    // Lets `isRunning` look for a machine again instead of trusting what a failed start left
    // behind.
    machine = nullptr;
    return false;
}

bool Java::isRunning() {
    if (!machine) machine = findRunningMachine();
    return machine != nullptr;
}

JNIEnv* Java::getEnvironment() {
    if (!isRunning()) return nullptr;
    void* env = nullptr;
    // Succeeds on threads that Java knows, including those attached by an earlier call here.
    if (machine->GetEnv(&env, VERSION) == JNI_OK) return static_cast<JNIEnv*>(env);

    // Made only on threads that get this far; its end detaches the thread.
    static thread_local Attachment attachment;
    JNIEnv* attached = nullptr;
#ifdef __ANDROID__
    // Android's header declares the parameter as `JNIEnv**`, the desktop's as `void**`.
    JNIEnv** result = &attached;
#else
    void** result = reinterpret_cast<void**>(&attached);
#endif
    // As a daemon, the thread does not hold up the machine's shutdown.
    attachment.isAttached = machine->AttachCurrentThreadAsDaemon(result, nullptr) == JNI_OK;
    return attachment.isAttached ? attached : nullptr;
}

// The result holds the environment of the calling thread, so it must not be passed to another one.
JavaMethod Java::findStaticMethod(const char* className, const char* method, const char* signature) {
    JNIEnv* env = getEnvironment();
    if (!env) return {};
    static std::mutex mutex;
    static auto* methods = new std::map<std::string, StaticMethod>;
    const std::lock_guard lock(mutex);
    // The signature is part of the key, which keeps overloads apart: "a/B.run()V" and
    // "a/B.run(I)V".
    const std::string name = std::string(className) + "." + method + signature;
    auto found = methods->find(name);
    // A failed look-up is kept as well, so it is logged once and not repeated.
    if (found == methods->end()) found = methods->emplace(name, lookUp(env, className, method, signature)).first;
    return {env, found->second.owner, found->second.id};
}

bool Java::clearException(JNIEnv* env, const char* method) {
    const jthrowable exception = env->ExceptionOccurred();
    if (!exception) return false;
    // Must come before the calls below, which are not allowed while an exception is pending.
    env->ExceptionClear();
    // Its kind only: the message may hold what was passed.
    const jclass kind = env->GetObjectClass(exception);
    const jclass kindOfKind = env->GetObjectClass(kind);
    const jmethodID getName = env->GetMethodID(kindOfKind, "getName", "()Ljava/lang/String;");
    const auto name = static_cast<jstring>(env->CallObjectMethod(kind, getName));
    LOG_WARNING("Java: %s in %s", fromJava(env, name).c_str(), method);
    for (const jobject reference : {static_cast<jobject>(name), static_cast<jobject>(kindOfKind),
                                    static_cast<jobject>(kind), static_cast<jobject>(exception)}) {
        // A native thread that stays attached does not return to Java, which would free these, so
        // they would pile up.
        env->DeleteLocalRef(reference);
    }
    return true;
}

// Every enciphered message comes through here, and most characters are plain.
jstring Java::toJava(JNIEnv* env, const std::string& text) {
    // One unit for each byte is enough: a character of four bytes needs two units, a shorter one
    // needs one.
    std::u16string units(text.size(), u'\0');
    char16_t* end = units.data();
    for (std::string_view rest = text; !rest.empty();) {
        if (static_cast<uint8_t>(rest.front()) < 0x80) {
            *end++ = static_cast<char16_t>(rest.front());
            rest.remove_prefix(1);
            continue;
        }
        const char32_t character = takeCharacter(rest);
        // Above that a pair is needed. 0x1F600 gives 0xD7C0 + 0x7D = 0xD83D and 0xDC00 + 0x200 =
        // 0xDE00; 0xD7C0 is 0xD800 less the 0x40 that 0x10000 adds after the shift.
        if (character < 0x10000) {
            *end++ = static_cast<char16_t>(character);
        } else {
            *end++ = static_cast<char16_t>(0xD7C0 + (character >> 10));
            *end++ = static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    // The length is passed along, so zeros within the text survive.
    return env->NewString(reinterpret_cast<const jchar*>(units.data()), static_cast<jsize>(end - units.data()));
}

std::string Java::fromJava(JNIEnv* env, jstring text) {
    if (!text) return {};
    std::u16string units(static_cast<size_t>(env->GetStringLength(text)), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));
    // The plain beginning is copied in one go; the loop below starts at the first other unit.
    const auto plain = std::find_if(units.begin(), units.end(), [](char16_t unit) { return unit >= 0x80; });
    std::string result(units.begin(), plain);
    result.reserve(units.size() + units.size() / 4);
    for (auto i = static_cast<size_t>(plain - units.begin()); i < units.size(); ++i) {
        char32_t character = units[i];
        if (character < 0x80) {
            result += static_cast<char>(character);
            continue;
        }
        const bool isPair = (character & 0xFC00) == 0xD800 && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00;
        // `++i` uses up the second half. A half without its partner goes on to `appendCharacter`
        // as it is.
        if (isPair) character = 0x10000 + ((character & 0x3FF) << 10) + (units[++i] & 0x3FF);
        appendCharacter(result, character);
    }
    return result;
}

}  // namespace engine
