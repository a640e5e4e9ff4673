#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "proto/item.pb.h"
#include "proto/mail.pb.h"

namespace Client::UI::Mail {

// A mail as the mailbox lists it.
struct UIMailItemInfo {
    enum class MyEnclosureState : std::int32_t {
        EnclosureStateEmpty = 0,
        EnclosureStateNew = 1, // still to be taken
        EnclosureStateTaken = 2
    };

    // The state is a Pb::MailState.
    UIMailItemInfo(std::string id, std::string sendName, std::string title, std::int32_t readState,
                   std::string content, std::int64_t createdAt, std::int64_t expiredAt,
                   std::vector<Pb::PlayerItem> items, MyEnclosureState enclosureState)
        : Id(std::move(id)),
          SenderName(std::move(sendName)),
          Title(std::move(title)),
          ReadState(readState == Pb::MailStateNew),
          Content(std::move(content)),
          CreatedAt(createdAt),
          ExpiredAt(expiredAt),
          Items(std::move(items)),
          EnclosureState(enclosureState) {}

    bool HasGift() const { return EnclosureState == MyEnclosureState::EnclosureStateNew; }

    std::string Id, SenderName, Title;
    bool ReadState; // true while it is unread
    std::string Content;
    std::int64_t CreatedAt, ExpiredAt; // ms of the server's clock
    std::vector<Pb::PlayerItem> Items;
    MyEnclosureState EnclosureState;
};

} // namespace Client::UI::Mail
