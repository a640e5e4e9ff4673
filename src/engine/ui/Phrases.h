#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The interface's own texts by key, in the player's language. The texts of a layout go through it.
class Phrases {
public:
    // Reads the files of assets/Texts/LANGUAGE: "L12-Buy = Buy" on each line, with \n for a new line in the
    // text and '#' before remarks.
    static void SetLanguage(std::string_view language);
    static const std::string& Language();

    // The source is asked before the table. None removes it.
    using Source = std::function<std::optional<std::string>(const std::string& key)>;
    static void SetSource(Source source);

    // The text for the key, or the key itself when there is none.
    static std::string Get(std::string_view key);
    // The same from the table alone; none when it lacks the key.
    static std::optional<std::string> Find(std::string_view key);
};

} // namespace Engine
