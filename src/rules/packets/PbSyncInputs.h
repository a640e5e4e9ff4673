#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"

namespace Corvane::Ironvale::Common {

// How one tank is driven.
struct PbSyncInput {
    std::uint32_t id = 0; // object id
    float x = 0;          // steering
    float y = 0;          // throttle, negative backwards
};

// The inputs of several tanks, as one packet carries them.
class PbSyncInputs {
public:
    static constexpr std::size_t MaxInputs = 255;

    // Writes at most MaxInputs, from "first" on: more than that need several packets.
    void Write(BinaryWriter& writer, std::size_t first = 0) const;
    // Calls the action for each input, but passes over those that aren't finite. Throws std::runtime_error
    // for a batch that is cut off, after the whole inputs before.
    void Read(BinaryReader& reader, const std::function<void(const PbSyncInput& input)>& action);
    void Recycle() { Inputs.clear(); }

    std::vector<PbSyncInput> Inputs;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::PbSyncInput;
using Corvane::Ironvale::Common::PbSyncInputs;
