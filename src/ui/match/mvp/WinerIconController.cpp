/*
 * Creates a player's card from its UI resource; the caller then places and fills it.
 */
#include "ui/match/mvp/WinerIconController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

Engine::Ref<WinerIconController> WinerIconController::CreateWinerIcon() {
    return ClientUtil::Create("UI/Account/WinerIcon")->Get<WinerIconController>();
}

} // namespace Client::UI::Battle
