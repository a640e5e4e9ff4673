// The two chests of the hall, the medals that battles still give, and the gains of the last battle.

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/Numbers.h"
#include "session/player/BattleReportData.h"
#include "session/player/MessageParts.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/hall/fly/ChestBar.h"
#include "ui/hall/fly/TokenAwardController.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/hall/main/MainController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/player/profile/GrowthSteps.h"
#include "ui/player/profile/ObtainAwardController.h"
#include "ui/shop/reveal/BattleBoxOpeningController.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

constexpr std::int32_t kBlueChest = 1, kStarChest = 0; // as the server numbers them

// The blue chest is not among MainPresenter's widgets, so its icon goes out as a notification
// instead of through Presenter().
void PostChestIcon(std::int32_t item) {
    NotificationCenter::DefaultCenter().PostNotification("RefreshMainChestIcon", item);
}

// Hands out the shared report itself, not a copy: the flights below set its fields to 0 as they
// go, and other counters subtract what is still in it.
BattleReportData& Gains() { return *PlayerData::Instance().ReportData; }

} // namespace

// --- Chests ---

void MainController::ShowChests() {
    // Needs the player's ExtraData to be there already. The 0 seconds at the end put the medals in
    // place without counting or sound.
    PostChestIcon(PlayerData::Instance().ExtraData->token_chest_id());
    Presenter().SetStarChest(
        ClientUtil::GetItemProtSprite(ConfigManager::Instance()->GetOption("star_token_chest_id", 0)));
    ShowObtainableTokens();
    ShowStarTokens(0);
}

// The gains of the last battle are left out: they are added when their flight lands.
void MainController::ShowStarTokens(float seconds) {
    // With 12 medals owned and 3 still to fly, 9 are shown. FirstAward is widened before it is
    // negated, so that even the smallest 32-bit value cannot overflow.
    Presenter().SetStarTokens(
        SaturatingSum(PlayerData::Instance().StarTokens(), -std::int64_t{Gains().FirstAward}), seconds);
}

// Enough tokens send the request to open the chest; too few toggle its tip, so a second click
// closes it again.
void MainController::OnBoxClick() {
    if (PlayerData::Instance().Tokens() >= ChestBar::blueTokens)
        OpenTokenBox(kBlueChest);
    else
        Presenter().ShowActive(MainPresenter::TipType::bluechest);
}

void MainController::OnStarBoxClick() {
    // Compares all the medals owned, including those still to fly, so the chest can open before
    // the bar shows them.
    if (PlayerData::Instance().StarTokens() >= ChestBar::starTokens)
        OpenTokenBox(kStarChest);
    else
        Presenter().ShowActive(MainPresenter::TipType::goldchest);
}

void MainController::OpenTokenBox(std::int32_t index) {
    // Kept for OpenTokenBoxSuccess, which hands it on to the reveal along with the items.
    myIndexs = index;
    ServiceUtil::OpenTokenBox(index);
}

void MainController::OpenTokenBoxSuccess(NotificationArgs& args) {
    const auto answer = args.at(0).As<Ptr<Pb::OpenChestResponse>>();
    // Made from the answer and the message inside it, so that the items share the answer's
    // lifetime instead of being copied.
    const Ptr<Pb::ShowItems> shown(answer, answer->mutable_show_items());
    BattleBox::BattleBoxOpeningController::Open(
        {PartsOf(shown, shown->mutable_items()), myIndexs, std::int32_t{0}});
    // 0 means that no other chest was named: the icon and the stored id stay as they are.
    // Otherwise both change together, so that a later ShowChests posts the same icon again.
    if (answer->next_token_chest_id() == 0) return;
    PostChestIcon(answer->next_token_chest_id());
    PlayerData::Instance().ExtraData->set_token_chest_id(answer->next_token_chest_id());
}

// --- What battles still give ---

void MainController::ShowObtainableTokens() {
    // Writes what is left and the most there can be, such as 15/20. The renewal line is shown
    // while something is missing, and hidden at 20/20.
    const Pb::ObtainableTokenInfo& left = PlayerData::Instance().ExtraData->obtainable_tokens();
    Presenter().SetObtainableTokens(std::to_string(left.obtainable_tokens()) + "/" +
                                        std::to_string(left.max_obtainable_tokens()),
                                    left.obtainable_tokens() < left.max_obtainable_tokens());
    // TokenDownTime schedules itself, so without this each call would add another chain of updates
    // beside the old one.
    CancelCalls("TokenDownTime");
    if (OnlineManager::ServerNowTimestamp() < left.renew_tokens_at()) TokenDownTime();
}

void MainController::TokenDownTime() {
    const std::int64_t end = PlayerData::Instance().ExtraData->obtainable_tokens().renew_tokens_at();
    // Worked out from the end time at each step instead of counted down, so late calls add up to
    // no error. The last run writes 0 and schedules nothing more.
    tokenSecound = std::max(ClientUtil::GetEndSecond(end), 0);
    WriteRenewal();
    if (tokenSecound > 0)
        CallLater("TokenDownTime", ClientUtil::GetNextStep(end), [this] { TokenDownTime(); });
}

