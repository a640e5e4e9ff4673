/*
 * Runs the update as a chain: UpdateResource resets the state of the last run, the country and the
 * gate's reply come through HTTP callbacks, and Process then fetches notice, list and files one
 * after the other. Steps report trouble through Fail, later steps are skipped once HasFailed is
 * true, and CheckHasErrorCode turns the failure into the dialog. Preferences hold the address of
 * each thing taken over, and an address is written only after its content is in place, so a run
 * that was cut off repeats just what is lacking.
 */
#include "startup/GameResUpdateManager.h"

#include <exception>

#include <strings.h>

#include "Settings.h"
#include "data/config/ConfigManager.h"
#include "data/db/DB.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/core/Text.h"
#include "engine/scene/KeepFirst.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/net/HTTP.h"
#include "foundation/patch/QuillManager.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Util.h"
#include "program/GameConstants.h"
#include "program/GameManager.h"
#include "session/service/OnlineManager.h"
#include "startup/resources/Archive.h"
#include "startup/resources/Download.h"
#include "ui/framework/tips/ConfirmPanelController.h"

using namespace Engine;
using Client::Manager::QuillManager;

// Matches the value of the last enumerator, ResourceServerIsBusy, and has to follow when a code is
// added behind it.
template <>
inline constexpr int EnumLimit<Client::ErrorCodeType> = 8;

