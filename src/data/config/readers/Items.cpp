// Items of all kinds, what upgrading them costs and what is told when they are unlocked.
#include <algorithm>

#include "data/config/ConfigReader.h"
#include "data/config/ItemConfig.h"
#include "data/config/JsonReading.h"
#include "data/records/crews/DecorationPrototype.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

Pb::PlayerItem ToItem(std::int32_t id, std::int32_t amount) {
    Pb::PlayerItem item;
    item.set_id(id);
    item.set_value(amount);
    return item;
}

} // namespace

// Fills the dictionary along with the list, and both share the same objects. LoadItemSubFamilies
// needs that dictionary to link each sub family to its family.
RecordList<ItemFamily> ConfigReader::LoadItemFamilies(RecordsById<ItemFamily>& dict) {
    return DbReadList("SelectItemFamilies", [&](Row& row) {
        const Ptr<ItemFamily> family = MakePtr<ItemFamily>();
        family->Id = GetInt(row, "id");
        family->Order = GetInt(row, "order");
        family->Keyname = GetText(row, "keyname");
        family->Name = GetText(row, "name");
        dict.Set(family->Id, family);
        return family;
    });
}

RecordList<ItemSubFamily> ConfigReader::LoadItemSubFamilies(const RecordsById<ItemFamily>& familiesDict,
                                                            RecordsById<ItemSubFamily>& dict) {
    return DbReadList("SelectItemSubFamilies", [&](Row& row) {
        const Ptr<ItemSubFamily> subFamily = MakePtr<ItemSubFamily>();
        subFamily->FamilyId = GetInt(row, "family_id");
        // The link must be set before the sub family can be added to the family's own list further
        // down.
        subFamily->ItemFamily = Named(familiesDict, subFamily->FamilyId);
        subFamily->Id = GetInt(row, "id");
        subFamily->Order = GetInt(row, "order");
        subFamily->Keyname = GetText(row, "keyname");
        subFamily->Name = GetText(row, "name");
        subFamily->I18Name = GetText(row, "i18n_name");
        dict.Set(subFamily->Id, subFamily);
        // From here on the two refer to each other. The sub family holds the family's pointer
        // itself, while the family gets its side through Borrowed.
        subFamily->ItemFamily->SubFamilys.push_back(Borrowed(subFamily));
        return subFamily;
    });
}

// Chooses the class by family, and for materials and chests by sub family as well. The choice is
// binding for later loaders: those of chests, crews and equipment cast the item to the class they
// expect and throw if it is another. A new kind of item with its own table needs a case here
// first.
Ptr<ItemPrototype> ConfigReader::CreateItem(const ItemSubFamily& subFamily) {
    switch (subFamily.FamilyId) {
    case ItemFamilyId::Tank: return MakePtr<TankPrototype>();
    case ItemFamilyId::Decoration: return MakePtr<DecorationPrototype>();
    case ItemFamilyId::Crew: return MakePtr<CrewPrototype>();
    case ItemFamilyId::Equipment: return MakePtr<EquipmentPrototype>();
    case ItemFamilyId::Avatar: return MakePtr<AvatarPrototype>();
    case ItemFamilyId::SceneItem: return MakePtr<SceneItemPrototype>();
    case ItemFamilyId::BattleExpression: return MakePtr<BattleExpressionPrototype>();
    case ItemFamilyId::Drop: return MakePtr<DropItemPrototype>();
    case ItemFamilyId::Material:
        switch (subFamily.Id) {
        case ItemSubFamilyId::TankMaterial: return MakePtr<TankMaterialPrototype>();
        case ItemSubFamilyId::SkillMaterial: return MakePtr<SkillMaterialPrototype>();
        case ItemSubFamilyId::CrewMaterial: return MakePtr<CrewMaterialPrototype>();
        default: break;
        }
        // Takes a material with an unlisted sub family to the plain ItemPrototype at the end.
        // Without it, control would run on into the chests.
        break;
    case ItemFamilyId::Chest:
        switch (subFamily.Id) {
        // These three classes are the ones that the loaders of fixed, random and Vantaro chests
        // ask for.
        case ItemSubFamilyId::FixedChest: return MakePtr<FixedChestPrototype>();
        case ItemSubFamilyId::RandomChest: return MakePtr<RandomChestPrototype>();
        case ItemSubFamilyId::VantaroChest: return MakePtr<VantaroChestPrototype>();
        default: break;
        }
        break;
    default: break;
    }
    // Families without a class of their own end up here as well, so the result is never null.
    return MakePtr<ItemPrototype>();
}

