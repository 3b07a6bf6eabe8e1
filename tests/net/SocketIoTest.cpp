/*
 * Checks a Socket.IO client against a real server in a child process, and its packet reader
 * against damaged input. A listener turns each callback into an entry of one list, in the order
 * they come, and the tests step the program until the awaited entry is the last. Many then compare
 * the whole list, which also shows callbacks that should not have come. Where the client's events
 * cannot tell enough, a test reads what the server printed, or stops and kills the server with
 * signals.
 */
#include "engine/net/SocketIo.h"

#include <gtest/gtest.h>

#include <csignal>
#include <random>

#include "engine/net/SocketIoPacket.h"
#include "net/Peer.h"
#include "support/RunUntil.h"

namespace engine {
namespace {

// Writes down what happens to its connection.
class Listener {
public:
    // The callbacks hold this listener's address, so a client still alive must be told to stop
    // calling before the listener goes.
    ~Listener() {
        if (client) client->mute();
    }

    void open(const std::string& address) {
        client =
            SocketIoClient::connect(address, {.onConnect = [this] { events.push_back("connect"); },
                                              .onMessage = [this](const std::string& text) { events.push_back(text); },
                                              .onClose = [this] { onClose(); },
                                              .onError =
                                                  [this](const std::string& text) {
                                                      reason = text;
                                                      events.push_back("error");
                                                  }});
    }
    bool connect(const std::string& address) {
        open(address);
        return waitFor("connect");
    }
    // Steps until the last event is this one.
    bool waitFor(const std::string& event) {
        // Looks at the newest entry alone: after a failure wait for "close", since "error" may
        // already have been followed by it.
        return runUntil([&] { return !events.empty() && events.back() == event; });
    }

    // Null before open and again after the close; the listener does not delete it.
    SocketIoClient* client = nullptr;
    std::vector<std::string> events;
    std::string reason;

private:
    void onClose() {
        EXPECT_FALSE(client->isOpen());
        events.push_back("close");
        // The close is the listener's last use of the client; clearing the pointer keeps the
        // destructor from muting it and lets open be called again.
        client = nullptr;
    }
};

using Events = std::vector<std::string>;

TEST(SocketIo, CarriesTextsBothWaysInOrder) {
    const Peer peer;
    Listener listener;
    listener.open(peer.getAddress());
    // Sent before the connection stands, so it is dropped: the comparison below has no place for
    // it.
    listener.client->send("too early");
    ASSERT_TRUE(listener.waitFor("connect"));
    EXPECT_TRUE(listener.client->isOpen());

    std::string large;
    while (large.size() < (3u << 20)) large += "긴 글 \"\\\n\t\x01 \xF0\x9F\x98\x80 ";
    const Events texts{"안녕", "", "#E#", large, "\xF0\x9F\x98\x80", "last"};
    for (const std::string& text : texts) listener.client->send(text);
    ASSERT_TRUE(listener.waitFor("last"));
    // Skips "connect"; with both ends given, an extra or lost text fails too.
    EXPECT_TRUE(std::equal(texts.begin(), texts.end(), listener.events.begin() + 1, listener.events.end()));

    // Bytes that are no text would make the server close the connection.
    listener.client->send("cut \xEA\xB0");
    // The two bytes begin a three-byte character and come back as one replacement character.
    EXPECT_TRUE(listener.waitFor("cut \uFFFD"));
    // Several pings long.
    runUntil([] { return false; }, 1);
    listener.client->send("still there");
    EXPECT_TRUE(listener.waitFor("still there"));
}

TEST(SocketIo, PassesOverWhatIsNoMessage) {
    const Peer peer;
    Listener listener;
    ASSERT_TRUE(listener.connect(peer.getAddress()));
    listener.client->send("send odd things");
    EXPECT_TRUE(listener.waitFor("acknowledged"));
    // The bracket inside the quoted "]" must not end the array early.
    EXPECT_EQ(listener.events, (Events{"connect", "{\"a\":[1,\"]\"]}", "cut \uFFFD", "acknowledged"}));
}

TEST(SocketIo, DisconnectLeadsToOneCloseAndLosesNothing) {
    Peer peer;
    Listener listener;
    ASSERT_TRUE(listener.connect(peer.getAddress()));
    listener.client->send("note " + std::string(300000, 'x'));
    listener.client->send("note last");
    listener.client->disconnect();
    EXPECT_TRUE(listener.client->isOpen()) << "disconnect changes nothing itself";
    listener.client->disconnect();
    // The client still counts as open, but after disconnect nothing more is accepted: the server's
    // third line is already the disconnection.
    listener.client->send("too late");
    Director::getInstance()->step(0);
    runUntil([] { return false; }, 0.2f);
    EXPECT_EQ(listener.events, (Events{"connect", "close"}));
    EXPECT_EQ(peer.process.readLine().size(), 300005u);
    EXPECT_EQ(peer.process.readLine(), "note last");
    EXPECT_TRUE(peer.process.readLine().starts_with("disconnected: "));
}

TEST(SocketIo, FlushWaitsUntilEverythingHasLeft) {
    Peer peer;
    Listener listener;
    ASSERT_TRUE(listener.connect(peer.getAddress()));
    for (int i = 0; i < 50; ++i) listener.client->send("note " + std::to_string(i));
    // Nothing steps the program between this and the reading below, so all fifty texts have to
    // leave within this call.
    SocketIoClient::flush(5);
    peer.process.signal(SIGSTOP);  // nothing more can be asked of us
    peer.process.signal(SIGCONT);
    for (int i = 0; i < 50; ++i) EXPECT_EQ(peer.process.readLine(), "note " + std::to_string(i));

    peer.process.signal(SIGSTOP);
    // With the server stopped, 50 << 20 bytes cannot drain, so the flush below has to end by its
    // time limit.
    listener.client->send(std::string(50 << 20, 'x'));
    const auto start = std::chrono::steady_clock::now();
    SocketIoClient::flush(0.1f);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10)) << "a dead network holds nothing up";
}

