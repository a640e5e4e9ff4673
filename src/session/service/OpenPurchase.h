#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "session/net/ServicePacket.h"

namespace Assets::Scripts::Service {

// The purchase that the player has asked for last. When the connection is lost before the answer, he may have
// paid without knowing it, and would pay again.
class OpenPurchase {
public:
    static OpenPurchase& Instance();

    // "succeed" does what a successful answer would do.
    void Begin(std::string_view command, std::function<void()> succeed);
    void OnAnswer(const ServicePacket& answer); // called with the answer to any request
    bool IsOpen() const { return command != 0; }
    void OnReconnect() { isLost = true; }
    // Call it when the connection is back and the service has told what the player owns. If he has paid, it
    // does what the answer would have done; otherwise it asks him to try again.
    void FollowUp();
    // Whether this timeout belongs to a purchase that FollowUp takes care of, so that the player isn't told
    // of it. OnAnswer must have had it first.
    bool TellsOf(const ServicePacket& timeout) { return std::erase(minded, timeout.Id) > 0; }

private:
    std::uint16_t command = 0; // none when 0
    bool isLost = false;       // the connection was lost before the answer
    bool isOverdue = false;    // the request has timed out as well
    std::function<void()> succeed;
    std::unordered_map<std::int32_t, std::int32_t> before; // the player's money at the request, by item
    std::int64_t partsBefore = 0;                          // of all his tanks
    std::vector<std::uint16_t> told;   // commands of settled purchases whose requests have yet to time out
    std::vector<std::uint16_t> minded; // ids of timeouts that the player isn't told of
};

} // namespace Assets::Scripts::Service
