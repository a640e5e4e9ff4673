/*
 * Runs the main panel of the hall: fills it from the player's data, keeps it current and opens
 * waiting pop-ups one by one. Initialize subscribes to the notifications, fills the panel and
 * starts a clock that ticks every second. ShowSteps does what belongs to an appearance of the hall
 * and runs on enabling and on a full flush, while Refresh renews what depends on the data. Values
 * are read from the shared PlayerData when they are shown and go to the presenter, so a
 * notification mostly just names what to show again. Without a signed-in player the entry points
 * stop early.
 */
#include "ui/hall/main/MainController.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/GameSoundManager.h"
#include "session/player/CrewData.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/NewTanks.h"
#include "session/player/PlayerData.h"
#include "session/player/PopUpData.h"
#include "session/player/chat/ChatData.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/ActivityData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "session/player/team/TeamData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/TokenAwardController.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/pass/SeasonHonorAwardController.h"
#include "ui/shop/ShopMainController.h"
#include "ui/shop/offers/PopUpWindowController.h"
#include "ui/tanks/TankMiNiStage.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

bool IsOpen(const MenuType& menu) { return MainUIMenuManager::Instance().CheckUIIsOpen(&menu, false); }

// Empty without a season, and where the tables lack a level.
MainPresenter::SeasonView SeasonNow() {
    const PlayerData& player = PlayerData::Instance();
    const Ptr<Pb::Season>& season = player.SeasonData->seasonData();
    const SeasonConfig& tables = *ConfigManager::Instance()->SeasonConfigMgr;
    // Also makes sure that back() below has a row to return.
    if (!season || tables.BattlePassLevels.empty()) return {};
    const std::int32_t level = player.SeasonData->GetSeasonLevel();
    // A season id below 1 is shown as 1.
    MainPresenter::SeasonView view{.level = std::to_string(level),
                                   .season =
                                       Format(Phrases::Get("L601-Season"), std::max(season->season_id(), 1))};
    // Compares with the last row, so the table has to be in ascending order of levels. At the top
    // there is no next row to count towards, hence the full bar and the early return.
    if (level >= tables.BattlePassLevels.back()->Level) {
        view.progress = Phrases::Get("L325-LevelMax");
        view.share = 1;
        return view;
    }
    const auto& rows = tables.BattlePassLevelDict;
    // The bar runs from this level's row to the next one's, so a gap at either gives an empty
    // view.
    if (!rows.Contains(level) || !rows.Contains(level + 1)) return {};
    // Experience counts from the season's start, not from the level's. With rows of 300 and 500
    // and 350 points owned, the text is "50/200" and the share 0.25.
    const std::int32_t from = rows.At(level)->Experience;
    const std::int32_t has = player.ItemEntities->GetItemCount(ItemId::BattlePassExp) - from;
    const std::int32_t needs = rows.At(level + 1)->Experience - from;
    view.progress = std::to_string(has) + "/" + std::to_string(needs);
    // Two rows with equal experience would divide by zero.
    view.share = needs > 0 ? static_cast<float>(has) / static_cast<float>(needs) : 0;
    view.showsCoin = true;
    return view;
}

} // namespace

// --- Coming and going ---

void MainController::OnCreate() {
    PanelController::OnCreate();
    // StartBattle compares its tap with this time.
    enteredAt = GetWorld().Time();
    // Undone by Clear in OnDestroy.
    MainUIMenuManager::Instance().StartUp(Ref<MenuBaseController>(this));
    if (const auto guide = GameTutorialManager::Instance()) guide->StarCheckSystemTutorial();
}

