#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

namespace Corvane::Ironvale::Common {

// Named numbers and texts that tune the game. Read once.
class OptionConfig {
public:
    OptionConfig();

    std::int32_t GetOption(const std::string& keyname, std::int32_t def) const; // the low 32 bits
    std::string GetStringOption(const std::string& keyname, const std::string& def) const;

    std::unordered_map<std::string, std::int64_t> Options;
    std::unordered_map<std::string, std::string> StringOptions;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::OptionConfig;
