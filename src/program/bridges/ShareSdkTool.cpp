/*
 * Saves a picture of the screen as share.png and offers it through the vendor's sharing kit.
 * OnBtnChangeShare keeps the kind of share and starts CaptureScreen, a routine that waits for the
 * frame, writes the file and opens the menu. ShowShareMenu asks ShareContent for the content for
 * each enabled platform, and ShareResultHandler takes the outcome. These steps share the stored
 * kind and the one file, so both must hold until the menu is built.
 */
#include "program/bridges/ShareSdkTool.h"

#include <array>

#include "Settings.h"
#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/scene/KeepFirst.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/SafeInvoke.h"
#include "foundation/util/Json.h"
#include "program/channels/VendorKits.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;
using Client::SDK::VendorKits;

namespace {

// Indexed by the number of a ShareType, so the order must follow that enum: 3 (Rank) takes
// L636-RankShareText.
constexpr std::array<const char*, 8> kTextKeys = {"L637-SummarizeShareText", "L638-Summarize1ShareText",
                                                  "L635-ArchiveShareText",   "L636-RankShareText",
                                                  "L639-ChestTankShareText", "L640-ChestSkillShareText",
                                                  "L641-ChestCrewShareText", "L642-ChestDecorateShareText"};

// In the order of the menu.
constexpr std::array<const char*, 3> kPlatforms = {"SinaWeibo", "QZone", "WeChatMoments"};

std::filesystem::path PictureFile() { return Folders::Current().data / "share.png"; }

} // namespace

Ref<ShareSdkTool> ShareSdkTool::Instance;

void ShareSdkTool::OnCreate() { KeepFirst(Instance, *this); }

void ShareSdkTool::OnBtnChangeShare(std::int32_t shareType) {
    currentType = static_cast<ShareType>(shareType);
    StartRoutine(CaptureScreen());
}

void ShareSdkTool::SetConfig() {
    DevInfoSet settings = GetDevInfo();
    settings.EnabledPlatforms.assign(kPlatforms.begin(), kPlatforms.end());
    VendorKits::Current().Call(VendorKits::Kit::Sharing, "Enable", settings.EnabledPlatforms);
}

ShareSdkTool::DevInfoSet ShareSdkTool::GetDevInfo() const { return {}; }

Routine ShareSdkTool::CaptureScreen() {
    if (!shareUi) shareUi = Client::ClientUtil::CreateOverlayUIPanel("UI/Share/ShareUi");
    NotificationCenter::DefaultCenter().PostNotification("OnChangeShareBigin");
    co_await NextFrame(); // what has just been arranged is drawn in the next frame
    co_await EndOfFrame();

    // An error is kept as text rather than left to end the routine, because the closing
    // notification and the removal of the overlay below must happen either way.
    std::string failure;
    try {
        Files::Write(PictureFile(), GetWorld().Part<Screen>().Picture().ToPng());
    } catch (const std::exception& error) {
        failure = error.what();
    }
    NotificationCenter::DefaultCenter().PostNotification("OnChangeShareEnd");
    if (shareUi) shareUi->Destroy();
    shareUi = nullptr;
    if (failure.empty())
        ShowShareMenu();
    else
        Client::UI::TipsUIController::ShowTips(failure);
}

std::string ShareSdkTool::ShareContent(const std::string& platform) const {
    const std::string picture = PictureFile().string();
    if (platform == "WeChatMoments") return Json{{"type", "image"}, {"imagePath", picture}}.dump();
    if (platform == "SinaWeibo")
        return Json{{"type", "text"}, {"objectId", "SinaID"}, {"imagePath", picture}}.dump();
    const auto type = static_cast<std::size_t>(currentType);
    // OnBtnChangeShare casts whatever number it gets. A negative one becomes huge as size_t, so
    // this one comparison catches both ends, and the text stays empty.
    const std::string text = type < kTextKeys.size() ? Phrases::Get(kTextKeys[type]) : "";
    Json content = {{"type", "image"}, {"imagePath", picture}, {"title", text}, {"text", text}};
    for (const char* const page : {"titleUrl", "siteUrl", "url", "site", "comment"})
        content[page] = Settings::SharedPage;
    return content.dump();
}

void ShareSdkTool::ShowShareMenu() {
    VendorKits& kits = VendorKits::Current();
    if (!kits.Has(VendorKits::Kit::Sharing)) {
        Client::UI::ShowTip("Share_Kept", PictureFile().string()); // for the player to share by himself
        return;
    }
    // After the two leading values come pairs of platform and content. If QZone alone is enabled,
    // the list is 100, 100, QZone and its JSON.
    VendorKits::Texts menu = {"100", "100"};
    for (const char* const platform : kPlatforms)
        if (kits.Call(VendorKits::Kit::Sharing, "IsEnabled", {platform}) == "1") {
            menu.emplace_back(platform);
            menu.push_back(ShareContent(platform));
        }
    // The outcome comes back later, when the tool may be gone, so self is tested just before its
    // use.
    kits.Call(VendorKits::Kit::Sharing, "ShowPlatformList", menu,
              [self = Ref(this)](const std::string& state, const VendorKits::Texts& result) {
                  SafeInvoke::Run([self, state, result] {
                      if (self) self->ShareResultHandler(state, result);
                  });
              });
}

void ShareSdkTool::ShareResultHandler(const std::string& state, const std::vector<std::string>& result) {
    if (state == "Success") Assets::Scripts::Service::ServiceUtil::ShareSuccess();
    // The message needs two values; a failure that brings fewer shows nothing.
    if (state == "Fail" && result.size() >= 2)
        Client::UI::TipsUIController::ShowTips("fail! throwable stack = " + result[0] +
                                               "; error msg = " + result[1]);
}
