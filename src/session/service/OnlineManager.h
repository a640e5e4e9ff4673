#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/Enumerations.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "foundation/timing/DateTime.h"
#include "foundation/util/Json.h"
#include "session/net/ClientManager.h"
#include "session/net/Protocol.h"

// The session with the game service: which server, who the player is, the connection, and the way in for all
// requests. Made anew after each sign-out. Main thread only.
class OnlineManager : public Engine::Tracked, public std::enable_shared_from_this<OnlineManager> {
public:
    // One game server.
    struct Server {
        std::string Address; // of its HTTP service, a port may follow
        std::string Ping;
        std::string Tag; // names the family of builds that it serves
        std::string Name;
        bool IsNew = false;
        std::string ResourceAddress; // the gate for this tag; only built-in servers have it
        std::string Notice;          // why it is closed
        std::string ServerId;        // a number
        std::string ResourceVersion = "0";
        ServerStatus Status = ServerStatus::Open;
        ServerRunStatus RunStatus = ServerRunStatus::Fluent;
    };
    struct Account {
        std::string Domain; // who vouches for the name
        std::string Name;   // empty when the authentication tells who it is
        std::string Source;
    };
    // What the sign-in has found out. The authentication is a secret.
    struct AccoutChannelData {
        Ptr<Account> Main;
        Ptr<Account> Udid;
        std::optional<Json> Authentication;
    };
    // What it takes to open one session. The token is a secret.
    struct ConnectToken {
        std::int64_t PlayerId = 0;
        std::string Host;
        std::int32_t Port = 0;
        std::string Token;
        std::string Udid;

        std::string ToString() const; // without the token
    };

    static OnlineManager& ShareManager();
    // Closes the connection and forgets the player, the servers and who signed in.
    static void Clear();
    static void CloseConnection();

    // --- the servers (ServerList.cpp)
    // The callback runs only on success; otherwise the player is told and sent back to the start.
    void InitServer(std::function<void()> callback);
    Ptr<Server> UsingServer(); // never none
    static Ptr<Server> GetServerByTag(std::string_view tag);
    static Ptr<Server> GetLegendServer(std::string_view tag); // may be none
    static std::string GetResourceUpdateAdrress(const std::string& version, const std::string& country);
    std::string HttpServiceUrl();
    std::string ConnectTokenUrl();

    // --- signing in; the way to the token stands in ConnectToken.cpp
    void SetAccountChannelData(const Ptr<Account>& main, const Ptr<Account>& udid,
                               std::optional<Json> authentication);
    // Signs in with the account that was set, on the server in use.
    void Login();
    void RealLogin(const Ptr<Account>& main, const Ptr<Account>& udid,
                   const std::optional<Json>& authentication);
    bool CheckNetwork(); // tells the player when the phone has no network
    void ConnectWithToken(const ConnectToken& token);
    void OnLoginSucess();
    bool IsIn() const { return isIn; } // the login has succeeded
    // Ends the connection; the player is told and sent back to the start.
    void OnLoginFailed(std::uint16_t error, const std::string& message);

    // A dialog whose only way on is back to the start.
    static void ShowExit(const std::string& text, const std::string& buttonKey = "L229-Exit",
                         std::function<void()> first = nullptr);

    // --- requests
    Ptr<ServiceConnection> Connection() const; // may be none
    static bool IsConnected();                 // a request would get through
    static bool IsLineLost();                  // the connection is lost and is being opened again
    // Whether the player waits for an answer: until the next one comes, or none can come any more.
    static bool IsWaiting();
    static void Wait(bool on);
    // Without a connection it gives false and tells the player. Requests wait until the login was answered.
    static bool RequestAsync(std::string_view command, const PacketBody& body);
    // The answer goes to the functions, and the player sees no sign of waiting.
    template <class T>
    static bool RequestAsync(std::string_view command, const PacketBody& body,
                             std::function<void(const Ptr<T>&)> success,
                             ServiceConnection::ErrorFunction error) {
        const Ptr<ServiceConnection> connection = ConnectionOrTip();
        return connection && connection->RequestAsync<T>(command, body, std::move(success), std::move(error));
    }

    // --- the server's clock; during a battle that of the battle server
    static DateTime ServerNow();
    static std::int64_t ServerNowTimestamp(); // ms since 1970

    // The service has ended this session: nothing more is said about the lost connection.
    bool NotifyLogout() const { return notifyLogout; }
    void SetNotifyLogout(bool ended);

    Ptr<::ClientManager> ClientManager; // none before the first connect
    std::int64_t PlayerId = 0;
    std::string UsingSeverId;
    std::vector<Ptr<Server>> UsableServers; // sorted by number

    static const Ptr<const Protocol>& GetProtocol();
    static std::string GateServerUrl;              // address of the list of servers, with a query
    static std::string DefaultResourceAddress;     // the gate for tags without a built-in server
    static std::vector<Ptr<Server>> LegendServers; // the built-in servers, one for each tag
    static std::string age;                        // as the protection of minors reports it; at first "0"
    static std::string gameState;                  // from the same source; "1" and "2" show its tips

private:
    static Ptr<ServiceConnection> ConnectionOrTip();

    void ReadServers(const Json& reply);
    void OnTokenReply(const std::optional<Json>& reply);
    void TakeToken(const Json& reply, const ConnectToken& token);
    void OnTokenRefused(const Json& reply);

    void OnHostFound(const std::optional<std::string>& address); // of the game service

    // Events of the connection.
    void OnConnected(bool success, const std::string& message);
    void OnDisconnected();
    void OnNetworkBrokened();
    void OnError(const Ptr<ServicePacket>& packet);
    void OnBeforeInvokeHandler(const Ptr<ServicePacket>& packet);

    bool notifyLogout = false;
    bool isIn = false;
    bool isWaiting = false;
    int listRequests = 0; // how often the list of servers was asked for
    ConnectToken connectToken;
    AccoutChannelData accountData;
};
