#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "proto/common.pb.h"
#include "proto/team.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/social/team/InviteIngController.h"
#include "ui/social/team/MatchTeamPresenter.h"
#include "ui/social/team/TankTitleController.h"

namespace Client::UI::Team {

// The team panel of the main screen: the player's own tank, and two seats for those who fight beside him.
class MatchTeamController : public PanelController<MatchTeamPresenter> {
public:
    // Has the panel show the oldest waiting request in its next frame.
    inline static bool checkTeamInvite = true;

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    using Profile = Ptr<Pb::PbPlayerProfile>;

    void FlushTeamMember();
    void ShowSeats(); // fills all seats again
    void AskWhoFights();
    void ShowWhoFights(const Pb::Binaries& mates);
    void FlushSelfTankTitle();
    void ShowMember(const Ptr<Pb::PbTeamMember>& member);
    void ShowOpenRequests();
    void FlushRecommond(bool isAnimated); // recommends another player
    std::int32_t FreeSeat();              // the first seat when none is free
    void SeatRequest(std::int32_t seat, const Profile& player, const std::string& titleKey,
                     const InviteIngController::Close& close);
    void FreeInvitation(std::int64_t playerId);
    void DropApplication(std::int64_t playerId);

    void OnMatchTeam();
    void OnLeave();
    void OnTankTitleClick(std::int64_t playerId, const Engine::Vector3& position);
    void KickMember();

    void TeamDissolve();
    void RequestTeamSuccess(const Profile& player);
    void ApplyJoinTeam(const Profile& leader);
    void OnMemberCancelJoin(std::int64_t playerId);
    void KickMemberSuccess(std::int64_t playerId);

    std::vector<Engine::Ref<InviteIngController>> IngCtrlArr;   // by seat
    std::vector<Engine::Ref<TankTitleController>> tankTitleArr; // by seat
    Engine::Ref<TankTitleController> selfTankTitle;
    std::int64_t curRecommondId = 0;
    std::int64_t selectPlayerId = 0;    // whose title was pressed last
    std::vector<std::int64_t> fighting; // ids of the other members who are in a battle
};

} // namespace Client::UI::Team
