/*
 * Escapes a player's name before it is wrapped in the colour, so only the colour acts as mark-up.
 */
#include "ui/battle/panels/PlayerName.h"

#include "engine/draw/TextLayout.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

std::string PlayerName::Colored(const BattlePlayer& player, std::string_view color) {
    return ClientUtil::SetTextColor(color, Engine::TextLayout::Escaped(ClientUtil::GetPlayerName(player)));
}

} // namespace Client::UI::Battle
