/*
 * Fills one cell with a player's name, picture, unread count and selection, and reports a click on
 * it to whoever filled it. The data is read once in SetPlayerHeadData, so a later change of status
 * or unread count shows only after another call.
 */
#include "ui/social/chat/PlayerHeadController.h"

#include "session/player/PlayerData.h"
#include "session/player/chat/ChatData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Chat {

void PlayerHeadController::SetPlayerHeadData(const Ptr<Pb::PlayerInfo>& player, std::int32_t place,
                                             bool isSelected, HeadClick callback) {
    info = player;
    index = place;
    OnbackFunc = std::move(callback);
    const ChatData& chat = *PlayerData::Instance().ChatData;
    // Status index 0 stands for offline here; every other index shows the player as online.
    Presenter().ShowPlayer(player->name(), ClientUtil::GetAvatarSprite(player->avatar()),
                           chat.GetStatusIndex(player->status()) != 0);
    Presenter().ShowUnread(chat.GetPlayerNotReadNum(player->id()));
    Presenter().ShowLight(isSelected);
}

void PlayerHeadController::SetSelected(bool isSelected) {
    Presenter().ShowLight(isSelected);
    // Clears the number on the cell only; the count kept in ChatData isn't touched here.
    if (isSelected) Presenter().ShowUnread(0);
}

void PlayerHeadController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PlayerHeadController> commands{{"head", &PlayerHeadController::OnHead}};
    commands.Run(*this, command, args);
}

void PlayerHeadController::OnHead() {
    // Passing the cell itself lets the receiver call SetSelected on it.
    if (OnbackFunc) OnbackFunc(info, Engine::Ref<PlayerHeadController>(this));
}

} // namespace Client::UI::Chat
