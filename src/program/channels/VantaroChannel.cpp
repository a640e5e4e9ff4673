/*
 * Connects the publishing firm's kit to the game: sign-in, protection of minors, player data and
 * sharing. On Android the client asks the kit through Ask and the kit answers by calling methods
 * of the object named "VANTARO"; on iOS the kit's bridge delivers the token itself. Both ways meet
 * in TakeToken, which finishes the sign-in, and in ShowAgeTips. The guard's state and the age are
 * kept in OnlineManager, where later steps such as the exit question read them.
 */
#include "program/channels/VantaroChannel.h"

#include <algorithm>
#include <vector>

#include "data/config/BaseConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "engine/ui/Control.h"
#include "engine/ui/Phrases.h"
#include "engine/window/Program.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/Numbers.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/SignIn.h"
#include "program/channels/VendorKits.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/ConfirmPanelController.h"

using namespace Engine;
using Client::UI::ConfirmPanelController;

namespace Client::SDK {

namespace {

// The code of the only sub-channel with several kinds of accounts.
constexpr const char* kPartnerCode = "99561RHL7597653632";

// Without the kit the answer is empty, so a test such as isLogin == "1" comes out false.
std::string Ask(const std::string& method, const VendorKits::Texts& arguments = {}) {
    return VendorKits::Current().Call(VendorKits::Kit::Firm, method, arguments);
}

} // namespace

void VantaroChannel::showShare(std::int32_t shareType) {
    if (const Ref<ShareSdkTool>& tool = ShareSdkTool::Instance) tool->OnBtnChangeShare(shareType);
}

// Leaves the failure to the caller: Android shows its login panel again, iOS a prompt that
// restarts.
bool VantaroChannel::TakeToken(const std::string& token) {
    const std::optional<Json> authentication = SignIn::Read(token);
    if (authentication) SignIn::Finish("VT", authentication);
    return authentication.has_value();
}

void VantaroChannel::ShowAgeTips(const std::string& state) {
    // Only "1" and "2" have a message; any other state shows nothing.
    const char* const tip = state == "1" ? "L407-age1" : state == "2" ? "L408-age2" : nullptr;
    if (!tip) return;
    ConfirmPanelController::ShowWithoutCloseBtn(Phrases::Get(tip), "L17-Confirm", [self = Ref(this)] {
        if (self) self->OnClickSure();
    });
}

// --- Android

void VantaroAndroidChannel::OnCreate() {
    // The object has to survive the scene change that Restart causes, or the kit's later calls
    // would find nobody.
    GetObject()->KeepAcrossScenes();
    GetObject()->SetName("VANTARO"); // the kit looks for this name
}

void VantaroAndroidChannel::Init() { Ask("init"); }

void VantaroAndroidChannel::Login() { Ask("login", {GetChannelCode()}); }

void VantaroAndroidChannel::Exit() { Ask("exit"); }

void VantaroAndroidChannel::LogoutAccount() {
    EngineLog::Error("logout");
    Ask("logout");
    SignIn::Restart();
}

// The code comes from the kit, not from this class, so one build class can serve several
// sub-channels.
std::string VantaroAndroidChannel::GetChannelCode() { return Ask("getChannelCode"); }

void VantaroAndroidChannel::ShowLoginPanel(const Ref<Object>& root) {
    if (loginContent) loginContent->Destroy();
    // Most sub-channels get one button that calls Login; the partner's panel has a button for each
    // kind of account.
    if (GetChannelCode() != kPartnerCode) {
        loginContent = SignIn::AddPanel("UI/Loading/VTLogin", root, [this] { Login(); });
        return;
    }
    loginContent = SignIn::AddPanel("UI/Loading/PartnerLogin", root);
    if (!loginContent) return;
    // The name of the button's object is sent to the kit as the kind of account, so renaming a
    // button in the layout changes the request.
    for (const Ref<Button>& button : loginContent->GetAllInChildren<Button>(true))
        button->click.Add([this, kind = button->GetObject()->Name()] {
            loginContent->SetActive(false);
            Ask("login", {kind});
        });
    const bool isSignedIn = Ask("isLogin") == "1";
    // Must come before onLoginFinish, which shows the panel again if the token can't be read; the
    // other way round it would be hidden for good.
    loginContent->SetActive(!isSignedIn);
    // A player the kit still knows skips the buttons: his token is fetched as if a login had just
    // succeeded.
    if (isSignedIn) onLoginFinish("1");
}

void VantaroAndroidChannel::onLoginFinish(const std::string& result) {
    if (result == "2") SignIn::Restart();
    // Success alone isn't enough. With "1" and a readable token the sign-in is finished; with an
    // unreadable one the next line brings the panel back for another try, just as after "0".
    if (result == "1" && TakeToken(Ask("getToken"))) return;
    if ((result == "0" || result == "1") && loginContent) loginContent->SetActive(true);
}

void VantaroAndroidChannel::ExitCallback(const std::string& result) {
    if (result != "0") return;
    ConfirmPanelController::ShowWithoutTitle(Phrases::Get("L464-ExitGame"), "L229-Exit", &EndProgram,
                                             [self = Ref(this)] {
                                                 // Looks at the guard's state again: with "1" or "2"
                                                 // the age message returns, so the exit question
                                                 // doesn't replace it.
                                                 if (self) self->ShowAgeTips(OnlineManager::gameState);
                                             });
}

void VantaroAndroidChannel::onUserGuardListener(const std::string& report) {
    EngineLog::Normal("userGuardInfo=== : {0}", report);
    // For "guard:1:15" the state becomes "1" and the age "15", and the first age message appears.
    // The first part is ignored, and a report with fewer than three parts changes nothing.
    const std::vector<std::string_view> parts = Split(report, ':');
    if (parts.size() < 3) return;
    OnlineManager::gameState = parts[1];
    OnlineManager::age = parts[2];
    ShowAgeTips(OnlineManager::gameState);
}

// Needs a chosen server and loaded player data, because their pointers are followed directly; only
// the player's info is checked.
void VantaroAndroidChannel::SetInfo(const std::string& tag) {
    const PlayerData& player = PlayerData::Instance();
    const Ptr<Pb::PlayerInfo> info = player.Info();
    if (!info) return; // nobody has signed in
    const Preferences& stored = Preferences::Current();
    OnlineManager& online = OnlineManager::ShareManager();
    const std::string account = stored.GetText(PreferenceKey::AccountUser);
    const std::int64_t createdAt = player.Data->created_at();
    // Leaves out the device's id, since anybody who knows it can sign in with it.
    EngineLog::Error("udid:*** create at:{0} accountUserId:*** serverid:{1}", createdAt, online.UsingSeverId);
    const std::string group = info->has_joined_group() ? info->joined_group().group_name() : "NoParyName";
    // The kit gets plain texts without names, so their order is the contract. The creation time is
    // divided by 1000 and the rest dropped: 1700000000123 is sent as 1700000000.
    Ask("setInfo", {tag, std::to_string(info->id()), info->name(),
                    std::to_string(BaseConfigManager::Instance()->GetPlayerRank(info->experience())),
                    online.UsingSeverId, online.UsingServer()->Name,
                    std::to_string(player.ItemEntities->GetItemCount(ItemId::Credits)), "1", group,
                    std::to_string(createdAt / 1000), account});
}

void VantaroAndroidChannel::onShareFinish(const std::string& result) {
    // Only "0" is a failure; any other result counts as shared and is reported to ServiceUtil.
    if (result == "0") return EngineLog::Error("分享失败");
    EngineLog::Normal("分享成功");
    Assets::Scripts::Service::ServiceUtil::ShareSuccess();
}

void VantaroAndroidChannel::Share(const ShareInfo& info) {
    // The position tells the kit which field is which, so the order must stay even where a field
    // is empty.
    const VendorKits::Texts fields = {info.title, info.titleUrl, info.text, info.imagePath,
                                      info.url,   info.comment,  info.site, info.siteUrl};
    for (const std::string& field : fields)
        EngineLog::Normal(field);
    Ask("showShare", fields);
}

void VantaroAndroidChannel::RegisterStatistics() {
    // Asked first because Call returns an empty text both for an absent kit and for a method
    // without an answer, which couldn't be told apart afterwards.
    if (VendorKits::Current().Has(VendorKits::Kit::Firm))
        Ask("registerStatistics", {""});
    else
        EngineLog::Error("not have function");
}

// --- iOS

void VantaroIosChannel::GetTokenCallback(const std::string& token, const std::string&, const std::string& age,
                                         const std::string&, const std::string&) {
    // Stored before the token is taken, since TakeToken already opens the server selection.
    OnlineManager::age = age;
    if (TakeToken(token)) return;
    EngineLog::Error("The sign-in's answer can't be read");
    // There is no panel of this class to show again, so the way out of a bad token is a restart.
    ConfirmPanelController::ShowWithoutCloseBtn(Phrases::Get("L116-LoginFailedTips"), "L17-Confirm",
                                                &SignIn::Restart);
}

void VantaroIosChannel::nonAgeUserDelegate(const std::string&, const std::string& code, const std::string&) {
    EngineLog::Error("nonAgeUserD!!!!:code{0}", code);
    // Here the state arrives as a value of its own, with no report to split and no age; that comes
    // with the token.
    OnlineManager::gameState = code;
    ShowAgeTips(code);
}

void VantaroIosChannel::LogoutCallback(const std::string&, const std::string& type) {
    EngineLog::Normal("LogoutCallback {0}", type);
    // The kit itself reports the logout, so it isn't asked to log out again.
    SignIn::Restart();
}

// This callback and the ones after it only log what arrived; they don't touch the sign-in or the
// guard's state.
void VantaroIosChannel::GetAccountID(const std::string& account) {
    EngineLog::Normal("GetAccountID {0}", account);
}
void VantaroIosChannel::PauseCallback(const std::string& state) {
    EngineLog::Normal("PauseCallback {0}", state);
}
void VantaroIosChannel::ResumeCallback(const std::string& state) {
    EngineLog::Normal("ResumeCallback {0}", state);
}
void VantaroIosChannel::GetHideCallback(const std::string& state) {
    EngineLog::Normal("GetHideCallback {0}", state);
}
void VantaroIosChannel::GetResultCallback(const std::string& code, const std::string& message) {
    EngineLog::Normal("GetResultCallback {0} {1}", code, message);
}
void VantaroIosChannel::BindStateCallback(const std::string& state, const std::string& message) {
    EngineLog::Normal("BindStateCallback {0} {1}", state, message);
}
void VantaroIosChannel::CloseBackCallback(const std::string& state) {
    EngineLog::Normal("CloseBackCallback {0}", state);
}

} // namespace Client::SDK
