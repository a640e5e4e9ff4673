#pragma once

#include <string>

#include "engine/core/Ptr.h"
#include "proto/team.pb.h"
#include "session/player/team/TeamData.h"
#include "ui/framework/PanelController.h"
#include "ui/social/team/TeamInvitedPresenter.h"

namespace Client::UI::Team {

// The dialog that asks the player about one invitation or application after the other: the oldest application
// first, then the oldest invitation. There is one.
class TeamInvitedController : public PanelController<TeamInvitedPresenter> {
public:
    static void ShowTeamInvitedCtrl(const Ptr<Pb::PbPlayerProfile>& profile, TeamInvitedType kind);
    static void CloseTeamInvited();
    static bool CheckInvitedActive();

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnFrame() override;

private:
    void Fill(const Ptr<Pb::PbPlayerProfile>& profile, TeamInvitedType kind);
    void CheckTeamInvited(); // chooses the next request
    void OnAgree(bool isShield) { Answer(true, isShield); }
    void OnCancle(bool isShield) { Answer(false, isShield); }
    void Answer(bool isAgreed, bool isShield);
    void SendAnswer(bool isAgreed) const;

    static Engine::Ref<TeamInvitedController> ctrl;
    bool runUpdate = true; // the next frame chooses the request
    TeamInvitedType invitedType = TeamInvitedType::None;
    Ptr<Pb::PbPlayerProfile> playerProfile;
    bool isShile = false; // no more invitations of this player
};

} // namespace Client::UI::Team
