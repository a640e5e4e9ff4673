#pragma once

#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// Empty: each head has a presenter of its own.
class PlayerBattleHeadPresenter : public PanelPresenter {};

} // namespace Client::UI::Battle
