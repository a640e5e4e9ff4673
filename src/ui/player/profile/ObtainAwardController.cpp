/*
 * Shows the reward of one step in a panel of its own and leads from there to the road.
 * ShowObtainAward makes the panel at its first call and uses it again later, as closing only hides
 * it.
 */
#include "ui/player/profile/ObtainAwardController.h"

#include "data/config/ConfigManager.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/player/profile/GrowthSteps.h"
#include "ui/tanks/TankModelStage.h"

namespace Client::UI::GrowthRoad {

namespace {

// Mirrors the choice of PictureOf, so that name and picture agree: the mode first, then the first
// reward.
std::string NameOf(const GrowthPrototype& step, const ItemPrototype* item) {
    if (!step.Unlock.empty()) {
        const Ptr<BattleModeSlotPrototype> mode = ModeOf(step);
        return mode ? UnlockText(mode->I18NName) : "";
    }
    if (!item) return "";
    if (item->IsTank()) return UnlockText(item->I18NName);
    if (ClientExtensions::IsChest(*item)) return ConfigManager::Instance()->GetLocalization(item->I18NName);
    // The index is valid because SetAward finds an item only when the step has rewards.
    return std::to_string(step.BasicRewards[0].value());
}

} // namespace

Engine::Ref<ObtainAwardController> ObtainAwardController::obtain;

// The step must not be null, as it is dereferenced without a test.
void ObtainAwardController::ShowObtainAward(const Ptr<GrowthPrototype>& step) {
    if (!obtain)
        obtain = ClientUtil::CreateUIPanel("UI/GrowthRoad/ObtainAward")->Get<ObtainAwardController>();
    obtain->GetObject()->SetActive(true);
    obtain->SetAward(*step);
}

void ObtainAwardController::SetAward(const GrowthPrototype& step) {
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::LevelFirstClick);
    const Ptr<ItemPrototype> item =
        step.BasicRewards.empty() ? nullptr : ConfigManager::Instance()->GetItem(step.BasicRewards[0].id());
    // White stands in for the quality colour when there is no item.
    Presenter().SetAward(PictureOf(step), NameOf(step, item.Get()),
                         item ? ClientExtensions::QualityColor(*item) : Engine::Color(1, 1, 1, 1));
}

void ObtainAwardController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ObtainAwardController> commands{{"close", &ObtainAwardController::Close},
                                                          {"GetAward", &ObtainAwardController::GetAward}};
    commands.Run(*this, command, args);
}

void ObtainAwardController::Close() { GetObject()->SetActive(false); }

// Claims nothing: it opens the road's tab, where the cell itself sends the claim, and records the
// present cups in the player's data.
void ObtainAwardController::GetAward() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
    PlayerData::Instance().GetAwardCups = PlayerData::Instance().Info()->cups();
    // The stage may not exist at this moment, so it is tested first.
    if (TankModelStage::Instance) TankModelStage::Instance->ShowMainBg(false);
    Close();
}

} // namespace Client::UI::GrowthRoad
