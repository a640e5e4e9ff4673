#pragma once

#include <functional>
#include <memory>

#include "rules/packets/PbSyncData.h"

namespace Corvane::Ironvale::Common {

// The states of several tanks, as one packet carries them. One batch serves a whole battle: one for sending,
// another for reading.
class PbSyncDatas {
public:
    static constexpr std::size_t MaxRecords = 255;

    // Writes at most MaxRecords, from "first" on: more than that need several packets. A record with too many
    // vectors fails the writer.
    void Write(BinaryWriter& writer, std::size_t first = 0) const;
    // Calls the action for each record as soon as it is read; the record is good until the call returns. One
    // with a number that isn't finite is passed over. Throws std::runtime_error for a batch that is cut off,
    // after the whole records before.
    void Read(BinaryReader& reader, const std::function<void(const PbSyncData& record)>& action);
    void Clear() { Datas.clear(); }
    std::string ToString() const;

    std::uint16_t Verification = 0;       // a mask of the tanks that live, see verify_bit of PbGameObject
    std::vector<const PbSyncData*> Datas; // kept by whoever fills the batch, which only points to them

private:
    std::vector<std::unique_ptr<PbSyncData>> pool; // for reading
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::PbSyncDatas;
