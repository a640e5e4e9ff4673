/*
 * Gathers helpers that share no state of their own. Some merge changes into property maps, some
 * turn lists into JSON text and back, and some copy points and locations. The last ones run work
 * as a task: Serialize makes the bytes there and passes them to the callback through OnMainThread,
 * while RunTask logs the exceptions that the work throws.
 */
#include "rules/records/GameTool.h"

#include <algorithm>
#include <cmath>

#include "data/config/JsonReading.h"
#include "engine/core/Text.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common {

// A factor is the share that is added, not the whole multiplier: 100 with 0.1 becomes 110. Ids
// that the destination lacks are skipped.
void GameTool::MergeMultiply(PropertyMap& destination, const PropertyMap& factors) {
    for (const auto& [id, factor] : factors)
        if (const auto place = destination.find(id); place != destination.end())
            place->second += factor * place->second;
}

void GameTool::MergeAdding(PropertyMap& destination, const PropertyMap& amounts) {
    // An id that isn't there yet starts at 0, so the amount becomes its value.
    for (const auto& [id, amount] : amounts)
        destination[id] += amount;
}

void GameTool::MergeOverride(PropertyMap& destination, const PropertyMap& values) {
    for (const auto& [id, value] : values)
        destination[id] = value;
}

void GameTool::ModifyProperties(PropertyMap& destination, const OrderedMap<ValueType, PropertyMap>& changes) {
    for (const auto& [type, change] : changes) {
        switch (type) {
        case ValueType::Ratio: MergeMultiply(destination, change); break;
        case ValueType::Numerical: MergeAdding(destination, change); break;
        case ValueType::Override: MergeOverride(destination, change); break;
        }
    }
}

std::int32_t GameTool::GetBattleResultIndex(Pb::BattleResult result) {
    switch (result) {
    case Pb::End: return 3;
    case Pb::Lose: return 0;
    case Pb::Even: return 1;
    case Pb::Win: return 2;
    }
    // Reached by a number outside the named results, which an enum can still hold.
    return -1;
}

std::int32_t GameTool::SeasonResetTankCups(std::int32_t cups) {
    if (cups < 501) return cups;
    // Halves the distance to 500: 1500 cups become 1000. For 501 the half is 500.5, which rounds
    // back to 501, so nobody falls below the limit.
    return static_cast<std::int32_t>(std::round((cups + 500.0) * 0.5));
}

bool GameTool::IsTankModule(std::int32_t type) { return (type >= 40 && type <= 43) || type == 46; }

// Gives pairs of id and value, such as [[1, 5],[2, 3]]. The text is longer than its opening
// bracket once a pair stands in it, which is when a comma is due.
std::string GameTool::SerializeItems(const ItemList& items) {
    std::string text = "[";
    for (const Pb::PlayerItem& item : items) {
        if (text.size() > 1) text += ',';
        text += '[' + std::to_string(item.id()) + ", " + std::to_string(item.value()) + ']';
    }
    return text + ']';
}

ItemList GameTool::DeserializeItems(std::string_view text) {
    ItemList items;
    for (const Json& pair : ParseJsonList(text)) {
        Pb::PlayerItem& item = *items.Add();
        item.set_id(JsonWhole(pair, 0));
        item.set_value(JsonWhole(pair, 1));
    }
    return items;
}

std::string GameTool::LongListToString(const std::vector<std::int64_t>& list) {
    std::string text = "[";
    for (const std::int64_t number : list) {
        if (text.size() > 1) text += ',';
        text += std::to_string(number);
    }
    return text + ']';
}

// Takes triples of type, property id and value, and gathers those of one type in one module,
// wherever they stand. [[1,7,5],[2,7,6],[1,8,9]] gives two modules, the first with the properties
// 7 and 8. The modules keep the order in which their types first appear.
std::vector<Ptr<Prototype::TankModulePrototype>> GameTool::DeserializeModules(std::string_view text) {
    std::vector<Ptr<Prototype::TankModulePrototype>> modules;
    for (const Json& triple : ParseJsonList(text)) {
        const std::int32_t type = JsonWhole(triple, 0);
        auto place = std::ranges::find(modules, type, [](const auto& module) { return module->Type; });
        if (place == modules.end()) {
            modules.push_back(MakePtr<Prototype::TankModulePrototype>());
            // push_back may move the elements to new memory, so the old iterator can't be used any
            // more.
            place = modules.end() - 1;
            (*place)->Type = type;
        }
        (*place)->AddProperty(JsonWhole(triple, 1), static_cast<float>(JsonWhole(triple, 2)));
    }
    return modules;
}

Prototype::TankProperties GameTool::DeserializeTankProperties(std::string_view text) {
    Prototype::TankProperties properties;
    for (const Json& pair : ParseJsonList(text)) {
        const std::int32_t id = JsonWhole(pair, 0);
        // Add answers false for an id that is already there; such a list is refused as a whole.
        if (!properties.Add(id, JsonFloat(JsonAt(pair, 1))))
            throw std::invalid_argument("property " + std::to_string(id) + " stands twice in " +
                                        std::string(text));
    }
    return properties;
}

// The digits come out lowest first and are reversed at the end: 71 is 1 * 36 + 35 and gives "1Z".
// 0 and negative numbers give an empty text.
std::string GameTool::Base36(std::int64_t number) {
    std::string text;
    for (; number > 0; number /= 36)
        text += "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"[number % 36];
    std::ranges::reverse(text);
    return text;
}

void GameTool::Copy(Pb::PbPoint& destination, const Pb::PbPoint& source) {
    destination.set_x(source.x());
    destination.set_y(source.y());
    destination.set_z(source.z());
}

void GameTool::Copy(Pb::PbLocation& destination, const Pb::PbLocation& source) {
    Copy(*destination.mutable_location(), source.location());
    Copy(*destination.mutable_rotation(), source.rotation());
}

// What the action throws doesn't reach the caller: an exception derived from std::exception ends
// in the log, with its type.
void GameTool::RunTask(std::function<void()> action) {
    Util::RunAction([action = std::move(action)] {
        try {
            action();
        } catch (const std::exception& e) {
            logger->ErrorFormat("{0}\n{1}", e.what(), Engine::TypeName(typeid(e)));
        }
    });
}

// The message is read when the task runs, so it must not be changed before the callback comes.
// When serializing or compressing throws, RunTask logs it and the callback isn't called.
void GameTool::Serialize(Ptr<google::protobuf::Message> message, std::function<void(std::string)> callback,
                         bool compress) {
    RunTask([message = std::move(message), callback = std::move(callback), compress] {
        std::string bytes = Protobuf::Serialize(*message);
        // Up to 1400 bytes stay as they are, even when compression is asked for.
        if (compress && bytes.size() > 1400) bytes = Util::CompressBytes(bytes);
        OnMainThread([callback, bytes = std::move(bytes)] { callback(bytes); });
    });
}

std::string GameTool::Content(const Pb::PbData& data) {
    return data.compressed() ? Util::DecompressBytes(data.data()) : data.data();
}

void GameTool::OnMainThread(std::function<void()> action) {
    TimerManager::Instance().AddDelay(0, std::move(action));
}

} // namespace Corvane::Ironvale::Common
