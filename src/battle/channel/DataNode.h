#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"

namespace Volley {

// A named value with others below it, as players carry them.
struct DataNode {
    std::string name;
    Value value;
    std::vector<DataNode> children;
};

} // namespace Volley
