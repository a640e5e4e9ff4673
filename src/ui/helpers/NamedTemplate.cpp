/*
 * Accepts a name only if it consists of letters, digits and underscores, so "../x" gives an empty
 * path before HasTemplate is asked.
 */
#include "ui/helpers/NamedTemplate.h"

#include <algorithm>
#include <cctype>

#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

std::string TemplateIn(const std::string& folder, const std::string& name) {
    const bool isName = !name.empty() && std::ranges::all_of(name, [](unsigned char c) {
        return std::isalnum(c) || c == '_';
    });
    return isName && ClientUtil::HasTemplate(folder + name) ? folder + name : "";
}

} // namespace Client::UI