namespace Client {

namespace {

constexpr const char* kDatabaseFile = "ferrow.sqlite3";
constexpr const char* kPictureFolder = "Texture";
constexpr const char* kUnpackedFolder = "unpacked";

constexpr const char* kProtocolVersion = "ProtocolVersion"; // the version that the downloads belong to
constexpr const char* kListVersion = "RES_URL_VERSION";     // of the last list that was taken over whole
constexpr const char* kListUrl = "RES_XML_URL";             // and its address
constexpr const char* kCountry = "country";
constexpr const char* kTriedCode = "code_tried"; // patch code has run, and no update has succeeded since

// Downloads are named by their content: DIGEST.zip.
bool IsAsPromised(const std::string& bytes, const std::string& address) {
    // A query or fragment is cut off first: "files/DIGEST.zip?v=3" becomes "files/DIGEST.zip", and
    // its stem DIGEST is compared with the MD5 of the bytes in either case of letters.
    const std::filesystem::path path = address.substr(0, address.find_first_of("?#"));
    return strcasecmp(path.stem().c_str(), Util::MD5(bytes).c_str()) == 0;
}

// Lets go of the tables and their file, before the file is replaced or removed.
void ReleaseTables() {
    ConfigManager::Release();
    DB::ReleaseAllDb();
}

} // namespace

Ref<GameResUpdateManager> GameResUpdateManager::instance;
std::string GameResUpdateManager::CountryCode = "CN";

void GameResUpdateManager::OnCreate() { KeepFirst(instance, *this); }

std::filesystem::path GameResUpdateManager::RESOURCE_FILE_PATH() { return Folders::Current().data / "res"; }

std::filesystem::path GameResUpdateManager::ZIP_FILE_PATH() {
    return Folders::Current().data / "downloadedZip";
}

std::string GameResUpdateManager::RES_URL() {
    // Without a stored version, as after ClearOldResource, the gate is asked with "0".
    return OnlineManager::GetResourceUpdateAdrress(Preferences::Current().GetText(kListVersion, "0"),
                                                   CountryCode);
}

// The enumerator's text is part of the stored key, so renaming an enumerator would orphan what
// earlier runs have stored.
std::string GameResUpdateManager::GetResourceUrlKey(ResourceType type) { return EnumText(type) + "_url"; }

std::string GameResUpdateManager::GetResourceContentKey(ResourceType type) {
    return EnumText(type) + "_content";
}

void GameResUpdateManager::UpdateResource(std::function<void()> complete) {
    StopAllRoutines(); // ends routines of a run that a restart of the first screen has cut off
    // Stopping the routines doesn't stop HTTP requests on their way. Their callbacks compare this
    // number with the one they captured and return when it has moved on.
    ++run;
    errorCodeType = ErrorCodeType::OK;
    NoticeText.clear();
    errorDetail.clear();
    resourceUrl.clear();
    noticeUrl.clear();
    xmlcontent.clear();
    version = "0";
    Comeplete = std::move(complete);
    // Without a network the run ends before any stored code runs, so the mark of tried code stays
    // as it was.
    if (!GameManager::Instance()->IsNetworkReachability()) {
        Fail(ErrorCodeType::LocalNotHaveNet, "");
        CheckHasErrorCode();
        return;
    }
    // This has to come before LoadLocalCode, so that patch code of another protocol version is
    // deleted and not run.
    if (Preferences::Current().GetText(kProtocolVersion, "0") != GameConstants::ProtocolVersion)
        ClearOldResource();
    // Only the first run of a program start decides this. A retry from the dialog keeps the
    // choice, although the first attempt may have set the mark again.
    if (!hasBegun && Preferences::Current().Has(kTriedCode)) {
        // The stored code may be what keeps updates from succeeding, so this start runs it last. If this
        // start fails too, the next one runs the code first again, since the update may need it.
        codeWaits = true;
        Preferences::Current().Delete(kTriedCode);
    }
    hasBegun = true;
    LoadLocalCode();
    needHotUpdate = true;
    GetCountryCode();
}

void GameResUpdateManager::ClearOldResource() {
    // The database must be closed before its file is removed.
    ReleaseTables();
    // With an error code, a file or folder that can't be removed doesn't throw and so doesn't stop
    // the update.
    std::error_code error;
    std::filesystem::remove(RESOURCE_FILE_PATH() / kDatabaseFile, error);
    std::filesystem::remove_all(RESOURCE_FILE_PATH() / kPictureFolder, error);
    Preferences& stored = Preferences::Current();
    // The address of the list has to go along with those of the files. If it stayed,
    // DownloadResXml would take the list for known and the removed tables would not be fetched.
    for (const std::string& key :
         {std::string(PreferenceKey::URLLoadImg), GetResourceUrlKey(ResourceType::notice),
          GetResourceContentKey(ResourceType::notice), GetResourceUrlKey(ResourceType::sqlite),
          GetResourceUrlKey(ResourceType::code), GetResourceContentKey(ResourceType::code),
          std::string(kListVersion), std::string(kListUrl)})
        stored.Delete(key);
    // Written last, so that a clearing that was cut off is repeated at the next run.
    stored.SetText(kProtocolVersion, GameConstants::ProtocolVersion);
}

void GameResUpdateManager::DropTables(const std::string& reason) {
    ReleaseTables();
    std::error_code ignored;
    std::filesystem::remove(RESOURCE_FILE_PATH() / kDatabaseFile, ignored);
    // Both addresses are forgotten, because either one would make the next run skip the download:
    // the list's in DownloadResXml, the file's in DownLoadSqlite. Patch code and pictures are
    // kept.
    Preferences::Current().Delete(GetResourceUrlKey(ResourceType::sqlite));
    Preferences::Current().Delete(kListUrl);
    Fail(ErrorCodeType::DownLoadSqliteFail, reason);
    CheckHasErrorCode();
}

void GameResUpdateManager::LoadLocalCode() {
    // While the code waits, early calls do nothing; Process clears the flag and calls again after
    // the downloads.
    if (codeWaits) return;
    Preferences& stored = Preferences::Current();
    const std::string code = stored.GetText(GetResourceContentKey(ResourceType::code));
    if (code.empty()) return;
    // The mark is set before the code runs and deleted only by a successful update, so a crash
    // inside the code leaves it for the next start to find.
    stored.SetText(kTriedCode, "1");
    stored.Save(); // the code may end the program, or never return
    QuillManager::Instance().LoadHotFixLuaScript(code);
}

// Both paths end in RequestResourceUrl. Only the two overseas channels ask for the country first,
// and if that fails, the update goes on with the country stored last, or "CN".
void GameResUpdateManager::GetCountryCode() {
    if (GameConstants::ChannelFlag != ChannelTypeFlag::GooglePlayAndroid &&
        GameConstants::ChannelFlag != ChannelTypeFlag::IOSOversea) {
        RequestResourceUrl();
        return;
    }
    CountryCode = Preferences::Current().GetText(kCountry, "CN");
    HTTP::RestGetAsync(
        [self = Ref(this), now = run](const HTTP::RestResponse& reply) {
            // The component may be gone or a newer run may have begun by the time the answer
            // comes.
            if (!self || self->run != now) return;
            const auto code = reply.Data ? reply.Data->find("countryCode") : Json::const_iterator();
            // The iterator is a mere placeholder when there is no data, so reply.Data has to be
            // tested before it is compared.
            if (reply.Status == 200 && reply.Data && code != reply.Data->end() && code->is_string()) {
                CountryCode = code->get<std::string>();
                Preferences::Current().SetText(kCountry, CountryCode);
            } else {
                EngineLog::Error("The country isn't known: {0}", reply.Status);
            }
            self->RequestResourceUrl();
        },
        Settings::CountryService, {}, std::nullopt, "GET");
}

void GameResUpdateManager::RequestResourceUrl() {
    const std::string address = RES_URL();
    HTTP::RestGetAsync(
        [self = Ref(this), address, now = run](const HTTP::RestResponse& reply) {
            if (!self || self->run != now) return;
            if (reply.Status == 200)
                self->TakeResourceUrl(reply.Data ? *reply.Data : Json::object());
            else if (reply.Status == 408)
                self->Fail(ErrorCodeType::ResourceServerIsBusy, "");
            else {
                EngineLog::Error("The gate answers {0}: {1}", reply.Status, address);
                self->Fail(ErrorCodeType::RequestResUrlFail, StatusName(reply.Status));
            }
            // The downloads start only when the reply was taken over; otherwise the dialog is
            // shown and the run ends here.
            if (!self->CheckHasErrorCode()) self->StartRoutine(self->Process());
        },
        address, {}, std::nullopt, "POST");
}

void GameResUpdateManager::TakeResourceUrl(const Json& reply) {
    // Gives nothing for a member that is missing or isn't a string, so a malformed reply is
    // refused below instead of throwing.
    const auto text = [&](const char* key) {
        const auto member = reply.find(key);
        return member != reply.end() && member->is_string() ? std::optional(member->get<std::string>())
                                                            : std::nullopt;
    };
    const auto result = text("errorCode"), gate = text("gateAddress"), notice = text("noticeUrl"),
               resource = text("resourceUrl");
    // An absent errorCode also differs from "OK". Nothing is assigned before all four members are
    // there, so a bad reply leaves the old gate address in use.
    if (result != "OK" || !gate || !notice || !resource) {
        Fail(ErrorCodeType::RequestResUrlFail, "");
        return;
    }
    // The server is appended with "&", so the gate's address must already carry a query:
    // "host/path?a=1" becomes "host/path?a=1&serverId=0" when no server was used before.
    OnlineManager::GateServerUrl =
        *gate + "&serverId=" + Preferences::Current().GetText(PreferenceKey::LastServer, "0");
    // Trimmed, since the addresses are tested for emptiness and compared with stored ones, where a
    // stray blank would count as a change.
    noticeUrl = Engine::Trimmed(*notice);
    resourceUrl = Engine::Trimmed(*resource);
    EngineLog::Normal("The gate's reply: {0}, servers: {1}", reply.dump(), OnlineManager::GateServerUrl);
}

Routine GameResUpdateManager::Process() {
    const auto complete = [this] {
        // The member is emptied before the call, so the action can't run twice, and a new one that
        // it sets isn't wiped out.
        if (const auto action = std::exchange(Comeplete, nullptr)) action();
    };
    if (!needHotUpdate) {
        complete();
        co_return;
    }
    co_await DownloadNoticeText(noticeUrl);
    if (!HasFailed()) co_await DownloadResXml(resourceUrl);
    if (!HasFailed()) ParseResFile();
    if (!HasFailed()) co_await DownLoadFiles();
    if (!CheckHasErrorCode()) {
        // The list counts as taken over only after all its files. After a failure it is fetched
        // again, while files that did arrive are skipped by their own addresses.
        Preferences::Current().SetText(kListVersion, version);
        Preferences::Current().SetText(kListUrl, resourceUrl);
        // The flag must be cleared first, or LoadLocalCode would return at once. If TakeCode has
        // already run newer code, the flag is false and nothing runs twice.
        if (std::exchange(codeWaits, false)) LoadLocalCode();
        // This follows LoadLocalCode, which sets the mark anew.
        Preferences::Current().Delete(kTriedCode);
        complete();
    }
    co_await NextFrame();
}

// Shows the stored text when the address is unchanged, and fetches it otherwise. The address is
// taken by value, as in the other routines, because it must live on in the routine while the
// caller's string may change between frames.
Routine GameResUpdateManager::DownloadNoticeText(std::string address) {
    Preferences& stored = Preferences::Current();
    const std::string urlKey = GetResourceUrlKey(ResourceType::notice);
    const std::string contentKey = GetResourceContentKey(ResourceType::notice);
    if (address.empty()) {
        if (!stored.GetText(urlKey).empty()) stored.Delete(contentKey);
        stored.Delete(urlKey);
        NoticeText.clear();
        co_return;
    }
    if (stored.GetText(urlKey) == address && stored.Has(contentKey)) {
        NoticeText = stored.GetText(contentKey);
        co_return;
    }
    // The old text goes before the download. If that fails, the old address is left without a
    // text, and the test for the content key above makes the next run fetch even if the address is
    // the old one again.
    stored.Delete(contentKey);
    const Download file(address);
    while (!file.IsDone())
        co_await NextFrame();
    if (!file.Error().empty()) {
        Fail(ErrorCodeType::DownLoadNoticeFail, file.Error());
        co_return;
    }
    NoticeText = file.Bytes();
    stored.SetText(contentKey, NoticeText);
    stored.SetText(urlKey, address);
}

Routine GameResUpdateManager::DownloadResXml(std::string address) {
    // For a known list xmlcontent stays empty, which makes ParseResFile return without touching
    // the files.
    if (address.empty() || address == Preferences::Current().GetText(kListUrl)) co_return;
    const Download file(address);
    while (!file.IsDone())
        co_await NextFrame();
    if (file.Error().empty())
        xmlcontent = file.Bytes();
    else
        Fail(ErrorCodeType::DownloadResXmlFail, file.Error());
}

void GameResUpdateManager::ParseResFile() {
    if (xmlcontent.empty()) return;
    try {
        // Read into a local first, so that a list that can't be understood changes neither version
        // nor downLoadFiles.
        ResourceList list = ResourceList::Read(xmlcontent);
        version = list.version;
        downLoadFiles = std::move(list.files);
    } catch (const std::runtime_error& error) {
        Fail(ErrorCodeType::DownloadResXmlFail, error.what());
    }
}

Routine GameResUpdateManager::DownLoadFiles() {
    // The loop is suspended during downloads, so it walks over its own copy, which a change of the
    // member can't disturb.
    const std::vector<DownLoadInfo> files = downLoadFiles;
    for (const DownLoadInfo& file : files) {
        if (file.Type == ResourceType::sqlite) co_await DownLoadSqlite(file.Url);
        if (file.Type == ResourceType::code) co_await DownLoadCode(file.Url);
        if (HasFailed()) break;
        // Stored file by file, after its success: if the second of two files fails, the next run
        // skips the first.
        Preferences::Current().SetText(GetResourceUrlKey(file.Type), file.Url);
    }
}

void GameResUpdateManager::ShowProgress(const Download& file) const {
    NotificationCenter::DefaultCenter().PostNotification("HotUpdateValue", file.Progress());
    EngineLog::Normal("Downloads {0} MB", file.Megabytes());
}

Routine GameResUpdateManager::DownLoadSqlite(std::string address) {
    if (address.empty() || address == Preferences::Current().GetText(GetResourceUrlKey(ResourceType::sqlite)))
        co_return;
    const Download file(address);
    while (!file.IsDone()) {
        ShowProgress(file);
        co_await NextFrame();
    }
    if (!file.Error().empty()) {
        Fail(ErrorCodeType::DownLoadSqliteFail, file.Error());
        co_return;
    }
    DecompressionZip(file.Bytes(), address);
    // The loop ends without posting the finished state, so the full value is sent here.
    NotificationCenter::DefaultCenter().PostNotification("HotUpdateValue", 1.0f);
}

void GameResUpdateManager::DecompressionZip(const std::string& bytes, const std::string& address) {
    // Checked before anything is unpacked, so an incomplete or wrong download leaves the tables
    // alone.
    if (!IsAsPromised(bytes, address)) {
        Fail(ErrorCodeType::DecompressionZipNotComeplete, address);
        return;
    }
    try {
        UnzipFileToPersistentDataPath(bytes);
    } catch (const std::exception& error) {
        Fail(ErrorCodeType::DownLoadSqliteFail, error.what());
    }
    // Reached after a success and after an exception alike, so no unpacked files are left to take
    // up room.
    std::error_code ignored;
    std::filesystem::remove_all(ZIP_FILE_PATH() / kUnpackedFolder, ignored);
}

void GameResUpdateManager::UnzipFileToPersistentDataPath(const std::string& zip) {
    const std::filesystem::path aside = ZIP_FILE_PATH() / kUnpackedFolder;
    // Clears what an interrupted run left, which would otherwise mix with the new files.
    std::filesystem::remove_all(aside);
    const std::vector<std::filesystem::path> files = Archive::Unpack(zip, aside);
    // Until here the old files are complete and in use. With a rename there is always either the old file or
    // the new one.
    ReleaseTables();
    for (const std::filesystem::path& file : files) {
        // The paths are relative: "a/b" moves from the unpacked folder to the same place under the
        // resources. Both lie in the data folder, as a rename can't cross file systems. If one
        // throws, the address isn't stored and the next run unpacks everything again.
        const std::filesystem::path target = RESOURCE_FILE_PATH() / file;
        std::filesystem::create_directories(target.parent_path());
        std::filesystem::rename(aside / file, target);
    }
}

Routine GameResUpdateManager::DownLoadCode(std::string address) {
    // When there is nothing new to fetch, the stored code runs, unless codeWaits holds it back
    // until the end of Process.
    if (address.empty() || address == Preferences::Current().GetText(GetResourceUrlKey(ResourceType::code))) {
        LoadLocalCode();
        co_return;
    }
    const Download file(address);
    while (!file.IsDone()) {
        ShowProgress(file);
        co_await NextFrame();
    }
    if (file.Error().empty())
        TakeCode(file.Bytes(), address);
    else
        Fail(ErrorCodeType::DownLoadCodeFail, "");
}

void GameResUpdateManager::TakeCode(const std::string& bytes, const std::string& address) {
    if (!IsAsPromised(bytes, address)) {
        Fail(ErrorCodeType::DecompressionZipNotComeplete, address);
        return;
    }
    try {
        // An empty file isn't decrypted. It stores an empty text, which LoadLocalCode ignores, and
        // so withdraws the earlier patch.
        const std::string code = bytes.empty() ? "" : Util::AesDecrypt(bytes, Settings::PatchCodeKey);
        // Stored before it runs, because LoadLocalCode reads the code from the preferences.
        Preferences::Current().SetText(GetResourceContentKey(ResourceType::code), code);
        // The code that was held back has just been replaced, so there is no reason left to wait.
        codeWaits = false;
        LoadLocalCode();
        NotificationCenter::DefaultCenter().PostNotification("HotUpdateValue", 1.0f);
    } catch (const std::exception& error) {
        EngineLog::Error("The patch code can't be decrypted: {0}", error.what());
        Fail(ErrorCodeType::DownLoadCodeFail, "");
    }
}

void GameResUpdateManager::Fail(ErrorCodeType error, const std::string& detail) {
    // Later errors tend to follow from the first, so they don't overwrite it.
    if (HasFailed()) return;
    errorCodeType = error;
    errorDetail = detail;
}

// Returns true when the dialog was shown, which tells the caller to stop. The failure stays set
// until UpdateResource resets it, and the dialog's only way on is its button, which loads the
// first screen.
bool GameResUpdateManager::CheckHasErrorCode() {
    if (!HasFailed()) return false;
    const std::string message = Phrases::Get(EnumText(errorCodeType)) + "  " + Phrases::Get(errorDetail);
    EngineLog::Error("The update has failed: {0} {1}", EnumText(errorCodeType), errorDetail);
    UI::ConfirmPanelController::ShowWithoutCloseBtn(message, "L17-Confirm",
                                                    [] { World::Current().GetScenes().Load("Loading"); });
    return true;
}

Routine GameResUpdateManager::LoadLoadingScene() {
    co_await Seconds(2);
    GetWorld().GetScenes().Load("Loading");
}

} // namespace Client
