#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/db/DbQuery.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Routine.h"

struct sqlite3;

namespace Corvane::Db {

// The two databases of the client by name: "ferrow", the encrypted game tables, and "PlayerDataDB", the
// player's own. Each is opened at its first use and stays open. Main thread only.
//
//     DbQuery rows = DB::Get("PlayerDataDB")->Read(Sql::Client()["SelectChatMessages"], {{"user_id", id}});
//     while (rows.Read())
//         Show(rows.GetText("message"));
class DB {
public:
    struct DbConfig {
        std::string name;
        std::string path;
        std::string key;     // empty: not encrypted
        bool create = false; // make the file when it is missing
    };

    explicit DB(DbConfig config);
    ~DB();
    DB(const DB&) = delete;
    DB& operator=(const DB&) = delete;

    // Throws std::invalid_argument for an unknown name. A file that can't be opened is logged; its statements
    // fail until a later Get opens it.
    static Ptr<DB> Get(std::string_view name = "ferrow");
    static std::vector<DbConfig> DbConfigs();
    static void ReleaseAllDb();

    // Before its first row.
    DbQuery Read(std::string_view sql, const DbParams& params = {});
    // On its first row; none when there is no row.
    std::optional<DbQuery> ReadOne(std::string_view sql, const DbParams& params = {});
    std::optional<DbQuery> Run(std::string_view sql, const DbParams& params = {}) {
        return ReadOne(sql, params);
    }
    void Destory();

    // Puts the game tables that come with the program into the data folder when it holds none yet.
    static Engine::Routine CopyDBFile();

    static std::string RESOURCE_FILE_PATH();
    static std::string FERROW_SQLITE3_PATH();

private:
    void Open();

    DbConfig config;
    sqlite3* db = nullptr;
    std::string failure; // why there is no connection
};

} // namespace Corvane::Db

using Corvane::Db::DB;
