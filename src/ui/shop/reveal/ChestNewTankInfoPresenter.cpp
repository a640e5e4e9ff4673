/*
 * Presents a new tank, or a decoration together with the tank it belongs to, on the model stage
 * and on the cards. SetNewTankInfo finds the tank, puts it on the stage, fills the shared tank
 * parts with ShowSmallTank and then leaves the texts to ShowTank or ShowDecoration. Besides
 * showing it, ShowDecoration can also equip the decoration.
 */
#include "ui/shop/reveal/ChestNewTankInfoPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/reveal/ShowPicture.h"
#include "ui/tanks/TankModelStage.h"

namespace Client::UI::BattleBox {

void ChestNewTankInfoPresenter::SetNewTankInfo(const ItemPrototype& item, bool isDecoration) {
    // The item's real type decides which tank to look up: a decoration names its tank, while any
    // other item is taken to be the tank itself.
    const auto* decoration = dynamic_cast<const DecorationPrototype*>(&item);
    const Ptr<TankPrototype> tank =
        ConfigManager::Instance()->GetTank(decoration ? decoration->TankId() : item.Id);
    // The flag must agree with the type. A plain tank passed with isDecoration true gives true !=
    // false, so it is logged and nothing is shown.
    if (!tank || isDecoration != (decoration != nullptr)) {
        Engine::EngineLog::Error("There is no tank for item {0}", item.Id);
        return;
    }
    objShare->SetActive(true);
    // The small card is shared with skills, whose part may still be on from an earlier result.
    skillitem->SetActive(false);
    PlaySound(UIAudioName::GetChestTank);
    // The tank drops in from above.
    if (TankModelStage::Instance) TankModelStage::Instance->CreateTank(tank->Id, -1, true);
    ShowSmallTank(*tank);
    if (decoration)
        ShowDecoration(*decoration);
    else
        ShowTank(*tank);
    infoNewName->SetColor(ClientExtensions::QualityColor(item));
    infoNewTankType->GetObject()->SetActive(!decoration);
    tankItem->SetActive(!decoration);
    decorationItem->SetActive(decoration != nullptr);
    AddCard(showItem);
}

void ChestNewTankInfoPresenter::ShowSmallTank(const TankPrototype& tank) {
    ShowPicture(*itemTankIcon, ClientExtensions::GetTankSprite(tank, -1));
    const Ptr<Engine::Sprite> type = ClientUtil::GetSprite("tanktype", tank.SubFamily->Keyname);
    ShowPicture(*itemTankType, type);
    ShowPicture(*infoNewTankType, type);
    itemTankBg->SetSprite(OfQuality(bgSprite, tank.Quality));
    itemTankBg->GetObject()->SetActive(true);
}

void ChestNewTankInfoPresenter::ShowTank(const TankPrototype& tank) {
    lockTitle->SetText(Engine::Phrases::Get("L656-LockCar"));
    // The argument is the tank's level, and a new tank is named as at level 1.
    const std::string name = Localized(tank.GetI18NName(1));
    infoNewName->SetText(name);
    itemTankName->SetText(name);
}

// Relies on SetNewTankInfo having put the tank on the stage already, since the decoration is
// applied to the model there. Equipping is asked for only when the player owns the tank; otherwise
// the decoration is just shown.
void ChestNewTankInfoPresenter::ShowDecoration(const DecorationPrototype& decoration) {
    lockTitle->SetText(Engine::Phrases::Get("L658-UnlockDecoration"));
    if (TankModelStage::Instance) TankModelStage::Instance->SetTankDecoration(decoration.Id);
    const std::string name = Localized(decoration.I18NName);
    infoNewName->SetText(name);
    itemDecorationName->SetText(name);
    // Clears the name that an earlier tank may have left on the shared card.
    itemTankName->SetText("");
    itemDecorationIcon->SetSprite(ClientUtil::GetSprite("decoration", decoration.Icon));
    itemDecorationIconQuality->SetSprite(OfQuality(decorationQuality, decoration.Quality));
    // The player's own tank wears it from now on.
    if (PlayerData::Instance().ItemEntities->GetTank(decoration.TankId()))
        ServiceUtil::EquipDecoration(decoration.Id, decoration.TankId());
}

// Hides both variants of the small card; the next SetNewTankInfo turns on the one it needs.
void ChestNewTankInfoPresenter::CloseEffect() {
    decorationItem->SetActive(false);
    tankItem->SetActive(false);
}

} // namespace Client::UI::BattleBox
