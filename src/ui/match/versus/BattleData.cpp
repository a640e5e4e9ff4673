/*
 * Makes a player's coloured name: a robot's key is translated first, and the text is escaped
 * before the colour goes round it, so that it can't act as mark-up.
 */
#include "ui/match/versus/BattleData.h"

#include "data/config/ConfigManager.h"
#include "engine/draw/TextLayout.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::VS {

std::string NameOf(const BattleData& player, bool isAlly) {
    const std::string name =
        player.isRobot ? ConfigManager::Instance()->GetLocalization(player.playerName) : player.playerName;
    return ClientUtil::SetTextColor(ClientUtil::GetPlayerNameColor(player.playerId, isAlly),
                                    Engine::TextLayout::Escaped(name));
}

} // namespace Client::UI::VS
