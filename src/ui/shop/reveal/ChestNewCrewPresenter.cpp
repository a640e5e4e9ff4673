/*
 * Shows a new crew member on the large and small cards, then starts two coloured particle effects
 * after a delay. SetNewCrew fills the widgets and books PlayCrewAni, which plays both effects
 * through PlayEffect. CloseEffect cancels the booking and hides whatever effects exist.
 */
#include "ui/shop/reveal/ChestNewCrewPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/UIAudioName.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"

namespace Client::UI::BattleBox {

void ChestNewCrewPresenter::SetNewCrew(const ItemPrototype& item) {
    const Ptr<CrewPrototype> crew = ConfigManager::Instance()->GetCrew(item.Id);
    // Leaves before any widget or myItemProto is touched, so an unknown id changes nothing on the
    // panel.
    if (!crew) {
        Engine::EngineLog::Error("There is no crew member {0}", item.Id);
        return;
    }
    // Must be set before the delayed call below, since PlayEffect takes the colour's quality from
    // it.
    myItemProto = ConfigManager::Instance()->GetItem(item.Id);
    PlaySound(UIAudioName::GetChestCrew);
    objShare->SetActive(true);
    for (const auto& name : {infoCrewName, itemCrewName})
        name->SetText(Localized(crew->GetI18NName(1)));
    infoCrewName->SetColor(ClientExtensions::QualityColor(item));
    itemCrewQuality->SetSprite(ClientUtil::GetItemQualitySprite(crew->Id));
    ShowPicture(*infocrewType, ClientUtil::GetSprite("crewcareer", Crew::CareerKey(*crew)));
    const Ptr<Engine::Sprite> portrait = ClientUtil::GetSprite("crew", crew->Icon);
    ShowPicture(*infoCrewIcon, portrait);
    ShowPicture(*itemCrewIcon, portrait);
    infoCrewMatQuality->SetSprite(OfQuality(bgSprite, crew->Quality));
    // The small card also serves crew files, so their part is switched off and the crew member's
    // on.
    objItemAdd->SetActive(false);
    unlockCrewItem->SetActive(true);
    AddCard(crewItem);
    CallLater("PlayCrewAni", 0.8f, [this] { PlayCrewAni(); });
}

void ChestNewCrewPresenter::PlayCrewAni() {
    crewMatEffect->SetActive(true);
    PlayEffect(effectNewCrewBao, effectNewCrewBaoName, effectNewCrewBaoParent);
    PlayEffect(effectNewCrewBg, effectNewCrewBgName, effectNewCrewBgParent);
}

void ChestNewCrewPresenter::PlayEffect(Engine::Ref<ParticleFX>& effect, const std::string& name,
                                       const Engine::Ref<Engine::Object>& parent) const {
    // Made at first use and kept for later crew members; the colour is set on each play because
    // their quality can differ.
    if (!effect) effect = FXManager::Instance().CreateUIFX(name, parent);
    if (!effect) return;
    effect->SetColor(ClientUtil::GetBgColor(myItemProto->Quality));
    effect->Play();
}

void ChestNewCrewPresenter::CloseEffect() {
    // Without this, a panel closed within the 0.8 seconds would still start its effects
    // afterwards.
    CancelCalls("PlayCrewAni");
    if (effectNewCrewBao) effectNewCrewBao->Hide();
    if (effectNewCrewBg) effectNewCrewBg->Hide();
}

} // namespace Client::UI::BattleBox
