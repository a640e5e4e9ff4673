/*
 * Writes several tank states as one batch and reads such a batch back. Writing goes through the
 * records that Datas points to, while reading fills records of the object's own pool and hands
 * them to the action one by one.
 */
#include "rules/packets/PbSyncDatas.h"

#include <algorithm>
#include <stdexcept>

namespace Corvane::Ironvale::Common {

void PbSyncDatas::Write(BinaryWriter& writer, std::size_t first) const {
    // With 300 records, first = 0 writes 255 and first = 255 the other 45. It must not exceed
    // Datas.size(), as the difference below is unsigned.
    const std::size_t end = std::min(Datas.size(), first + MaxRecords);
    writer.Write<std::uint16_t>(Verification);
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(end - first));
    for (std::size_t i = first; i < end; ++i)
        Datas[i]->Write(writer);
}

void PbSyncDatas::Read(BinaryReader& reader, const std::function<void(const PbSyncData& record)>& action) {
    Verification = reader.Read<std::uint16_t>();
    const std::size_t count = reader.Read<std::uint8_t>();
    for (std::size_t i = 0; i < count && !reader.Failed(); ++i) {
        // The pool grows only when a batch is longer than those before.
        if (i == pool.size()) pool.push_back(std::make_unique<PbSyncData>());
        PbSyncData& record = *pool[i];
        record.Read(reader);
        if (!reader.Failed() && record.IsFinite()) action(record);
    }
    if (reader.Failed()) throw std::runtime_error("a batch of tank states is cut off");
}

std::string PbSyncDatas::ToString() const {
    std::string records;
    for (const PbSyncData* record : Datas)
        records += (records.empty() ? "" : ",") + record->ToString();
    return records;
}

} // namespace Corvane::Ironvale::Common
