/*
 * Keeps the vectors of one object and turns a chosen part of them into bytes and back. AllData
 * owns one entry for a type, while SyncData points to the entries that the current record says.
 * Those pointers hold because a std::map doesn't move its entries when others are added. Whoever
 * fills a record calls Reset, then AddSyncData, then Write; Read does the reset itself.
 */
#include "rules/packets/PbSyncData.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "foundation/logging/Log.h"
#include "foundation/util/EnumText.h"

namespace Corvane::Ironvale::Common {

void PbVector4::Write(BinaryWriter& writer) const {
    writer.Write<PbDataType>(Type);
    Vector3.Write(writer);
}

void PbVector4::Read(BinaryReader& reader) {
    Type = reader.Read<PbDataType>();
    Vector3.Read(reader);
}

std::string PbVector4::ToString() const {
    return Engine::Format("{0}({1}, {2}, {3})", EnumText(Type), Vector3.x, Vector3.y, Vector3.z);
}

// Fills AllData only: SyncData stays empty, so these two vectors aren't written until AddSyncData
// names them.
PbSyncData::PbSyncData(const Pb::PbGameObject& object) : ObjectId(object.object_id()) {
    GetData(PbDataType::Position).Vector3.FromPoint(object.location().location());
    GetData(PbDataType::Rotation).Vector3.FromPoint(object.location().rotation());
}

void PbSyncData::Reset(std::uint32_t uid, std::int64_t now) {
    ObjectId = uid;
    Timestamp = now;
    SyncData.clear();
}

void PbSyncData::AddSyncData(PbDataType type, const Engine::Vector3& vector) {
    PbVector4& data = GetData(type);
    data.Vector3 = PbVector3(vector);
    SyncData.push_back(&data);
}

// An entry that exists is returned untouched; the zero vector is used only when the type is new.
PbVector4& PbSyncData::GetData(PbDataType type) {
    return AllData.try_emplace(type, PbVector4{type, {}}).first->second;
}

void PbSyncData::Write(BinaryWriter& writer) const {
    // The count goes out as one byte: 256 would be written as 0, with the vectors still behind it.
    if (SyncData.size() > MaxVectors) {
        logger->ErrorFormat("The state of object {0} isn't sent: it has {1} vectors", ObjectId,
                            SyncData.size());
        writer.Fail();
        return;
    }
    writer.Write<std::uint32_t>(ObjectId);
    writer.Write<std::int64_t>(Timestamp);
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(SyncData.size()));
    for (const PbVector4* data : SyncData)
        data->Write(writer);
}

void PbSyncData::Read(BinaryReader& reader) {
    const std::uint32_t uid = reader.Read<std::uint32_t>();
    Reset(uid, reader.Read<std::int64_t>());
    for (int left = reader.Read<std::uint8_t>(); left > 0 && !reader.Failed(); --left) {
        PbVector4 read;
        read.Read(reader);
        // A vector that is cut off must not replace the last known one.
        if (reader.Failed()) return;
        PbVector4& data = GetData(read.Type);
        data = read;
        SyncData.push_back(&data);
    }
}

bool PbSyncData::IsFinite() const {
    return std::ranges::all_of(SyncData, [](const PbVector4* data) { return data->Vector3.IsFinite(); });
}

std::string PbSyncData::ToString() const {
    std::string vectors;
    for (const PbVector4* data : SyncData)
        vectors += (vectors.empty() ? "" : ",") + data->ToString();
    return Engine::Format("[id={0}, timestamp={1}, data ={2}]\n", ObjectId, Timestamp, vectors);
}

} // namespace Corvane::Ironvale::Common
