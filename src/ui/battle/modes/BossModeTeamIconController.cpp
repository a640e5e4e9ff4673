/*
 * Makes an ally's icon from its template below the given parent; the result is empty if the
 * template can't be created.
 */
#include "ui/battle/modes/BossModeTeamIconController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

Engine::Ref<BossModeTeamIconController>
BossModeTeamIconController::ShowBossModeTeamIcon(const Engine::Ref<Engine::Object>& parent) {
    const Engine::Ref<Engine::Object> icon = ClientUtil::Create("UI/GameScene/BossModeTeamIcon", parent);
    return icon ? icon->Get<BossModeTeamIconController>() : nullptr;
}

} // namespace Client::UI::Battle
