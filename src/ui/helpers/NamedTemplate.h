#pragma once

#include <string>

namespace Client::UI {

// The path of a template that services or tables name, below a folder that ends with a slash. Empty when
// there is none; a name can't lead out of the folder.
std::string TemplateIn(const std::string& folder, const std::string& name);

} // namespace Client::UI
