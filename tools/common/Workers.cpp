/*
 * Spreads numbered calls over threads that draw their next number from one atomic counter, so
 * quick threads simply take more of them. An exception is kept under its number and does not stop
 * the others; it is rethrown once all threads have ended. Progress is shared by the threads and
 * guards its counts with a lock.
 */
#include "common/Workers.h"

#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace tools {
namespace {

// One line that counts up in place; nothing where the output is a file.
class Progress {
public:
    Progress(const char* name, size_t count)
        : _name(name && count && isatty(STDOUT_FILENO) ? name : nullptr), _count(count) {}
    ~Progress() {
        if (_name) std::puts("");
    }

    void step() {
        if (!_name) return;
        const std::lock_guard guard(_lock);
        const size_t percent = ++_done * 100 / _count;
        // Stores the new percentage and prints only if it changed: with 1000 calls, one in ten
        // writes to the terminal.
        if (percent == std::exchange(_percent, percent)) return;
        std::printf("\r%s: %zu %%", _name, percent);
        std::fflush(stdout);
    }

private:
    const char* _name;
    size_t _count;
    size_t _done = 0;
    size_t _percent = 0;
    std::mutex _lock;
};

}  // namespace

void forEachInParallel(size_t count, const std::function<void(size_t)>& work) {
    forEachInParallel(nullptr, count, work);
}

void forEachInParallel(const char* name, size_t count, const std::function<void(size_t)>& work) {
    Progress progress(name, count);
    std::atomic<size_t> next = 0;
    // One slot for each number lets threads store errors without a lock, and a walk from the front
    // finds the lowest.
    std::vector<std::exception_ptr> errors(count);
    const auto run = [&] {
        for (size_t i = next++; i < count; i = next++) {
            try {
                work(i);
            } catch (...) {
                errors[i] = std::current_exception();
            }
            progress.step();
        }
    };
    {
        // The end of this block joins the threads, which must happen before `errors` is read.
        std::vector<std::jthread> threads;
        // Starts at 1 because the calling thread works too. Should the number of processors be
        // unknown, which is reported as 0, it does everything alone.
        for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(run);
        run();
    }
    for (const std::exception_ptr& error : errors) {
        if (error) std::rethrow_exception(error);
    }
}

}  // namespace tools
