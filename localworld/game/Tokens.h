#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

namespace LocalWorld {

// Who may log in at the game service. Tokens come from the accounts. Used on the service's thread.
class Tokens {
public:
    void Add(const std::string& token, std::int64_t playerId) { players[token] = playerId; }
    // The player's other tokens become worthless.
    void KeepOnly(const std::string& token) {
        const std::int64_t player = PlayerOf(token);
        std::erase_if(players,
                      [&](const auto& entry) { return entry.second == player && entry.first != token; });
    }
    // 0 for a token that nobody was given.
    std::int64_t PlayerOf(const std::string& token) const {
        const auto found = players.find(token);
        return found == players.end() ? 0 : found->second;
    }

private:
    std::unordered_map<std::string, std::int64_t> players;
};

} // namespace LocalWorld
