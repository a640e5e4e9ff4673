// How the garage's controller makes the sheets of a tank's figures.

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "data/records/tanks/TankPropertyId.h"
#include "engine/core/Text.h"
#include "engine/ui/Phrases.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "ui/hall/garage/GarageFigures.h"
#include "ui/hall/garage/GarageInfoController.h"

using Engine::NumberText;
using Engine::Phrases;

namespace Client::UI::Garage {

namespace {

// The kind of shell comes as a float like the other properties, so it is made an integer to choose
// the phrase. Any other number gives an empty name.
std::string ShellName(float shell) {
    switch (Engine::ToInteger(shell)) {
    case 1: return Phrases::Get("L123-KineticEnergyDamage");
    case 2: return Phrases::Get("L124-ExplosionDamage");
    case 3: return Phrases::Get("L289-Aoe");
    default: return "";
    }
}

// Returns a reference into the sheet, so the sheet must outlive its use. A group that the sheet
// lacks gives the static empty list, which stays valid.
const std::vector<UIPropertyItem>& RowsOf(const GarageSheet& sheet, std::int32_t type) {
    static const std::vector<UIPropertyItem> none;
    const auto group = std::ranges::find(sheet, type, &UIGarageInfo::TypeName);
    return group == sheet.end() ? none : group->ListPropertyItem;
}

} // namespace

// Has two results: the value is returned and the display name is written to "name". The level is a
// parameter, so figures can be had for levels other than the one the tank has.
float GarageInfoController::GetPropertyValue(std::int32_t type, std::int32_t propertyId, std::int32_t level,
                                             std::string& name) {
    name = ConfigManager::Instance()->GetModelPropertyName(type, propertyId);
    return currentTankEntity->GetProperty(level, type, propertyId);
}

// Makes one row for each property id of each part in the module, and then the group's key figure.
// The values are those of the tank at this level, before crew and decoration are counted in.
UIGarageInfo GarageInfoController::GetGarageInfoByModule(const TankPackageModule& module,
                                                         std::int32_t level) {
    const ConfigManager& tables = *ConfigManager::Instance();
    UIGarageInfo group{.TypeName = static_cast<std::int32_t>(module.ModuleType),
                       .DefaultProperty = module.DefaultProperty};
    for (const auto& [type, ids] : module.AllProperties)
        for (const std::int32_t id : ids) {
            UIPropertyItem row{.Type = type};
            const float value = GetPropertyValue(type, id, level, row.KeyName);
            // A property without a record still gets its row, with its order and LargeSmall at 0
            // and no unit.
            const Ptr<PropertyPrototype>* property = tables.BattleConfigMgr->TankPropertyDict.Find(id);
            if (property) row.Order = (*property)->Order;
            // A kind of shell is a name and not a figure, so the row gets no unit and its
            // PropertyId stays 0.
            if (id == TankPropertyId::DefaultShellType) {
                row.Value = ShellName(value);
                row.LargeSmall = -1;
            } else {
                row.Value = NumberText(value);
                row.PropertyId = id;
                if (property) {
                    row.Unit = (*property)->Unit.empty() ? "" : tables.GetLocalization((*property)->Unit);
                    row.LargeSmall = (*property)->LargeSmall;
                }
            }
            group.ListPropertyItem.push_back(std::move(row));
        }
    // The key figure is looked up by itself from DefaultProperty, part first and then id, so it
    // doesn't depend on the rows above. The same call fills TrueName.
    group.KeyValue = NumberText(
        GetPropertyValue(group.DefaultProperty.Item1, group.DefaultProperty.Item2, level, group.TrueName));
    return group;
}

// Without a package for this type of tank the sheet is empty, and a module that is null is left
// out. A group is therefore found by its TypeName, as RowsOf does, and not by its place in the
// sheet.
GarageSheet GarageInfoController::GetAllGarageInfo(std::int32_t level) {
    GarageSheet sheet;
    const Ptr<TankPackagePrototype> package =
        ConfigManager::Instance()->GetTankPackage(currentTankEntity->Prototype()->Type());
    if (!package) return sheet;
    for (const Ptr<TankPackageModule>& module : {package->Attack, package->Defense, package->Maneuver})
        if (module) sheet.push_back(GetGarageInfoByModule(*module, level));
    return sheet;
}

// Changes the sheet it is given and returns that same sheet, so a caller that still needs the
// plain figures has to copy them first.
GarageSheet& GarageInfoController::SetCrewAndDecorateValue(GarageSheet& sheet) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const PlayerData& player = PlayerData::Instance();
    for (const Pb::TankCrew& seat : currentTankEntity->PlayerTank()->crews()) {
        const Ptr<Pb::PlayerCrew> own = player.CrewData->GetPlayerCrewDataById(seat.crew_id());
        // The record is looked up only for a crew member the player has. A seat that yields no
        // member or no record changes nothing.
        const Ptr<CrewPrototype> crew = own ? tables.GetCrew(seat.crew_id()) : nullptr;
        if (crew) GarageFigures::Modify(sheet, crew->NearestSubCrew(own->level())->Modifiers(), true);
    }
    // 0 means that the tank has no decoration. An id that doesn't lead to a decoration record is
    // passed over.
    if (const std::int32_t paint = currentTankEntity->Decoration())
        if (const auto decoration = tables.GetItem(paint).As<DecorationPrototype>())
            GarageFigures::Modify(sheet, decoration->Modifiers, false);
    return sheet;
}

