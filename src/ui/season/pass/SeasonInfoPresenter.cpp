/*
 * Fills the season block from what its callers hand over: title and countdown, level and
 * experience bar, and the showcased award. SetSeasonName starts or cancels the repeated call
 * "Countdown", which works from endTime. FlushMaxAwardInfo keeps its row, so that closing the
 * detail of a reward can fill the place again. Clicks go out through Send as commands, and only
 * the about box and the two review buttons are also switched here.
 */
#include "ui/season/pass/SeasonInfoPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/TouchInput.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/timing/Date.h"
#include "session/player/Own.h"
#include "session/player/season/SeasonData.h"
#include "ui/hall/main/RedPoint.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::SeasonUI {

namespace {

constexpr const char* kCalm = "ffffff";
constexpr const char* kUrgent = "ff2a00";

} // namespace

void SeasonInfoPresenter::Initialize() {
    // The members are read at the click, so the award filled in last is the one sent.
    TankRotate->RegistClickEvent([this] { Send("BigAward", bigAwardItem, bigAwardLevel); });
    ShowAbout(false);
    if (!particleFX) particleFX = FXManager::Instance().CreateUIFX(uifxName, seasonTran);
    ShowLevelUpEffect(false);
}

// --- which season

void SeasonInfoPresenter::SetSeasonName(const Pb::Season* season, std::int32_t seasonId) {
    // An id above 0 without a record still gets its title and name, but no countdown.
    const bool isKnown = seasonId > 0;
    for (const auto& object : {sldObj, seasonExpObj, buyLevelObj})
        object->SetActive(season && isKnown);
    // A countdown left over from the season shown before would write over the texts set below.
    CancelCalls("Countdown");
    seasonTitleTxt->SetText(isKnown ? Format(Phrases::Get("L313-Season"), seasonId)
                                    : Phrases::Get("L549-SeasonNotOpen"));
    const auto prototype =
        isKnown ? ConfigManager::Instance()->SeasonConfigMgr->GetSeasonPrototype(seasonId) : nullptr;
    seasonNameTxt->SetText(prototype ? Format(Phrases::Get("Season_Theme"),
                                              ConfigManager::Instance()->GetLocalization(prototype->Theme))
                                     : "");
    dayObj->SetActive(false);
    // Stays only without a record; otherwise ShowSeasonTime replaces it at once.
    seasonDownTime->SetText(isKnown ? Phrases::Get("L701-SeasonEnd") : "");
    if (season && isKnown) ShowSeasonTime(*season);
}

void SeasonInfoPresenter::ShowSeasonTime(const Pb::Season& season) {
    endTime = season.end_at();
    const DateTime start = Date::ToLocalTime(season.start_at()), end = Date::ToLocalTime(endTime);
    seasonDownTime->SetText(
        Format(Phrases::Get("L719-DownTime"), start.Year(), start.Month(), end.Year(), end.Month()));
    dayObj->SetActive(true);
    // The call has to be registered before ShowCountdown runs directly: that method cancels it by
    // name, and a call registered afterwards would go on for a season that is over.
    CallRepeatedly("Countdown", 1, 1, [this] { ShowCountdown(); });
    ShowCountdown(); // which ends it if the season is over
}

void SeasonInfoPresenter::ShowCountdown() {
    constexpr std::int64_t kSoon = 5;
    const TimeSpan left = ClientUtil::GetTimeSpan(endTime);
    // Reached in the middle of a countdown too, so the block changes to the ended season without a
    // new SetSeasonName.
    if (left.milliseconds <= 0) {
        CancelCalls("Countdown");
        dayObj->SetActive(false);
        return seasonDownTime->SetText(Phrases::Get("L580-SeasonEnd"));
    }
    // With 6 days left the text is calm, with 5 it is urgent. Below one day the remaining time
    // replaces the number of days.
    const std::int64_t days = left.Days();
    dayTxt->SetText(ClientUtil::SetTextColor(days > kSoon ? kCalm : kUrgent,
                                             days >= 1 ? Format(Phrases::Get("L615-Day"), days)
                                                       : ClientUtil::ShowRmainTime(endTime)));
}

void SeasonInfoPresenter::ShowAbout(bool on) {
    aboutObj->SetActive(on);
    jiaoObj->SetActive(on);
}

void SeasonInfoPresenter::OnFrame() {
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (!input.PointerWentDown() || !aboutObj->IsActive()) return;
    // A press on nothing closes the box as well. A press on "AboutSeason" is left alone here.
    const Ref<Object> selected = input.Selected();
    if (!selected || selected->Name() != "AboutSeason") ShowAbout(false);
}

void SeasonInfoPresenter::SetSeasonReviewBackActive(bool review, bool back) {
    seasonReviewObj->SetActive(review);
    seasonBackObj->SetActive(back);
    MainScene::ShowRedPoint(reviewRedDotObj, reviewTxt, Own::Season().GetLastSeasonRedDot());
}

