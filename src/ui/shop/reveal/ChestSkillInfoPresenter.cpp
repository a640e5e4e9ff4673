/*
 * Shows the skill that a material belongs to, along with the player's tank that can learn it.
 * SetTankSkilInfo follows the material's link to both, fills the skill tip and the small card, and
 * CloseEffect hides the skill's parts again.
 */
#include "ui/shop/reveal/ChestSkillInfoPresenter.h"

#include <algorithm>

#include "foundation/effects/UIAudioName.h"
#include "rules/SkillManager.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"
#include "ui/skills/SkillTipController.h"

using Client::UI::Garage::SkillTipController;

namespace Client::UI::BattleBox {

void ChestSkillInfoPresenter::SetTankSkilInfo(const SkillMaterialPrototype& material) {
    objShare->SetActive(true);
    const Ptr<SkillPrototype> skill = SkillManager::GetSkillPrototype(material.Linked.SkillId);
    const Ptr<TankEntity> tank = PlayerData::Instance().ItemEntities->GetTank(material.Linked.Source);
    if (skill) ShowPicture(*itemSkillIcon, ClientUtil::GetSprite("skill", skill->Icon));
    // The rest needs both: the skill for its name, the player's tank for the tip and pictures.
    // Without either, no small card is added and no sound is played.
    if (!skill || !tank) return;

    // Made once under objSkillParent and used again for later skills.
    if (!skillTipCtr) skillTipCtr = SkillTipController::ShowSkillTipInfo(objSkillParent);
    const auto& skills = tank->Prototype()->UnlockableSkills;
    // The tip wants the tank's own entry for the skill. If the tank doesn't list it, the tip is
    // left as it was and the card is still filled.
    const auto own = std::ranges::find(skills, material.Linked.SkillId, &UnlockableSkillInfo::SkillId);
    if (skillTipCtr && own != skills.end()) skillTipCtr->SetSkillTip(*own, 1, tank, true);

    ShowPicture(*itemTankType, ClientUtil::GetSprite("tanktype", tank->Prototype()->SubFamily->Keyname));
    const Ptr<Engine::Sprite> picture = ClientExtensions::GetTankSprite(*tank->Prototype(), -1);
    ShowPicture(*infoSkillLinkTank, picture);
    ShowPicture(*itemTankIcon, picture);
    skillItem->SetActive(true);
    // The small card is shared with tanks and decorations, so their parts are switched off here.
    itemTankBg->GetObject()->SetActive(false);
    itemNewTank->SetActive(false);
    itemDecoration->SetActive(false);
    itemSkillName->SetText(Localized(skill->I18NName));
    AddCard(showItem);
    PlaySound(UIAudioName::GetChestSkill);
}

void ChestSkillInfoPresenter::CloseEffect() {
    skillItem->SetActive(false);
    objShare->SetActive(false);
}

} // namespace Client::UI::BattleBox
