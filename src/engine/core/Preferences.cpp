#include "engine/core/Preferences.h"

#include <exception>
#include <system_error>
#include <utility>

#include <nlohmann/json.hpp>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"

namespace Engine {

namespace {

Preferences*& InstalledPreferences() {
    static Preferences* installed = nullptr;
    return Sandbox::Own(installed);
}

template <class Number>
Number Parsed(const std::string* text, Number otherwise) {
    return text ? NumberFromText<Number>(*text).value_or(otherwise) : otherwise;
}

} // namespace

Preferences::Preferences(std::filesystem::path path) : file(std::move(path)) {
    if (file.empty()) return;
    const auto content = Files::Read(file);
    if (!content) return;
    try {
        const nlohmann::ordered_json stored = nlohmann::ordered_json::parse(*content);
        for (const auto& [key, value] : stored.items())
            values.Set(key, value.get<std::string>());
    } catch (const std::exception& error) {
        EngineLog::Error("The preferences can't be read and are set aside: {0}", error.what());
        values.Clear();
        std::error_code ignored;
        std::filesystem::rename(file, file.string() + ".broken", ignored);
    }
}

Preferences::~Preferences() {
    changed |= failed;
    Save();
    if (InstalledPreferences() == this) InstalledPreferences() = nullptr;
}

Preferences& Preferences::Current() {
    static Preferences memory;
    return InstalledPreferences() ? *InstalledPreferences() : Sandbox::Own(memory);
}

void Preferences::Install(Preferences* preferences) { InstalledPreferences() = preferences; }

bool Preferences::Has(std::string_view key) const { return values.Contains(std::string(key)); }

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) const {
    const std::string* text = values.Find(std::string(key));
    return text ? *text : std::string(otherwise);
}

int Preferences::GetInt(std::string_view key, int otherwise) const {
    return Parsed(values.Find(std::string(key)), otherwise);
}

float Preferences::GetFloat(std::string_view key, float otherwise) const {
    return Parsed(values.Find(std::string(key)), otherwise);
}

void Preferences::SetText(std::string_view key, std::string_view value) {
    std::string* old = values.Find(std::string(key));
    if (old && *old == value) return;
    values.Set(std::string(key), std::string(value));
    changed = true;
}

void Preferences::SetInt(std::string_view key, int value) { SetText(key, std::to_string(value)); }
void Preferences::SetFloat(std::string_view key, float value) { SetText(key, NumberText(value)); }

void Preferences::Delete(std::string_view key) { changed |= values.Erase(std::string(key)); }

void Preferences::Save() {
    if (!std::exchange(changed, false) || file.empty()) return;
    nlohmann::ordered_json content = nlohmann::ordered_json::object();
    for (const auto& [key, value] : values)
        content[key] = value;
    try {
        Files::Write(file, content.dump(1, ' ', false, nlohmann::ordered_json::error_handler_t::replace));
        failed = false;
    } catch (const std::exception& error) {
        failed = true;
        EngineLog::Error("The preferences can't be kept: {0}", error.what());
    }
}

} // namespace Engine
