/*
 * Shows one premium reward of a pass level and reports taps on it to the callback given with the
 * fill. FlushIcon looks the item up, gets the state from LockText and hands both to the presenter.
 */
#include "ui/shop/offers/PopUpSeasonIconController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Phrases;
using Engine::Ref;

namespace Client::UI::PopUpBox {

Ref<PopUpSeasonIconController>
PopUpSeasonIconController::ShowPopUpSeasonIcon(const Ref<Engine::Object>& place) {
    return ClientUtil::Create("UI/PopUpBox/PopUpSeasonIcon", place)->Get<PopUpSeasonIconController>();
}

void PopUpSeasonIconController::FlushIcon(std::int32_t index, const BattlePassLevel& level,
                                          ItemAction clicked) {
    itemCallBack = std::move(clicked);
    // The level needs at least one premium reward. The item is copied, as a later tap passes it to
    // the callback.
    playerItem = level.PremiumRewards.Get(0);
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(playerItem.id());
    if (!item) return GetObject()->SetActive(false);
    // Icons are filled again and again, so one hidden for an unknown item has to come back.
    GetObject()->SetActive(true);
    Presenter().FlushIcon(index, *item, playerItem.value(), LockText(level.Level));
    TankChipIcon->ShowFor(playerItem);
}

std::string PopUpSeasonIconController::LockText(std::int32_t level) {
    const SeasonData& season = *PlayerData::Instance().SeasonData;
    // For level 20, a player at 19 or without the premium pass reads which level is needed; at 20
    // with the pass, the text tells whether the reward was taken or is ready.
    if (!season.IsBuyPremium(eSeasonType::SeasonTask) || season.GetSeasonLevel() < level)
        return Engine::Format(Phrases::Get("L674-LevelAward"), level);
    return Phrases::Get(season.IsGetPremiumPassRewards(level) ? "L458-AllReadyGet" : "L591-UnLock");
}

void PopUpSeasonIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "click" && itemCallBack) itemCallBack(playerItem, Ref(this));
}

} // namespace Client::UI::PopUpBox
