#pragma once

#include <span>
#include <vector>

#include "engine/core/Value.h"
#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"

// Boxed values on the channel: a byte that tells the type, then the content. They are the arguments of remote
// calls and what players carry with them. ValueFormat.cpp lists the types.
namespace Volley {

// The largest number that is let in. Whatever a battle measures lies well below it, and its square can still
// be calculated.
inline constexpr float kLargest = 1e6f;

// A type that the format doesn't have fails the writer, with a line in the log.
void WriteValue(BinaryWriter& writer, const Value& value);
void WriteValues(BinaryWriter& writer, std::span<const Value> values);

// Unknown types, numbers above the largest and counts beyond reason fail the reader, with a line in the log.
Value ReadValue(BinaryReader& reader);
// Replaces what the list held, and reuses its memory.
void ReadValues(BinaryReader& reader, std::vector<Value>& values);

} // namespace Volley