void MainController::Initialize() {
    // OnEnable and Refresh make the same test, so without a player the panel subscribes to nothing
    // and shows nothing.
    if (!PlayerData::Instance().Info()) return; // nobody has signed in
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = MainController;
    events.AddObserver(this, "FlushMainUI", &Self::FlushMainUI);
    // Goes straight to FlushAll and so works on an inactive hall too, unlike "FlushMainUI".
    events.AddObserver(this, "FlushTankCupsCnt", &Self::FlushAll);
    events.AddObserver(this, "OnItemsChanged", &Self::OnItemsChanged);
    events.AddObserver(this, "OnAttributesChanged", &Self::ShowPlayerData);
    events.AddObserver(this, "FlushTokenCnt", &Self::ShowObtainableTokens);
    events.AddObserver(this, "OpenTokenBoxSuccess", &Self::OpenTokenBoxSuccess);
    events.AddObserver(this, "FlushModelSelectUI", &Self::FlushModelSelectUI);
    for (const char* const change : {"FlushSocialRedDot", "HandleInvitation", "UpdateLinkedPlayers"})
        events.AddObserver(this, change, &Self::ShowSocialRedPoint);
    for (const char* const change : {"TeamStateChange", "FlushTeamMember", "TeamDissolve"})
        events.AddObserver(this, change, &Self::FollowTeam);
    events.AddObserver(this, "SetBattleExpressionSuccess", &Self::ShowExpression);
    events.AddObserver(this, "OnRefreshMailRedPoint", &Self::OnMailCount);
    events.AddObserver(this, "OnRequestSeasonSuccess", &Self::FlushMainUI); // it may also change the cups
    events.AddObserver(this, "GetShopInfoSuccess", &Self::ShowShopMark);
    events.AddObserver(this, "FlushActivityRedDot", &Self::ShowActivityRedPoint);
    events.AddObserver(this, "DownLoadActivitySuccess", &Self::OnActivities);
    events.AddObserver(this, "OnAdRewardRecived",
                       NotificationHandler0([this] { Presenter().RefreshAdButton(); }));

    ShowPlayerData();
    const PlayerData& player = PlayerData::Instance();
    // Pop-ups are held back until this flag is set; "DownLoadActivitySuccess" then tries them
    // again.
    if (!player.ActivityData->isRequestActivity) ServiceUtil::GetActivityConfig();
    ShowTank(true);
    TokenAwardController::SetCupsAwardBackFunc([this] { OnBoxClick(); });
    ShowGarageRedPoints();
    Presenter().SetMailRedPoint(player.MailData->unReadMailCount);
    CallRepeatedly("DownSeasonTime", 1, 1, [this] { DownSeasonTime(); });
    ServiceUtil::SendReady();
    player.ChatData->CheckSeasonLater();
    ShowExpression();
    // A second later the stage may be gone or another page open, so both are looked up again when
    // the call runs instead of being captured now.
    CallLater("ShowStage", 1, [] {
        if (TankModelStage::Instance && &MainUIMenuManager::Instance().CurrentMenu() == &MenuType::Main)
            TankModelStage::Instance->Show(true);
    });
    // The team's queue began while the player was on his way here.
    if (player.TeamData->isQueued)
        CallLater("ShowQueue", 0,
                  [] { MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::MatchUI); });
}

void MainController::OnEnable() {
    if (PlayerData::Instance().Info()) ShowSteps();
}

void MainController::OnDisable() {
    TokenAwardController::HideCupsAward();
    showsGains = false;
}

void MainController::OnDestroy() {
    PanelController::OnDestroy();
    MainUIMenuManager::Instance().Clear();
}

// Everything here can run repeatedly in one hall's life, as the hall is enabled again or flushed.
void MainController::ShowSteps() {
    TokenAwardController::CreateCupsAward();
    TokenAwardController::SetCupsAwardBackFunc([this] { OnBoxClick(); });
    Presenter().SetTipsActive(MainPresenter::TipType::None);
    FlushModelBtnInfo();
    ShowSocialRedPoint();
    ShowSeasonRedPoint();
    ShowActivityRedPoint();
    ShowBattleButton();
    StartRoutine(ShowGains());
    GameSoundManager::Instance().SwitchBGM("Main", 4);
    ShowShopMark();
    // The small stage is left as it is while a pop-up is open.
    if (TankMiNiStage::Instance && !PopUpBox::PopUpWindowController::PopupUIActive())
        TankMiNiStage::Instance->ShowTankMiNi(false);
    StartRoutine(ShowPopUps());
    Presenter().RefreshAdButton();
}

void MainController::FlushMainUI() {
    // An inactive hall skips this; ShowSteps runs anyway when it is next enabled.
    if (!GetObject()->IsActiveInScene()) return;
    FlushAll();
    ShowSteps();
}

void MainController::FlushAll() {
    // Refresh takes its arguments by reference, so even an empty list needs a variable.
    Arguments none;
    Refresh(none);
}