// Shows what one decoration would do by itself: it starts from the plain figures at the tank's
// level, without the crew or the decoration in use. Null gives the plain sheet.
GarageSheet GarageInfoController::GetDecorationGarageInfo(const Ptr<DecorationPrototype>& decoration) {
    GarageSheet sheet = GetAllGarageInfo(currentTankEntity->Level());
    if (decoration) GarageFigures::Modify(sheet, decoration->Modifiers, false);
    return sheet;
}

// --- showing them

void GarageInfoController::InitPropertyList(bool upgrade) {
    // Ends the display of another level that InitPropertyListByLevel began. The flag is already
    // false when ShowCombatPower runs.
    if (std::exchange(showDisplay, false)) ShowCombatPower(false);
    const std::int32_t level = currentTankEntity->Level();
    // Kept apart from ShowGarageInfo, which is changed in place below: the presenter gets both,
    // the plain sheet and the one with crew and decoration.
    const GarageSheet plain = GetAllGarageInfo(level);
    ShowGarageInfo = plain;
    SetCrewAndDecorateValue(ShowGarageInfo);
    if (level < currentTankEntity->Prototype()->MaxLevel) NextLevelGarageInfo = GetAllGarageInfo(level + 1);
    Presenter().ShowPropertyList(plain, ShowGarageInfo, currentTankEntity, upgrade);
}

// Passes one sheet as both plain and shown, so the two can't differ by crew or decoration. The
// level is remembered because ClickProperty makes the sheet again for it.
void GarageInfoController::InitPropertyListByLevel(std::int32_t level) {
    const GarageSheet sheet = GetAllGarageInfo(level);
    Presenter().ShowPropertyList(sheet, sheet, currentTankEntity, false);
    showDisplay = true;
    displayLevel = level;
    ShowCombatPower(false);
}

void GarageInfoController::ClickProperty(NotificationArgs& args) {
    const auto type = args.at(0).As<std::int32_t>(), index = args.at(1).As<std::int32_t>();
    // A second tap on the group whose tip is open closes it, while a tap on another group goes on
    // and replaces the contents.
    if (Presenter().TipIsOpen() && type == currentType) return CloseAllTip();
    currentType = type;
    if (!showDisplay && isShowNext) {
        Presenter().ShowNextDetailList(type, RowsOf(ShowGarageInfo, type), RowsOf(NextLevelGarageInfo, type),
                                       index);
        return;
    }
    // If level 7 is on display for a tank of level 5, both sheets are those of level 7. Otherwise
    // the plain sheet of level 5 stands against ShowGarageInfo.
    const GarageSheet plain = GetAllGarageInfo(showDisplay ? displayLevel : currentTankEntity->Level());
    const GarageSheet& shown = showDisplay ? plain : ShowGarageInfo;
    Presenter().ShowPropertyList(plain, shown, currentTankEntity, false);
    Presenter().ShowDetailList(type, RowsOf(shown, type), RowsOf(plain, type), index);
}

// Works from the two groups that the notification carries and not from the sheets kept here. The
// group's type is taken from the first one, and the last argument is the index of the row.
void GarageInfoController::ShowNextProperty(NotificationArgs& args) {
    const auto &now = args.at(0).As<UIGarageInfo>(), &next = args.at(1).As<UIGarageInfo>();
    Presenter().ShowNextDetailList(now.TypeName, now.ListPropertyItem, next.ListPropertyItem,
                                   args.at(2).As<std::int32_t>());
}

} // namespace Client::UI::Garage
