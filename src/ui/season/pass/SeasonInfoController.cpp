/*
 * Fills the season block from Own::Season() and the config tables and leaves the drawing to its
 * presenter. Refresh stores the tab's type and season, then FlushUI draws the name, the experience
 * and the level; ShowLevel goes on to the extra awards and the reward detail. Server answers and
 * purchases arrive as notifications while the block is enabled and lead back into the same drawing
 * methods. Gained experience takes a timed path: icons fly, the bar moves, the block is redrawn,
 * and a risen level can open the unlock screen.
 */
#include "ui/season/pass/SeasonInfoController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/hall/crew/CrewDataController.h"
#include "ui/hall/fly/CommonFlyManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/pass/SeasonLevelUpController.h"
#include "ui/shop/buy/BuyUIController.h"
#include "ui/tanks/TankMiNiStage.h"

using namespace Engine;
using Assets::Scripts::Service::ServiceUtil;

namespace Client::UI::SeasonUI {

namespace {

const SeasonConfig& Tables() { return *ConfigManager::Instance()->SeasonConfigMgr; }

} // namespace

void SeasonInfoController::OnEnable() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnRequestSeasonSuccess", &SeasonInfoController::OnRequestSeasonSuccess);
    events.AddObserver(this, "BuyBattlePassLevelSuccess", &SeasonInfoController::BuyBattlePassLevelSuccess);
    Presenter().ShowStage(); // coming back doesn't refresh the menu
}

void SeasonInfoController::OnDisable() {
    NotificationCenter::DefaultCenter().RemoveObserver(this);
    // The crew view and the tank stage are reached through statics and don't belong to this block,
    // so both are hidden by hand here.
    Crew::CrewDataController::Hide();
    if (TankMiNiStage::Instance) TankMiNiStage::Instance->ShowTankMiNi(false);
}

// The season that Refresh was given may be over: keeping it would ask for the next one again and again.
void SeasonInfoController::OnRequestSeasonSuccess() {
    // A null season stands for the last one under review and stays null, so an answer from the
    // server doesn't throw the player out of the review.
    if (season) season = Own::Season().seasonData();
    FlushUI(0, false);
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::Season, Own::Season().SeasonAwardRedDot());
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::SeasonTask, Own::Season().SeasonTaskRedDot());
}

void SeasonInfoController::Refresh(eSeasonType type, const Ptr<Pb::Season>& newSeason) {
    if (type != eSeasonType::None) seasonType = type;
    // Goes back from a reward's detail to the awards. A type of None skips this, so the redraw in
    // ShowSeasonUnLock leaves an open detail alone.
    if (type == eSeasonType::SeasonAward) Presenter().ShowAwards(true);
    season = newSeason;
    // While the last season is reviewed there is no record, and nothing is asked of the server.
    if (season && Own::Season().TakeRenewal()) ServiceUtil::GetSeasonInfo();
    // Drawn even while the next season is awaited, as the server may refuse.
    FlushUI(0, false);
    CheckIsCanShowSeasonBack();
}

void SeasonInfoController::FlushUI(float time, bool levelUp) {
    const Ptr<Pb::PlayerSeasonData>& player = Own::Season().GetPlayerSeason(seasonType);
    // Without player data the season id is 0, which ShowLevel passes on too; CalculateExtraAward
    // then finds no awards and hides the icons.
    Presenter().SetSeasonName(season.Get(), player ? player->season_instance_id() : 0);
    CalcualteSeasonExp(time, levelUp);
    ShowLevel();
}

void SeasonInfoController::RegistSeasonBtnEvent(std::function<void()> back, std::function<void()> review) {
    seasonBackFunc = std::move(back);
    seasonReviewFunc = std::move(review);
}

// --- the level

void SeasonInfoController::FlushSeasonLevel() {
    CalcualteSeasonExp(0, false); // the experience starts anew in a bought level
    ShowLevel();
}

// Only the block of the tab in sight hears this, where the player has bought the level.
void SeasonInfoController::BuyBattlePassLevelSuccess() {
    // Read before the redraw, which hands the presenter the new level; the unlock screen needs
    // both ends of the rise.
    const std::int32_t before = Presenter().ShownLevel();
    FlushSeasonLevel();
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SeasonUnLock,
                                                      {false, Own::Season().GetSeasonLevel(), before});
}

void SeasonInfoController::ShowLevel() {
    const SeasonData& own = Own::Season();
    const Ptr<Pb::PlayerSeasonData>& player = own.GetPlayerSeason(seasonType);
    Presenter().SetSeasonLevel(own.GetSeasonLevel(seasonType),
                               seasonType == eSeasonType::SeasonAward && own.IsCanEnterSeason() &&
                                   !own.IsBuyPremium(seasonType) && own.isCurrentSeason);
    CalculateExtraAward(player ? player->season_instance_id() : 0);
    // A claim or a bought level can change the state of the reward in the detail view, so its
    // texts and flags are renewed along with the level.
    Presenter().ShowItemState();
}

