#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Corvane::Ironvale::Common {

// A language that the game offers.
struct I18NLanguagePrototype {
    std::int32_t Id = 0;
    std::int32_t Order = 0;
    std::string Keyname; // "en_US"
    std::string Name;
    std::string Type;                    // "default" for the one that is used until another is chosen
    std::vector<std::string> ClientKeys; // languages of the phone that select it
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::I18NLanguagePrototype;
