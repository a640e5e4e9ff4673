#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "session/net/ServicePacket.h"

namespace Assets::Scripts::Service {

// The last thing that the player wants to pay for. When the connection goes before the answer, he may have
// paid unheard, and would do so once more.
class OpenPurchase {
public:
    static OpenPurchase& Instance();

    // "succeed" does what the answer would.
    void Begin(std::string_view command, std::function<void()> succeed);
    void OnAnswer(const ServicePacket& answer); // to any request
    bool IsOpen() const { return command != 0; }
    void OnReconnect() { isLost = true; }
    // The connection is back, and the service has told what he has. Does what the answer would have done, or
    // asks him to try again.
    void FollowUp();
    // Whether this word that nobody has answered is about a purchase that FollowUp minds. OnAnswer has had
    // it.
    bool TellsOf(const ServicePacket& timeout) { return std::erase(minded, timeout.Id) > 0; }

private:
    std::uint16_t command = 0; // none when 0
    bool isLost = false;       // with the connection that it was sent on
    bool isOverdue = false;    // and its time has run out, too
    std::function<void()> succeed;
    std::unordered_map<std::int32_t, std::int32_t> before; // his money, by item
    std::int64_t partsBefore = 0;                          // of all his tanks
    std::vector<std::uint16_t> told;   // commands of earlier ones, whose time is still to run out
    std::vector<std::uint16_t> minded; // packets that say so, and aren't for the player
};

} // namespace Assets::Scripts::Service
