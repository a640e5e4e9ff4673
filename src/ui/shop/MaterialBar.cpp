/*
 * Compares how much of an upgrade material the player holds with what one level costs, and draws
 * the result on a slider, a sprite and a text. OfTank and OfCrew choose the level and count the
 * pieces, then both look up the cost through NextLevel. An entry that the tables lack travels up
 * as nullopt, and Show turns it into an empty bar. ShowItem starts from a bare material and finds
 * out whose it is before it takes one of these ways.
 */
#include "ui/shop/MaterialBar.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/config/Materials.h"
#include "data/inventory/TankEntity.h"
#include "data/records/items/ItemKinds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"

namespace Client::UI::Shop {

namespace {

std::optional<MaterialProgress> NextLevel(const Ptr<ItemUpgradedConfig>& costs, std::int32_t level,
                                          std::int32_t held) {
    const Ptr<ItemUpgradedCost> cost = costs ? costs->GetConfig(level) : nullptr;
    if (!cost) return std::nullopt;
    return MaterialProgress{held, cost->ItemCount};
}

} // namespace

float MaterialProgress::Share() const {
    // The test for enough comes first, so a need of 0 with nothing held gives a full bar and is
    // never divided by. 30 of 40 gives 0.75, and 50 of 40 stays at 1.
    return IsEnough() ? 1 : std::max(0.0f, static_cast<float>(held) / static_cast<float>(need));
}

std::string MaterialProgress::Words() const { return Engine::Format("{0}/{1}", held, need); }

std::optional<MaterialProgress> MaterialProgress::OfTank(std::int32_t materialId, bool withTop) {
    const Ptr<TankPrototype> tank = TankOfMaterial(materialId);
    if (!tank) return std::nullopt;
    const ItemEntityData& own = *PlayerData::Instance().ItemEntities;
    const std::int32_t held = own.GetItemCount(materialId);
    const Ptr<TankEntity> owned = own.GetTank(tank->Id);
    // A tank that the player doesn't own is treated like one at level 1, so the cost of level 2 is
    // shown.
    if (!owned) return NextLevel(tank->UpgradedConfig, 2, held);
    const Ptr<TankPrototype> prototype = owned->Prototype();
    const std::int32_t next = owned->Level() + 1;
    // With a MaxLevel of 10, a tank at level 8 shows the cost of level 9. At level 9 it shows that
    // of level 10 only if "withTop" is set, else still that of 9. At level 10 there is no next
    // level, so the cost of 10 stays.
    const bool isShown = next < prototype->MaxLevel || (withTop && next == prototype->MaxLevel);
    return NextLevel(prototype->UpgradedConfig, isShown ? next : owned->Level(), held);
}

std::optional<MaterialProgress> MaterialProgress::OfCrew(const CrewPrototype& crew, std::int32_t nextLevel) {
    return NextLevel(crew.UpgradedConfig, nextLevel,
                     PlayerData::Instance().CrewData->GetUpgradeMaterialCount(crew));
}

void MaterialBar::Show(const std::optional<MaterialProgress>& progress) const {
    slider.SetValue(progress ? progress->Share() : 0);
    filled.SetSprite(sprites.at(progress && progress->IsEnough() ? 1 : 0));
    words.SetText(progress ? progress->Words() : "");
}

void MaterialBar::ShowTop() const {
    slider.SetValue(1);
    filled.SetSprite(sprites.at(0));
    words.SetText(Engine::Phrases::Get("L252-MaxLevel"));
}

void MaterialBar::ShowItem(const ItemPrototype& material) const {
    const auto* files = dynamic_cast<const CrewMaterialPrototype*>(&material);
    // Whatever isn't a crew material is looked up as a tank's; if no tank uses it, the bar is
    // empty.
    if (!files) return Show(MaterialProgress::OfTank(material.Id));
    const Ptr<CrewPrototype> crew = ConfigManager::Instance()->GetCrew(files->CrewId());
    if (!crew) return Show(std::nullopt);
    const Ptr<Pb::PlayerCrew> own = PlayerData::Instance().CrewData->GetPlayerCrewDataById(crew->Id);
    const std::int32_t level = own ? own->level() : 1;
    // Level 1 stands in for a crew member that the player lacks. At MaxLevel there is no further
    // cost to look up, hence the separate look.
    if (level < crew->MaxLevel)
        Show(MaterialProgress::OfCrew(*crew, level + 1));
    else
        ShowTop();
}

} // namespace Client::UI::Shop
