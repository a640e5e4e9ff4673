/*
 * Loads named SQL statements from an XML file into two maps and looks them up. Entries with a
 * table attribute go into _sqlInfos and are reached through Get; the others go into _sqls, which
 * operator[] and Item use. The maps are filled only in the constructor.
 */
#include "data/db/SqlFile.h"

#include <stdexcept>

#include <pugixml.hpp>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "foundation/util/Util.h"

namespace Corvane::Tidewire::Common {

namespace {

// All text inside the element, in order, comments left out.
void Append(const pugi::xml_node& element, std::string& text) {
    // CDATA counts as text too, so a statement may hold a bare "<", as in id < 5.
    for (const pugi::xml_node& node : element) {
        if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata)
            text += node.value();
        else if (node.type() == pugi::node_element)
            Append(node, text);
    }
}

template <class Map>
const auto& Found(const Map& map, std::string_view name, const std::string& file) {
    // The maps are keyed by std::string, so the view is copied for the lookup.
    const auto place = map.find(std::string(name));
    if (place == map.end())
        throw std::invalid_argument("no sql with name " + std::string(name) + " in file " + file);
    return place->second;
}

} // namespace

SqlFile::SqlFile(const std::string& xmlfile, bool trimNames) : _xmlFile(xmlfile) {
    const pugi::xml_document document = Util::LoadXmlConfig(xmlfile);
    for (const pugi::xml_node& entry : document.document_element().children("sql")) {
        const pugi::xml_attribute nameAttribute = entry.attribute("name");
        if (!nameAttribute) throw std::runtime_error("a statement without name in file " + xmlfile);
        std::string name = nameAttribute.value();
        if (trimNames) name = std::string(Engine::Trimmed(name));
        std::string text;
        Append(entry, text);
        // A later entry replaces an earlier one of the same name, but only within its own map.
        if (const pugi::xml_attribute table = entry.attribute("table"))
            _sqlInfos.insert_or_assign(name, SqlInfo{table.value(), text});
        else
            _sqls.insert_or_assign(name, text);
    }
}

const std::string& SqlFile::operator[](std::string_view name) const { return Found(_sqls, name, _xmlFile); }

const SqlInfo& SqlFile::Get(std::string_view name) const { return Found(_sqlInfos, name, _xmlFile); }

std::string SqlFile::Item(std::string_view name, const std::vector<std::string>& fixedTexts) const {
    const std::string& text = (*this)[name];
    // Without fixed texts the statement skips formatting, so braces in it stay as they are.
    return fixedTexts.empty() ? text
                              : Engine::FormatList(text, std::vector<Engine::FormatArg>(fixedTexts.begin(),
                                                                                        fixedTexts.end()));
}

} // namespace Corvane::Tidewire::Common

namespace Corvane::Common {

const SqlFile& Sql::Client() {
    // If loading throws, the static stays unset and the next call tries again.
    static const SqlFile file("client-sql.xml");
    return file;
}

} // namespace Corvane::Common
