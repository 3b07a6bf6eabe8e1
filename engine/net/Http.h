#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

struct HttpResponse {
    bool success = false;  // a status from 200 to 299 arrived whole
    int code = 0;          // the status or, when the transfer itself failed, the transfer's error number (28: time-out)
    std::string body;
    std::string tag;
};

struct HttpRequest {
    std::string method = "GET";
    std::string address;  // http or https; certificate and host name are always checked
    std::vector<std::string> headers;
    std::string body;
    std::string tag;
    float connectTimeout = 20;
    float timeout = 60;
    size_t maxBodySize = 64u << 20;
};

// Sends requests on a worker. `done` runs on the main thread.
class Http {
public:
    using Done = std::function<void(const HttpResponse&)>;

    static void send(HttpRequest request, Done done);
    // Trusts a certificate file besides the system's; for tests and local servers.
    static void setCertificateFile(const std::string& path);
    // Ends the worker; what is under way gets no answer.
    static void shutDown();
};

}  // namespace engine
