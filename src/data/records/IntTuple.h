/*
 * A pair of whole numbers, zero by default, that can be reset and compared member by member.
 */
#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common::Prototype {

struct IntTuple {
    std::int32_t Item1 = 0;
    std::int32_t Item2 = 0;

    void Clear() { *this = IntTuple(); }
    bool operator==(const IntTuple&) const = default;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::IntTuple;
