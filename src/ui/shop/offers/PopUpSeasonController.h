#pragma once

#include <cstdint>
#include <vector>

#include "proto/season.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/offers/PopUpBase.h"
#include "ui/shop/offers/PopUpSeasonIconController.h"
#include "ui/shop/offers/PopUpSeasonPresenter.h"

namespace Client::UI::PopUpBox {

// Makes players curious about the season's pass: its main reward, and the others worth working for.
class PopUpSeasonController : public PanelController<PopUpSeasonPresenter, PopUpBase> {
public:
    void FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void SetSeasonData(const Pb::Season& season);
    void CalculateExtraAward(std::int32_t seasonId);
    void CreateSeasonAward(const std::vector<const BattlePassLevel*>& levels);

    std::vector<Engine::Ref<PopUpSeasonIconController>> extraIconList; // by place
};

} // namespace Client::UI::PopUpBox