// Shows the progress inside the present level. The experience item counts the total, and each row
// holds the total at which its level begins. With level 3 at 500, level 4 at 800 and 650
// collected, the text is "150/300" and the bar stands at 0.5.
void SeasonInfoController::CalcualteSeasonExp(float time, bool levelUp) {
    const std::int32_t level = Own::Season().GetSeasonLevel(seasonType);
    const auto& rows = Tables().BattlePassLevelDict;
    if (!Own::Season().GetPlayerSeason(seasonType)) return Presenter().SetSeasonExp("0/0", 0, time, false);
    // The top level has no next row to measure against, so the bar is shown full with a text in
    // place of numbers.
    if (level >= Tables().BattlePassMaxLevel)
        return Presenter().SetSeasonExp(Phrases::Get("L325-LevelMax"), 1, time, levelUp);
    const std::int32_t from = rows.Contains(level) ? rows.At(level)->Experience : 0;
    // Stays 0 when the table has no next row; the share below tests for that before it divides.
    const std::int32_t span = rows.Contains(level + 1) ? rows.At(level + 1)->Experience - from : 0;
    const std::int32_t has = PlayerData::Instance().ItemEntities->GetItemCount(ItemId::BattlePassExp) - from;
    const float share = span > 0 ? static_cast<float>(has) / static_cast<float>(span) : 0;
    Presenter().SetSeasonExp(Format("{0}/{1}", has, span), share, time, levelUp);
}

void SeasonInfoController::OnSeasonExpProcess(const Ref<Object>& start, std::int32_t count,
                                              std::int32_t newLevel, std::int32_t oldLevel) {
    MainScene::CommonFlyManager::Instance().SetAnimFinialTarget(
        start, Presenter().Target(), Presenter().ExpPicture(), count, UIAudioName::SliderExp,
        [self = Ref<SeasonInfoController>(this), newLevel, oldLevel] {
            // The block may be gone by the time the icons land, hence the Ref and this test.
            if (self) self->ShowSeasonUnLock(newLevel, oldLevel, true);
        });
}

// Runs in two steps. The bar gets 0.5 seconds to move, and the full redraw waits 0.6 so that it
// doesn't cut the movement short. If the level rose and showLevelUp is set, OpenUnlocked then
// plays its effect for another 0.5 seconds, so the unlock screen comes about 1.1 seconds after the
// call.
void SeasonInfoController::ShowSeasonUnLock(std::int32_t newLevel, std::int32_t oldLevel, bool showLevelUp) {
    const bool hasRisen = oldLevel < newLevel;
    FlushUI(0.5f, hasRisen);
    Tweens::Later(Ref<SeasonInfoController>(this), 0.6f,
                  [this, newLevel, oldLevel, opens = hasRisen && showLevelUp] {
                      if (!GetObject()->IsActiveInScene()) return; // the player has gone on
                      // Passes the stored season back in, so the type and the season stay as they
                      // are while everything is drawn again with no animation.
                      Refresh(eSeasonType::None, season);
                      if (opens) OpenUnlocked(newLevel, oldLevel);
                  });
}

void SeasonInfoController::OpenUnlocked(std::int32_t newLevel, std::int32_t oldLevel) {
    Presenter().ShowLevelUpEffect(true);
    Tweens::Later(Ref<SeasonInfoController>(this), 0.5f, [this, newLevel, oldLevel] {
        // Switched off before the test below, so the effect doesn't linger when the player has
        // left in the meantime.
        Presenter().ShowLevelUpEffect(false);
        if (GetObject()->IsActiveInScene())
            MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SeasonUnLock,
                                                              {false, newLevel, oldLevel});
    });
}

// --- the awards

void SeasonInfoController::CalculateExtraAward(std::int32_t seasonId) {
    // Picks the awards to advertise from the levels in BigRewards. The last entry is the big
    // award, the first is left out of the milestones, and those between become milestones. With
    // {1, 10, 20, 50}, level 50 is the big one and 10 and 20 are milestones. A single entry gives
    // a big award and no milestones.
    const auto prototype = seasonId > 0 ? Tables().GetSeasonPrototype(seasonId) : nullptr;
    const auto pass = seasonId > 0 ? Tables().GetBattlePassPrototype(seasonId) : nullptr;
    Ptr<BattlePassLevel> big;
    std::vector<Ptr<BattlePassLevel>> milestones;
    if (prototype && pass && !prototype->BigRewards.empty()) {
        const std::vector<std::int32_t>& levels = prototype->BigRewards;
        // Milestones come out in the order of the pass's rows, not in that of BigRewards.
        for (BattlePassLevel& row : pass->Levels) {
            if (row.Level == levels.back())
                big = {pass, &row};
            else if (std::find(levels.begin() + 1, levels.end(), row.Level) != levels.end())
                milestones.emplace_back(pass, &row);
        }
    }
    Presenter().FlushMaxAwardInfo(big);
    CreateSeasonAward(milestones);
}

