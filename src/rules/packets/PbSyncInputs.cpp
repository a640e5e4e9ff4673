/*
 * Writes tank inputs as a count of one byte followed by id, x and y, and reads them back in the
 * same order. Reading keeps nothing in Inputs: the values go straight to the action.
 */
#include "rules/packets/PbSyncInputs.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Corvane::Ironvale::Common {

void PbSyncInputs::Write(BinaryWriter& writer, std::size_t first) const {
    // The limit makes the count fit its byte: of 260 inputs, first = 255 leaves 5.
    const std::size_t end = std::min(Inputs.size(), first + MaxInputs);
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(end - first));
    for (std::size_t i = first; i < end; ++i) {
        writer.Write<std::uint32_t>(Inputs[i].id);
        writer.Write<float>(Inputs[i].x);
        writer.Write<float>(Inputs[i].y);
    }
}

void PbSyncInputs::Read(BinaryReader& reader, const std::function<void(const PbSyncInput& input)>& action) {
    for (int left = reader.Read<std::uint8_t>(); left > 0 && !reader.Failed(); --left) {
        PbSyncInput input;
        input.id = reader.Read<std::uint32_t>();
        input.x = reader.Read<float>();
        input.y = reader.Read<float>();
        if (!reader.Failed() && std::isfinite(input.x) && std::isfinite(input.y)) action(input);
    }
    // Checked after the loop, so the inputs that came whole have already reached the action.
    if (reader.Failed()) throw std::runtime_error("a batch of tank inputs is cut off");
}

} // namespace Corvane::Ironvale::Common
