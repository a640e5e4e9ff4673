// Options, languages and texts.
#include "data/config/BaseConfigManager.h"
#include "data/config/ConfigReader.h"
#include "data/config/JsonReading.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common::Prototype {

std::unordered_map<std::string, std::int64_t> ConfigReader::LoadOptions() {
    std::unordered_map<std::string, std::int64_t> options;
    DbWhileRead("SelectCommonOptions", [&](Row& row) {
        std::string key = GetText(row, "keyname");
        // When a key occurs twice, the later row wins.
        options.insert_or_assign(std::move(key), GetLong(row, "value"));
    });
    return options;
}

std::unordered_map<std::string, std::string> ConfigReader::LoadStringOptions() {
    std::unordered_map<std::string, std::string> options;
    DbWhileRead("SelectCommonStringOption", [&](Row& row) {
        std::string key = GetText(row, "keyname");
        options.insert_or_assign(std::move(key), GetText(row, "value"));
    });
    return options;
}

OrderedMap<std::string, Ptr<I18NLanguagePrototype>> ConfigReader::LoadI18NLanguages() {
    OrderedMap<std::string, Ptr<I18NLanguagePrototype>> languages;
    DbWhileRead("SelectI18NLanguages", [&](Row& row) {
        const Ptr<I18NLanguagePrototype> language = MakePtr<I18NLanguagePrototype>();
        language->Id = GetInt(row, "id");
        language->Order = GetInt(row, "order");
        language->Keyname = GetText(row, "keyname");
        language->Name = GetText(row, "name");
        language->Type = GetText(row, "type");
        // The text needs a variable of its own, because the pieces from Split are views into it
        // and are used until the loop ends. Each one is copied into ClientKeys.
        const std::string keys = GetText(row, "client_keys");
        for (const std::string_view key : Split(keys, ','))
            language->ClientKeys.emplace_back(key);
        languages.Set(language->Keyname, language);
        // Every language is stored before this point; only a default one goes on to set the
        // manager's language. With several defaults the last row decides, and with none the
        // manager keeps what it had.
        if (language->Type != "default") return;
        BaseConfigManager::Instance()->DefaultLanguage = language->Keyname;
        BaseConfigManager::Instance()->CurrentLanguageId = language->Id;
    });
    return languages;
}

std::unordered_map<std::string, std::string> ConfigReader::LoadIi18NTranslations(std::int32_t languageId) {
    std::unordered_map<std::string, std::string> texts;
    DbWhileRead("LoadIi18NTranslations", {{"language_id", languageId}}, [&](Row& row) {
        // The sentence is the key of the result, so a row where it is null can't be stored. It is
        // logged and skipped, and the other rows still load.
        if (std::holds_alternative<std::monostate>(row.Cell("sentence"))) {
            logger->DebugFormat("Load Ii18N translations id:{0} translation:{1} error: sentence is null",
                                GetInt(row, "id"), GetString(row, "translation"));
            return;
        }
        std::string sentence = GetString(row, "sentence");
        // Texts are looked up by the sentence itself and not by the row's id. If a sentence occurs
        // twice for the language, the later translation replaces the earlier one.
        texts.insert_or_assign(std::move(sentence), GetString(row, "translation"));
    });
    return texts;
}

Pb::I18NLanguage ConfigReader::GetI18nLanguage(std::string_view json) {
    Pb::I18NLanguage language;
    // Empty text counts as having no translations and gives an empty message; it never reaches the
    // parser.
    if (json.empty()) return language;
    const Json given = ParseJsonObject(json);
    // Each entry becomes one text in the same order: {"Texts":[{"Language":1,"Text":"Hi"}]} gives
    // a message with a single text, "Hi" in language 1.
    for (const Json& entry : JsonAt(given, "Texts")) {
        Pb::I18NText& text = *language.add_texts();
        text.set_language(JsonWhole(JsonAt(entry, "Language")));
        text.set_text(JsonText(JsonAt(entry, "Text")));
    }
    return language;
}

} // namespace Corvane::Ironvale::Common::Prototype
