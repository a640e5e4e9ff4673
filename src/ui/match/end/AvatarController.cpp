/*
 * Shows a team member's name, picture and state, where the state can later be changed alone.
 */
#include "ui/match/end/AvatarController.h"

#include "engine/draw/TextLayout.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Account {

void AvatarController::SetTeamAvatarData(const VS::BattleData& member, TeamData::PlayerState state) {
    const bool isOwn = member.playerId == PlayerData::OwnId();
    // The name is escaped before the colour is put around it, so that markup in a name stays plain
    // text.
    playerNameTxt->SetText(ClientUtil::SetTextColor(isOwn ? "fee850" : "ffffff",
                                                    Engine::TextLayout::Escaped(member.playerName)));
    avatarImg->SetSprite(ClientUtil::GetAvatarSprite(member.playerAvatar));
    SetAvatarState(state);
}

void AvatarController::SetAvatarState(TeamData::PlayerState state) {
    // A state without a picture leaves the old one in place.
    const auto index = static_cast<std::size_t>(state); // the server may know more states
    if (index < stateArr.size()) teamState->SetSprite(stateArr[index]);
}

} // namespace Client::UI::Account
