/*
 * Signs players in over the web service in two steps. Login checks the password of a test account
 * and hands out a login token; ConnectToken takes that token, or another proof of identity, and
 * answers with a player id and a token for the game service. Both rely on Remember, which
 * registers whoever is new and saves the accounts if a folder is kept. Login tokens live in memory
 * only, so they end with the program.
 */
#include "localworld/web/Accounts.h"

#include <stdexcept>

#include <openssl/evp.h>

#include "data/records/ErrorCode.h"
#include "engine/core/Files.h"
#include "foundation/util/StringUtils.h"
#include "foundation/util/Util.h"
#include "localworld/net/Secret.h"
#include "program/GameConstants.h"

namespace LocalWorld {

namespace {

constexpr const char* kProtocolVersion = Client::GameConstants::ProtocolVersion;
constexpr std::int64_t kFirstPlayer = 10'001;

// Slow on purpose: people choose passwords that can be guessed.
std::string PasswordDigest(const std::string& password, const std::string& salt) {
    constexpr int kRounds = 100'000;
    // SHA-256 gives 32 bytes, so one block of PBKDF2 fills this.
    char bytes[32];
    if (PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                          reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                          kRounds, EVP_sha256(), sizeof bytes, reinterpret_cast<unsigned char*>(bytes)) != 1)
        throw std::runtime_error("no digest");
    return StringUtils::ByteToHexStr({bytes, sizeof bytes});
}

Json Refused(std::uint16_t error, const std::string& detail) {
    return {{"success", false}, {"error", error}, {"detail", detail}};
}

} // namespace

// The new salt is only a start: Load replaces it with the kept one if there is a file. Without a
// folder the file's path is empty, which makes Load and Save do nothing.
Accounts::Accounts(WebService& web, std::uint16_t gamePort, const std::filesystem::path& kept, Admit admit)
    : web(web),
      gamePort(gamePort),
      admit(std::move(admit)),
      file(kept.empty() ? kept : kept / "accounts.json"),
      salt(NewSecret()) {
    Load();
    web.On("/account/login.php", [this](const WebRequest& request) { return Login(request); });
    web.On("/account/connect-token", [this](const WebRequest& request) { return ConnectToken(request); });
}

void Accounts::Load() {
    if (!std::filesystem::exists(file)) return;
    try {
        // A missing text, bad JSON or a missing key all throw, and the start fails. Going on with
        // a new salt would match none of the kept digests, and the next Save would write over
        // them.
        const Json kept = Json::parse(Engine::Files::Read(file).value());
        kept.at("salt").get_to(salt);
        kept.at("passwords").get_to(passwords);
        kept.at("players").get_to(players);
    } catch (const std::exception& error) {
        throw std::runtime_error("can't read " + file.string() + ": " + error.what());
    }
}

void Accounts::Save() const {
    if (file.empty()) return;
    Engine::Files::Write(file, Json{{"salt", salt}, {"passwords", passwords}, {"players", players}}.dump(1));
}

// The value that is kept under this name, or else the given one, and whether it is new. Known players get in
// even when the disk is full. A new value that can't be written is forgotten, as the next start would do.
template <class Value>
std::pair<Value, bool> Accounts::Remember(std::map<std::string, Value>& known, const std::string& who,
                                          const Value& value) {
    const auto [entry, isNew] = known.try_emplace(who, value);
    try {
        if (isNew) Save();
    } catch (...) {
        // Only a failed Save leads here, and it is called for new entries only, so a known one is
        // never erased.
        known.erase(entry);
        throw;
    }
    return {entry->second, isNew};
}

WebReply Accounts::Login(const WebRequest& request) {
    const std::string account = request.Query("account");
    // The account is part of the salt, so two accounts with the same password have different
    // digests.
    const std::string password = PasswordDigest(request.Query("password"), salt + account);
    // The first login sets the password: Remember stores the digest and returns it, so the
    // comparison holds. Later it returns the stored one, which a wrong password doesn't equal. An
    // empty account is refused before anything is stored.
    if (account.empty() || Remember(passwords, Util::HmacSha1(account, salt), password).first != password)
        return Json{{"errorCode", "ERROR_CODE_" + std::to_string(ErrorCode::ErrAccoutAuthFailed)}};
    const std::string token = NewSecret();
    logins[token] = account;
    return Json{{"errorCode", "None"}, {"loginToken", token}};
}

WebReply Accounts::ConnectToken(const WebRequest& request) {
    const Json identity = ReadForeignJson(request.body);
    if (!identity.is_object()) return Refused(ErrorCode::ErrInvalidParameter, "no JSON object");
    // Checked before the identity, so a client of the wrong version doesn't create a player.
    if (JsonText(identity, "version") != kProtocolVersion) {
        Json refused = Refused(ErrorCode::ErrVersionMismatch, "not version " + std::string(kProtocolVersion));
        refused["downloadurl"] = "http://" + web.Host() + "/client";
        return refused;
    }
    const std::string name = IdentityOf(identity);
    if (name.empty()) return Refused(ErrorCode::ErrAccoutAuthFailed, "nobody vouches for this account");
    // A new player gets the first id plus the number of known players: with two known, 10003. An
    // entry leaves the map only when it couldn't be saved, and its id was not given out by then.
    // For a known player the computed id is ignored.
    const auto [player, isNew] = Remember(players, Util::HmacSha1(name, salt),
                                          kFirstPlayer + static_cast<std::int64_t>(players.size()));
    const std::string token = NewSecret();
    // The token is admitted before the answer leaves, so the client can't arrive with it too
    // early.
    admit(token, player);
    // The answer names the device account even if the main account decided who the player is.
    const Json device = identity.value("udid-account", Json::object());
    return Json{{"success", true},
                {"udid", JsonText(device, "name")},
                {"playerId", std::to_string(player)},
                {"isNew", isNew},
                {"host", "127.0.0.1"},
                {"port", gamePort},
                {"token", token},
                {"openShare", 1}};
}

std::string Accounts::IdentityOf(const Json& request) const {
    const Json main = request.value("main-account", Json());
    // The main account goes first; if it is missing or no object, the device account counts. The
    // conditional yields a temporary, which the reference keeps alive to the end of the function.
    const Json& account = main.is_object() ? main : request.value("udid-account", Json::object());
    const std::string domain = JsonText(account, "domain");
    std::string name = JsonText(account, "name");
    const Json proof = request.value("authentication", Json());
    // For a test account the name in the request counts for nothing: the login token decides it,
    // and an unknown token leaves it empty, which proves nobody.
    if (domain == "CVTEST") {
        const auto login = logins.find(proof.is_object() ? JsonText(proof, "token") : "");
        name = login == logins.end() ? "" : login->second;
    } else if (!proof.is_null()) {
        // The vendors can't be asked from here: whoever has the same proof is the same player.
        name += "/" + proof.dump();
    }
    // The domain goes in front, so the same name in two domains makes two players.
    return domain.empty() || name.empty() ? "" : domain + "/" + name;
}

} // namespace LocalWorld
