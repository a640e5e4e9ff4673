/*
 * Passes a waiting player's data straight to the presenter, so that owners needn't know the view.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/match/matching/MatchIconPresenter.h"

namespace Client::UI::Match {

class MatchIconController : public PanelController<MatchIconPresenter> {
public:
    void ShowPlayer(const MatchedPlayer& player) { Presenter().ShowPlayer(player); }
};

} // namespace Client::UI::Match
