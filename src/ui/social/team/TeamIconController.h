#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Ptr.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/social/team/TeamIconPresenter.h"

namespace Client::UI::Team {

// The relation between the player and somebody in the list of those who are online.
enum class TeamType : std::int32_t {
    None = 0,
    ReadyInvite = 1, // already invited
    Invite = 2,
    RequestJoin = 3,
    ReadyJoin = 4, // already asked to join his team
    AlreadyFull = 5,
    ReadyTeam = 6 // already in the player's team
};

// Somebody who is online, and what the player can do to fight beside him ("UI/Team/TeamIcon").
class TeamIconController : public PanelController<TeamIconPresenter, QRVListView::IUListItemView> {
public:
    // Called only for what can be done now: Invite or RequestJoin.
    using BackFunc = std::function<void(const Ptr<Pb::PlayerInfo>& player, TeamType type)>;

    void SetTeamIconData(const Ptr<Pb::PlayerInfo>& player, const BackFunc& callback);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void CheckTeamType();
    void CheckBothTeams(); // for somebody whom the player has neither invited nor asked to join
    bool IsForbidden(bool isWithoutTeam) const;

    BackFunc backFunc;
    Ptr<Pb::PlayerInfo> playerInfo;
    TeamType teamType = TeamType::None;
    bool isCanClick = true;
};

} // namespace Client::UI::Team
