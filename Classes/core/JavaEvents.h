#pragma once

#include <functional>
#include <string>

#include "lib/Game.h"

namespace game {

struct StoreReceipt {
    std::string recordNo;
    std::string secretToken;
    std::string orderId = "NULL";  // without one
    std::string message;
    std::string receipt;
};

// What the Java side tells of its own accord, on the main thread. Whoever acts on it puts a function in at start-up.
struct JavaEvents {
    // The store's prices by product, as JSON.
    std::function<void(const std::string& prices)> productInfo;
    std::function<void(const StoreReceipt& receipt)> receipt;
    // A login to Facebook has ended: the account's identifier, or nothing when it did not succeed.
    std::function<void(const std::string& userId)> facebookLogin;
    std::function<void(const std::string& userId)> gpgsLogin;
    // Kakao's answer to a request, as JSON with the request's number.
    std::function<void(const std::string& answer)> kakaoAnswer;
};

inline JavaEvents& javaEvents() {
    static auto* events = new JavaEvents();
    return *events;
}

}  // namespace game
