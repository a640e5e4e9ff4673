/*
 * Shows a shop offer as a row or two of icons, one for each good that the pop-up's second
 * condition names. FlushUI fetches the goods, CreatePlayerItemIcon spreads them over a pool of
 * icons that only grows, and the presenter picks the layout by their count. Clicks come back as
 * commands.
 */
#include "ui/shop/offers/PopUpShopController.h"

#include <algorithm>

#include "session/player/PlayerData.h"
#include "session/player/PopUpData.h"

namespace Client::UI::PopUpBox {

void PopUpShopController::FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) {
    PopUpBase::FlushUI(popup, std::move(jump));
    CreatePlayerItemIcon(PlayerData::Instance().PopUpData->AnalysisConditionTwo(Property().Condition2));
    Presenter().SetTitle(Property());
}

void PopUpShopController::CreatePlayerItemIcon(const RecordList<Good>& goods) {
    // Runs to the longer of both lists, so that spare icons get hidden: 2 goods and 4 icons switch
    // off icons 2 and 3.
    const std::size_t count = std::max(goods.size(), popUpShopIcons.size());
    for (std::size_t i = 0; i < count; ++i) {
        if (i == popUpShopIcons.size())
            popUpShopIcons.push_back(PopUpShopIconController::CreatePopUpShopIcon(Presenter().ParentOf(i)));
        // FlushIconData may read the good's first item, so a good without items is skipped.
        const bool isShown = i < goods.size() && !goods[i]->Items.empty();
        popUpShopIcons[i]->GetObject()->SetActive(isShown);
        if (isShown) popUpShopIcons[i]->FlushIconData(*goods[i], static_cast<std::int32_t>(i));
    }
    Presenter().SetCount(goods.size());
}

void PopUpShopController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PopUpShopController> commands{{"close", &PopUpBase::OnClose},
                                                        {"jump", &PopUpBase::OnIconClick}};
    commands.Run(*this, command, args);
}

} // namespace Client::UI::PopUpBox
