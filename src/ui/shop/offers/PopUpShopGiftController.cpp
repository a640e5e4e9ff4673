/*
 * Shows a bundle: the contents of its goods are flattened into one list of icons, and a single
 * badge stands for the whole bundle. FlushUI reads the goods once and gives the same list to both
 * steps.
 */
#include "ui/shop/offers/PopUpShopGiftController.h"

#include <algorithm>

#include "session/player/PlayerData.h"
#include "session/player/PopUpData.h"

namespace Client::UI::PopUpBox {

void PopUpShopGiftController::FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) {
    PopUpBase::FlushUI(popup, std::move(jump));
    const RecordList<Good> goods =
        PlayerData::Instance().PopUpData->AnalysisConditionTwo(Property().Condition2);
    Presenter().SetTitle(Property());
    CreateShopGiftIcon(goods);
    CheckIsExtraAward(goods);
}

void PopUpShopGiftController::CreateShopGiftIcon(const RecordList<Good>& goods) {
    for (const Pb::PlayerItem& item : ShopGiftIconController::ItemsOf(goods)) {
        // Icons are only appended, so this counts on one FlushUI for each controller;
        // PopUpWindowController creates new content for each pop-up.
        const auto index = static_cast<std::int32_t>(shopGiftIcons.size());
        shopGiftIcons.push_back(Presenter().AddIcon());
        shopGiftIcons.back()->FlushGiftIcon(item, index);
    }
}

void PopUpShopGiftController::CheckIsExtraAward(const RecordList<Good>& goods) {
    // The first good with a badge text wins: of "", "A" and "B" it shows "A". With none, the empty
    // key hides the badge.
    const auto reduced =
        std::ranges::find_if(goods, [](const auto& good) { return !good->DiscountIcon.empty(); });
    Presenter().ShowBadge(reduced == goods.end() ? "" : (*reduced)->DiscountIcon);
}

void PopUpShopGiftController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PopUpShopGiftController> commands{{"close", &PopUpBase::OnClose},
                                                            {"jump", &PopUpBase::OnIconClick}};
    commands.Run(*this, command, args);
}

} // namespace Client::UI::PopUpBox
