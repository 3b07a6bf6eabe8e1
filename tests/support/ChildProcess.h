#pragma once

#include <string>
#include <vector>

namespace engine {

// A program that a test runs beside itself; it ends with the test.
class ChildProcess {
public:
    // The first word is looked up on the path.
    explicit ChildProcess(const std::vector<std::string>& command);
    ~ChildProcess();
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;

    // The next line of its output; empty when none comes in time.
    std::string readLine(float seconds = 60);
    // Says something to it.
    void writeLine(const std::string& text);
    void signal(int number);
    // Its exit status, or -1 when a signal ended it.
    int wait();

private:
    int _id = -1;
    int _input = -1;
    int _output = -1;
    std::string _unread;
};

// Runs a program to its end.
int runCommand(const std::vector<std::string>& command);

// A path below the project's root.
std::string getProjectPath(const std::string& path);

}  // namespace engine