TEST(SocketIo, EndsOfTheServerAreOneClose) {
    for (const char* order : {"close the socket", "close the connection", "cut the connection"}) {
        const Peer peer;
        Listener listener;
        ASSERT_TRUE(listener.connect(peer.getAddress()));
        listener.client->send(order);
        EXPECT_TRUE(listener.waitFor("close")) << order;
        EXPECT_EQ(listener.events, (Events{"connect", "close"})) << order;
    }

    Peer peer({"--patience", "2000"});
    Listener listener;
    ASSERT_TRUE(listener.connect(peer.getAddress()));
    // A stopped process keeps its socket open, so silence is the only sign the client gets.
    peer.process.signal(SIGSTOP);
    EXPECT_TRUE(listener.waitFor("close")) << "a server without a sign of life";

    peer.process.signal(SIGKILL);
    // The same port again, and below the same listener, whose client pointer the close has set to
    // null.
    const Peer restarted({"--port", peer.port});
    EXPECT_TRUE(listener.connect(restarted.getAddress()));
}

TEST(SocketIo, ASlowMessageIsASignOfLife) {
    const Peer peer({"--slow", "--patience", "3000"});
    Listener listener;
    ASSERT_TRUE(listener.connect(peer.getAddress()));
    // Any second event ends the wait, a close too; the next line tells which it was.
    EXPECT_TRUE(runUntil([&] { return listener.events.size() > 1; }));
    EXPECT_EQ(listener.events.back(), std::string(60000, 'x'));
}

TEST(SocketIo, FailuresAreAnErrorThenAClose) {
    const Peer refusing({"--refuse"});
    for (const std::string& address : {refusing.getAddress(), std::string("http://127.0.0.1:1"), std::string("ftp://x"),
                                       std::string(), std::string("http://no.such.host.invalid")}) {
        Listener listener;
        listener.open(address);
        EXPECT_TRUE(listener.waitFor("close")) << address;
        EXPECT_EQ(listener.events, (Events{"error", "close"})) << address;
        // The wording is free except for the refusing server, where it is checked exactly.
        EXPECT_FALSE(listener.reason.empty());
        if (address == refusing.getAddress()) {
            EXPECT_EQ(listener.reason, "no entry");
        }
    }
}

TEST(SocketIo, NobodyHearsOfAMutedOne) {
    const Peer peer;
    Listener listener;
    ASSERT_TRUE(listener.connect(peer.getAddress()));
    listener.client->send("x");
    std::this_thread::sleep_for(std::chrono::milliseconds(100));  // the answer is already waiting
    listener.client->disconnect();
    // Takes the pointer away first, so the destructor does not mute the client a second time.
    std::exchange(listener.client, nullptr)->mute();
    runUntil([] { return false; }, 0.1f);
    EXPECT_EQ(listener.events, Events{"connect"});
}

TEST(SocketIo, ChecksCertificateAndName) {
    const Certificate certificate;
    const Peer peer({"--tls", certificate.file + "," + certificate.key});
    Listener stranger;
    stranger.open("https://localhost:" + peer.port);
    EXPECT_TRUE(stranger.waitFor("close"));
    EXPECT_EQ(stranger.events, (Events{"error", "close"}));

    SocketIoClient::setCertificateFile(certificate.file);
    Listener misled;
    // Left to fail beside the good connection, which it must not disturb.
    misled.open("https://127.0.0.1:" + peer.port);
    Listener listener;
    EXPECT_TRUE(listener.connect("https://localhost:" + peer.port));
    listener.client->send("비밀");
    EXPECT_TRUE(listener.waitFor("비밀"));
    EXPECT_TRUE(misled.waitFor("close"));
    EXPECT_EQ(misled.events, (Events{"error", "close"}));
    SocketIoClient::setCertificateFile("");
}

TEST(SocketIoPacket, SurvivesRandomDamage) {
    const std::string packets[] = {
        "0{\"sid\":\"x\",\"upgrades\":[],\"pingInterval\":25000,\"pingTimeout\":20000}",
        "42[\"message\",\"\\ud83d\\ude00 \\\"x\\\\ 가\"]",
        "4212[\"message\",{\"a\":[1]}]",
        "44{\"message\":\"no\"}",
    };
    EXPECT_EQ(readPacket(packets[1]).text, "\xF0\x9F\x98\x80 \"x\\ 가");
    // A fixed seed makes each run damage the packets alike.
    std::mt19937 random(1);
    for (int round = 0; round < 20000; ++round) {
        std::string packet = packets[round % std::size(packets)];
        for (int i = 0; i < 3; ++i) packet[random() % packet.size()] = "\"\\[]{}u0,\xFF"[random() % 10];
        // Leaves 1 byte up to the full length, never 0, so the remainder below has a divisor.
        packet.resize(random() % packet.size() + 1);
        readPacket(packet);
        const std::string text = packet.substr(random() % packet.size());
        const std::string sent = readPacket(makeMessagePacket(text)).text;
        // Damaged bytes may change on the first trip; what came out once must come through the
        // second unchanged.
        EXPECT_EQ(readPacket(makeMessagePacket(sent)).text, sent);
    }
}

}  // namespace
}  // namespace engine
