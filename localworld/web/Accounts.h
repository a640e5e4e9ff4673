#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <utility>

#include "localworld/web/WebService.h"

namespace LocalWorld {

// Who plays. Whoever signs in for the first time gets an account. Used on the thread of the web service.
class Accounts {
public:
    // Lets the token's owner in at the game service.
    using Admit = std::function<void(const std::string& token, std::int64_t playerId)>;

    // Answers under /account/ of the web service, which has to outlive this. The accounts are kept in the
    // folder, if one is given. Throws std::runtime_error when those in it can't be read.
    Accounts(WebService& web, std::uint16_t gamePort, const std::filesystem::path& kept, Admit admit);

private:
    // The test accounts: name and password, answered with a token that proves the name.
    WebReply Login(const WebRequest& request);
    // Turns an identity into a player and a token for the game service.
    WebReply ConnectToken(const WebRequest& request);
    // Empty when the request doesn't prove one.
    std::string IdentityOf(const Json& request) const;
    template <class Value>
    std::pair<Value, bool> Remember(std::map<std::string, Value>& known, const std::string& who,
                                    const Value& value);
    void Load();
    void Save() const; // throws std::runtime_error

    WebService& web;
    std::uint16_t gamePort;
    Admit admit;
    std::filesystem::path file;
    std::unordered_map<std::string, std::string> logins; // accounts by login token

    // What is kept. An identity lets its bearer in, so it is as secret as a password: of both there are only
    // digests.
    std::string salt;
    std::map<std::string, std::string> passwords; // by account
    std::map<std::string, std::int64_t> players;  // by identity
};

} // namespace LocalWorld