void MainController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (!PlayerData::Instance().Info()) return;
    ShowPlayerData();
    TokenAwardController::SetCupsAwardBackFunc([this] { OnBoxClick(); });
    ShowGarageRedPoints();
    Presenter().SetMailRedPoint(PlayerData::Instance().MailData->unReadMailCount);
    if (TankModelStage::Instance) TankModelStage::Instance->ChangeModelBackGround(0);
    // A refresh may come often, so the tank that is already there isn't sent on its run again.
    ShowTank(false);
    ShowExpression();
}

// --- What is shown ---

void MainController::ShowPlayerData() {
    ShowChests();
    ShowSeason();
}

// Without "alwaysRuns", the tank makes its demo run only when it is another one than before.
void MainController::ShowTank(bool alwaysRuns) {
    const auto& stage = TankModelStage::Instance;
    if (!stage) return;
    const std::int32_t current = PlayerData::Instance().CurrentTankId();
    // Called even if the tank is the same; only the run depends on a change. With tank 7
    // remembered, a refresh with 7 just creates it, and one with 9 also lets it run.
    stage->CreateTank(current, -1, false);
    // Behind the guide's first words nobody would see it drive in, only the empty ground.
    if ((alwaysRuns || current != tankId) && !GameTutorialManager::CurrentStepProcessing())
        stage->PlayTankAnimation();
    // Remembered even if the guide held back the run, so a later refresh doesn't make up for it.
    tankId = current;
}

// Without a team, the player's own mode is shown again. That of a team comes with "FlushModelSelectUI".
void MainController::FollowTeam() {
    ShowBattleButton();
    if (!PlayerData::Instance().Info()->has_joined_team()) FlushModelBtnInfo();
}

void MainController::ShowBattleButton() {
    // Comes before the branch, because it is needed with and without a team.
    Presenter().SetBossModeData();
    const PlayerData& player = PlayerData::Instance();
    if (!player.Info()->has_joined_team()) {
        Presenter().SetBattleButton(Phrases::Get("L12-Battle"), false);
        return;
    }
    // The text names what the next tap does: a ready player is offered to cancel, matching the
    // switch in SetReady.
    const bool ready = player.TeamData->IsReady();
    Presenter().SetBattleButton(Phrases::Get(ready ? "L18-Cancle" : "L364-ReadyBattle"), ready);
}

void MainController::ShowGarageRedPoints() {
    const PlayerData& player = PlayerData::Instance();
    Presenter().SetGarageRedPoint(player.GetGarageRedCount(), NewTanks::HasAny());
    Presenter().SetCrewRedPoint(player.CrewData->GetCrewRedDot());
}

void MainController::ShowSocialRedPoint() {
    // One open page is enough for a count, since OpenSocial falls back to the friends when the
    // group page is locked. Only with both locked is the button shown as locked.
    if (!IsOpen(MenuType::GroupMainUI) && !IsOpen(MenuType::FriendUI)) {
        Presenter().SetGroupRedPoint(0, true);
        return;
    }
    const PlayerData& player = PlayerData::Instance();
    // Both kinds share one number: two invitations and three new notices show 5. The cast keeps
    // the sum signed.
    const auto invitations = static_cast<std::int32_t>(player.FriendData->FriendInvitations().size());
    Presenter().SetGroupRedPoint(invitations + player.GroupData->GetNewNoticeCount(), false);
}

void MainController::ShowActivityRedPoint() {
    Presenter().SetActivityRedPoint(PlayerData::Instance().ActivityData->ActivityRedDot());
}

void MainController::ShowShopMark() {
    Presenter().SetShopMark(PlayerData::Instance().ShopData->GetShopRedDotType());
}

void MainController::OnMailCount(NotificationArgs& args) {
    // The notification carries the new count as its first argument, an int32; MailData isn't read
    // here.
    Presenter().SetMailRedPoint(args.at(0).As<std::int32_t>());
}

void MainController::OnItemsChanged(NotificationArgs&) {
    ShowStarTokens(0);
    ShowGarageRedPoints();
}

