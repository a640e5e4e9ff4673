/*
 * Shows the pass as a scrolling list of levels with one milestone beside it, and turns taps into
 * claims or item details. FlushUI looks up the pass, fills the list, measures where the levels
 * come into sight and draws the milestone, in that order: measuring needs the filled list, and the
 * milestone needs curLevel. Scrolling finds the nearest level in those measurements and moves the
 * milestone on. Claims and purchases go to the server, whose notifications bring the redraw. List
 * and milestone share selectLevel, selectItemId and selectsPremium, so a reward is marked in both.
 */
#include "ui/season/pass/SeasonAwardController.h"

#include <algorithm>
#include <cmath>

#include "data/config/ConfigManager.h"
#include "engine/ui/ScrollView.h"
#include "session/player/Own.h"
#include "session/player/season/SeasonData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/season/pass/LevelPrice.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::Ref;

namespace Client::UI::SeasonUI {

namespace {

constexpr float kMilestoneWidth = 245;

} // namespace

void SeasonAwardController::OnCreate() {
    PanelController::OnCreate();
    const auto scroll = listView->Get<Engine::ScrollView>();
    scroll->moved.Add(Ref<Component>(this),
                      [this](const Engine::Vector2& position) { OnScrolled(position); });
}

void SeasonAwardController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = SeasonAwardController;
    events.AddObserver(this, "OnRequestSeasonSuccess", &Self::OnRequestSeasonSuccess);
    events.AddObserver(this, "ReceiveBattlePassRewardSuccess", &Self::ReceiveBattlePassRewardSuccess);
    events.AddObserver(this, "BuyPremiumBattlePassSuccess", &Self::BuyPremiumBattlePassSuccess);
    events.AddObserver(this, "BuyBattlePassLevelSuccess", &Self::BuyBattlePassLevelSuccess);
}

void SeasonAwardController::Refresh(Arguments&) {
    canScrollRect = false; // filling the list scrolls it, too
    selectLevel = selectItemId = 0;
    awardItem = nullptr;
    FlushUI();
    StartRoutine(AllowSelection());
}

// Until the frame has ended, scroll events may move the milestone but not select its reward.
Engine::Routine SeasonAwardController::AllowSelection() {
    co_await Engine::EndOfFrame();
    canScrollRect = true;
}

void SeasonAwardController::ShowSeason(bool isCurrent) {
    Own::Season().isCurrentSeason = isCurrent;
    Arguments none;
    Refresh(none);
}

// --- the list

void SeasonAwardController::FlushUI() {
    const Ptr<Pb::PlayerSeasonData>& player = Own::Season().PlayerSeason();
    const Ptr<BattlePassPrototype> before = battlePass;
    battlePass =
        player
            ? ConfigManager::Instance()->SeasonConfigMgr->GetBattlePassPrototype(player->season_instance_id())
            : nullptr;
    if (before && before != battlePass) flushScrollRect = true; // the player has another level there
    CreateNormalSeason();
    CalculateIconMidelPosition();
    // The false keeps this first drawing from selecting the milestone's reward.
    CreateCurMaxSeasonData(GetSelectLevel(curLevel), false);
    infoCtrl->Refresh(eSeasonType::SeasonAward,
                      Own::Season().isCurrentSeason ? Own::Season().seasonData() : nullptr);
    infoCtrl->RegistSeasonBtnEvent([this] { ShowSeason(true); }, [this] { ShowSeason(false); });
}

void SeasonAwardController::CreateNormalSeason() {
    Presenter().SetOnceKeyGet(Own::Season().GetSeasonAwardRedDot() >= 1);
    const bool isOnSale = Own::Season().isCurrentSeason && Own::Season().IsCanEnterSeason();
    Presenter().SetLocked(!Own::Season().isBuyPremium(), isOnSale);
    Presenter().OfferLevels(isOnSale);
    curLevel = Own::Season().GetSeasonLevel(eSeasonType::SeasonAward);
    const auto rows = MakePtr<std::vector<Value>>();
    if (battlePass)
        for (BattlePassLevel& row : battlePass->Levels)
            rows->emplace_back(Ptr<BattlePassLevel>(battlePass, &row));
    // The start is the entry of the player's level, counted from 0: level 5 gives 4, and level 0
    // stays at 0. flushScrollRect goes with it and is cleared right after, so later redraws don't
    // ask for the jump again.
    listView->SetData(rows, flushScrollRect, std::max(curLevel - 1, 0),
                      [this](const Ref<QRVListView::IUListItemView>& cell, const Value& row) {
                          Draw(cell->Get<SeasonIconController>(), row.As<Ptr<BattlePassLevel>>(), selectLevel,
                               selectItemId);
                      });
    flushScrollRect = false;
}

