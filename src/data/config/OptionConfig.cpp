/*
 * Loads the number and text options once, then answers by name with the caller's default for a
 * missing name.
 */
#include "data/config/OptionConfig.h"

#include "data/config/ConfigReader.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common {

OptionConfig::OptionConfig()
    : Options(ConfigReader::LoadOptions()),
      StringOptions(ConfigReader::LoadStringOptions()) {}

std::int32_t OptionConfig::GetOption(const std::string& keyname, std::int32_t def) const {
    // A stored 4294967297 comes back as 1, because the cast drops the upper half.
    return static_cast<std::int32_t>(Util::GetValueOrDefault(Options, keyname, def));
}

std::string OptionConfig::GetStringOption(const std::string& keyname, const std::string& def) const {
    return Util::GetValueOrDefault(StringOptions, keyname, def);
}

} // namespace Corvane::Ironvale::Common