// The icons are a pool that grows to the largest number needed so far. Surplus ones are hidden and
// kept for a later season with more milestones.
void SeasonInfoController::CreateSeasonAward(const std::vector<Ptr<BattlePassLevel>>& rows) {
    while (extraIconList.size() < rows.size())
        extraIconList.push_back(ExtraAwardIconController::ShowExtraAwardIcon(Presenter().AwardParent()));
    for (std::size_t i = 0; i < extraIconList.size(); ++i) {
        if (i >= rows.size())
            extraIconList[i]->GetObject()->SetActive(false);
        else
            extraIconList[i]->FlushExtraAwardIcon(*rows[i],
                                                  [this](const Pb::PlayerItem& item, std::int32_t level) {
                                                      ShowItemDetailedInfo(item, level, true);
                                                  });
    }
}

void SeasonInfoController::ShowItemDetailedInfo(const Pb::PlayerItem& item, std::int32_t level,
                                                bool premium) {
    Presenter().ShowItemDetailedInfo(item, level, premium);
}

void SeasonInfoController::CheckIsCanShowSeasonBack() {
    // At most one of the two buttons is shown: review while the current season is on view, back
    // while the last one is. Without a last season, or on the other tab, both are hidden.
    const bool canSwitch = seasonType == eSeasonType::SeasonAward && Own::Season().lastSeason();
    Presenter().SetSeasonReviewBackActive(canSwitch && Own::Season().isCurrentSeason,
                                          canSwitch && !Own::Season().isCurrentSeason);
}

// --- what the player does

void SeasonInfoController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = SeasonInfoController;
    // Built once and shared by the instances, which works because it holds member pointers and Run
    // is given the object.
    static const Commands<Self> commands{{"buy", &Self::Buy},
                                         {"levelUp", &Self::LevelUp},
                                         {"display", &Self::Display},
                                         {"BigAward", &Self::ShowBigAward},
                                         {"CloseInfo", &Self::CheckIsCanShowSeasonBack},
                                         {"SeasonBack", &Self::SeasonBack},
                                         {"SeasonReview", &Self::SeasonReview}};
    commands.Run(*this, command, args);
}

void SeasonInfoController::ShowBuyPremium(const Ptr<Sprite>& picture) {
    const ItemList& cost = Tables().BuyPremiumBattlePassCost();
    // Without a configured price there is nothing to offer, and cost[0] below would read past the
    // end.
    if (cost.empty()) return;
    Buy::BuyUIController::ShowBuyUI(
        Phrases::Get("L327-Buy"), picture, Format(Phrases::Get("L622-Season"), Own::Season().SeasonId()),
        Phrases::Get("L322-SeasonBuyDes"), cost[0], [](const Pb::PlayerItem& price) {
            // The balance is checked on confirmation, so the dialog also opens for a player who
            // can't afford the pass.
            if (ClientUtil::CheckItemIsEnought(&price, true)) ServiceUtil::BuyPremiumBattlePass();
        });
}

void SeasonInfoController::LevelUp() { ShowBuyLevels(Own::Season().GetSeasonLevel(seasonType)); }

void SeasonInfoController::ShowBuyLevels(std::int32_t level) {
    if (level < Tables().BattlePassMaxLevel)
        SeasonLevelUpController::Show(level, Tables().BattlePassMaxLevel);
    else
        ShowTip("L495-SeasonLvMax");
}

void SeasonInfoController::Display(Pb::PlayerItem item) {
    // Crew members have a view of their own, the one that OnDisable hides; other items go to the
    // general model display.
    if (const auto crew = ConfigManager::Instance()->GetItem(item.id()).As<CrewPrototype>())
        Crew::CrewDataController::ShowCrewInfo(crew, Crew::CrewBtnType::None);
    else
        ClientUtil::ModelDisplay(item);
}

void SeasonInfoController::SeasonBack() {
    if (seasonBackFunc) seasonBackFunc();
}

void SeasonInfoController::SeasonReview() {
    if (seasonReviewFunc) seasonReviewFunc();
}

} // namespace Client::UI::SeasonUI
