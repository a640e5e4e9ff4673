#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/db/DbQuery.h"
#include "engine/core/Ptr.h"
#include "engine/reflect/Marks.h"
#include "engine/scene/Routine.h"

struct sqlite3;

namespace Corvane::Db {

// The two databases of the client by name: "ferrow", the encrypted game tables, and "PlayerDataDB", the
// player's own. Each is opened at its first use and stays open. Main thread only.
//
// Scripts run statements too. So a connection refuses ATTACH and pragmas, which reach other files, and paths
// and keys can't be had by name.
//
//     DbQuery rows = DB::Get("PlayerDataDB")->Read(Sql::Client()["SelectChatMessages"], {{"user_id", id}});
//     while (rows.Read())
//         Show(rows.GetText("message"));
class DB {
public:
    struct REFL(hidden) DbConfig {
        std::string name;
        std::string path;
        std::string key;     // empty: not encrypted
        bool create = false; // make the file when it is missing
    };
    struct StackFrame {
        std::string file;
        std::int32_t line = 0;
        std::int32_t column = 0;
        std::string method;
    };

    REFL(hidden) explicit DB(DbConfig config);
    virtual ~DB();
    DB(const DB&) = delete;
    DB& operator=(const DB&) = delete;

    // Throws std::invalid_argument for an unknown name. A file that can't be opened is logged; its statements
    // fail until a later Get opens it.
    static Ptr<DB> Get(std::string_view name = "ferrow");
    REFL(hidden) static std::vector<DbConfig> DbConfigs();
    static void ReleaseAllDb();

    // The result stands before its first row.
    DbQuery Read(std::string_view sql, const DbParams& params = {});
    // The result stands on its first row; none when there is no row.
    std::optional<DbQuery> ReadOne(std::string_view sql, const DbParams& params = {});
    std::optional<DbQuery> Run(std::string_view sql, const DbParams& params = {}) {
        return ReadOne(sql, params);
    }
    void Destory();
    // If the file is damaged, adds ".damaged" to its name and begins a new one. False when it is sound.
    REFL(hidden) bool ReplaceDamaged();

    // Puts the game tables that come with the program into the data folder when it holds none yet.
    static Engine::Routine CopyDBFile();

    static std::string RESOURCE_FILE_PATH();
    static std::string FERROW_SQLITE3_PATH();
    static std::string CHAT_DB_PATH(); // for scripts: chats are kept in "PlayerDataDB"
    // One line for each stack frame.
    static std::string StacksToString(const std::vector<StackFrame>& frames);

protected:
    // The statement with its parameters bound.
    virtual DbQuery ParseParams(std::string_view sql, const DbParams& params);

private:
    void Open();
    bool IsDamaged();

    REFL(hidden) DbConfig config;
    sqlite3* db = nullptr;
    std::string failure; // why there is no connection
};

} // namespace Corvane::Db

using Corvane::Db::DB;
