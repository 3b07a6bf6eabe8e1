/*
 * Checks an HTTP client against a real server that each test starts for itself. A helper hands
 * over the request with a callback and steps the program until the answer is there, so a test can
 * use the returned value at once. One number in the answer carries either the server's status or
 * the reason why no whole answer came. The certificate file and the shutdown concern the client as
 * a whole, not a single request.
 */
#include "engine/net/Http.h"

#include <gtest/gtest.h>

#include "net/Peer.h"
#include "support/RunUntil.h"

namespace engine {
namespace {

// Values of the response's code when the transfer itself failed. They stay below 100, so none can
// be taken for an HTTP status, which has three digits.
constexpr int BAD_SCHEME = 1, REFUSED = 7, CUT = 18, TOO_LONG = 23, TIMED_OUT = 28, REDIRECTS = 47,
              BAD_CERTIFICATE = 60;

HttpResponse send(HttpRequest request) {
    std::optional<HttpResponse> answer;
    Http::send(std::move(request), [&answer](const HttpResponse& response) { answer = response; });
    EXPECT_TRUE(runUntil([&answer] { return answer.has_value(); }));
    return answer.value_or(HttpResponse{});
}

TEST(Http, AnswersAsTheServerDoes) {
    const Peer peer;
    struct Case {
        std::string address;
        bool success;
        int code;
        std::string body;
    };
    const std::string redirect = peer.getAddress("/redirect?");
    // 404 and 500 are no success but still bring their body, and a connection cut midway keeps the
    // part that came. A redirect to a file fails just as the direct address does.
    const Case cases[] = {
        {peer.getAddress("/status?200"), true, 200, "status 200"},
        {peer.getAddress("/status?404"), false, 404, "status 404"},
        {peer.getAddress("/status?500"), false, 500, "status 500"},
        {redirect + peer.getAddress("/status?201"), true, 201, "status 201"},
        {redirect + "file:///etc/hostname", false, BAD_SCHEME, ""},
        {redirect + "ftp://127.0.0.1/", false, BAD_SCHEME, ""},
        {peer.getAddress("/loop"), false, REDIRECTS, ""},
        {peer.getAddress("/cut"), false, CUT, "half"},
        {"file:///etc/hostname", false, BAD_SCHEME, ""},
        {"http://127.0.0.1:1/", false, REFUSED, ""},
        {"", false, 3, ""},
    };
    for (const Case& c : cases) {
        const HttpResponse response = send({.address = c.address, .tag = c.address});
        EXPECT_EQ(response.success, c.success) << c.address;
        EXPECT_EQ(response.code, c.code) << c.address;
        EXPECT_EQ(response.body, c.body) << c.address;
        EXPECT_EQ(response.tag, c.address);
    }
}

TEST(Http, SendsMethodHeadersAndBody) {
    const Peer peer;
    const std::string address = peer.getAddress("/echo");
    const std::vector<std::string> headers{"X-Name: value"};
    EXPECT_EQ(send({.address = address, .headers = headers}).body, "GET value 0 ");
    // The length counts bytes: two Hangul syllables of three UTF-8 bytes each make 6.
    EXPECT_EQ(send({.method = "POST", .address = address, .body = "한글"}).body, "POST - 6 한글");
    EXPECT_EQ(send({.method = "POST", .address = address}).body, "POST - 0 ");
    EXPECT_EQ(send({.method = "PUT", .address = address, .body = "x"}).body, "PUT - 1 x");
    const std::string large(5 << 20, 'y');
    // 5 << 20 is 5242880; the 15 characters are the answer's head before the echoed body.
    EXPECT_EQ(send({.method = "POST", .address = address, .body = large}).body.substr(0, 15), "POST - 5242880 ");
}

TEST(Http, KeepsItsLimits) {
    const Peer peer;
    // Zero must end in a timeout as well, not in waiting for ever.
    for (const float timeout : {0.2f, 0.0f})
        EXPECT_EQ(send({.address = peer.getAddress("/silent"), .timeout = timeout}).code, TIMED_OUT);
    const std::string large = peer.getAddress("/large?20000000");
    EXPECT_EQ(send({.address = large}).body.size(), 20000000u);
    EXPECT_EQ(send({.address = large, .maxBodySize = 1000}).code, TOO_LONG);
}

TEST(Http, RunsSideBySideAndEndsWithoutAnAnswer) {
    const Peer peer;
    int answers = 0;
    const auto count = [&answers](const HttpResponse&) { ++answers; };
    // Stays open meanwhile, so the fifty below can finish only if requests do not queue behind it.
    Http::send({.address = peer.getAddress("/silent")}, count);
    for (int i = 0; i < 50; ++i) Http::send({.address = peer.getAddress("/status?200")}, count);
    EXPECT_TRUE(runUntil([&answers] { return answers == 50; }));

    Http::send({.address = peer.getAddress("/status?200")}, count);
    Http::shutDown();
    // Neither the request just sent nor the silent one may call back after the shutdown; the count
    // must stay at 50.
    EXPECT_FALSE(runUntil([&answers] { return answers > 50; }, 0.2f));
    EXPECT_EQ(send({.address = peer.getAddress("/status?200")}).code, 200) << "it starts again";
    Http::send({.address = peer.getAddress("/silent")}, nullptr);  // must not hold up the end of the process
}

TEST(Http, ChecksCertificateAndName) {
    const Certificate certificate;
    const Peer peer({"--tls", certificate.file + "," + certificate.key});
    const std::string address = "https://localhost:" + peer.port + "/status?200";
    EXPECT_EQ(send({.address = address}).code, BAD_CERTIFICATE);
    Http::setCertificateFile(certificate.file);
    EXPECT_EQ(send({.address = address}).code, 200);
    EXPECT_EQ(send({.address = "https://localhost:" + peer.port + "/redirect?" + address}).code, 200);
    // Leaving https for http is refused, though the first test follows a redirect from http to
    // http.
    EXPECT_EQ(send({.address = "https://localhost:" + peer.port + "/redirect?http://127.0.0.1/"}).code, BAD_SCHEME);
    EXPECT_EQ(send({.address = "https://127.0.0.1:" + peer.port + "/status?200"}).code, BAD_CERTIFICATE);
    Http::setCertificateFile("");
}

}  // namespace
}  // namespace engine
