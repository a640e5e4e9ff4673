#include "ui/social/team/TankTitleController.h"

#include "battle/NotYet.h"

namespace Client::UI::Team {

Engine::Ref<TankTitleController> TankTitleController::CreateTankTitle(const Engine::Ref<Engine::Object>&) {
    NotYet("A tank's title");
    return {};
}

void TankTitleController::SetDataWithPlayerName(const Pb::PbEquipedTank&, const Pb::PbTeamMember&,
                                                std::int32_t, const Click&) {
    NotYet("A tank's title");
}

void TankTitleController::SetDataWithoutPlayerName(std::int32_t, std::int32_t, std::int32_t,
                                                   const Ptr<Pb::PbTeamMember>&) {
    NotYet("A tank's title");
}

void TankTitleController::SetState(const std::string&) {}
void TankTitleController::SetTankCupsNumber(const std::string&) {}
void TankTitleController::SetTankAnim(std::int32_t) {}
void TankTitleController::RegestTankTitleClickEvent(const std::function<void()>&,
                                                    const std::function<void()>&) {}

} // namespace Client::UI::Team