void MainController::WriteRenewal() {
    const Pb::ObtainableTokenInfo& left = PlayerData::Instance().ExtraData->obtainable_tokens();
    // A renewal cannot fill beyond the maximum: with 15 of 20 left and a renewal of 10, the text
    // promises 5.
    const std::int32_t gain =
        std::min(SaturatingSum(left.max_obtainable_tokens(), -std::int64_t{left.obtainable_tokens()}),
                 left.renew_tokens());
    // From an hour up the text gets hours and minutes, below it minutes and seconds: 3725 seconds
    // give 1 and 2, while 125 give 2 and 5.
    Presenter().SetRenewal(
        tokenSecound > 3599
            ? Format(Phrases::Get("L56-TokenHour"), tokenSecound / 3600, tokenSecound % 3600 / 60, gain)
            : Format(Phrases::Get("L57-TokenSecound"), tokenSecound / 60, tokenSecound % 60, gain));
}

// --- The gains of the last battle ---

Routine MainController::ShowGains() {
    // Keeps a second call from starting the same flights again while they run. The chain goes from
    // tokens to medals to cups, each landing starting the next, and CheckIsDelockGrowthRoadItem
    // clears the flag at its end.
    if (std::exchange(showsGains, true)) co_return;
    co_await EndOfFrame();
    if (!GetObject()->IsActiveInScene()) co_return; // the gains are shown next time
    const std::int32_t tokens = Gains().ShowAwardCups;
    if (tokens >= 1)
        TokenAwardController::PlayTokenFlyAnim(Presenter().starTokenTran->Position(), tokens, 1000, true, 0,
                                               [self = Ref(this)] { self->FlyStarTokens(); });
    else
        FlyStarTokens();
}

void MainController::FlyStarTokens() {
    // The tokens have landed or there were none, so they are used up before the next stage begins.
    Gains().ShowAwardCups = 0;
    const std::int32_t tokens = Gains().FirstAward;
    if (tokens < 1) {
        FlyCups();
        return;
    }
    TokenAwardController::PlayStarTokenFlyAnim(Presenter().objFirstToken->Position(),
                                               Presenter().targetTokenTran, tokens,
                                               TokenAwardController::AwardType::WinToken, [self = Ref(this)] {
                                                   // FlyCups has to go first: it sets FirstAward to 0,
                                                   // and ShowStarTokens would otherwise still subtract
                                                   // the medals that have just landed.
                                                   self->FlyCups();
                                                   self->ShowStarTokens(0.5f);
                                               });
}

void MainController::FlyCups() {
    Gains().FirstAward = 0;
    // Copied before CheckIsDelockGrowthRoadItem clears the field. A gain flies, a loss goes to the
    // top bar at once without a flight, and 0 leaves the bar alone.
    const std::int32_t cups = Gains().TankCups;
    if (cups < 1) {
        CheckIsDelockGrowthRoadItem();
        if (cups < 0) topCtrl->SetCups();
        return;
    }
    TokenAwardController::PlayStarTokenFlyAnim(Presenter().tankCup->Position(), Presenter().tankCupsTran,
                                               cups, TokenAwardController::AwardType::Cups,
                                               [self = Ref(this)] {
                                                   // Clears TankCups before the top bar is told, since
                                                   // MainTopMenuController subtracts that field from
                                                   // the cups it shows.
                                                   self->CheckIsDelockGrowthRoadItem();
                                                   self->topCtrl->SetCups();
                                               });
}

// Shows a step of the road of cups that was reached since the last time, unless the guide is running, which
// leads there itself.
void MainController::CheckIsDelockGrowthRoadItem() {
    showsGains = false;
    Gains().TankCups = 0;
    PlayerData& player = PlayerData::Instance();
    const std::int32_t now = player.Info()->cups();
    // The new count is remembered even after a loss, so the next gain is measured from the lower
    // number.
    const std::int32_t before = std::exchange(player.GetAwardCups, now);
    if (before >= now) return;
    for (const Ptr<GrowthPrototype>& step : ConfigManager::Instance()->GrowthConfig) {
        // Both ends of the range count. Going from 90 to 120 cups, a step at 80 is passed over and
        // an unclaimed one at 100 is taken.
        if (step->Cups < before || step->Cups > now || GrowthRoad::IsClaimed(*step)) continue;
        if (step->Show && !GameTutorialManager::CurrentStepProcessing())
            GrowthRoad::ObtainAwardController::ShowObtainAward(step);
        // One step at most is dealt with in each call, and the search ends here even if the step
        // was not shown.
        return;
    }
}

} // namespace Client::UI::MainScene
