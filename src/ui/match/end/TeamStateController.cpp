/*
 * Shows an avatar with its current state for each entry of a team list. SetTeamStateData fills the
 * row, reusing avatars and copying the template when the row is too short, and files each avatar
 * under its player's id. Between OnStart and OnDestroy the FlushTeamState event reads the states
 * anew from TeamData, without needing the list again.
 */
#include "ui/match/end/TeamStateController.h"

#include "engine/templates/Template.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Ref;

namespace Client::UI::Account {

namespace {

TeamData::PlayerState StateOf(std::int64_t player) {
    return PlayerData::Instance().TeamData->GetPlayerState(player);
}

} // namespace

void TeamStateController::OnStart() {
    NotificationCenter::DefaultCenter().AddObserver(this, "FlushTeamState",
                                                    &TeamStateController::FlushTeamState);
}

void TeamStateController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void TeamStateController::SetTeamStateData(const std::vector<VS::BattleData>& team) {
    for (std::size_t i = 0; i < team.size(); ++i) {
        // Checked at each step, so avatarList[i] exists below: with 2 avatars and 3 entries,
        // entries 0 and 1 reuse theirs and entry 2 makes the third.
        if (i == avatarList.size()) {
            const Ref<Engine::Object> made = Engine::Instantiate(iconObj, avatarParent);
            ClientExtensions::ResetUI(made);
            avatarList.push_back(made->Get<AvatarController>());
        }
        const Ref<AvatarController>& avatar = avatarList[i];
        avatarDic[team[i].playerId] = avatar;
        avatar->GetObject()->SetActive(true);
        avatar->SetTeamAvatarData(team[i], StateOf(team[i].playerId));
    }
}

void TeamStateController::FlushTeamState() {
    for (const auto& [player, avatar] : avatarDic)
        avatar->SetAvatarState(StateOf(player));
}

} // namespace Client::UI::Account
