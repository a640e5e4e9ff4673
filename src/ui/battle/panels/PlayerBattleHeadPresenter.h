#pragma once

#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The heads show themselves.
class PlayerBattleHeadPresenter : public PanelPresenter {};

} // namespace Client::UI::Battle
