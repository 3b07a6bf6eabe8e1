#pragma once

#include <functional>
#include <string>

#include "title/AccountForm.h"

namespace game {

// The terms of use and what happens to the player's data; both must be agreed to before registering.
class AgreementForm : public AccountForm {
public:
    static AgreementForm* create(std::function<void()> onAgreed, std::function<void()> onClose) {
        return make<AgreementForm>(std::move(onAgreed), std::move(onClose));
    }

    bool init(std::function<void()> onAgreed, std::function<void()> onClose);

protected:
    void build() override;

private:
    struct Agreement {
        const char* heading;
        const char* description;
        const char* page;
    };

    void addAgreement(const Agreement& agreement, float x, bool& isAgreed);
    void addCheck(float x, bool& isAgreed);

    std::function<void()> _onAgreed;
    bool _agreesToTerms = false;
    bool _agreesToPrivacy = false;
};

}  // namespace game
