/*
 * Lets the board fill a player's card, mark it as ready and get its MVP mark, by passing each call
 * straight on to the presenter.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/match/versus/BattleData.h"
#include "ui/match/versus/VSIconPresenter.h"

namespace Client::UI::VS {

// A player's card on the board.
class VSIconController : public PanelController<VSIconPresenter> {
public:
    void FlushTankInfoData(const BattleData& player, const VSIconPresenter::Look& look) {
        Presenter().FlushTankInfoData(player, look);
    }
    void SetTankReady(bool ready) { Presenter().SetTankReady(ready); }
    Engine::Ref<Engine::Object> MvpMark() { return Presenter().MvpMark(); }
};

} // namespace Client::UI::VS