// Builds a table of levels for one family and quality. Level 1 is entered first at no cost, then
// each count adds a level. Counts [2, 4] give level 2 with count 2 and total 3, and level 3 with
// count 4 and total 7.
RecordList<ItemUpgradedConfig> ConfigReader::LoadItemUpgradeCosts() {
    return DbReadList("SelectItemUpgradeCost", [](Row& row) {
        const Ptr<ItemUpgradedConfig> config = MakePtr<ItemUpgradedConfig>();
        config->ItemFamilyId = GetInt(row, "item_type");
        config->Quality = GetInt(row, "item_quality");
        const Json counts = ParseJsonList(GetText(row, "upgrade_item_count"));
        const Json costs = ParseJsonList(GetText(row, "upgrade_cost"));
        // Starts at 1 because the entry for level 1 already counts one item.
        std::int32_t total = 1;
        config->UpgradedCosts.push_back(
            MakePtr<ItemUpgradedCost>(ItemUpgradedCost{1, 1, total, ToItem(ItemId::Golds, 0)}));
        // The counts set the number of levels, and the cost is taken from the same place in the
        // other list. Surplus costs are not looked at.
        for (std::size_t i = 0; i < counts.size(); ++i) {
            const std::int32_t count = JsonWhole(counts, i);
            const Json& cost = JsonAt(costs, i);
            // Totals add up over all levels, and a plain int32 sum that overflowed would be
            // undefined behaviour.
            total = SaturatingSum(total, count);
            // The first count belongs to level 2, hence i + 2. Each cost is a pair of item id and
            // amount.
            config->UpgradedCosts.push_back(
                MakePtr<ItemUpgradedCost>(ItemUpgradedCost{static_cast<std::int32_t>(i) + 2, count, total,
                                                           ToItem(JsonWhole(cost, 0), JsonWhole(cost, 1))}));
        }
        // The list can't be empty here, since level 1 was put in before the loop. With a top level
        // of 10 and costs up to level 3, MaxLevel is 3 and an error is logged; with a top level of
        // 2 it is 2, without a message.
        const std::int32_t top = GetInt(row, "item_max_level"), last = config->UpgradedCosts.back()->Level;
        config->MaxLevel = std::min(top, last); // items can't rise beyond the last level that has a cost
        if (last < top)
            logger->ErrorFormat("The costs of family {0}, quality {1} end at level {2} of {3}",
                                config->ItemFamilyId, config->Quality, last, top);
        return config;
    });
}

// Needs SubFamilyDict and ItemUpgradeCosts to be filled already. The objects made here are the
// ones that the loaders of chests, crews and equipment later complete through ItemDict.
RecordList<ItemPrototype> ConfigReader::LoadItems(ItemConfig& configManager) {
    const RecordList<ItemUpgradedConfig>& allCosts = configManager.ItemUpgradeCosts;
    return DbReadList("SelectItems", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        const Ptr<ItemSubFamily>& subFamily =
            Named(configManager.SubFamilyDict, GetInt(row, "sub_family_id"));
        // The sub family has to be known before the object exists, because it decides the class.
        const Ptr<ItemPrototype> item = CreateItem(*subFamily);
        item->Id = id;
        item->SubFamily = subFamily;
        item->Order = GetInt(row, "order");
        item->Name = GetText(row, "name");
        item->I18NName = GetText(row, "i18n_name");
        item->I18NDetail = GetString(row, "i18n_detail");
        item->Icon = GetString(row, "icon");
        item->Quality = GetInt(row, "item_quality_id");
        item->Extra = GetText(row, "extra");
        item->Prefab = GetString(row, "prefab");
        item->SetOrigin(GetString(row, "origin"));
        // The first entry that fits both family and quality is taken. Items that agree in both
        // share one config object, so changing it for one of them changes it for all.
        const auto costs = std::ranges::find_if(allCosts, [&](const Ptr<ItemUpgradedConfig>& config) {
            return config->ItemFamilyId == subFamily->FamilyId && config->Quality == item->Quality;
        });
        if (costs != allCosts.end()) item->UpgradedConfig = *costs;
        // An item without upgrade costs stays at level 1.
        item->MaxLevel = item->UpgradedConfig ? item->UpgradedConfig->MaxLevel : 1;
        item->Effect = GetString(row, "effect");
        // Comes after the fields above, so that it can work with the values of the row, and before
        // the item is entered in any of the collections. A new field that it depends on must be
        // read above this call.
        item->InitialData();

        configManager.ItemDict.Set(id, item);
        // Portraits and badges get an extra collection besides ItemDict. The badge is stored by
        // the Add inside the condition below, which is reached only if the item is no portrait; a
        // badge id that is present already throws.
        if (item->IsHeadPortrait())
            configManager.HeadPortrait.push_back(item.As<AvatarPrototype>());
        else if (item->IsGroupBadge() && !configManager.GroupBadges.Add(id, item))
            throw std::invalid_argument("two badges have the id " + std::to_string(id));
        return item;
    });
}

// The result is keyed by the item whose unlocking the prompt belongs to, and each row leaves a
// line in the log.
RecordsById<UnlockItemPromptPrototype> ConfigReader::LoadUnlockItemPrompts() {
    RecordsById<UnlockItemPromptPrototype> prompts;
    DbWhileRead("SelectUnlockItemPrompts", [&](Row& row) {
        const Ptr<UnlockItemPromptPrototype> prompt = MakePtr<UnlockItemPromptPrototype>();
        prompt->ItemId = GetInt(row, "item_id");
        prompt->I18NPrompt = GetText(row, "i18n_prompt");
        prompt->SpeakerIcon = GetText(row, "speaker_icon");
        prompt->SpeakerSound = GetText(row, "speaker_sound");
        prompts.Set(prompt->ItemId, prompt);
        logger->InfoFormat("load Unlock Item Prompt {0}/{1}", prompt->ItemId, prompt->I18NPrompt);
    });
    return prompts;
}

} // namespace Corvane::Ironvale::Common::Prototype
