/*
 * Turns one result message into a ChestResult. The item's kind in the config tables decides which
 * message its bytes are parsed as: a fixed chest, a random one or a single entry. A result that
 * can't be read is logged and dropped whole.
 */
#include "ui/shop/reveal/ChestResult.h"

#include "data/config/ConfigManager.h"
#include "data/records/chests/ChestPrototypes.h"
#include "engine/core/EngineLog.h"
#include "foundation/util/Protobuf.h"

using Engine::EngineLog;

namespace Client::UI::BattleBox {

namespace {

using ShowType = RandomChestPrototype::ShowType;

// Each kind of chest keeps this setting in its own type, so they are tried in turn. A plain item
// matches none of them and gives false.
bool IsOpened(const Ptr<ItemPrototype>& item) {
    if (const auto fixed = item.As<FixedChestPrototype>())
        return fixed->Type == FixedChestPrototype::FixedChestType::Normal;
    if (const auto random = item.As<RandomChestPrototype>()) return random->Show == ShowType::Normal;
    const auto vantaro = item.As<VantaroChestPrototype>();
    return vantaro && vantaro->Show == ShowType::Normal;
}

} // namespace

std::optional<ChestResult> ChestResult::Decode(const Pb::ShowItem& result) {
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->TryGetItem(result.item_id());
    if (!item) {
        EngineLog::Error("There is no item {0} to be shown", result.item_id());
        return std::nullopt;
    }
    ChestResult content{.isOpened = IsOpened(item), .basic = {}, .random = {}};
    try {
        // A chest without entries still counts as a chest: isChest is true and the lists are
        // empty.
        if (item->IsFixedChest()) {
            content.isChest = true;
            content.basic = Protobuf::Deserialize<Pb::ShowItem::FixedChest>(result.data())->items();
        } else if (item->IsRandomChest() || item->IsVantaroChest()) {
            const auto chest = Protobuf::Deserialize<Pb::ShowItem::RandomChest>(result.data());
            content.isChest = true;
            content.basic = chest->basic_items();
            // Only random and Vantaro chests fill this list; for the others it stays empty.
            content.random = chest->random_items();
        } else {
            *content.basic.Add() = *Protobuf::Deserialize<Pb::ReplaceItem>(result.data());
        }
    } catch (const std::runtime_error& error) {
        EngineLog::Error("What item {0} gave can't be read: {1}", result.item_id(), error.what());
        return std::nullopt;
    }
    return content;
}

} // namespace Client::UI::BattleBox
