#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "ui/battle/tips/BaseBattleTips.h"
#include "ui/battle/tips/BattleTipsPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// Gives the queued notices their seats: two at a time, the more urgent ones in place of the others.
class BattleTipsController : public PanelController<BattleTipsPresenter> {
public:
    void Initialize() override;

protected:
    void OnFrame() override;

private:
    using Tip = Ptr<BattleTipsManager::TipData>;
    using Widget = Engine::Ref<BaseBattleTips>;

    void PlayerDead(NotificationArgs&) { showTips = false; }
    void PlayerRebirth();
    void CreateBattleTips(const Tip& tip);
    Widget FindShown(const Tip& tip) const;
    bool ShowAgain(const Tip& tip);
    bool IsRead(const Widget& widget) const;
    static void Wait(BattleTipsManager::TipType next, BattleTipsManager::TipType shown);
    Widget ShowTipsInSeat(const Tip& tip, eSeatType seat);
    Widget TakeWidget(const Tip& tip, eSeatType seat, std::int32_t times);
    void OnTipsTimeEnd(const Widget& widget);

    bool showTips = true; // not while the own tank is destroyed
    Widget battleTips1, battleTips2;
    std::map<Pb::BreakdownType, std::int32_t> attackTimesDic; // hits while their notice is shown
    std::map<Pb::BreakdownType, Widget> breakDownTypeDic;     // their notices
    std::vector<Widget> iconHideList;                         // to be used again
};

} // namespace Client::UI::Battle
