// Linked into each test program, so that it runs by hand as it does under CTest: without a display or a sound device,
// and with the sanitizers' settings. What the environment already says counts.

#include <dlfcn.h>
#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>

namespace {

__attribute__((constructor)) void setEnvironment() {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("ALSOFT_DRIVERS", "null", 0);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    setenv("LP_NUM_THREADS", "0", 0);  // of the software renderer: the tests keep all cores busy
    setenv("GAME_ROOT", GAME_ROOT, 0);
    setenv("GAME_RESOURCES", GAME_RESOURCES, 0);
    setenv("GAME_JAVA_CLASSES", GAME_JAVA_CLASSES, 0);
}

}  // namespace

extern "C" {
#ifdef __SANITIZE_ADDRESS__
// Libraries stay loaded, so that reports name them and the list below finds them.
int dlclose(void*) {
    return 0;
}

// The sanitizer gives each picture fresh memory, and on virtual machines it costs much to get that page by page.
void __sanitizer_malloc_hook(const volatile void* memory, size_t size) {
    constexpr uintptr_t HUGE_PAGE = 2 << 20;
    const auto start = reinterpret_cast<uintptr_t>(memory);
    const uintptr_t first = (start + HUGE_PAGE - 1) / HUGE_PAGE * HUGE_PAGE;
    const uintptr_t end = (start + size) / HUGE_PAGE * HUGE_PAGE;
    if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
}
#endif

// The Java virtual machine handles some faults of its own. The sanitizer would look for the size of a library's
// thread-local memory where old C libraries kept it; when such memory begins a page it finds a wrong one there, and the
// search for leaks crashes. Without that it still sees all that is reachable from there.
// A test that hangs is aborted, and says where it was.
const char* __asan_default_options() {
    return "handle_abort=1:allow_user_segv_handler=1:detect_stack_use_after_return=0:strict_string_checks=1:intercept_"
           "tls_get_addr=0";
}

const char* __ubsan_default_options() {
    return "print_stacktrace=1";
}

// The search for leaks cannot read the memory of a running virtual machine.
int __lsan_is_turned_off() {
    return dlsym(RTLD_DEFAULT, "JNI_CreateJavaVM") ? 1 : 0;
}

const char* __lsan_default_options() {
    return "print_suppressions=0";
}

// Drivers and the virtual machine keep memory until the process ends.
const char* __lsan_default_suppressions() {
    return "leak:libjvm.so\n"
           "leak:libvorbis\n"  // broken files
           "leak:libcrypto\n"  // random numbers of threads that still run
           "leak:libLLVM\n"
           "leak:_dri.so\n"
           "leak:libEGL\n"
           "leak:libGLX\n"
           "leak:libglapi\n";
}
}
