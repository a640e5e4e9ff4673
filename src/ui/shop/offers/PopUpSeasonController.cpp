/*
 * Fills the season pop-up from the player's season and the tables of its pass. FlushUI first shows
 * the number, title and dates, then picks the levels named in BigRewards: the last one goes to the
 * presenter as the main reward, the others to icons in the places around it. Taps on the pop-up
 * return as commands and end in the handlers of PopUpBase.
 */
#include "ui/shop/offers/PopUpSeasonController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OnlineManager.h"
#include "ui/items/CommonItemTipUi.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::PopUpBox {

void PopUpSeasonController::FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) {
    // Must come first, because SetSeasonData calls Property(), which reads the prototype stored
    // here.
    PopUpBase::FlushUI(popup, std::move(jump));
    const Ptr<Pb::Season>& season = PlayerData::Instance().SeasonData->seasonData();
    if (!season) return;
    SetSeasonData(*season);
    CalculateExtraAward(season->season_id());
}

void PopUpSeasonController::SetSeasonData(const Pb::Season& season) {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    std::string dates = Phrases::Get("L580-SeasonEnd");
    // With end_at 100 and refresh_at 120, the dates show up to 99, the season-end phrase from 100
    // to 119, and the dates again from 120. The end is exclusive: a season ending at midnight on 1
    // June is shown as ending on 31 May.
    if (now < season.end_at() || now >= season.refresh_at()) {
        const DateTime start = Date::ToLocalTime(season.start_at()),
                       end = Date::ToLocalTime(season.end_at() - 1); // the last day that belongs to it
        dates = Format(Phrases::Get("L487-DownTime"), start.Year(), start.Month(), start.Day(), end.Year(),
                       end.Month(), end.Day());
    }
    Presenter().SetSeasonName(Format(Phrases::Get("L601-Season"), season.season_id()),
                              ConfigManager::Instance()->GetLocalization(Property().I18NTitle), dates);
}

void PopUpSeasonController::CalculateExtraAward(std::int32_t seasonId) {
    const SeasonConfig& tables = *ConfigManager::Instance()->SeasonConfigMgr;
    const Ptr<SeasonPrototype> season = tables.GetSeasonPrototype(seasonId);
    const Ptr<BattlePassPrototype> pass = tables.GetBattlePassPrototype(seasonId);
    // The pointers lead into pass->Levels, so they may only be used while pass is held;
    // CreateSeasonAward uses them up before this method returns.
    std::vector<const BattlePassLevel*> levels;
    if (season && pass && !season->BigRewards.empty()) {
        const std::vector<std::int32_t>& big = season->BigRewards;
        for (const BattlePassLevel& level : pass->Levels) {
            // Both the main reward and the icons read premium reward 0, so a level without one
            // must not get through. With BigRewards {10, 20, 30}, level 30 becomes the main
            // reward, and 10 and 20 go to the places.
            if (level.PremiumRewards.empty()) continue;
            if (level.Level == big.back())
                Presenter().SetSpecialAwardData(level);
            else if (std::ranges::find(big, level.Level) != big.end())
                levels.push_back(&level);
        }
    }
    // Runs even with no levels, which hides all the places.
    CreateSeasonAward(levels);
}

void PopUpSeasonController::CreateSeasonAward(const std::vector<const BattlePassLevel*>& levels) {
    const auto& places = Presenter().AwardPlaces();
    for (std::size_t i = 0; i < places.size(); ++i) {
        places[i]->SetActive(i < levels.size()); // hidden places leave no gap
        if (i >= levels.size()) continue;
        // Places are visited in order, so a missing icon is always the next to append. After a
        // fill with three levels, one with two hides place 2 but keeps its icon for later.
        if (i == extraIconList.size())
            extraIconList.push_back(PopUpSeasonIconController::ShowPopUpSeasonIcon(places[i]));
        extraIconList[i]->FlushIcon(
            static_cast<std::int32_t>(i), *levels[i],
            [](const Pb::PlayerItem& item, const Engine::Ref<PopUpSeasonIconController>& icon) {
                Common::CommonItemTipUi::ShowCommonItemTip(item.id(), icon->GetObject()->Position(), 80);
            });
    }
}

void PopUpSeasonController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PopUpSeasonController> commands{{"close", &PopUpBase::OnClose},
                                                          {"jump", &PopUpBase::OnIconClick}};
    commands.Run(*this, command, args);
}

} // namespace Client::UI::PopUpBox
