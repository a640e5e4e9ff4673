/*
 * Hands a tank's data to the title's presenter in one of two forms: a teammate's, with name,
 * avatar and click callback, or a plain one without a name. Each form sets OnTitleClick anew, so a
 * reused title can't call an earlier callback. The callbacks for honour and level are registered
 * separately and outlast both.
 */
#include "ui/social/team/TankTitleController.h"

#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Team {

namespace {

// While no leader is known, everybody counts as a plain member.
TeamPost PostOf(const Pb::PbTeamMember& member) {
    const Ptr<Pb::PbTeamMember> leader = PlayerData::Instance().TeamData->LeaderMember();
    return leader && leader->id() == member.id() ? TeamPost::Leader : TeamPost::Member;
}

} // namespace

Engine::Ref<TankTitleController>
TankTitleController::CreateTankTitle(const Engine::Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Team/TankTitle", parent)->Get<TankTitleController>();
}

void TankTitleController::SetDataWithPlayerName(const Pb::PbEquipedTank& tank, const Pb::PbTeamMember& member,
                                                std::int32_t avatarId, const Click& callback) {
    OnTitleClick = callback;
    playerId = member.id();
    Presenter().ShowTank(tank.tank_id(), tank.cups(), tank.level(),
                         {.name = member.name(), .avatar = avatarId, .post = PostOf(member)});
}

void TankTitleController::SetDataWithoutPlayerName(std::int32_t tankId, std::int32_t cups, std::int32_t level,
                                                   const Ptr<Pb::PbTeamMember>& member) {
    OnTitleClick = nullptr;
    const bool isReady = member && member->is_ready();
    // The state is set in either case, so that the ready mark goes away when the player is no
    // longer ready.
    SetState(isReady ? ClientUtil::SetTextColor("75f560", Engine::Phrases::Get("L363-Ready")) : "");
    // Without a member the post is None, which hides its picture.
    Presenter().ShowTank(tankId, cups, level, {.post = member ? PostOf(*member) : TeamPost::None});
}

void TankTitleController::SetState(const std::string& text) { Presenter().ShowState(text); }
void TankTitleController::SetTankCupsNumber(const std::string& text) { Presenter().ShowCups(text); }
void TankTitleController::SetTankAnim(std::int32_t cups) { Presenter().CountCupsTo(cups); }

void TankTitleController::RegestTankTitleClickEvent(const std::function<void()>& honor,
                                                    const std::function<void()>& level) {
    HonorEvent = honor;
    LevelEvent = level;
}

void TankTitleController::ProcessUserInput(const std::string& command, Arguments&) {
    // Runs for whatever command arrives, so a single press can call this and then the honour or
    // level callback as well. The position is read at the press, not when the title was filled.
    if (OnTitleClick) OnTitleClick(playerId, GetObject()->Position());
    if (command == "tankhonor" && HonorEvent) HonorEvent();
    if (command == "tankquality" && LevelEvent) LevelEvent();
}

} // namespace Client::UI::Team
