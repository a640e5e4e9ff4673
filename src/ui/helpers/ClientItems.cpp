/*
 * Works out the combat power of tanks, checks whether the player can pay a cost, and explains or
 * opens the place an item comes from. Records come from the config tables, and what the player
 * owns comes from PlayerData. The two origin methods belong together: the one that changes menus
 * falls back to the other's text as a tip when an origin has no menu. A new origin therefore needs
 * a case in the description, and one in the menu switch if there is somewhere to go.
 */
#include "ui/helpers/ClientItems.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/inventory/Avatars.h"
#include "data/records/chests/ChestPrototypes.h"
#include "data/records/crews/DecorationPrototype.h"
#include "data/records/tanks/TankPropertyId.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "rules/SkillManager.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/TipsUIController.h"

using Engine::Format;
using Engine::Phrases;

namespace Client {

namespace {

const ConfigManager& Tables() { return *ConfigManager::Instance(); }

// Applies the first modifier for combat power and ignores those for other properties; without one
// the running value comes back unchanged. The modifier gets both the bare base and the value so
// far.
float Modified(const std::vector<PropertyModifier>& modifiers, float base, float value) {
    const auto own = std::ranges::find(modifiers, TankPropertyId::CombatPower, &PropertyModifier::PropertyId);
    return own == modifiers.end() ? value : own->Value.GetModifyValue(base, value);
}

// A chest's own text key replaces the general one, even if it is empty. The reference points into
// the item, so the item has to outlive its use.
const std::string& DetailKey(const ItemPrototype& item) {
    if (const auto* chest = dynamic_cast<const FixedChestPrototype*>(&item)) return chest->I18NChestDetail;
    if (const auto* chest = dynamic_cast<const RandomChestPrototype*>(&item)) return chest->I18NChestDetail;
    if (const auto* chest = dynamic_cast<const VantaroChestPrototype*>(&item)) return chest->I18NChestDetail;
    return item.I18NDetail;
}

} // namespace

std::int32_t ClientItems::GetTankCombatPower(const Ptr<TankEntity>& tank) {
    const float base =
        tank->GetProperty(static_cast<std::int32_t>(ComponentType::General), TankPropertyId::CombatPower);
    // The base stays untouched while the value grows, so skills add up instead of compounding:
    // with a base of 1000, two skills of 0.05 add 50 each and give 1100, not 1102.5.
    float value = base;
    if (tank->Decoration() != 0)
        if (const auto decoration = Tables().GetItem(tank->Decoration()).As<DecorationPrototype>())
            value = Modified(decoration->Modifiers, base, value);
    for (const Pb::TankCrew& seat : tank->PlayerTank()->crews()) {
        const Ptr<CrewEntity> crew = PlayerData::Instance().ItemEntities->GetCrew(seat.crew_id());
        if (!crew) continue; // nobody sits there, or somebody whom the player doesn't own
        // The crew's modifiers are chosen by the level stored with the seat, not by one taken from
        // the crew entity.
        value = Modified(crew->Prototype()->NearestSubCrew(seat.level())->Modifiers(), base, value);
    }
    for (const Pb::TankSkill& skill : tank->Skills())
        value += base * SkillManager::GetSkillPrototype(skill.skill_id())
                            ->GetLevelEffect(skill.level())
                            ->ModifyCombatPower;
    // Fractions are dropped once at the end, so the small gains of single parts are not lost on
    // the way.
    return static_cast<std::int32_t>(value);
}

std::int32_t ClientItems::GetTankCombatPower(const Ptr<TankPrototype>& tank) {
    // Reads level 1 alone, without decoration, crew or skills.
    return static_cast<std::int32_t>(tank->GetSubTank(1)->GetProperty(
        static_cast<std::int32_t>(ComponentType::General), TankPropertyId::CombatPower));
}

bool ClientItems::CheckItemIsEnought(const Pb::PlayerItem* cost, bool showTips) {
    // Leaves before the tip, as there is no item id to build its text from.
    if (!cost) return false;
    if (PlayerData::Instance().ItemEntities->GetItemCount(cost->id()) >= cost->value()) return true;
    if (showTips)
        UI::TipsUIController::ShowTips(Tables().GetLocalization(Format("{0}NotEnought", cost->id())));
    return false;
}

std::string ClientItems::GetOriginDescription(OriginType origin, std::int32_t value) {
    // Takes tank and crew records alike, hence the generic parameter. If the tables have no such
    // record, the text is still built, with an empty name in it.
    const auto named = [](const char* key, const auto& record) {
        return Format(Phrases::Get(key), record ? Tables().GetLocalization(record->I18NName) : "");
    };
    switch (origin) {
    case OriginType::None: return Phrases::Get("L721-OriginNONE");
    case OriginType::Init: return Phrases::Get("L727-OriginInit");
    case OriginType::Growth: return Format(Phrases::Get("Growth"), value);
    case OriginType::Chest: return Phrases::Get("L445-ItemOrigin");
    case OriginType::Cups: return Format(Phrases::Get("L467-Cups"), value);
    case OriginType::Rank: return Format(Phrases::Get("L468-Rank"), value);
    case OriginType::Tank: return named("L83-AvatarTank", Tables().GetTank(value));
    case OriginType::Crew: return named("L84-AvatarCrew", Tables().GetCrew(value));
    case OriginType::Buy: return Phrases::Get("L448-ItemOrigin");
    case OriginType::Shop: return Phrases::Get("L446-ItemOrigin");
    case OriginType::Season: return Phrases::Get("L447-ItemOrigin");
    case OriginType::Activity: return Phrases::Get("L685-ActivityReward");
    }
    // Reached by a value outside the listed origins, for instance a number cast to the enum; the
    // text is then empty.
    return {};
}

void ClientItems::ChangeToOriginTypeUI(OriginType origin, std::int32_t value) {
    using UI::MainTabMenu;
    constexpr std::int32_t kTanksAndCrew = 40001; // a page of the shop
    UI::MainUIMenuManager& menus = UI::MainUIMenuManager::Instance();
    switch (origin) {
    case OriginType::Growth: return menus.ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
    case OriginType::Cups:
    case OriginType::Rank: return menus.ChangeToMainTabMenu(MainTabMenu::Main);
    case OriginType::Tank:
    // Tanks and crew open the shop at their own page, while the other shop origins name no page.
    case OriginType::Crew: return menus.ChangeToMainTabMenu(MainTabMenu::Shop, {kTanksAndCrew});
    case OriginType::Chest:
    case OriginType::Buy:
    case OriginType::Shop: return menus.ChangeToMainTabMenu(MainTabMenu::Shop);
    case OriginType::Season:
        // The screen may still be set to the last season.
        PlayerData::Instance().SeasonData->isCurrentSeason = true;
        return menus.ChangeToMainTabMenu(MainTabMenu::Season);
    case OriginType::Activity: return menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::Activity);
    // None and Init have no menu to go to, so their description is shown as a tip instead.
    default: UI::TipsUIController::ShowTips(GetOriginDescription(origin, value));
    }
}

bool ClientItems::CheckAvatarIsOpen(const Ptr<AvatarPrototype>& avatar) {
    const PlayerData& player = PlayerData::Instance();
    return IsAvatarOpen(*avatar, *player.ItemEntities, *player.Data);
}

bool ClientItems::IsOwnDesc(const Ptr<ItemPrototype>& item) {
    const std::string& key = DetailKey(*item);
    // A key alone is not enough, as its text may be empty in the localization. The empty key is
    // ruled out first and is not looked up.
    return !key.empty() && !Tables().GetLocalization(key).empty();
}

} // namespace Client
