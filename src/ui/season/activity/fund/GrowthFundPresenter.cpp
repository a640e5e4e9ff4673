/*
 * Shows the fund's price and decides whether it was already bought in this round. FlushCostData
 * keeps the price and its text for the click, which checks the player's items before it sends
 * "buy".
 */
#include "ui/season/activity/fund/GrowthFundPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Activity {

bool GrowthFundPresenter::CheckGrowthFundIsBuy(const Ptr<ActivityPrototype>& activityProt) {
    const std::int64_t boughtAt = PlayerData::Instance().ExtraData->growth_fund_buy_at();
    // If the round starts at 1000, a purchase at 900 belongs to an earlier round, and the fund is
    // offered again.
    return boughtAt >= 1 && GetActivityStartAt(activityProt) < boughtAt;
}

void GrowthFundPresenter::FlushCostData(const Ptr<ActivityPrototype>& activityProt) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const ItemList& price = *tables.GrowthFundPrice;
    const Ptr<ItemPrototype> currency = price.empty() ? nullptr : tables.GetItem(price.at(0).id());
    // A fund without a price isn't for sale.
    buyObj->SetActive(currency && !CheckGrowthFundIsBuy(activityProt));
    // The old price and text stay in place here, but the button that uses them is hidden.
    if (!currency) return;
    item = price.at(0);
    des = Engine::Format(Engine::Phrases::Get("Text_Beside"), item.value(),
                         tables.GetLocalization(currency->I18NName));
    costTxt->SetText(des);
}

void GrowthFundPresenter::OnBuyGrowthFundClick() {
    if (ClientUtil::CheckItemIsEnought(&item, true)) Send("buy", des);
}

} // namespace Client::UI::Activity
