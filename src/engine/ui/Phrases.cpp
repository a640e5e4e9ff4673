/*
 * Looks up texts in a table that is filled only when it is needed. Get asks the optional source,
 * then Find, and falls back to the key. Find reads the language's folder if the table isn't marked
 * as read; SetLanguage merely clears that mark, so the old texts stay until the next Find.
 */
#include "engine/ui/Phrases.h"

#include <sstream>
#include <unordered_map>

#include "engine/core/Files.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"

namespace Engine {

namespace {

struct Table {
    std::string language = "en_US";
    bool isRead = false;
    std::unordered_map<std::string, std::string> texts;
    Phrases::Source source;
};

Table& Shared() {
    static Table table;
    return Sandbox::Own(table);
}

void ReadFile(Table& table, const std::filesystem::path& file) {
    std::istringstream lines(Files::Read(file).value_or(""));
    for (std::string line; std::getline(lines, line);) {
        const std::size_t sign = line.find('=');
        // A remark needs its '#' as the very first character: " # a = b" gives the key "# a".
        if (sign == std::string::npos || line.starts_with('#')) continue;
        std::string text(Trimmed(std::string_view(line).substr(sign + 1)));
        for (std::size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at)
            text.replace(at, 2, "\n");
        table.texts[std::string(Trimmed(std::string_view(line).substr(0, sign)))] = std::move(text);
    }
}

void Read(Table& table) {
    // Holds for a missing folder too: the table then stays empty and isn't read again at each
    // lookup.
    table.isRead = true;
    table.texts.clear();
    const std::filesystem::path folder = Files::Asset("Texts/" + table.language);
    std::error_code missing;
    // The order of the files isn't specified. Of a key that stands in several, the text read last
    // wins.
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing))
        if (entry.path().extension() == ".txt") ReadFile(table, entry.path());
}

} // namespace

void Phrases::SetLanguage(std::string_view language) {
    Shared().language = language;
    Shared().isRead = false;
}

const std::string& Phrases::Language() { return Shared().language; }

void Phrases::SetSource(Source source) { Shared().source = std::move(source); }

std::string Phrases::Get(std::string_view key) {
    if (key.empty()) return "";
    const std::string name(key);
    // A source that hands back the key itself counts as having no text.
    if (Shared().source)
        if (std::optional<std::string> text = Shared().source(name); text && *text != name) return *text;
    return Find(key).value_or(name);
}

std::optional<std::string> Phrases::Find(std::string_view key) {
    Table& table = Shared();
    if (!table.isRead) Read(table);
    const auto place = table.texts.find(std::string(key));
    if (place == table.texts.end()) return std::nullopt;
    return place->second;
}

} // namespace Engine
