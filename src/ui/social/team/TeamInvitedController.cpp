#include "ui/social/team/TeamInvitedController.h"

#include "engine/core/EngineLog.h"

namespace Client::UI::Team {

void TeamInvitedController::ShowTeamInvitedCtrl(const Ptr<Pb::PbPlayerProfile>& profile,
                                                TeamInvitedType kind) {
    Engine::EngineLog::Normal("A request of kind {0} from {1} waits: there is no dialog yet", kind,
                              profile->name());
}

bool TeamInvitedController::CheckInvitedActive() { return false; }

} // namespace Client::UI::Team
