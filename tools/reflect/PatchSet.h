#pragma once

#include <set>
#include <string>

#include "Ast.h"

// The classes that patchable.txt lists.
class PatchSet {
public:
    // Throws std::runtime_error naming the line that it can't read.
    PatchSet() = default; // none
    explicit PatchSet(const std::string& file);

    bool Contains(CXCursor classCursor) const;

private:
    std::set<std::string> namespaces, classes;
};
