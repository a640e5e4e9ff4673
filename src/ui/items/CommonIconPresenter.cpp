/*
 * Draws one item as a picture, a quality frame and a count. SetCommonInfo fills the frame and the
 * count and hands the item to SetIcon, which chooses the sprite by the item's kind. Each branch
 * ends in the sprite overload, where size and scale are applied.
 */
#include "ui/items/CommonIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemKinds.h"
#include "engine/scene/Object.h"
#include "rules/SkillManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Common {

void CommonIconPresenter::SetCommonInfo(const ItemPrototype& item, std::int32_t number, bool show) {
    itemQuality->GetObject()->SetActive(show);
    itemQuality->SetSprite(ClientUtil::GetItemQualitySprite(item.Id));
    SetIcon(item);
    // The text is set in any case and hidden afterwards if need be: 3 shows "+3", while for 0 the
    // label is switched off.
    count->SetText("+" + std::to_string(number));
    count->GetObject()->SetActive(number > 0);
}

void CommonIconPresenter::SetIcon(const ItemPrototype& item) {
    const ConfigManager& tables = *ConfigManager::Instance();
    if (item.IsTank()) {
        // The -1 picks the icon for the level at which the player owns this tank, or for level 1.
        SetIcon(ClientExtensions::GetTankSprite(*tables.GetTank(item.Id), -1));
    } else if (item.IsDecoration()) {
        SetIcon(ClientUtil::GetSprite("decoration", item.Icon));
    } else if (item.IsCrew()) {
        SetIcon(ClientUtil::GetSprite("crew", tables.GetCrew(item.Id)->Icon), 0.4f);
    } else if (item.IsSkillMaterial()) {
        const LinkedSkill& linked = tables.GetSkillMaterialItem(item.Id)->Linked;
        // The material of a crew member's skill shows its own picture, which is that of the skill too.
        const std::string& picture = linked.SourceType == LinkedSkill::Type::TankSkill
                                         ? SkillManager::GetSkillPrototype(linked.SkillId)->Icon
                                         : item.Icon;
        SetIcon(ClientUtil::GetSprite("skill", picture));
    } else {
        SetIcon(ClientExtensions::GetSprite(item), ClientExtensions::IsChest(item) ? 0.5f : 0.6f);
    }
}

void CommonIconPresenter::SetIcon(Ptr<Engine::Sprite> sprite, float scale) {
    icon->SetSprite(std::move(sprite));
    // The native size is that of the sprite just set, so this must come after SetSprite. Otherwise
    // an icon that is used again would keep the size of its former picture.
    icon->SetNativeSize();
    icon->GetObject()->SetLocalScale(Engine::Vector3(scale));
}

} // namespace Client::UI::Common
