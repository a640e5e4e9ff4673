/*
 * Item messages are first resolved to their prototype in the configuration, and the prototype's
 * kind then decides what is shown. ModelDisplay sends chests to a description page and passes
 * everything else to CheckIsShowTankModelStage, which sets background, tank and decoration in
 * turn. ShowNiMiStage does similar work on the small stage, but takes a prototype directly and
 * shows the player's own level of the tank. Both stages are single shared instances that may be
 * absent, so they are looked up on each call.
 */
#include "ui/helpers/ClientStages.h"

#include "data/config/ConfigManager.h"
#include "data/inventory/TankEntity.h"
#include "engine/templates/Template.h"
#include "session/player/PlayerData.h"
#include "tank/model/TankModelBuilder.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/tanks/TankMiNiStage.h"
#include "ui/tanks/TankModelStage.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;
using Client::UI::TankMiNiStage;
using Client::UI::TankModelStage;

namespace Client {

namespace {

// An id that the configuration does not know gives no prototype, and so counts as having no model.
bool HasModel(const Ptr<ItemPrototype>& item) {
    return item && (item->IsTank() || item->IsDecoration() || item->IsHallScene());
}

Ptr<ItemPrototype> ItemOf(const Pb::PlayerItem& item) {
    return ConfigManager::Instance()->GetItem(item.id());
}

} // namespace

bool ClientStages::ChckIs3DMode(const Pb::PlayerItem& item) { return HasModel(ItemOf(item)); }

bool ClientStages::CheckIsShowTankModelStage(const Pb::PlayerItem& item) {
    const Engine::Ref<TankModelStage> stage = TankModelStage::Instance;
    const Ptr<ItemPrototype> shown = ItemOf(item);
    const bool hasModel = HasModel(shown);
    if (!stage) return hasModel;
    // A tank stands in the player's own hall, even after he has looked at another hall.
    if (hasModel) stage->ChangeModelBackGround(shown->IsHallScene() ? shown->Id : 0);
    // A decoration is seen on the tank it belongs to, so that tank has to be created before the
    // decoration is put on. A hall scene matches neither branch: only the background changes.
    if (const auto decoration = shown.As<DecorationPrototype>()) {
        stage->CreateTank(decoration->TankId(), -1, false);
        stage->SetTankDecoration(decoration->Id);
    } else if (hasModel && shown->IsTank()) {
        stage->CreateTank(shown->Id, -1, false);
    }
    stage->Show(hasModel);
    return hasModel;
}

void ClientStages::ModelDisplay(const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> shown = ItemOf(item);
    if (shown && (shown->IsFixedChest() || shown->IsRandomChest() || shown->IsVantaroChest())) {
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::BoxDes, MenuType::BoxDes, {shown});
        return;
    }
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Hide, MenuType::Hide);
    CheckIsShowTankModelStage(item);
}

void ClientStages::ShowNiMiStage(const ItemPrototype& item) {
    const Engine::Ref<TankMiNiStage> stage = TankMiNiStage::Instance;
    if (!stage) return;
    stage->ShowTankMiNi(true);
    const auto* decoration = dynamic_cast<const DecorationPrototype*>(&item);
    const std::int32_t tankId = decoration ? decoration->TankId() : item.Id;
    const Ptr<ItemEntityData>& own = PlayerData::Instance().ItemEntities;
    // A tank that the player does not own, or an inventory that is not there yet, gives level 1.
    const Ptr<TankEntity> owned = own ? own->GetTank(tankId) : nullptr;
    stage->CreateTank(tankId, owned ? owned->Level() : 1);
    if (decoration) stage->SetTankDecoration(decoration->Id);
}

void ClientStages::PreLoadSummonTemplate(const Skill& skill) {
    if (!ClientExtensions::IsSummonNpcSkill(skill)) return;
    const Ptr<TankPrototype> tank = ClientExtensions::GetSummonTank(skill);
    // The hull depends on the level of the summon as well as on the tank, so the path is built
    // from both.
    Engine::Template::Load(TankModelBuilder::HullPath(
        tank->Keyname, *tank->GetSubTank(ClientExtensions::GetSummonLevel(skill))));
}

} // namespace Client
