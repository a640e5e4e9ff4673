#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Corvane::Tidewire::Common {

// A statement for a family of tables.
struct SqlInfo {
    std::string TableNamePrefix;
    std::string Sql;
};

// The statements of one XML file by name:
//
//     <sqls>
//         <sql name="SelectTanks">SELECT * FROM tanks WHERE id = @id</sql>
//     </sqls>
class SqlFile {
public:
    // Reads the file from the configuration folder. Throws when it is missing, no XML or has a statement
    // without a name.
    explicit SqlFile(const std::string& xmlfile) : SqlFile(xmlfile, true) {}
    virtual ~SqlFile() = default;

    // Throw std::invalid_argument for a name that the file lacks.
    const std::string& operator[](std::string_view name) const;
    const SqlInfo& Get(std::string_view name) const;
    // The statement with fixed texts of the client in place of {0}, {1}. Values belong in its parameters.
    std::string Item(std::string_view name, const std::vector<std::string>& fixedTexts) const;

    const std::unordered_map<std::string, std::string>& Sqls() const { return _sqls; }
    const std::unordered_map<std::string, SqlInfo>& SqlInfos() const { return _sqlInfos; }

protected:
    SqlFile(const std::string& xmlfile, bool trimNames);

private:
    std::string _xmlFile;
    std::unordered_map<std::string, std::string> _sqls;
    std::unordered_map<std::string, SqlInfo> _sqlInfos;
};

} // namespace Corvane::Tidewire::Common

namespace Corvane::Common {

// Takes the names exactly as they are written, blanks included.
class SqlFile : public Tidewire::Common::SqlFile {
public:
    explicit SqlFile(const std::string& xmlfile) : Tidewire::Common::SqlFile(xmlfile, false) {}
};

// The statements of the player's database, read at first use.
class Sql {
public:
    static const SqlFile& Client();
};

} // namespace Corvane::Common

using Corvane::Common::Sql;
using Corvane::Tidewire::Common::SqlFile;