// Serves the list's cells and the milestone alike, so taps do the same in both. Level and item are
// passed in because they may belong to a reward that is only about to be selected.
void SeasonAwardController::Draw(const Ref<SeasonIconController>& cell, const Ptr<BattlePassLevel>& row,
                                 std::int32_t level, std::int32_t item) {
    cell->FlushSeasonIcon(
        row, curLevel,
        [this](std::int32_t on, const Pb::PlayerItem& tapped, const Icon& icon, bool isPremium) {
            OnItemClick(on, tapped, icon, isPremium);
        },
        [this](std::int32_t on, bool isPremium, const Ptr<BattlePassLevel>& tapped) {
            OnGroundClick(on, isPremium, tapped);
        },
        level, item, [this](const Icon& icon) { awardItem = icon; });
    // FlushSeasonIcon compares level and item only; this corrects the marks where standard and
    // premium rewards hold the same item.
    ShowSelection(*cell->GetObject());
}

// The selected reward may be in the list and in the milestone beside it, and a level may give the same item
// in both passes. Hidden icons are included, as the reveal of a claimed reward may cover this screen.
void SeasonAwardController::ShowSelection(Engine::Object& where) const {
    for (const Icon& icon : where.GetAllInChildren<AwardIconController>(true))
        icon->SetIconSelectActive(icon->Level() == selectLevel && icon->PlayerItem().id() == selectItemId &&
                                  icon->IsPremium() == selectsPremium);
}

// Stores for each level the scroll position, from 0 to 1, at which it begins to show at the
// window's end. With a window of 800 and a content of 2000, 1200 are hidden; a level that starts
// at 1400 gets (1400 - 800) / 1200 = 0.5, and one that starts at 800 or before gets 0. The list
// must be filled by then, as its content is measured.
void SeasonAwardController::CalculateIconMidelPosition() {
    scrollPosDic.Clear();
    // With no milestone chosen, the next scroll event draws one even if it is the same as before.
    curSelectLevel = -1;
    scrollRectSizeX = Engine::Rectangle::Need(*listView->GetObject()).Width();
    if (!battlePass) return;
    const float hidden = listView->GetContentSize().x - scrollRectSizeX;
    for (std::size_t i = 0; i < battlePass->Levels.size(); ++i) {
        const float end = listView->GetContentIndexSize(static_cast<std::int32_t>(i) - 1).x;
        scrollPosDic.Set(battlePass->Levels[i].Level,
                         hidden > 0 ? std::clamp((end - scrollRectSizeX) / hidden, 0.0f, 1.0f) : 0);
    }
}

// --- the milestone

std::int32_t SeasonAwardController::GetSelectLevel(std::int32_t level) {
    // Rounds up to a multiple of 10 by integer division: 1 and 10 give 10, 11 gives 20, and 0
    // stays 0.
    return (level + kMilestone - 1) / kMilestone * kMilestone;
}

void SeasonAwardController::OnScrolled(const Engine::Vector2& position) {
    // The window may have got another shape.
    if (Engine::Rectangle::Need(*listView->GetObject()).Width() != scrollRectSizeX)
        CalculateIconMidelPosition();
    // The stored places lie between 0 and 1, so no two are further apart than this.
    float best = 1;
    std::int32_t nearest = 0;
    for (const auto& [level, place] : scrollPosDic) {
        const float distance = std::abs(position.x - place);
        // At equal distance the later entry wins. At the list's start, all levels that begin
        // inside the window have place 0, and the last of them is taken.
        if (distance > best) continue;
        best = distance;
        nearest = level;
    }
    const std::int32_t milestone = GetSelectLevel(nearest);
    // Scroll events come in numbers; the cell is drawn only when the milestone changes.
    if (milestone == curSelectLevel) return;
    curSelectLevel = milestone;
    CreateCurMaxSeasonData(milestone, true);
}

// With isSelected the milestone's first premium reward is selected too, provided that it has one
// and canScrollRect is set. A negative milestone leaves the cell as it is.
void SeasonAwardController::CreateCurMaxSeasonData(std::int32_t milestone, bool isSelected) {
    if (milestone < 0) return;
    const auto row = battlePass ? std::ranges::find(battlePass->Levels, milestone, &BattlePassLevel::Level)
                                : std::vector<BattlePassLevel>::iterator();
    // Without a pass the iterator belongs to no vector and must not be compared, so battlePass is
    // tested first.
    const bool isThere = battlePass && row != battlePass->Levels.end();
    seasonIconCtrl->GetObject()->SetActive(isThere);
    shownMilestone = isThere ? milestone : -1;
    if (!isThere) return;
    const ItemList& rewards = row->PremiumRewards;
    const bool selects = isSelected && canScrollRect && !rewards.empty();
    // When the milestone is to be selected, the fields still hold the old selection here.
    // ShowItemDetail below sets them and marks the icons again.
    Draw(seasonIconCtrl, {battlePass, &*row}, selects ? milestone : selectLevel,
         selects ? rewards[0].id() : selectItemId);
    // Draw has sized the cell by its number of columns, so the fixed width has to come after it.
    seasonIconCtrl->SetIconSize(kMilestoneWidth);
    seasonIconCtrl->SetRedIconActive();
    if (selects)
        ShowItemDetail(milestone, rewards[0], seasonIconCtrl->GetAwardIconController(rewards[0].id()), true);
}