void MainController::ShowExpression() {
    if (!IsOpen(MenuType::BattleExpression)) {
        Presenter().SetExpression(false, nullptr);
        return;
    }
    const Ptr<TankEntity> tank = PlayerData::Instance().CurrentTankEntity();
    // Zero stands for no expression. The tank's own first choice wins, then the first one of its
    // prototype; without a tank or with both lists empty it stays zero, and the button is shown
    // without a picture.
    std::int32_t first = 0;
    if (tank && !tank->BattleExpressions().empty())
        first = tank->BattleExpressions().Get(0);
    else if (tank && tank->Prototype() && !tank->Prototype()->BattleExpressions.empty())
        first = tank->Prototype()->BattleExpressions.front();
    Presenter().SetExpression(true, first > 0 ? ClientUtil::GetItemProtSprite(first) : nullptr);
}

// --- The season ---

void MainController::ShowSeason() {
    if (GetObject()->IsActiveInScene()) Presenter().SetSeason(SeasonNow());
}

void MainController::ShowSeasonRedPoint() {
    if (!GetObject()->IsActiveInScene()) return;
    // The bar is renewed along with the mark, so callers needn't ask for both.
    ShowSeason();
    const SeasonData& season = *PlayerData::Instance().SeasonData;
    // The same two conditions as in OpenSeason, so no count invites to a page that wouldn't open.
    const bool locked = !season.IsCanEnterSeason() || !IsOpen(MenuType::Season);
    Presenter().SetSeasonRedPoint(locked ? 0 : season.SeasonRedDot(), locked);
}

// Seasons, offers and days end while the client is open, whatever screen lies over the hall.
void MainController::DownSeasonTime() {
    const PlayerData& player = PlayerData::Instance();
    // Kept up to date before the test for a connection, so it runs on offline.
    seasonDownTime = ClientUtil::GetEndSecond(player.SeasonData->RefreshTime());
    const std::uint32_t activities = player.ActivityData->Changes();
    // Compares and stores in one step: with 4 shown and 5 now, the mark is drawn once, and a
    // second later the values are equal again.
    if (std::exchange(shownActivities, activities) != activities) ShowActivityRedPoint();
    // Must stay ahead of the TakeRenewal calls: nothing is taken while its request couldn't be
    // sent.
    if (!OnlineManager::IsConnected()) return;
    if (player.SeasonData->TakeRenewal()) ServiceUtil::GetSeasonInfo();
    if (player.ActivityData->TakeRenewal()) ServiceUtil::GetActivityConfig();
    if (player.ShopData->TakeRenewal())
        ServiceUtil::GetShopInfo(Shop::ShopMainController::GetSendServiceIds());
}

// --- Pop-ups ---

void MainController::OnActivities() {
    if (!GetObject()->IsActiveInScene()) return;
    ShowActivityRedPoint();
    ShowSeasonRedPoint(); // its count includes tasks that are there for a day
    ShowPopUpWindow();
}

// Waits for the end of the frame: the guide goes first, and it can only begin once the hall has opened.
Engine::Routine MainController::ShowPopUps() {
    co_await Engine::EndOfFrame{};
    ShowPopUpWindow();
}

// Windows open over the hall only: the queue for a battle may open in this very moment.
void MainController::ShowPopUpWindow() {
    const PlayerData& player = PlayerData::Instance();
    // Tested at each call, because time passes between a window and the one that follows it.
    if (!GetObject()->IsActiveInScene() || player.TeamData->isQueued) return;
    if (!player.ActivityData->isRequestActivity) return;
    if (PopUpBox::PopUpWindowController::PopupUIActive()) return; // the next one follows when it is closed
    if (const auto guide = GameTutorialManager::Instance()) guide->BeginNextStep();
    // The list itself may be missing, which counts like an empty one.
    RecordList<PopupPrototype>* const waiting = player.PopUpData->PopupPrototypeList();
    if (waiting && !waiting->empty()) {
        // Held by its own pointer, so it outlives the removal from the list. The removal comes
        // before the window opens, so a further call already finds the next one.
        const Ptr<PopupPrototype> next = waiting->front();
        waiting->erase(waiting->begin());
        // Closing a window calls this method again, so three waiting records open one after the
        // other. The hall can be destroyed in the meantime, hence the test of the reference. The
        // season's honor award has its turn once the list is empty.
        PopUpBox::PopUpWindowController::ShowPopUpWindow(next, [self = Ref(this)] {
            if (self) self->ShowPopUpWindow();
        });
    } else if (player.SeasonData->CheckSeasonHonorAwardIsPopUp()) {
        SeasonUI::SeasonHonorAwardController::ShowSeasonHonorAward();
    }
}

} // namespace Client::UI::MainScene
