// How the OnlineManager turns the account of the sign-in into a token for the game service.

#include <set>
#include <stdexcept>

#include "data/config/ConfigManager.h"
#include "data/records/ErrorCode.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "foundation/logging/Log.h"
#include "foundation/net/HTTP.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/GameConstants.h"
#include "program/GameManager.h"
#include "program/bridges/BDAutoTrackTool.h"
#include "program/bridges/TrackEventManager.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "session/service/DeviceLogin.h"
#include "session/service/OnlineManager.h"
#include "startup/GameResUpdateManager.h"

using Client::ChannelManager;
using Client::GameConstants;
using Client::GameManager;
using Client::GameResUpdateManager;

namespace {

// What would let somebody sign in as this player, or tell who he is.
const std::set<std::string> kSecrets = {"authentication", "token",         "name",         "udid",
                                        "idfa",           "serial-number", "accountUserId"};

// A copy for the log, without the secrets.
Json Masked(Json value) {
    for (const auto& [name, member] : value.items()) {
        if (kSecrets.contains(name))
            member = "***";
        else if (member.is_object())
            member = Masked(member);
    }
    return value;
}

Json ToJson(const OnlineManager::Account& account) {
    return {{"domain", account.Domain}, {"name", account.Name}};
}

Json DescribeDevice() {
    const Engine::Device& device = Engine::Device::Current();
    const auto& screen = Engine::World::Current().Part<Engine::Screen>();
    const std::string system = device.System();
    return {
        {"country-code", GameResUpdateManager::CountryCode},
        {"os", system.substr(0, system.find(' '))},
        {"os-version", system},
        {"mac", "null"},
        {"machine", device.MachineName()},
        {"age", OnlineManager::age},
        {"OpenUDID", "null"},
        {"model", device.Model()},
        {"screen", Engine::Format("{0}x{1}", screen.Width(), screen.Height())},
        {"serial-number", DeviceLogin::IMEI()},
        {"idfa", DeviceLogin::AndroidID()},
        {"udid", DeviceLogin::GetUUID()},
    };
}

// Throws for a reply that lacks something or has it in another form.
OnlineManager::ConnectToken Read(const Json& reply) {
    OnlineManager::ConnectToken token;
    const std::string& id = reply.at("playerId").get_ref<const std::string&>();
    const auto number = Engine::NumberFromText<std::int64_t>(id);
    if (!number) throw std::invalid_argument("the player id is no number");
    token.PlayerId = *number;
    token.Host = reply.at("host");
    const std::int64_t port = JsonInteger(reply.at("port"));
    if (port < 1 || port > UINT16_MAX) throw std::invalid_argument("there is no such port");
    token.Port = static_cast<std::int32_t>(port);
    token.Token = reply.at("token");
    token.Udid = reply.at("udid");
    return token;
}

std::optional<OnlineManager::ConnectToken> ReadToken(const Json& reply) {
    try {
        return Read(reply);
    } catch (const std::exception& error) {
        logger->ErrorFormat("No connect token: {0}", error.what());
        return std::nullopt;
    }
}

std::string Localized(const std::string& key) { return ConfigManager::Instance()->GetLocalization(key); }

} // namespace

void OnlineManager::SetAccountChannelData(const Ptr<Account>& main, const Ptr<Account>& udid,
                                          std::optional<Json> authentication) {
    accountData = {main, udid, std::move(authentication)};
}

bool OnlineManager::CheckNetwork() {
    if (GameManager::Instance()->IsNetworkReachability()) return true;
    ShowExit(Localized("LocalNotHaveNet"), "L17-Confirm");
    return false;
}

void OnlineManager::Login() {
    Engine::Preferences::Current().SetText(PreferenceKey::LastServer, UsingSeverId);
    RealLogin(accountData.Main, accountData.Udid, accountData.Authentication);
}

void OnlineManager::RealLogin(const Ptr<Account>& main, const Ptr<Account>& udid,
                              const std::optional<Json>& authentication) {
    if (!CheckNetwork()) return;
    Wait(true);
    Json request = Json::object();
    if (main) {
        request["main-account"] = ToJson(*main);
        if (authentication) request["main-account"]["authentication"] = *authentication;
    }
    if (udid) request["udid-account"] = ToJson(*udid);
    if (authentication) request["authentication"] = *authentication;
    request["version"] = GameConstants::ProtocolVersion;
    request["channel-id"] = ChannelManager::Instance()->GetChannelId();
    request["device"] = DescribeDevice();

    const std::string address = ConnectTokenUrl();
    logger->ErrorFormat("RealLogin {0} => {1}", Masked(request).dump(), address);
    HTTP::RestGetAsync(
        [weak = weak_from_this()](const HTTP::RestResponse& response) {
            if (const auto self = weak.lock()) self->OnTokenReply(response.Data);
        },
        address, {}, request.dump(), "POST");
}

void OnlineManager::OnTokenReply(const std::optional<Json>& reply) {
    if (reply) logger->InfoFormat("HTTP result: {0}", Masked(*reply).dump());
    const bool success = reply && reply->value("success", Json()) == true;
    if (reply && !success && reply->value("error", Json()).is_number_integer()) {
        OnTokenRefused(*reply);
    } else if (const auto token = success ? ReadToken(*reply) : std::nullopt) {
        TakeToken(*reply, *token);
    } else {
        ShowExit(Localized("L295-LoginDataNull"), "L17-Confirm");
        OnLoginFailed(ErrorCode::ErrGetConnectToken, "get connect token failed");
    }
}

void OnlineManager::TakeToken(const Json& reply, const ConnectToken& token) {
    if (const auto share = reply.find("openShare"); share != reply.end() && share->is_number())
        PlayerData::Instance().OpenShare = share->get<double>() != 0;
    Engine::Preferences& preferences = Engine::Preferences::Current();
    if (const std::string user = JsonText(reply, "accountUserId"); !user.empty())
        preferences.SetText(PreferenceKey::AccountUser, user);
    if (const std::string server = JsonText(reply, "cluserId"); !server.empty()) UsingSeverId = server;
    PlayerId = token.PlayerId;
    preferences.SetText("udid", token.Udid);
    if (const auto isNew = reply.find("isNew"); isNew != reply.end()) {
        TrackEventManager::Instance().RecordAppsflyerTrackEvent("注册完成", "", "");
        if (*isNew == true) BDAutoTrackTool::BDRegister();
    }
    ConnectWithToken(token);
}

void OnlineManager::OnTokenRefused(const Json& reply) {
    const std::int64_t error = JsonInteger(reply["error"]);
    if (error != ErrorCode::ErrVersionMismatch) {
        OnLoginFailed(static_cast<std::uint16_t>(error), JsonText(reply, "detail"));
        return;
    }
    ShowExit(Localized("L296-ErrVersionMismatch"), "L17-Confirm", [page = JsonText(reply, "downloadurl")] {
        if (!page.empty()) Engine::Device::Current().OpenPage(page);
    });
}
