// The servers of the OnlineManager: which ones there are, and which one is in use.

#include <algorithm>
#include <stdexcept>

#include "Settings.h"
#include "data/records/ErrorCode.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Preferences.h"
#include "foundation/logging/Log.h"
#include "foundation/net/HTTP.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Util.h"
#include "program/GameConstants.h"
#include "session/service/OnlineManager.h"

using Client::GameConstants;
using Server = OnlineManager::Server;

namespace {

// Fills an entry for the built-in table. Status, notice and the other fields not set here keep the
// defaults of Server.
Ptr<Server> BuiltIn(const char* tag, const char* id, const char* name, const char* address,
                    const char* gate) {
    const Ptr<Server> server = MakePtr<Server>();
    server->Tag = tag;
    server->ServerId = id;
    server->Name = name;
    server->Address = address;
    server->ResourceAddress = gate;
    return server;
}

// Ids are kept as text but compared as numbers. An id that can't be read as a 32-bit number
// throws, which ReadServer uses as a check.
std::int32_t Number(const Server& server) {
    const auto number = Engine::NumberFromText<std::int32_t>(server.ServerId);
    if (!number) throw std::invalid_argument("\"" + server.ServerId + "\" is no server id");
    return *number;
}

// Reads a member of an enumeration, given by its name or by its number.
template <class E>
E ReadMember(const Json& value) {
    // Text is taken without its JSON quotes and anything else as it would be printed, so "Close"
    // stays Close and the number 2 becomes the text 2. EnumFromText then sees both forms alike.
    const std::string text = value.is_string() ? value.get<std::string>() : value.dump();
    if (const std::optional<E> member = EnumFromText<E>(text)) return *member;
    throw std::invalid_argument("\"" + text + "\" is no status");
}

// Members read with at() are required and throw when absent; the others fall back to a default.
// One bad entry is enough to make InitServer drop the whole list.
Ptr<Server> ReadServer(const Json& entry) {
    const Ptr<Server> server = MakePtr<Server>();
    if (entry.contains("status")) server->Status = ReadMember<ServerStatus>(entry["status"]);
    server->Ping = entry.value("ping", "");
    server->Address = entry.value("address", "");
    // A notice is read for closed servers only; for the others it is left at its default, even if
    // the entry has one.
    if (server->Status == ServerStatus::Close) server->Notice = entry.value("notice", "");
    server->ResourceVersion = entry.value("res_version", "0");
    server->Tag = entry.at("tag");
    server->Name = entry.at("name");
    server->IsNew = entry.value("isNew", false);
    server->RunStatus = ReadMember<ServerRunStatus>(entry.at("runstatus"));
    server->ServerId = entry.at("serverid");
    // The result isn't needed. The call throws on a bad id now, so that the sorting in ReadServers
    // can rely on each id being a number.
    Number(*server);
    return server;
}

// Gives null if no server has the id, and the first one if several share it.
Ptr<Server> FindById(const std::vector<Ptr<Server>>& servers, const std::string& id) {
    const auto found =
        std::ranges::find_if(servers, [&](const Ptr<Server>& server) { return server->ServerId == id; });
    return found == servers.end() ? nullptr : *found;
}

} // namespace

std::string OnlineManager::GateServerUrl;
std::string OnlineManager::DefaultResourceAddress = Settings::PublisherGate;
// Entries are looked up by tag, not by id, since several share the id "1". Lookups hand out the
// shared entry itself, so changing it changes the table.
std::vector<Ptr<Server>> OnlineManager::LegendServers = {
    BuiltIn("CV", "1", "坦克测试服", Settings::DevelopmentServer, Settings::DevelopmentGate),
    BuiltIn("TankTest", "1", "坦克测试服", Settings::DevelopmentServer, Settings::DevelopmentGate),
    BuiltIn("TankBeta", "2", "坦克周末服", Settings::DevelopmentServer, Settings::DevelopmentGate),
    BuiltIn("TankOverseas", "21", "坦克海外开发服", "", Settings::DevelopmentGate),
    BuiltIn("TankChina", "1", "坦克中国服", "", Settings::ChinaGate),
    BuiltIn("TankChinaTest", "1", "坦克中国测试服", "", Settings::ChinaGate),
    BuiltIn("TankSorel", "1", "SorelGame", "", Settings::PublisherGate),
    BuiltIn("TankSorelTest", "1", "SorelGameTest", "", Settings::PublisherGate),
};

