/*
 * Declares a reusable reward icon: it is created once in its place, then filled through FlushIcon
 * as often as needed.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "data/records/seasons/SeasonRecords.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/offers/PopUpSeasonIconPresenter.h"
#include "ui/shop/offers/TankChipIconController.h"

namespace Client::UI::PopUpBox {

// The first premium reward of a level, in a place beside the season's main reward.
class PopUpSeasonIconController : public PanelController<PopUpSeasonIconPresenter> {
public:
    using ItemAction =
        std::function<void(const Pb::PlayerItem& item, const Engine::Ref<PopUpSeasonIconController>& icon)>;

    static Engine::Ref<PopUpSeasonIconController>
    ShowPopUpSeasonIcon(const Engine::Ref<Engine::Object>& place);

    // The level must have a premium reward. The index is the place, from 0, and decides the
    // background and the mirroring.
    void FlushIcon(std::int32_t index, const BattlePassLevel& level, ItemAction clicked);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static std::string LockText(std::int32_t level);

    Engine::Ref<TankChipIconController> TankChipIcon;
    // Replaced by each fill; may be empty.
    ItemAction itemCallBack;
    // The reward of the last fill, handed out on a tap.
    Pb::PlayerItem playerItem;
};

} // namespace Client::UI::PopUpBox
