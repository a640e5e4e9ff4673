/*
 * Creates a player's head from its template and passes new names and respawn times on to the
 * presenter.
 */
#include "ui/battle/panels/SurvivalHeadController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

Engine::Ref<SurvivalHeadController>
SurvivalHeadController::CreateSurvivalHead(const Engine::Ref<Engine::Object>& parent) {
    const Engine::Ref<Engine::Object> head = ClientUtil::Create("UI/GameScene/SurvivalHead", parent);
    return head ? head->Get<SurvivalHeadController>() : nullptr;
}

void SurvivalHeadController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OnBattlePlayerNameChagned",
                                                    &SurvivalHeadController::OnBattlePlayerNameChagned);
}

void SurvivalHeadController::OnBattlePlayerNameChagned(Arguments& args) {
    Presenter().SetName(args.at(0).As<std::string>());
}

void SurvivalHeadController::SetHeadDownTime(std::int64_t respawnAt) {
    // The presenter needs both values: the seconds left set the length of the mask's animation,
    // and from the moment itself it works out the countdown anew at each step.
    Presenter().SetResurgenceDownTime(ClientUtil::GetEndSecond(respawnAt), respawnAt);
}

} // namespace Client::UI::Battle
