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

// What went wrong first in an update. The names are the keys of the texts that the player reads.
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
// in a dialog that leads back to the first screen. The first instance stays for the whole run.
//
// Patch code runs before the update, which it may mend, or break: after a start that ran it and brought no
// update to its end, the next one runs it last.
class GameResUpdateManager : public Engine::Component {
public:
    // None before the first scene has made one.
    static Engine::Ref<GameResUpdateManager> Instance() { return instance; }

    // The action runs once, and only after a success.
    void UpdateResource(std::function<void()> complete);

    // To be called when the tables can't be read, or there was no room for them. The next run begins with
    // fresh ones, and the player is told as after a failed run.
    void DropTables(const std::string& reason);

    static std::filesystem::path RESOURCE_FILE_PATH(); // tables and pictures
    static std::filesystem::path ZIP_FILE_PATH();      // an archive while it is unpacked
    static std::string RES_URL();
    // The preferences with the address of what was taken over last, and with its text.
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
    bool CheckHasErrorCode(); // shows the error, if there is one
    Engine::Routine LoadLoadingScene();

    static Engine::Ref<GameResUpdateManager> instance;
    std::string resourceUrl, noticeUrl;
    std::string xmlcontent; // the list that was fetched in this run
    std::string version = "0";
    bool needHotUpdate = false;
    bool hasBegun = false;  // whether there was a run since the program began
    bool codeWaits = false; // the stored patch code runs at the end of the update
    int run = 0;            // number of the current run; what earlier ones requested is ignored
    std::function<void()> Comeplete;
    std::vector<DownLoadInfo> downLoadFiles;
};

} // namespace Client
