#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"

namespace Engine {

// Small values by name that outlive the program. Main thread only. Values are kept as text; a reader that
// asks for a number gets the default when the text is none.
class Preferences {
public:
    // Without a file nothing is kept. An unreadable file is set aside under another name and logged.
    explicit Preferences(std::filesystem::path file = {});
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    // The store of the process; in memory until the program installs its own.
    static Preferences& Current();
    static void Install(Preferences* preferences);

    bool Has(std::string_view key) const;
    std::string GetText(std::string_view key, std::string_view otherwise = "") const;
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    void SetText(std::string_view key, std::string_view value);
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void Delete(std::string_view key);

    // Writes what has changed. The program does so at the end of every frame. What can't be written is tried
    // again with the next change, and at the end.
    void Save();

private:
    std::filesystem::path file;
    OrderedMap<std::string, std::string> values;
    bool changed = false, failed = false;
};

} // namespace Engine
