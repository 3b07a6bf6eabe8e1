/*
 * Gives a test a node server of its own, run as a child process, and a throwaway certificate for
 * TLS made with openssl.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "support/ChildProcess.h"

namespace engine {

// A real server on this machine.
class Peer {
public:
    // The server's first line of output is its port, so the address is known once this returns;
    // later lines are left for the test to read.
    explicit Peer(std::vector<std::string> options = {}) : process(makeCommand(std::move(options))) {
        port = process.readLine();
    }

    std::string getAddress(const std::string& path = {}) const { return "http://127.0.0.1:" + port + path; }

    ChildProcess process;
    std::string port;

private:
    static std::vector<std::string> makeCommand(std::vector<std::string> options) {
        options.insert(options.begin(), {"node", getProjectPath("tests/net/peer.cjs")});
        return options;
    }
};

// A certificate for "localhost" that nobody has signed, made anew.
struct Certificate {
    Certificate() {
        runCommand({"openssl", "req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1", "-nodes",
                    "-days", "2", "-subj", "/CN=localhost", "-addext", "subjectAltName=DNS:localhost", "-keyout", key,
                    "-out", file});
    }
    ~Certificate() {
        std::remove(file.c_str());
        std::remove(key.c_str());
    }

    // Declared before file and key, which are built from it; the process id keeps test runs side
    // by side apart.
    const std::string stem = testing::TempDir() + "certificate-" + std::to_string(getpid());
    const std::string file = stem + ".pem";
    const std::string key = stem + ".key";
};

}  // namespace engine
