#pragma once

#include <cstdint>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/player.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Team {

// What a seat beside the player shows.
enum class TeamMemberType : std::int32_t { None = 0, ClickBtn = 1, Invite = 2, TankTitle = 3 };

class MatchTeamPresenter : public PanelPresenter {
public:
    void SetSeat(std::int32_t seat, TeamMemberType look);
    TeamMemberType SeatLook(std::int32_t seat) const;
    void ForgetSeats() { seatDic.Clear(); }
    void ShowLeave(bool isShown) { leaveObj->SetActive(isShown); }
    // Recommends a player beside the second seat as long as that is empty. None hides the card.
    void ShowRecommond(const Ptr<Pb::PlayerInfo>& player, bool isAnimated);

    void OnTeamClick(std::int32_t seat) { Send("MatchTeam", seat); }
    void OnLeaveClick() { Send("Leave"); }

private:
    void ShowCard();

    Engine::Ref<Engine::Object> team1Obj, team2Obj; // empty seats
    Engine::Ref<Engine::Object> invite1Obj, invite2Obj;
    Engine::Ref<Engine::Object> tankTitle1Obj, tankTitle2Obj;
    Engine::Ref<Engine::Object> leaveObj;
    Engine::Ref<Engine::Object> recommondObj;
    Engine::Ref<Engine::Text> recommonNameTxt, cupsTxt;
    Engine::Ref<Engine::Image> headIcon;

    OrderedMap<std::int32_t, TeamMemberType> seatDic;
    TeamMemberType member2Type = TeamMemberType::ClickBtn; // of the second seat
    bool isRecommonded = false;
};

} // namespace Client::UI::Team
