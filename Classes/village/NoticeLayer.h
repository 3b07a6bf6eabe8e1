#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/WebPicture.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

struct NoticeOptions {
    // With a box to tick, for those who see the news by themselves each day; they can close it once they have come to
    // its end.
    bool offersToHide = true;
    // Runs when the popup has left.
    std::function<void(bool hidesToday)> closed = {};
};

// The game's news in one list: notices, updates and the banners of events.
class NoticeLayer : public Popup {
public:
    static NoticeLayer* create(NoticeOptions options) { return make<NoticeLayer>(std::move(options)); }

    bool init(NoticeOptions options);
    void update(float seconds) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    enum class Kind { Heading, Notice, Banner };
    struct Entry {
        Kind kind = Kind::Heading;
        std::string subject;
        std::string link = {};
        std::string date = {};
        bool isNew = false;
        RefPtr<WebPicture> picture = {};
    };

    void addCheckBox();
    void onNotices(const ServerMessage& message);
    void onRefused(const ServerMessage& message);
    void addEntries(Kind kind, const std::string& heading, const JsonView& list);

    static float getHeight(const Entry& entry);
    static Node* makeRow(const Entry& entry, RowPlace place);
    static Node* makeHeading(const Entry& entry, RowPlace place);
    static Node* makeNotice(const Entry& entry, RowPlace place);
    static Node* makeBanner(const Entry& entry, RowPlace place);

    NoticeOptions _options;
    std::vector<Entry> _entries;
    ListView* _list = nullptr;
    RVKControlButton* _close = nullptr;
    Sprite* _more = nullptr;  // points at what is still to be read
    bool _hidesToday = false;
};

}  // namespace game
