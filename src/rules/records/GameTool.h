#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/records/items/ItemList.h"
#include "data/records/tanks/ModifyValue.h"
#include "data/records/tanks/TankModulePrototype.h"
#include "foundation/util/Protobuf.h"
#include "proto/battle_object.pb.h"
#include "proto/battle_report.pb.h"
#include "proto/common.pb.h"

namespace Corvane::Ironvale::Common {

// Small rules and text forms that client and servers share.
class GameTool {
public:
    using PropertyMap = std::unordered_map<std::int32_t, float>;

    // Each value of the destination grows by itself times the factor of its id. Ids that it doesn't have are
    // passed over.
    static void MergeMultiply(PropertyMap& destination, const PropertyMap& factors);
    static void MergeAdding(PropertyMap& destination, const PropertyMap& amounts);
    static void MergeOverride(PropertyMap& destination, const PropertyMap& values);
    // Applies the changes in the order of their types. A ratio works on the present value, so two compound.
    static void ModifyProperties(PropertyMap& destination, const OrderedMap<ValueType, PropertyMap>& changes);

    // 0 lost, 1 even, 2 won, 3 without decision, -1 for anything else.
    static std::int32_t GetBattleResultIndex(Pb::BattleResult result);
    static std::int32_t SeasonResetTankCups(std::int32_t cups);
    // 40, 41, 42, 43 and 46: what lies inside hull and turret.
    static bool IsTankModule(std::int32_t type);

    // Text forms of the tables, JSON lists all of them; an empty text is an empty list. The readers throw
    // std::invalid_argument for a text of another form.
    static std::string SerializeItems(const ItemList& items);                   // [[1001, 50],[2002, 3]]
    static ItemList DeserializeItems(std::string_view text);                    // the same
    static std::string LongListToString(const std::vector<std::int64_t>& list); // [5,17,230]
    // [[part, property, value], ...] gives each part once, its values without their fractions.
    static std::vector<Ptr<Prototype::TankModulePrototype>> DeserializeModules(std::string_view text);
    static Prototype::TankProperties
    DeserializeTankProperties(std::string_view text); // [[property, value], ...]
    static std::string Base36(std::int64_t number);   // empty below 1

    static void Copy(Pb::PbPoint& destination, const Pb::PbPoint& source);
    static void Copy(Pb::PbLocation& destination, const Pb::PbLocation& source);

    // Runs the action on a thread of the pool; an error is logged.
    static void RunTask(std::function<void()> action);
    // Encodes on a thread of the pool and hands the bytes over on the main thread. The message may not change
    // any more. With "compress" more than 1400 bytes are deflated.
    static void Serialize(Ptr<google::protobuf::Message> message, std::function<void(std::string)> callback,
                          bool compress);
    // The message that the data holds: at once, or decoded on a thread of the pool and handed over on the
    // main thread. The first throws for broken data; the second logs it and never calls back.
    template <class T>
    static Ptr<T> Deserialize(const Pb::PbData& data) {
        return Protobuf::Deserialize<T>(Content(data));
    }
    template <class T>
    static void Deserialize(Pb::PbData data, std::function<void(Ptr<T>)> callback) {
        RunTask([data = std::move(data), callback = std::move(callback)] {
            OnMainThread([callback, message = Deserialize<T>(data)] { callback(message); });
        });
    }

private:
    static std::string Content(const Pb::PbData& data);
    static void OnMainThread(std::function<void()> action);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::GameTool;