void SeasonInfoPresenter::OnSeasonReviewClick() {
    Send("SeasonReview");
    SetSeasonReviewBackActive(false, true);
}

void SeasonInfoPresenter::OnSeasonBackClick() {
    Send("SeasonBack");
    SetSeasonReviewBackActive(true, false);
}

// --- level and experience

void SeasonInfoPresenter::SetSeasonLevel(std::int32_t level, bool canBuyPremium) {
    oldLevel = level;
    seasonNumTxt->SetText(std::to_string(level));
    buyBtnObj->SetActive(canBuyPremium);
}

void SeasonInfoPresenter::SetSeasonExp(const std::string& text, float share, float time, bool levelUp) {
    awardNumTxt->SetText(text);
    // A fill still running from an earlier call would go on moving the bar away from the new
    // share.
    Tweens::Stop(fillImg);
    // Without a duration the bar jumps to the share, and no sound is played.
    if (time <= 0) return fillImg->SetFill(share);
    GetWorld().Part<Sounds>().Play(UIAudioName::AccountPlayerExp);
    if (!levelUp) {
        Tweens::Fill(fillImg, share, {.seconds = time});
        return;
    }
    // With a time of 1 and a share of 0.3 the bar fills up in 0.5 seconds, drops to 0 and reaches
    // 0.3 in the other 0.5.
    const float half = time / 2;
    Tweens::Fill(fillImg, 1, {.seconds = half, .atEnd = [bar = fillImg, share, half] {
                                  bar->SetFill(0);
                                  Tweens::Fill(bar, share, {.seconds = half});
                              }});
}

void SeasonInfoPresenter::ShowLevelUpEffect(bool on) {
    if (!particleFX) return;
    if (on)
        particleFX->Play();
    else
        particleFX->Hide();
}

// --- the awards that the season shows off

void SeasonInfoPresenter::ShowAwards(bool on) {
    awardObj->SetActive(on);
    awardDisplayObj->SetActive(!on);
}

// A missing row, or one without premium rewards, hides lock, model and icon and resets the award
// to level 0. Only the first premium reward is showcased.
void SeasonInfoPresenter::FlushMaxAwardInfo(const Ptr<BattlePassLevel>& row) {
    battlePassLevel = row;
    const bool isThere = row && !row->PremiumRewards.empty();
    bigAwardLevel = isThere ? row->Level : 0;
    bigAwardItem = isThere ? row->PremiumRewards[0] : Pb::PlayerItem();
    const Ptr<ItemPrototype> item = isThere ? ConfigManager::Instance()->GetItem(bigAwardItem.id()) : nullptr;
    // Tanks and decorations appear as models, all other items as a flat icon.
    const bool isModel = item && (item->IsTank() || item->IsDecoration());
    lockTxt->GetObject()->SetActive(isThere);
    lockImg->GetObject()->SetActive(isThere);
    rawImage->SetActive(isModel);
    bigAwardIcon->GetObject()->SetActive(item && !isModel);
    if (!item) return;
    ShowBigAwardState(row->Level);
    if (item->IsHallScene())
        bigAwardIcon->SetImageScaleNativeSize(ClientUtil::GetSprite("Hall", item->Icon));
    else
        bigAwardIcon->SetImageScale(ClientUtil::GetItemProtSprite(item->Id));
    if (awardDisplayObj->IsActive()) return; // the stage shows the reward in detail
    staged = isModel ? item : nullptr;
    ShowStage();
}

// The player's level in the present season counts, also for the last season's award.
void SeasonInfoPresenter::ShowBigAwardState(std::int32_t level) {
    // An award of level 30 stays locked for a player at level 29 and opens at exactly 30.
    if (Own::Season().GetSeasonLevel() < level) {
        lockTxt->SetText(Format(Phrases::Get("L488-LvUp"), level));
        return lockImg->SetSprite(lockSpArr.at(2));
    }
    const bool isClaimed = Own::Season().IsGetPremiumPassRewards(level);
    const bool canClaim = !isClaimed && Own::Season().isBuyPremium();
    lockTxt->SetText(Phrases::Get(isClaimed ? "L458-AllReadyGet" : canClaim ? "L508-CanGet" : "L585-BuyPre"));
    // The order is that of lockSpArr: 0 claimed, 1 to be claimed, 2 locked. A level reached
    // without the premium pass still shows the lock, with the text about buying.
    lockImg->SetSprite(lockSpArr.at(isClaimed ? 0 : canClaim ? 1 : 2));
}

void SeasonInfoPresenter::ShowStage() {
    if (staged && GetObject()->IsActiveInScene()) ClientUtil::ShowNiMiStage(*staged);
}

// The order matters: ShowAwards hides the detail first, since FlushMaxAwardInfo leaves the stage
// alone while the detail is active.
void SeasonInfoPresenter::OnCloseInfoClick() {
    ShowAwards(true);
    FlushMaxAwardInfo(battlePassLevel);
    Send("CloseInfo");
}

} // namespace Client::UI::SeasonUI
