#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "core/Screen.h"
#include "model/Currency.h"

namespace game {

// One way to pay for an upgrade.
struct Payment {
    std::string picture;
    std::string title;
    std::string note;
    std::string chance;  // behind the note; may be empty
    Currency currency = Currency::None;
    int64_t price = 0;
    bool isClosed = false;  // dark, though a press may still say why
    std::function<void()> onChoose;
};

// Lets the player choose how to pay, over the page that asks. The bag beside it stays within reach.
class PaymentPanel : public Screen {
public:
    static PaymentPanel* create(const std::string& title, std::vector<Payment> payments) {
        return make<PaymentPanel>(title, std::move(payments));
    }

    bool init(const std::string& title, std::vector<Payment> payments);

    bool onTouchBegan(Touch* touch) override { return containsStagePoint(touch->getLocation()); }

protected:
    void build() override;

private:
    void addPayment(const Payment& payment, float y);

    std::string _title;
    std::vector<Payment> _payments;
};

}  // namespace game