// --- rewards

bool SeasonAwardController::CheckIsCanGetAward(std::int32_t level, bool isPremium) const {
    // At level 12, the standard reward of level 12 can be claimed once, its premium one only with
    // premium bought; level 13 gives neither yet.
    if (level > curLevel) return false;
    return isPremium ? Own::Season().isBuyPremium() && !Own::Season().IsGetPremiumPassRewards(level)
                     : !Own::Season().IsGetStandardPassRewards(level);
}

// A tap on a claimable reward requests it at once and shows no details. The icon changes only when
// the server's answer redraws the cells.
void SeasonAwardController::OnItemClick(std::int32_t level, const Pb::PlayerItem& item, const Icon& icon,
                                        bool isPremium) {
    if (CheckIsCanGetAward(level, isPremium))
        ServiceUtil::ReceiveBattlePassReward(isPremium, level);
    else
        ShowItemDetail(level, item, icon, isPremium);
}

// A tap beside the icons can claim as well, but shows no details, as it names no item. The check
// for rewards keeps a level that has none in this row from sending a request.
void SeasonAwardController::OnGroundClick(std::int32_t level, bool isPremium,
                                          const Ptr<BattlePassLevel>& row) {
    const bool isEmpty = (isPremium ? row->PremiumRewards : row->NormalRewards).empty();
    if (!isEmpty && CheckIsCanGetAward(level, isPremium))
        ServiceUtil::ReceiveBattlePassReward(isPremium, level);
}

void SeasonAwardController::ShowItemDetail(std::int32_t level, const Pb::PlayerItem& item, const Icon& icon,
                                           bool isPremium) {
    infoCtrl->ShowItemDetailedInfo(item, level, isPremium);
    selectLevel = level;
    selectItemId = item.id();
    selectsPremium = isPremium;
    awardItem = icon;
    // Covers the list and the milestone together and reads the fields set above, so it has to come
    // last.
    ShowSelection(*GetObject());
}

// --- what the server has answered

void SeasonAwardController::OnRequestSeasonSuccess() {
    // A new pass has no selected reward yet.
    if (GetObject()->IsActiveInScene()) ShowSeason(Own::Season().isCurrentSeason);
}

void SeasonAwardController::ReceiveBattlePassRewardSuccess() {
    // Uses curLevel as it stands, since CreateNormalSeason reads it anew only afterwards. If no
    // milestone is shown, -1 leaves the cell hidden.
    CreateCurMaxSeasonData(shownMilestone, false);
    CreateNormalSeason();
    infoCtrl->FlushSeasonLevel();
}

void SeasonAwardController::BuyPremiumBattlePassSuccess() {
    // The unlock screen opens only over this one, while the redraw below happens in either case.
    if (GetObject()->IsActiveInScene())
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SeasonUnLock, {true, curLevel, 0});
    ReceiveBattlePassRewardSuccess();
}

void SeasonAwardController::BuyBattlePassLevelSuccess() {
    curLevel = Own::Season().GetSeasonLevel(eSeasonType::SeasonAward); // the milestone shows it too
    ReceiveBattlePassRewardSuccess();
}

// --- what the player does

void SeasonAwardController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = SeasonAwardController;
    // Built once for all instances; the keys are the commands that SeasonAwardPresenter sends.
    static const Commands<Self> commands{
        {"buy", &Self::Buy}, {"levelup", &Self::LevelUp}, {"oncekeyget", &Self::OnceKeyGet}};
    commands.Run(*this, command, args);
}

void SeasonAwardController::Buy() {
    if (Own::Season().isCurrentSeason) SeasonInfoController::ShowBuyPremium(Presenter().PassPicture());
}

void SeasonAwardController::LevelUp() { SeasonInfoController::ShowBuyLevels(curLevel); }

// The button is only dimmed when nothing can be claimed, so a click may still arrive and is
// checked here.
void SeasonAwardController::OnceKeyGet() {
    if (Own::Season().GetSeasonAwardRedDot() > 0 && Own::Season().PlayerSeason())
        ServiceUtil::OneClickBattlePass(Own::Season().PlayerSeason()->season_instance_id());
}

} // namespace Client::UI::SeasonUI
