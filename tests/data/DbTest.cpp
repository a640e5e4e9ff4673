/*
 * Checks the database layer on real SQLite files in a temporary folder, from the binding and
 * reading of values to damaged files, a killed writer, the copy of packaged tables and SQL texts
 * kept in XML. Each test gets a fresh fixture, whose constructor points the program's folders into
 * the temporary one before a database is opened. DB::Get shares one object per name across the
 * process, so the destructor releases them all. Tests that need their own file, key or flags build
 * a DB directly.
 */
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include <sqlcipher/sqlite3.h>

#include "data/db/DB.h"
#include "data/db/SqlFile.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/scene/World.h"
#include "fixtures/Paths.h"

using Engine::LogCapture;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

namespace {

class Databases : public testing::Test {
protected:
    Databases() {
        Engine::Folders::Install({folder / "assets", folder / "data", folder / "scratch"});
        std::filesystem::create_directories(folder / "assets/Config");
    }
    // Runs before the members are destroyed, so the databases let go of their files while the
    // folder still stands.
    ~Databases() override { DB::ReleaseAllDb(); }

    std::string Path(const char* name) const { return (folder / "data" / name).string(); }
    // The first column of all rows, as text.
    static std::vector<std::string> Column(DB& db, std::string_view sql, const DbParams& params = {}) {
        std::vector<std::string> texts;
        DbQuery rows = db.Read(sql, params);
        while (rows.Read())
            texts.push_back(rows.GetString(0));
        return texts;
    }
    static void Fill(DB& db, int rows) {
        db.Run("CREATE TABLE t (id INTEGER PRIMARY KEY, text TEXT)");
        db.Run("BEGIN");
        for (int i = 1; i <= rows; ++i)
            db.Run("INSERT INTO t VALUES (?, ?)",
                   std::vector<Value>{i, std::string(100, static_cast<char>('a' + i % 26))});
        db.Run("COMMIT");
    }
    // Gives the message of a runtime_error, or a fixed text when the action succeeds. An
    // std::invalid_argument is a logic_error, so it passes through here and fails the test.
    static std::string Failure(const std::function<void()>& action) {
        try {
            action();
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "no failure";
    }

    LogCapture log;
    TemporaryFolder folder;
};

struct NoPart : Engine::Component {};

} // namespace

TEST_F(Databases, AreOpenedOncePerName) {
    const Ptr<DB> player = DB::Get("PlayerDataDB");
    EXPECT_EQ(DB::Get("PlayerDataDB"), player);
    EXPECT_THAT(log.Lines(Engine::LogChannel::Normal), ElementsAre("PlayerDataDB  db file is exist:False"));
    EXPECT_THAT([] { DB::Get("other"); }, ThrowsMessage<std::invalid_argument>("no db:other"));
}

TEST_F(Databases, BindEveryValueWhateverItHolds) {
    DB& db = *DB::Get("PlayerDataDB");
    // The columns have no declared type, so SQLite converts nothing and typeof tells how each
    // value was bound.
    db.Run("CREATE TABLE t (id, text)");
    db.Run("INSERT INTO t VALUES (?, ?)", std::vector<Value>{5, "a'b"});
    db.Run("INSERT INTO t VALUES (@id, @text)",
           {{"id", std::int64_t{1} << 40}, {"@text", "'); DROP TABLE t;--"}});
    db.Run("INSERT INTO t VALUES (@id, @text)", {{"id", std::vector<std::byte>{std::byte{0}, std::byte{9}}}});
    // The third value has no placeholder and is dropped; true is stored as text, as the typeof
    // check below shows.
    db.Run("INSERT INTO t VALUES (?, ?)", std::vector<Value>{true, 0.5, "one too many"});

    EXPECT_THAT(Column(db, "SELECT text FROM t"), ElementsAre("a'b", "'); DROP TABLE t;--", "", "0.5"));
    EXPECT_THAT(Column(db, "SELECT typeof(id) || typeof(text) FROM t"),
                ElementsAre("integertext", "integertext", "blobnull", "textreal"));
    // SQLite sorts text and blobs after numbers, so the last two rows match too; ReadOne takes the
    // first match, 1 << 40. The column is selected as ID and found as id.
    EXPECT_EQ(db.ReadOne("SELECT ID FROM t WHERE id > 5")->Item("id").As<std::int64_t>(),
              std::int64_t{1} << 40);
    EXPECT_EQ(db.ReadOne("SELECT id FROM t WHERE text IS NULL")->Item("id").As<std::vector<std::byte>>()[1],
              std::byte{9});
    EXPECT_FALSE(db.ReadOne("SELECT id FROM t WHERE id = ?", std::vector<Value>{6}));
}

TEST_F(Databases, TakeTheKindOfAColumnFromItsFirstRow) {
    DB& db = *DB::Get("PlayerDataDB");
    DbQuery::unknowsTypes.clear();
    DbQuery rows = db.Read("SELECT 1 AS Num, NULL AS late, 0.1 AS part UNION ALL SELECT 0.5, 7, 2");
    EXPECT_THAT([&] { rows.Item("num"); }, ThrowsMessage<std::runtime_error>("no result"));
    ASSERT_TRUE(rows.Read());
    EXPECT_EQ(rows["NUM"].As<std::int64_t>(), 1);
    EXPECT_TRUE(rows["late"].IsNone());
    EXPECT_EQ(rows["part"].As<float>(), 0.1f);
    ASSERT_TRUE(rows.Read());
    EXPECT_EQ(rows["num"].As<float>(), 0.5f); // a real number isn't cut to a whole one
    EXPECT_EQ(rows["late"].As<std::string>(), "7");
    EXPECT_EQ(rows["part"].As<float>(), 2.0f);
    // 5 is SQLITE_NULL: the null in the first row gave the column no kind, and the 7 after it is
    // read as text.
    EXPECT_THAT(DbQuery::unknowsTypes, ElementsAre(5));
    EXPECT_THAT([&] { rows.Item("Other"); },
                ThrowsMessage<std::runtime_error>("SQLite unknown field name: other"));
    EXPECT_FALSE(rows.Read());
}

TEST_F(Databases, SayWhatIsWrongWithAFile) {
    const std::string path = Path("tables.sqlite3");
    const auto open = [&](const char* key) { return MakePtr<DB>(DB::DbConfig{"x", path, key, false}); };
    // Gives the text of the failure, not a number of rows. The DB passed in is opened before
    // Failure starts, so a wrong key or a damaged file must show up in the query and not in the
    // constructor.
    const auto count = [](const Ptr<DB>& db) { return Failure([&] { Column(*db, "SELECT text FROM t"); }); };
    Fill(*MakePtr<DB>(DB::DbConfig{"x", path, "right", true}), 2000);
    const std::string good = *Engine::Files::Read(path);
    EXPECT_THAT(good, testing::Not(HasSubstr("CREATE TABLE")));

    const Ptr<DB> reader = open("right");
    EXPECT_EQ(count(reader), "no failure");
    EXPECT_THAT(count(open("wrong")), HasSubstr("not a database"));
    EXPECT_TRUE(log.Contains("can't read " + path));
    {
        const Ptr<DB> other = open("right");
        // The lock lasts until other is closed at the end of the block, which rolls the open
        // transaction back; the same reader must then work again.
        other->Run("BEGIN EXCLUSIVE");
        EXPECT_THAT(count(reader), HasSubstr("locked"));
    }
    EXPECT_EQ(count(reader), "no failure");
    EXPECT_THAT(Failure([&] { reader->Read("SELECT x FROM nowhere"); }),
                "Error with prepare query! error:no such table: nowhere");

    std::string damaged = good;
    // SQLCipher authenticates each page, so one flipped bit is reported as damage instead of being
    // read as other content.
    damaged[good.size() / 2] ^= 1;
    const std::pair<std::string, const char*> files[] = {
        {damaged, "malformed"},
        {good.substr(0, good.size() / 2), "malformed"},
        {std::string(5000, 'x'), "not a database"},
        {"", "missing or empty"},
    };
    for (const auto& [content, reason] : files) {
        Engine::Files::Write(path, content);
        EXPECT_THAT(count(open("right")), HasSubstr(reason)) << content.size();
    }
}

TEST_F(Databases, KeepWhatWasWrittenWhenTheProcessIsKilled) {
    const std::string path = Path("kept.sqlite3");
    // This connection is closed before the first fork, since SQLite connections must not be
    // carried into a child process; the writer and the check each open their own.
    Fill(*MakePtr<DB>(DB::DbConfig{"x", path, "", true}), 0);
    std::size_t promised = 0;
    for (int round = 1; round <= 6; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t writer = fork();
        if (writer == 0) {
            DB db({"x", path, "", false});
            for (;;) {
                db.Run("INSERT INTO t (text) VALUES (?)", std::vector<Value>{std::string(3000, 'x')});
                // The byte goes out only after Run has returned, so each one in the pipe promises
                // a stored row. _exit skips the cleanup of the fixture, which belongs to the
                // parent.
                if (write(ends[1], "x", 1) != 1) _exit(1);
            }
        }
        // With the parent's write end closed, read returns 0 once the writer is dead; otherwise
        // the second loop would wait forever.
        close(ends[1]);
        char written;
        for (int i = 0; i < 5 * round && read(ends[0], &written, 1) == 1; ++i)
            ++promised;
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        // Rows reported between the last read and the kill count as promised too.
        while (read(ends[0], &written, 1) == 1)
            ++promised;
        close(ends[0]);

        DB db({"x", path, "", false});
        const std::size_t kept = Column(db, "SELECT id FROM t WHERE length(text) = 3000").size();
        EXPECT_GE(kept, promised);
        EXPECT_LE(kept, promised + 1); // one may have been stored and not reported
        sqlite3* bare = nullptr;       // a DB takes no pragmas
        sqlite3_open(path.c_str(), &bare);
        {
            // The inner block ends the statement first, because sqlite3_close refuses while one is
            // open.
            DbQuery check(bare, "PRAGMA integrity_check");
            EXPECT_TRUE(check.Read());
            EXPECT_EQ(check.GetString(0), "ok");
        }
        sqlite3_close(bare);
        promised = kept;
    }
    // The rounds wait for 5, 10, 15, 20, 25 and 30 rows, 105 together.
    EXPECT_GE(promised, 105u);
}

TEST_F(Databases, LeaveTheParametersToADerivedClass) {
    struct OwnRows : DB {
        using DB::DB;
        // Ignores what the caller gave and binds its own owner, so Run returns 7 in place of 1.
        DbQuery ParseParams(std::string_view sql, const DbParams&) override {
            return DB::ParseParams(sql, {{"owner", 7}});
        }
    } db({"x", Path("own.sqlite3"), "", true});
    EXPECT_EQ(db.Run("SELECT @owner", {{"owner", 1}})->GetInt(0), 7);
}

TEST_F(Databases, WriteALineForEachFrameOfAStack) {
    EXPECT_EQ(DB::StacksToString({{"a.cpp", 12, 3, "Read"}, {"{0}", 0, 0, "Run"}}),
              "a.cpp 12 3 Read\r\n{0} 0 0 Run\r\n");
}

TEST_F(Databases, StartWithTheTablesThatComeWithTheProgram) {
    Engine::World world;
    const auto copy = [&] {
        log.Clear();
        const auto routine = world.Create()->Add<NoPart>()->StartRoutine(DB::CopyDBFile());
        while (!routine.IsDone())
            world.Step();
    };
    const std::string packaged = (folder / "assets/Config/ferrow.sqlite3").string();
    const std::string target = DB::FERROW_SQLITE3_PATH();

    EXPECT_THAT(Failure([] { DB::Get()->Read("SELECT 1"); }), HasSubstr("missing or empty"));
    EXPECT_FALSE(std::filesystem::exists(target));
    copy();
    EXPECT_FALSE(std::filesystem::exists(target));
    EXPECT_TRUE(log.Contains("no game tables in " + packaged));

    // An earlier failure left an empty file.
    Fill(*MakePtr<DB>(DB::DbConfig{"x", packaged, DB::DbConfigs()[0].key, true}), 3);
    std::filesystem::create_directories(DB::RESOURCE_FILE_PATH());
    Engine::Files::Write(target, "");
    copy();
    EXPECT_EQ(Column(*DB::Get(), "SELECT id FROM t").size(), 3u);

    // These bytes are no database, so the count below would fail if they replaced the tables
    // already there.
    Engine::Files::Write(packaged, "newer");
    copy();
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(Column(*DB::Get(), "SELECT id FROM t").size(), 3u);
}

TEST_F(Databases, TakeTheirStatementsFromFiles) {
    // Names are trimmed and the last of two equal ones wins. The text joins plain parts, CDATA and
    // the content of inner tags, without the comment. Only sql tags directly under the root count,
    // so Deep isn't found.
    Engine::Files::Write(folder / "assets/Config/some-sql.xml",
                         "<any><sql name=' Padded '>old</sql><other><sql name='Deep'>x</sql></other>"
                         "<sql name=' Padded '>SELECT <!-- all -->{0}<![CDATA[ WHERE a < ]]><b>1</b></sql>"
                         "<sql name='Family' table='log_'>SELECT 2</sql></any>");
    const SqlFile file("some-sql.xml");
    EXPECT_EQ(file["Padded"], "SELECT {0} WHERE a < 1");
    EXPECT_EQ(file.Item("Padded", {}), "SELECT {0} WHERE a < 1");
    EXPECT_EQ(file.Item("Padded", {"b"}), "SELECT b WHERE a < 1");
    EXPECT_EQ(file.Get("Family").TableNamePrefix, "log_");
    EXPECT_EQ(file.Get("Family").Sql, "SELECT 2");
    // An entry with a table is reached through Get and not by index; for one without a table it's
    // the other way round.
    for (const char* name : {"Family", "Deep"})
        EXPECT_THAT([&] { file[name]; },
                    ThrowsMessage<std::invalid_argument>("no sql with name " + std::string(name) +
                                                         " in file some-sql.xml"));
    EXPECT_THROW(file.Get("Padded"), std::invalid_argument);

    const Corvane::Common::SqlFile exact("some-sql.xml");
    EXPECT_THROW(exact["Padded"], std::invalid_argument);
    EXPECT_THAT(exact[" Padded "], StartsWith("SELECT"));

    Engine::Files::Write(folder / "assets/Config/broken-sql.xml", "<any><sql>SELECT 1</sql></any>");
    EXPECT_THROW(SqlFile("broken-sql.xml"), std::runtime_error);
    EXPECT_THROW(SqlFile("missing-sql.xml"), std::runtime_error);
}
