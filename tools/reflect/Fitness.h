#pragma once

#include <map>
#include <set>
#include <string>

#include "Ast.h"

// Which types the registry can take in. What it can't would fail only when the compiler meets the
// registration, so these rules are strict.
class Fitness {
public:
    // Empty when a parameter, result or field of this type can be handed over; otherwise why not.
    std::string Reason(CXType type);
    // Whether it is an optional value or a vector of objects that can't be copied. A result may be that too.
    bool IsMoved(CXType type);
    // Whether the run time may look into it: elements of containers that can be copied, and the like.
    bool IsOpen(CXType type);
    // Whether an object of the class can be copied, all its parts included.
    bool IsCopyable(CXCursor classCursor);

    // Whether a value of the type can be made and destroyed here.
    bool IsWhole(CXType type);

    // Classes that are only declared where their definition is needed.
    const std::set<std::string>& Missing() const { return missing; }

private:
    bool CanCopy(CXType type);

    std::set<std::string> missing;
    std::map<std::string, bool> copyable;
};
