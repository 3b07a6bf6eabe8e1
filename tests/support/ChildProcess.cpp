/*
 * Runs a program beside the test and talks with it in lines. Its input is one end of a socket pair
 * and its output a pipe; what arrives after a line break waits in _unread for the next readLine().
 * The destructor kills the program, collects it and then closes both ends.
 */
#include "support/ChildProcess.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdlib>

namespace engine {

ChildProcess::ChildProcess(const std::vector<std::string>& command) {
    std::vector<char*> words;
    // execvp() takes pointers that are not const but does not change the words; the null pointer
    // ends the list.
    for (const std::string& word : command) words.push_back(const_cast<char*>(word.c_str()));
    words.push_back(nullptr);

    int pipe[2];
    int input[2];  // no pipe, which would end the test when nobody listens
    // The close-on-exec flag keeps these ends out of other programs. The copies that dup2() makes
    // lack it and stay open.
    if (pipe2(pipe, O_CLOEXEC) != 0 || socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, input) != 0) return;
    _id = fork();
    if (_id == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        dup2(input[1], STDIN_FILENO);
        dup2(pipe[1], STDOUT_FILENO);
        execvp(words[0], words.data());
        // Skips the exit handlers and buffers copied from the test.
        _exit(127);
    }
    close(input[1]);
    _input = input[0];
    // While this end stayed open here, reading would never see the end of the output.
    close(pipe[1]);
    _output = pipe[0];
}

ChildProcess::~ChildProcess() {
    signal(SIGKILL);
    wait();
    close(_input);
    close(_output);
}

std::string ChildProcess::readLine(float seconds) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<float>(seconds);
    while (true) {
        if (const size_t length = _unread.find('\n'); length != std::string::npos) {
            std::string line = _unread.substr(0, length);
            _unread.erase(0, length + 1);
            return line;
        }
        // Counted anew each time, so output that comes in pieces does not extend the deadline.
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        pollfd waiting{_output, POLLIN, 0};
        char buffer[4096];
        if (left <= 0 || poll(&waiting, 1, static_cast<int>(left)) <= 0) return {};
        const ssize_t size = read(_output, buffer, sizeof buffer);
        if (size <= 0) return {};
        _unread.append(buffer, static_cast<size_t>(size));
    }
}

void ChildProcess::writeLine(const std::string& text) {
    const std::string line = text + "\n";
    for (size_t sent = 0; sent < line.size();) {
        // May take only a part of the line; without the flag, a program that has gone would end
        // the test by SIGPIPE.
        const ssize_t size = send(_input, line.data() + sent, line.size() - sent, MSG_NOSIGNAL);
        if (size <= 0) return;
        sent += static_cast<size_t>(size);
    }
}

void ChildProcess::signal(int number) {
    if (_id > 0) kill(_id, number);
}

int ChildProcess::wait() {
    int status = 0;
    if (_id <= 0 || waitpid(_id, &status, 0) != _id) return -1;
    // The system may give the number to another process, so later signals must not use it.
    _id = -1;
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

int runCommand(const std::vector<std::string>& command) {
    return ChildProcess(command).wait();
}

std::string getProjectPath(const std::string& path) {
    return std::string(std::getenv("GAME_ROOT")) + "/" + path;
}

}  // namespace engine
