#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "foundation/util/Json.h"
#include "startup/resources/ResourceList.h"

namespace Client {

class Download;

// The first thing that went wrong. The names are keys of what the player reads.
enum class ErrorCodeType : std::int32_t {
    OK = 0,
    RequestResUrlFail = 1,
    DownLoadNoticeFail = 2,
    DownloadResXmlFail = 3,
    DownLoadSqliteFail = 4,
    DecompressionZipNotComeplete = 5, // the file isn't the one that its address promises
    DownLoadCodeFail = 6,
    LocalNotHaveNet = 7,
    ResourceServerIsBusy = 8
};

// Brings game tables and patch code up to date before anybody signs in. What has been taken over is
// remembered by its address and not fetched again; another protocol version drops all of it. A failure ends
// in a dialog that leads back to the first screen. The first one stays for the whole run.
//
// Patch code runs before the update, which it may mend, or break: after a start that ran it and brought no
// update to its end, the next one runs it last.
class GameResUpdateManager : public Engine::Component {
public:
    // None before the first scene has made one.
    static Engine::Ref<GameResUpdateManager> Instance() { return instance; }

    // The action runs once, and only after a success.
    void UpdateResource(std::function<void()> complete);

    // The tables can't be read, or there was no room for them: the next run begins with fresh ones. The
    // player is told as after a failed run.
    void DropTables(const std::string& reason);

    static std::filesystem::path RESOURCE_FILE_PATH(); // tables and pictures
    static std::filesystem::path ZIP_FILE_PATH();      // an archive while it is unpacked
    static std::string RES_URL();
    // Of the preferences that keep the address of what was taken over last, and its text.
    static std::string GetResourceUrlKey(ResourceType type);
    static std::string GetResourceContentKey(ResourceType type);

    ErrorCodeType errorCodeType = ErrorCodeType::OK;
    std::string errorDetail;
    std::string NoticeText; // what the servers have to say to everybody
    static std::string CountryCode;

protected:
    void OnCreate() override;

private:
    void ClearOldResource();
    void LoadLocalCode();
    void GetCountryCode();
    void RequestResourceUrl();
    void TakeResourceUrl(const Json& reply);

    Engine::Routine Process();
    Engine::Routine DownloadNoticeText(std::string address);
    Engine::Routine DownloadResXml(std::string address);
    void ParseResFile();
    Engine::Routine DownLoadFiles();
    Engine::Routine DownLoadSqlite(std::string address);
    Engine::Routine DownLoadCode(std::string address);
    void DecompressionZip(const std::string& bytes, const std::string& address);
    // Throws for a damaged archive and when there is no room; the old files are still there then.
    static void UnzipFileToPersistentDataPath(const std::string& zip);
    void TakeCode(const std::string& bytes, const std::string& address);
    void ShowProgress(const Download& file) const;

    void Fail(ErrorCodeType error, const std::string& detail);
    bool HasFailed() const { return errorCodeType != ErrorCodeType::OK; }
    bool CheckHasErrorCode(); // shows it
    Engine::Routine LoadLoadingScene();

    static Engine::Ref<GameResUpdateManager> instance;
    std::string resourceUrl, noticeUrl;
    std::string xmlcontent; // the list that was fetched in this run
    std::string version = "0";
    bool needHotUpdate = false;
    bool hasBegun = false;  // a run since the program began
    bool codeWaits = false; // the stored patch code, for the end of the update
    int run = 0;            // what an earlier one has asked for comes too late
    std::function<void()> Comeplete;
    std::vector<DownLoadInfo> downLoadFiles;
};

} // namespace Client
