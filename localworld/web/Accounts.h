#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_map>

#include "localworld/web/WebService.h"

namespace LocalWorld {

// Who plays. Whoever signs in for the first time gets an account; it lasts as long as the program. Used on
// the thread of the web service.
class Accounts {
public:
    // Lets the token's owner in at the game service.
    using Admit = std::function<void(const std::string& token, std::int64_t playerId)>;

    // Answers under /account/ of the web service, which has to outlive this.
    Accounts(WebService& web, std::uint16_t gamePort, Admit admit);

private:
    // The test accounts: name and password, answered with a token that proves the name.
    WebReply Login(const WebRequest& request);
    // Turns who somebody is into a player and a token for the game service.
    WebReply ConnectToken(const WebRequest& request);
    // Empty when it can't be told.
    std::string IdentityOf(const Json& request) const;

    WebService& web;
    std::uint16_t gamePort;
    Admit admit;
    std::string passwordKey;                                // passwords are only kept hashed with it
    std::unordered_map<std::string, std::string> passwords; // by account
    std::unordered_map<std::string, std::string> logins;    // accounts by login token
    std::unordered_map<std::string, std::int64_t> players;  // by identity
};

} // namespace LocalWorld