// Fetches the server list. The callback runs only once at least one server has been read;
// otherwise OnLoginFailed may be called. Until the answer comes the list is empty, and UsingServer
// falls back on the built-in servers.
void OnlineManager::InitServer(std::function<void()> callback) {
    UsableServers.clear();
    // The weak pointer lets the manager go away while the request is under way. The number marks
    // this request, so that a failure of an older one isn't reported while a newer one is open.
    HTTP::RestGetAsync(
        [weak = weak_from_this(), callback = std::move(callback),
         request = ++listRequests](const HTTP::RestResponse& response) {
            const auto self = weak.lock();
            if (!self) return;
            if (response.Status != 200 || !response.Data) {
                logger->ErrorFormat("get server list failed {0}", response.Status);
                // Another request may have brought the list already, or be about to.
                if (self->UsableServers.empty() && request == self->listRequests)
                    self->OnLoginFailed(ErrorCode::ErrGetServersFaild, "get login server list failed");
                return;
            }
            // With two requests open, the second answer must replace the first list, not add to
            // it.
            self->UsableServers.clear();
            try {
                logger->ErrorFormat("get server list {0}", response.Data->dump());
                self->ReadServers(*response.Data);
            } catch (const std::exception& error) {
                // Reading may have stopped half-way, with some servers already in the list. They
                // go, so that nobody picks from a partial list.
                self->UsableServers.clear();
                logger->ErrorFormat("get server list exception {0}", error.what());
                self->OnLoginFailed(ErrorCode::ErrGetServersFaild, error.what());
                return;
            }
            // This stands outside the try block, so an exception from the callback isn't mistaken
            // for an unreadable list.
            if (self->UsableServers.empty())
                self->OnLoginFailed(ErrorCode::ErrServerIsBusy, "canot get online server");
            else
                callback();
        },
        GateServerUrl, {}, std::nullopt, "GET");
}

void OnlineManager::ReadServers(const Json& reply) {
    for (const Json& entry : reply.at("servers"))
        UsableServers.push_back(ReadServer(entry));
    // Sorts by number, so "9" comes before "10", which sorting as text would reverse. Servers with
    // equal ids keep the order of the reply.
    std::ranges::stable_sort(UsableServers, {}, [](const Ptr<Server>& server) { return Number(*server); });
    // The server used last wins if it is still in the list. Otherwise the recommended one is
    // taken, if the reply has one. An id that fits no server is settled later by UsingServer.
    UsingSeverId = Engine::Preferences::Current().GetText(PreferenceKey::LastServer);
    if (!FindById(UsableServers, UsingSeverId) && reply.contains("recommend-serverId"))
        UsingSeverId = reply["recommend-serverId"];
}

// Chooses the server and also writes its id back to UsingSeverId, so the stored id matches the
// choice even when the first server had to stand in. Without a list the channel's built-in server
// is given and the id stays untouched.
Ptr<Server> OnlineManager::UsingServer() {
    if (UsableServers.empty()) return GetServerByTag(GameConstants::Channel);
    const Ptr<Server> chosen = FindById(UsableServers, UsingSeverId);
    const Ptr<Server>& server = chosen ? chosen : UsableServers.front();
    UsingSeverId = server->ServerId;
    return server;
}

Ptr<Server> OnlineManager::GetLegendServer(std::string_view tag) {
    const auto found =
        std::ranges::find_if(LegendServers, [&](const Ptr<Server>& server) { return server->Tag == tag; });
    return found == LegendServers.end() ? nullptr : *found;
}

// Doesn't return null: an unknown tag gets a new entry with the default resource address, which
// isn't added to the table.
Ptr<Server> OnlineManager::GetServerByTag(std::string_view tag) {
    if (const Ptr<Server> server = GetLegendServer(tag)) return server;
    const Ptr<Server> server = MakePtr<Server>();
    server->Tag = tag;
    server->ResourceAddress = DefaultResourceAddress;
    return server;
}

// Goes by the channel, not by the chosen server, so it works before the server list has arrived.
std::string OnlineManager::GetResourceUpdateAdrress(const std::string& version, const std::string& country) {
    const Ptr<Server> server = GetServerByTag(GameConstants::Channel);
    // The tag "CV" is sent as "TankTest"; other tags go out unchanged.
    return "http://" + server->ResourceAddress + "/gate/get-resource-url.php?" +
           Util::FormatHttpQueries({{"serverTag", server->Tag == "CV" ? "TankTest" : server->Tag},
                                    {"mainVersion", GameConstants::ProtocolVersion},
                                    {"minVersion", version},
                                    {"country", country}});
}

// Built anew on each call, so the address follows a change of server.
std::string OnlineManager::HttpServiceUrl() { return "http://" + UsingServer()->Address + "/"; }

std::string OnlineManager::ConnectTokenUrl() { return HttpServiceUrl() + "account/connect-token"; }
