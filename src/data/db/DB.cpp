/*
 * Opens the game's SQLite databases through SQLCipher and keeps one connection under each name.
 * Get finds or opens a database, and Read and ReadOne then prepare and bind queries on it. A
 * database that is closed or can't be opened has a null handle and keeps the reason in failure,
 * which the next query throws. The game tables must already be on disk, so CopyDBFile has to
 * finish before they are first opened, while the player's database is created when missing and can
 * be replaced when damaged.
 */
#include "data/db/DB.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <stdexcept>

#include <sqlcipher/sqlite3.h>

#include "Settings.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "engine/core/Sandbox.h"
#include "foundation/util/Util.h"

namespace Corvane::Db {

using Engine::EngineLog;

namespace {

std::unordered_map<std::string, Ptr<DB>>& Dbs() {
    static std::unordered_map<std::string, Ptr<DB>> dbs;
    return Engine::Sandbox::Own(dbs);
}

// These aren't methods: scripts can replace methods, and would decide which file is opened or written.
std::filesystem::path ResourceFolder() { return Engine::Folders::Current().data / "res"; }
std::string TablesFile() { return (ResourceFolder() / "ferrow.sqlite3").string(); }

int Authorize(void*, int action, const char*, const char*, const char*, const char*) {
    return action == SQLITE_ATTACH || action == SQLITE_PRAGMA ? SQLITE_DENY : SQLITE_OK;
}

// An empty file is what an earlier failure has left: it counts as none.
bool HasContent(const std::filesystem::path& path) {
    std::error_code ignored;
    const auto size = std::filesystem::file_size(path, ignored);
    return !ignored && size > 0;
}

void CopyTables(const std::filesystem::path& source, const std::filesystem::path& target) {
    // Errors end here in the log. If one got out, the caller would never set its flag, and
    // CopyDBFile would wait forever.
    try {
        const auto bytes = Engine::Files::Read(source);
        EngineLog::Error("bytes length: {0}", bytes ? bytes->size() : 0);
        EngineLog::Error(target.string());
        if (!bytes || bytes->empty()) throw std::runtime_error("no game tables in " + source.string());
        std::filesystem::create_directories(target.parent_path());
        Engine::Files::Write(target, *bytes);
    } catch (const std::exception& error) {
        EngineLog::Error(error.what());
    }
}

} // namespace

std::string DB::RESOURCE_FILE_PATH() { return ResourceFolder().string(); }

std::string DB::FERROW_SQLITE3_PATH() { return TablesFile(); }

std::string DB::CHAT_DB_PATH() { return (Engine::Folders::Current().data / "Config").string(); }

std::string DB::StacksToString(const std::vector<StackFrame>& frames) {
    std::string text;
    for (const StackFrame& frame : frames)
        text += Engine::Format("{0} {1} {2} {3}\r\n", frame.file, frame.line, frame.column, frame.method);
    return text;
}

std::vector<DB::DbConfig> DB::DbConfigs() {
    return {
        {"ferrow", TablesFile(), Settings::TableDatabaseKey, false},
        {"PlayerDataDB", (Engine::Folders::Current().data / "PlayerDataDB.sqlite3").string(), "", true},
    };
}

Ptr<DB> DB::Get(std::string_view name) {
    Ptr<DB>& cached = Dbs()[std::string(name)];
    // An entry without a handle was closed or failed to open. It is opened again below in the same
    // object, so those who already hold it can use it again.
    if (cached && cached->db) return cached;
    const std::vector<DbConfig> configs = DbConfigs();
    const auto config =
        std::find_if(configs.begin(), configs.end(), [&](const DbConfig& c) { return c.name == name; });
    if (config == configs.end()) {
        // The lookup at the top has made an empty entry for this name, which must go again before
        // the throw.
        Dbs().erase(std::string(name));
        throw std::invalid_argument("no db:" + std::string(name));
    }
    EngineLog::Normal("{0}  db file is exist:{1}", name, std::filesystem::exists(config->path));
    if (cached)
        cached->Open();
    else
        cached = MakePtr<DB>(*config);
    return cached;
}

void DB::ReleaseAllDb() {
    // Clearing the map alone wouldn't close a database that someone else still holds, so each one
    // is closed first.
    for (const auto& [name, db] : Dbs())
        db->Destory();
    Dbs().clear();
}

DB::DB(DbConfig config) : config(std::move(config)) { Open(); }

DB::~DB() { Destory(); }

void DB::Open() {
    Destory();
    int result = SQLITE_CANTOPEN;
    // SQLite would open an empty file as a database without tables. A file that may not be created
    // must therefore have content, or the result stays SQLITE_CANTOPEN.
    if (config.create || HasContent(config.path))
        result = sqlite3_open_v2(
            config.path.c_str(), &db,
            config.create ? SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE : SQLITE_OPEN_READWRITE, nullptr);
    // The key has to be set before anything reads the file.
    if (result == SQLITE_OK && !config.key.empty())
        result = sqlite3_key(db, config.key.data(), static_cast<int>(config.key.size()));
    if (result == SQLITE_OK) result = sqlite3_set_authorizer(db, Authorize, nullptr);
    if (result == SQLITE_OK) {
        // A wrong key shows only here. Statements will report it too, but not the file.
        if (sqlite3_exec(db, "SELECT 1 FROM sqlite_master LIMIT 1", nullptr, nullptr, nullptr) != SQLITE_OK)
            EngineLog::Error("can't read {0}: {1}", config.path, sqlite3_errmsg(db));
        // The connection is kept even if the reading failed, because IsDamaged needs an open
        // handle to examine the file.
        return;
    }
    // The message belongs to the handle, so it is copied before closing. Destory also overwrites
    // failure, which is why that is set after it.
    const std::string reason = db ? sqlite3_errmsg(db) : "the file is missing or empty";
    Destory();
    failure = "can't open " + config.path + ": " + reason;
    EngineLog::Error(failure);
}

// May be called again on a closed database, since SQLite ignores a null handle.
void DB::Destory() {
    // Queries that are still being read keep the connection until they are done.
    sqlite3_close_v2(db);
    db = nullptr;
    failure = "the database " + config.name + " is closed";
}

bool DB::IsDamaged() {
    if (!db) return false; // there may be no file, or no right to it
    std::string finding;
    const auto take = [](void* text, int, char** columns, char**) {
        *static_cast<std::string*>(text) = columns[0] ? columns[0] : "";
        return 0;
    };
    sqlite3_set_authorizer(db, nullptr, nullptr);
    const int result = sqlite3_exec(db, "PRAGMA quick_check(1)", take, &finding, nullptr);
    sqlite3_set_authorizer(db, Authorize, nullptr);
    // A check that ran reports "ok" or its first finding. If it couldn't run, only the two codes
    // for a broken file count as damage; a locked file, for instance, doesn't.
    return result == SQLITE_OK ? finding != "ok" : result == SQLITE_CORRUPT || result == SQLITE_NOTADB;
}

bool DB::ReplaceDamaged() {
    // Only a database that can be created anew is set aside; the game tables are left alone.
    if (!config.create || !IsDamaged()) return false;
    Destory();
    std::error_code error;
    std::filesystem::rename(config.path, config.path + ".damaged", error);
    EngineLog::Error("{0} is damaged and was set aside {1}", config.path, error ? error.message() : "");
    // After a failed rename the database stays closed, and the next Get tries to open the same
    // file again. A result of true says that the file was moved.
    if (!error) Open();
    return !error;
}

DbQuery DB::Read(std::string_view sql, const DbParams& params) { return ParseParams(sql, params); }

DbQuery DB::ParseParams(std::string_view sql, const DbParams& params) {
    if (!db) {
        EngineLog::Error(sql);
        throw std::runtime_error("Error with prepare query! error:" + failure);
    }
    DbQuery query(db, sql);
    query.Bind(params);
    return query;
}

std::optional<DbQuery> DB::ReadOne(std::string_view sql, const DbParams& params) {
    std::optional<DbQuery> query = Read(sql, params);
    // The query that is returned already stands on its first row, so the caller reads the columns
    // without calling Read first. Without a row the result is empty.
    if (!query->Read()) query.reset();
    return query;
}

Engine::Routine DB::CopyDBFile() {
    const std::string target = TablesFile();
    if (HasContent(target)) co_return;
    EngineLog::Error("start InitFerrowDb");
    // The routine and the action share this flag, so it lives until both are done with it. It is
    // atomic because they may run on different threads.
    const auto isDone = std::make_shared<std::atomic<bool>>(false);
    Util::RunAction([isDone, target, source = Util::ConfigPath() + "/ferrow.sqlite3"] {
        CopyTables(source, target);
        *isDone = true;
    });
    // The flag is set after a failed copy as well, so the end of the wait doesn't prove that the
    // tables are there.
    const Engine::Until isCopied{[isDone] { return isDone->load(); }};
    co_await isCopied;
}

} // namespace Corvane::Db
