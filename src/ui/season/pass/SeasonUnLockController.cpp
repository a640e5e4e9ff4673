/*
 * Collects the rewards of the levels just passed, hands their number to the presenter for the
 * texts and puts the items themselves in the list. A tap on a reward opens its tip. Both uses, a
 * risen level and an opened premium pass, run through Refresh and differ by the flag alone.
 */
#include "ui/season/pass/SeasonUnLockController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/items/CommonItemTipUi.h"
#include "ui/season/pass/AwardIconController.h"

namespace Client::UI::SeasonUI {

void SeasonUnLockController::Refresh(Arguments& args) {
    const bool isUnlock = args.at(0).As<bool>();
    const auto level = args.at(1).As<std::int32_t>();
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::SeasonLevelUp);
    // Collected before the texts are set, because the presenter needs their number.
    const std::vector<Pb::PlayerItem> rewards =
        CalculateUnLockItem(args.at(2).As<std::int32_t>(), level, isUnlock);
    Presenter().Show({.isPremium = isUnlock,
                      .level = level,
                      .rewards = static_cast<std::int32_t>(rewards.size()),
                      .seasonId = PlayerData::Instance().SeasonData->SeasonId()});
    listView->SetData(QRVListView::MakeListData(rewards),
                      [](const Engine::Ref<QRVListView::IUListItemView>& cell, const Value& item) {
                          // The cell gets its reward anew each time this runs, and the tap reads
                          // the item from the icon, not from the list.
                          cell->Get<AwardIconController>()->SetAwardIconData(
                              item.As<Pb::PlayerItem>(), 0, AwardType::None, false,
                              [](const Engine::Ref<AwardIconController>& icon) {
                                  Common::CommonItemTipUi::ShowCommonItemTip(
                                      icon->PlayerItem().id(), icon->GetObject()->Position(), 0);
                              },
                              false, false);
                      });
    // Rewards that don't fill the list stand in its middle.
    Engine::Rectangle& place = Engine::Rectangle::Need(*listView->GetObject());
    // This needs the content's size, so it follows SetData. A place 400 wide with 250 of content
    // moves by 75; content wider than the place gives 0.
    place.SetAnchoredPosition({std::max(place.Width() - listView->GetContentSize().x, 0.0f) / 2, 0});
}

std::vector<Pb::PlayerItem> SeasonUnLockController::CalculateUnLockItem(std::int32_t oldLevel,
                                                                        std::int32_t level, bool isUnlock) {
    const SeasonData& season = *PlayerData::Instance().SeasonData;
    std::vector<Pb::PlayerItem> items;
    const auto pass =
        season.SeasonId() > 0
            ? ConfigManager::Instance()->SeasonConfigMgr->GetBattlePassPrototype(season.SeasonId())
            : nullptr;
    // Without a season or its pass the result is empty, and the screen opens without rewards.
    if (!pass) return items;
    for (const BattlePassLevel& row : pass->Levels) {
        // The old level is excluded and the new one included: from 3 to 5 the rows 4 and 5 count.
        if (row.Level <= oldLevel || row.Level > level) continue;
        // Premium rewards depend on the player's pass, not on the flag.
        if (season.isBuyPremium())
            items.insert(items.end(), row.PremiumRewards.begin(), row.PremiumRewards.end());
        // An opened premium pass adds nothing to the normal rewards, so they are listed for a
        // risen level only.
        if (!isUnlock) items.insert(items.end(), row.NormalRewards.begin(), row.NormalRewards.end());
    }
    return items;
}

void SeasonUnLockController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SeasonUnLockController> commands{{"close", &SeasonUnLockController::Close}};
    commands.Run(*this, command, args);
}

void SeasonUnLockController::Close() { MainUIMenuManager::Instance().Back(true); }

} // namespace Client::UI::SeasonUI
