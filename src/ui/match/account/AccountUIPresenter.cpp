/*
 * Plays the account panel after a battle as a chain of timed steps: first the result and the tank,
 * then experience, tokens, honor points and at last the buttons. FlushUI stops an old run, takes
 * the present time as the start and hides the parts; from there the steps fill their texts, show
 * their objects and plan what follows through After. They share report, modeType, heldDoublers and
 * due, so FlushUI has to come first. PlayerData already holds the sums after the battle, so the
 * values before it are worked out backwards from the report.
 */
#include "ui/match/account/AccountUIPresenter.h"

#include <algorithm>
#include <cstdlib>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/util/Numbers.h"
#include "program/bridges/TrackEventManager.h"
#include "session/player/PlayerData.h"
#include "ui/battle/flow/BattleFlowController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/match/end/BattleTitle.h"

using Engine::Phrases;
using Engine::Ref;
using Engine::Tweens;
using Engine::Vector3;

namespace Client::UI::Account {

namespace {

std::string Number(std::int64_t value) { return std::to_string(value); }

// An unknown result gives an empty text, just as ShowResult gives it no background.
std::string ResultWord(std::int32_t result) {
    switch (result) {
    case Pb::Win: return Phrases::Get("L41-Win");
    case Pb::Even: return Phrases::Get("L49-Draw");
    case Pb::Lose: return Phrases::Get("L42-Failed");
    default: return {};
    }
}

} // namespace

// The old steps go first, since they would write into the same objects. due must be set before the
// first After, which counts from it. PlayUIAnim hides topObj and leftObj too, so it has to run
// before ShowTankInfo shows them again.
void AccountUIPresenter::FlushUI(const Ptr<Pb::PbBattleReport>& battleReport) {
    StopAnim();
    due = GetWorld().Time();
    PlayUIAnim();
    ShowTankInfo(battleReport);
}

void AccountUIPresenter::StopAnim() {
    for (Engine::TweenHandle& step : steps)
        step.Stop();
    steps.clear();
}

void AccountUIPresenter::PlayUIAnim() {
    for (const Ref<Engine::Object>& area :
         {topObj, ExpAwardBg, medalAwardObj, TryObj, ExitObj, leftObj, teamObj, honorObj})
        area->SetActive(false);
}

// --- the battle and the tank

void AccountUIPresenter::ShowTankInfo(const Ptr<Pb::PbBattleReport>& battleReport) {
    // Rewards and IsWon read through this pointer without a check, so it is set before the rest
    // and must not be null. FlushTopUIInfo comes next because it sets modeType, on which IsStorm
    // in ShowResult depends.
    report = battleReport;
    FlushTopUIInfo();
    leftObj->SetActive(true);
    ShowResult();
    ShowTank();
    // Both waits count from the same due, as After itself doesn't move it: with a start at 10 s
    // these steps run at 10.5 s and 11 s, not at 11.5 s.
    After(0.5f, [this] {
        Pop(tankCupsObj);
        Pop(killNumObj);
        tankTitleCtrl->GetObject()->SetActive(true);
        if (const Ptr<TankEntity> tank = PlayerData::Instance().CurrentTankEntity())
            tankTitleCtrl->SetTankAnim(tank->Cups());
    });
    After(1, [this] { ShowExpAwardUI(); });
}

void AccountUIPresenter::FlushTopUIInfo() {
    topObj->SetActive(true);
    const BattleTitle battle(report->channel().battle_id());
    modelNameTxt->SetText(battle.mode);
    sceneNameTxt->SetText(battle.map);
    modelIconImg->SetSprite(battle.icon);
    modeType = ClientUtil::GetSpproximateBattleModeId(battle.modeId);
    bossTypeImg->SetActive(modeType == BattleModeId::Boss);
    if (modeType == BattleModeId::Boss) bossTypeDesTxt->SetText(Battle::BattleFlowController::bossModeDes);
    winMedalOnj->SetActive(false);
}

void AccountUIPresenter::ShowResult() {
    const std::int32_t result = report->personal().result();
    // The distance from Pb::Lose is the index, so a defeat takes picture 0. A value outside the
    // range gets no picture and doesn't reach at(), which would throw.
    const Ptr<Engine::Sprite> background = result >= Pb::Lose && result <= Pb::Win
                                               ? resultBgArr.at(static_cast<std::size_t>(result - Pb::Lose))
                                               : nullptr;
    resultBg1->SetSprite(background);
    resultBg2->SetSprite(background);
    winObj->SetActive(!IsStorm() && result == Pb::Win);
    failObj->SetActive(!IsStorm() && result == Pb::Lose);
    // Goes with a draw, whatever its name says; failObj is the one for a defeat.
    defeatObj->SetActive(!IsStorm() && result == Pb::Even);
    rankBgObj->SetActive(IsStorm());
    mingTxt->GetObject()->SetActive(IsStorm());
    if (IsStorm()) ShowRank();
}

// FlushExpAwardUI writes the result's word into winTxt and medalWinTxt only outside survival, so
// the rank set here stays.
void AccountUIPresenter::ShowRank() {
    const std::string rank = Engine::Format(Phrases::Get("L99-Rank"), report->personal().rank());
    for (const Ref<Engine::Text>& text : {mingTxt, winTxt, medalWinTxt})
        text->SetText(rank);
    if (IsWon())
        mingColor->SetGradient({1, 252 / 255.0f, 230 / 255.0f}, {251 / 255.0f, 203 / 255.0f, 115 / 255.0f});
    else
        mingColor->SetGradient({0, 1, 1}, {0, 174 / 255.0f, 174 / 255.0f});
}

void AccountUIPresenter::ShowTank() {
    const auto& members = report->channel().members();
    // A player who isn't in the list is shown with 0 kills.
    const auto own = std::ranges::find(members, PlayerData::OwnId(), &Pb::PbBattleMember::player_id);
    killNumTxt->SetText(Number(own == members.end() ? 0 : own->kill()));
    // With 520 cups on the tank and 8 in the report, the title starts at 512, and SetTankAnim gets
    // the 520 half a second later. The negation is done in 64 bits because the lowest 32-bit
    // number has no positive counterpart.
    const std::int32_t cups = Rewards().cups();
    cupsNumTxt->SetText(Number(cups));
    // The tank has the report's cups already: it is shown without them first.
    if (const Ptr<TankEntity> tank = PlayerData::Instance().CurrentTankEntity())
        tankTitleCtrl->SetDataWithoutPlayerName(
            tank->PrototypeId(), SaturatingSum(tank->Cups(), -std::int64_t{cups}), tank->Level());
    for (const Ref<Engine::Object>& later : {tankCupsObj, killNumObj, tankTitleCtrl->GetObject()})
        later->SetActive(false);
}

void AccountUIPresenter::ShowExpAwardUI() {
    const std::int32_t starTokens = Reward(ItemId::StarTokens);
    Pop(winMedalOnj);
    // Pop has switched the medal on, so this test must come after it. Without star tokens the
    // medal goes away again and the next part follows at once.
    winMedalOnj->SetActive(starTokens > 0);
    Play(UIAudioName::AccountVictoryMedal);
    if (starTokens > 0)
        After(0.3f, [this] { FlushExpAwardUI(); });
    else
        FlushExpAwardUI();
}

// --- the player's experience

float AccountUIPresenter::Progress::Share(std::int32_t experience) const {
    // A level without a span counts as full, which also avoids a division by zero. Otherwise 130
    // in a level from 100 to 200 gives 30 / 100 = 0.3.
    return span > 0 ? static_cast<float>(experience - begin) / static_cast<float>(span) : 1;
}

// With 130 experience now and 50 from the battle, before is 80. If the present level runs from 100
// to 200, begin and span are both 100: they belong to the new level, even when before lies below
// it.
AccountUIPresenter::Progress AccountUIPresenter::OwnProgress() const {
    const ConfigManager& tables = *ConfigManager::Instance();
    Progress own;
    own.total = PlayerData::Instance().Info()->experience();
    own.before = std::max(SaturatingSum(own.total, -std::int64_t{Rewards().experience()}), 0);
    own.level = tables.GetPlayerRank(own.total);
    own.oldLevel = tables.GetPlayerRank(own.before);
    own.begin = tables.GetPlayerRankExperience(own.level);
    own.span = tables.GetPlayerRankExperience(own.level + 1) - own.begin;
    return own;
}

void AccountUIPresenter::FlushExpAwardUI() {
    const Progress own = OwnProgress();
    const std::int32_t best = Rewards().mvp_experience();
    ExpAwardBg->SetActive(true);
    winAwardObj->SetActive(false);
    mvpObj->SetActive(false);
    expSld->GetObject()->SetActive(false);
    // The experience includes the part for the MVP: 50 with 20 of them for the MVP are shown as 30
    // and 20.
    winExpTxt->SetText(Number(SaturatingSum(Rewards().experience(), -std::int64_t{best})));
    mvpExpTxt->SetText(Number(best));
    playerLevelTxt->SetText(Number(own.oldLevel));
    headImg->SetSprite(ClientUtil::GetAvatarSprite(PlayerData::Instance().Info()->avatar()));
    // Negative after a new level, such as 80 - 100 = -20. The count that follows cuts both of its
    // ends at 0.
    expNumTxt->SetText(Number(own.before - own.begin));
    CountTo(expNumTween, own.before - own.begin, 0);
    totleExpNumTxt->SetText(Number(own.span));
    totleExpNumTxt->GetObject()->Parent()->SetActive(own.span > 0); // the last level has no end
    expSld->SetValue(own.Share(own.before));
    Play(UIAudioName::AccountExp);
    if (!IsStorm()) {
        const std::string result = ResultWord(report->personal().result());
        winTxt->SetText(result);
        medalWinTxt->SetText(result);
    }
    After(0.3f, [this] { ShowWinExp(); });
}

// Two lines of steps part here: the bar, and the numbers that lead on to the tokens. With MVP
// experience the numbers wait 0.3 s here and 0.2 s in ShowPlayerExp, so they start together with
// the bar; without it, or in survival, they start 0.3 s earlier.
void AccountUIPresenter::ShowWinExp() {
    winAwardObj->SetActive(true);
    Play(UIAudioName::AccountExp);
    After(0.5f, [this] { ShowExpBar(); });
    if (Rewards().mvp_experience() < 1 || IsStorm()) {
        ShowPlayerExp();
        return;
    }
    After(0.3f, [this] {
        mvpObj->SetActive(true);
        Play(UIAudioName::AccountMVP);
        ShowPlayerExp();
        Play(UIAudioName::AccountExp);
    });
}

void AccountUIPresenter::ShowExpBar() {
    const Progress own = OwnProgress();
    const float end = own.Share(own.total);
    expSld->GetObject()->SetActive(true);
    // A new level takes two slides, 0.2 s up to the full bar and 0.25 s from 0 to the end, about
    // as long as the single one.
    if (own.oldLevel >= own.level)
        Tweens::Slide(expSld, end, {.seconds = 0.5f});
    else
        Tweens::Slide(expSld, 1, {.seconds = 0.2f, .atEnd = [=, this] { OnLevelUp(own.level, end); }});
}

// Goes straight to the level reached, even over several. The bar must be put to 0 first, or the
// second slide would run backwards from the full bar.
void AccountUIPresenter::OnLevelUp(std::int32_t level, float end) {
    expSld->SetValue(0);
    playerLevelTxt->SetText(Number(level));
    playerLevelTxt->GetObject()->SetLocalScale(Vector3(1.5f));
    Tweens::Scale(playerLevelTxt->GetObject(), Vector3(1), {.seconds = 0.05f});
    Tweens::Slide(expSld, end, {.seconds = 0.25f});
    if (level != 5 && level != 10 && level != 20) return;
    const std::string name = Engine::Format("升到{0}级", level);
    TrackEventManager::Instance().RecordFireBaseTrackEvent(name, "等级", Number(level));
    TrackEventManager::Instance().RecordAppsflyerTrackEvent(name, "等级", Number(level));
}

// The count takes 0.3 s and the tokens are planned 0.4 s after its start, so they come just after
// it has ended.
void AccountUIPresenter::ShowPlayerExp() {
    After(0.2f, [this] {
        const Progress own = OwnProgress();
        CountTo(expNumTween, own.total - own.begin, 0.3f);
        Play(UIAudioName::AccountPlayerExp);
        ShowMedalAwardAnim();
    });
}

// --- tokens

void AccountUIPresenter::ShowMedalAwardAnim() {
    After(0.4f, [this] { FlushTokenAwardUI(); });
}

void AccountUIPresenter::FlushTokenAwardUI() {
    // Taken once, so that ShowDoubleToken later works with the number shown here.
    heldDoublers = Battle::BattleFlowController::doublersThen;
    medalAwardObj->SetActive(true);
    for (const Ref<Engine::Object>& row :
         {medalWinObj, medalLvUpObj, medalUpObj, totalMedalObj, totleAwardObj, doubleAwardObj})
        row->SetActive(false);
    medalWinNumTxt->SetText(Number(Bonus(Pb::BonusToken::ResultBonus)));
    medalLevelTxt->SetText(Number(Bonus(Pb::BonusToken::RankUpgrade)));
    medalUpTxt->SetText(Number(Bonus(Pb::BonusToken::TankHonorUpgrade)));
    // The text may still show the total of an earlier run, and CountTo starts from what it finds.
    CountTo(totleNumTween, 0, 0);
    medalWinObj->SetActive(true);
    Play(UIAudioName::AccountMedal);
    CountTo(doubleTokenTween, heldDoublers, 0);
    After(0.3f, [this] {
        // Without this bonus its row is left out, and so is the second pause of 0.3 s.
        if (Bonus(Pb::BonusToken::RankUpgrade) < 1) {
            ShowWinToken();
            return;
        }
        Play(UIAudioName::AccountMedal);
        medalLvUpObj->SetActive(true);
        After(0.3f, [this] {
            Play(UIAudioName::AccountMedal);
            ShowWinToken();
        });
    });
}

void AccountUIPresenter::ShowWinToken() {
    const std::int32_t sum = TokenSum();
    if (sum > 0) Play(UIAudioName::AccountTotleMedal);
    // The total is there after half a second. After a win it appears later, so it counts faster.
    const float rest = IsWon() ? 0.2f : 0.5f;
    // Holds copies of sum and rest, since after a win it runs when this method has returned. Both
    // ways end the count after 0.5 s: 0.3 + 0.2 s with a win, 0 + 0.5 s without.
    const auto showTotal = [=, this] {
        CountTo(totleNumTween, sum, rest);
        totalMedalObj->SetActive(true);
        totleAwardObj->SetActive(true);
        ShowDoubleToken();
    };
    if (!IsWon()) {
        showTotal();
        return;
    }
    After(0.3f, [=, this] {
        medalUpObj->SetActive(Bonus(Pb::BonusToken::TankHonorUpgrade) > 0);
        showTotal();
    });
}

void AccountUIPresenter::ShowDoubleToken() {
    if (heldDoublers < 1) {
        CountTo(doubleTokenTween, 0, 0);
        doubleAwardObj->SetActive(true);
        ShowHonorData(0);
        return;
    }
    After(0.3f, [this] {
        const std::int32_t sum = TokenSum();
        doubleAwardObj->SetActive(true);
        Play(UIAudioName::AccountDoubleMedal);
        // With a sum of 30 and 50 doublers, the total goes to 60 and the doublers to 20. Without a
        // win the count to 30 is still under way, 0.3 s into its 0.5 s; this one goes on from the
        // number then shown.
        CountTo(totleNumTween, 2 * sum, 0.3f);
        CountTo(doubleTokenTween, std::max(heldDoublers - sum, 0), 0.3f);
        ShowHonorData(0.3f);
    });
}

// --- the end

void AccountUIPresenter::ShowHonorData(float delay) {
    const std::int32_t honor = Reward(ItemId::HonorPoint);
    // Without honor points the delay is passed on, so that the buttons still wait for the doubling
    // to end.
    if (honor < 1) {
        ShowBtnAnim(delay);
        return;
    }
    After(delay, [=, this] {
        honorObj->SetActive(true);
        honorNumTxt->SetText(Number(honor));
        ShowBtnAnim(0.3f);
    });
}

void AccountUIPresenter::ShowBtnAnim(float delay) {
    After(delay, [this] {
        continueTxt->SetText(
            Phrases::Get(modeType == BattleModeId::Boss ? "L619-ContinueChanllenge" : "L37-TryAgain"));
        constexpr std::int32_t kFirstBattles = 3; // after the first battles, the only way leads to the hall
        // A count of 3 still hides this button, 4 shows it.
        TryObj->SetActive(PlayerData::Instance().ItemEntities->GetItemCount(ItemId::HuntNewbieBattleCount) >
                          kFirstBattles);
        ExitObj->SetActive(true);
    });
}

// --- what the steps use

std::int32_t AccountUIPresenter::Reward(std::int32_t item) const {
    // The first entry of the item counts; further ones with the same id aren't added.
    const auto found = std::ranges::find(Rewards().items(), item, &Pb::PlayerItem::id);
    return found == Rewards().items().end() ? 0 : found->value();
}

std::int32_t AccountUIPresenter::Bonus(Pb::BonusToken::Type type) const {
    const auto& all = Rewards().bonus_tokens();
    const auto found = std::ranges::find(all, type, &Pb::BonusToken::bonus_type);
    return found == all.end() ? 0 : found->bonus();
}

std::int32_t AccountUIPresenter::TokenSum() const {
    return Bonus(Pb::BonusToken::ResultBonus) + Bonus(Pb::BonusToken::RankUpgrade) +
           Bonus(Pb::BonusToken::TankHonorUpgrade);
}

void AccountUIPresenter::After(float seconds, std::function<void()> step) {
    const double time = due + seconds;
    const auto left = static_cast<float>(std::max(time - GetWorld().Time(), 0.0));
    steps.push_back(Tweens::Later(this, left, [this, time, step = std::move(step)] {
        due = time;
        step();
    }));
}

void AccountUIPresenter::Play(const char* sound) { GetWorld().Part<Engine::Sounds>().Play(sound); }

void AccountUIPresenter::Pop(const Ref<Engine::Object>& object) {
    // The size is set before the object is switched on, so that it isn't seen at its normal size
    // first.
    object->SetLocalScale(Vector3(5));
    object->SetActive(true);
    Tweens::Scale(object, Vector3(1), {.seconds = 0.2f});
}

// Counts from what the text shows.
void AccountUIPresenter::CountTo(const Ref<Engine::NumberTween>& tween, std::int32_t value, float seconds) {
    // atoi gives 0 for an empty text, so that one counts from 0. A text of 30 and a value of 60
    // give the ends 30 and 60; negative numbers are raised to 0. Callers pass 0 seconds to set a
    // number without a visible count.
    const std::string& shown = tween->Get<Engine::Text>()->GetText();
    const auto from = static_cast<float>(std::max(std::atoi(shown.c_str()), 0));
    tween->SetEnds(from, static_cast<float>(std::max(value, 0)));
    tween->SetDuration(seconds);
    tween->Restart();
}

} // namespace Client::UI::Account
