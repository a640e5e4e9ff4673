/*
 * Draws one cell of the road and answers taps on it. ShowInfo gives the cell a step, and SetData
 * then clears the marks of the former one before it draws content, bars and state. Because cells
 * are used again for other steps, whatever a step may leave undrawn has to be reset first. Present
 * cups fill one bar and place the tag, while the best cups fill the other and decide what can be
 * claimed. A tap either sends a command to the controller or opens a description.
 */
#include "ui/player/profile/GrowthRoadItemPresenter.h"

#include <algorithm>
#include <cmath>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/FXManager.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"
#include "ui/match/pattern/ModelInfoUIController.h"
#include "ui/player/profile/GrowthSteps.h"

using Engine::Ref;

namespace Client::UI::GrowthRoad {

namespace {

constexpr float kBarHeight = 11, kFirstBar = 525, kOtherBar = 552;
constexpr float kRankHeight = 6.6f;
constexpr Engine::Color kReached{1, 0.85882354f, 0.2784314f, 1};

std::int32_t CupsNow() { return PlayerData::Instance().Info()->cups(); }
std::int32_t MostCups() { return PlayerData::Instance().Data->most_cups(); }

const RecordList<GrowthPrototype>& Steps() { return ConfigManager::Instance()->GrowthConfig; }

// Switches the bar on as well, so callers that may not need it hide it beforehand.
void SetBar(const Ref<Engine::Image>& bar, float width) {
    bar->GetObject()->SetActive(true);
    bar->GetRectangle().SetSize({width, kBarHeight});
}

// How long the bar between two thresholds is.
float Length(std::int32_t cups, std::int32_t from, std::int32_t to) {
    // Also keeps equal thresholds away from the division below, as long as cups is at least from.
    if (cups >= to) return kOtherBar;
    // Between thresholds 100 and 300, 150 cups give 50 / 200 * 552 = 138.
    return std::floor(static_cast<float>(cups - from) / static_cast<float>(to - from) * kOtherBar);
}

} // namespace

// Indexes outside the table are normal here: with the road at its start, the ring gives its last
// two cells the steps -2 and -1.
Ptr<GrowthPrototype> GrowthRoadItemPresenter::Step() const {
    return MyIndex >= 0 && MyIndex < std::ssize(Steps()) ? Steps()[static_cast<std::size_t>(MyIndex)]
                                                         : nullptr;
}

// Hides through the scale, because the active flag already tells whether the cell has a step at
// all.
void GrowthRoadItemPresenter::SetAlpha(float alpha) { GetObject()->SetLocalScale(Engine::Vector3(alpha)); }

void GrowthRoadItemPresenter::ShowInfo(std::int32_t index) {
    // The road slides every frame, so an unchanged step costs nothing. After a change of cups,
    // Forget must come first, or the old numbers stay.
    if (index == MyIndex) return;
    MyIndex = index;
    const Ptr<GrowthPrototype> step = Step();
    GetObject()->SetActive(step != nullptr);
    if (!step) return;
    FontObj->SetActive(index == 0);
    MiddleObj->SetActive(index != 0);
    CupCount->SetText(std::to_string(step->Cups));
    // Gold once the best cups have reached the threshold, even if the player has dropped below it
    // since.
    CupCount->SetColor(MostCups() < step->Cups ? Engine::Color(1, 1, 1, 1) : kReached);
    SetData();
    for (const Words& count : {fontCount, middleCount})
        count->SetText(std::to_string(CupsNow()));
    ShowRank();
}

void GrowthRoadItemPresenter::ShowRank() {
    Junxian->GetObject()->SetActive(MyIndex == 0);
    if (MyIndex == 0) {
        Junxian->SetSprite(ClientUtil::GetSprite("militaryrank", "MilitaryRank_1"));
        Junxian->GetObject()->SetLocalPosition({-250, kRankHeight, 0});
        return;
    }
    // Safe from a negative index, as step 0 has returned above and ShowInfo stops before this for
    // cells without a step.
    const std::int32_t from = Steps()[static_cast<std::size_t>(MyIndex - 1)]->Cups, to = Step()->Cups;
    const auto& ranks = ConfigManager::Instance()->MilitaryRanks;
    // The range takes in its lower threshold but not its upper one, so a rank that begins exactly
    // at a threshold appears on the following cell and not on both. If several ranks begin within
    // the range, the first in the table is shown.
    const auto rank = std::ranges::find_if(
        ranks, [&](const auto& candidate) { return candidate->Cups >= from && candidate->Cups < to; });
    if (rank == ranks.end()) return;
    Junxian->GetObject()->SetActive(true);
    Junxian->SetSprite(ClientUtil::GetSprite("militaryrank", (*rank)->I18NName));
    Junxian->SetNativeSize();
    // The rank stands where its cups lie between the thresholds: for 100 and 300, a rank at 150
    // has the share 0.25 and the position -282 + 500 * 0.25 = -157.
    const float share = static_cast<float>((*rank)->Cups - from) / static_cast<float>(to - from);
    Junxian->GetObject()->SetLocalPosition({-282 + 500 * share, kRankHeight, 0});
}

// Redraws content, bars and state alone, which is enough after a claim; the cup numbers and the
// rank are drawn by ShowInfo.
void GrowthRoadItemPresenter::SetData() {
    const Ptr<GrowthPrototype> step = Step();
    if (!step) return;
    // Without this, a step whose mode isn't found would keep the picture of the step shown before.
    Icon->SetSprite(nullptr);
    for (const Node& mark : {HaveReaward, CanReward, NextTarget, objNewTank, objMaterail, objItem, objUnLock,
                             itemSingleNum->GetObject()})
        mark->SetActive(false);
    // The starting state, which ShowState replaces once the best cups have reached this part of
    // the road.
    normalStatus->SetActive(true);
    ShowContent(*step);
    ShowBars(*step);
}

// --- what it gives

void GrowthRoadItemPresenter::ShowContent(const GrowthPrototype& step) {
    // An unlock takes precedence: a step with both an unlock and rewards is drawn as the unlock.
    const bool isItem = step.Unlock.empty() && !step.BasicRewards.empty();
    // The item icon is made by the first item that the cell shows, so there may be none to switch
    // yet.
    if (commonIconCtr) commonIconCtr->GetObject()->SetActive(isItem);
    Icon->GetObject()->SetActive(!step.Unlock.empty());
    if (!step.Unlock.empty())
        SetLock(step);
    else if (isItem)
        SetItem(step.BasicRewards[0]);
}

void GrowthRoadItemPresenter::SetLock(const GrowthPrototype& step) {
    const Ptr<BattleModeSlotPrototype> mode = ModeOf(step);
    if (!mode) return;
    Icon->SetSprite(ClientUtil::GetSprite("modelSelect", mode->Icon));
    Icon->SetNativeSize();
    Icon->GetObject()->SetLocalScale(Engine::Vector3(0.7f));
    IconQuality->SetSprite(ClientUtil::GetItemQualitySprite(ItemId::Golds));
    Tint(0);
    unLockName->SetText(UnlockText(mode->I18NName));
    objUnLock->SetActive(true);
}

void GrowthRoadItemPresenter::SetItem(const Pb::PlayerItem& reward) {
    const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(reward.id());
    if (!item) return;
    if (!commonIconCtr) commonIconCtr = ClientUtil::CreateCommonIcon(IconQuality->GetObject());
    commonIconCtr->SetInfo(item, 0, false);
    IconQuality->SetSprite(ClientUtil::GetQualitySprite(item->Quality));
    // Qualities count from 1 and the colours from 0, so quality 3 takes colour 2; a quality of 0
    // takes the first colour too.
    Tint(static_cast<std::size_t>(std::max(item->Quality - 1, 0)));
    ShowCaption(*item, reward.value());
}

// Picks one caption by kind, and the order of the tests matters. Three chests read as name and
// "×3", one chest as its name alone, one crew member or a decoration as the unlock phrase, and
// other items as "×" with the amount.
void GrowthRoadItemPresenter::ShowCaption(const ItemPrototype& item, std::int32_t amount) {
    if (item.IsTank()) {
        tankName->SetText(UnlockText(item.I18NName));
        objNewTank->SetActive(true);
        return;
    }
    if (ClientExtensions::IsMaterial(item)) {
        materailNum->SetText(std::to_string(amount));
        objMaterail->SetActive(true);
        return;
    }
    const std::string name = ConfigManager::Instance()->GetLocalization(item.I18NName);
    std::string text = "×" + std::to_string(amount);
    if (amount > 1 && (ClientExtensions::IsChest(item) || item.IsCrew()))
        text = Engine::Format(Engine::Phrases::Get("Text_Beside"), name, text);
    else if (ClientExtensions::IsChest(item))
        text = name;
    else if (item.IsCrew() || item.IsDecoration())
        text = UnlockText(item.I18NName);
    itemSingleNum->SetText(text);
    itemSingleNum->GetObject()->SetActive(true);
}

void GrowthRoadItemPresenter::Tint(std::size_t quality) {
    // An index past the colours leaves the lines as they are instead of reading beyond the list.
    if (quality >= colorQuality.size()) return;
    for (const Picture& line : qualityLine)
        line->SetColor(colorQuality[quality]);
}

// --- how far the player is

void GrowthRoadItemPresenter::ShowBars(const GrowthPrototype& step) {
    const std::int32_t now = CupsNow(), most = MostCups(), to = step.Cups;
    if (MyIndex == 0) {
        // With a first threshold of 200, 50 cups give 50 / 200 * 525 = 131.25. A threshold of 0
        // gives a full bar without dividing.
        const auto length = [to](std::int32_t cups) {
            return cups < to ? static_cast<float>(cups) / static_cast<float>(to) * kFirstBar : kFirstBar;
        };
        SetBar(FontSprite, length(now));
        SetBar(fontAddSprite, length(most));
        fontTag->SetActive(now < to);
        ShowState(step, 0, most);
        return;
    }
    const std::int32_t from = Steps()[static_cast<std::size_t>(MyIndex - 1)]->Cups;
    // Both bars start hidden, since SetBar only switches on and the cell may come from a step that
    // had them filled.
    MiddleSprite->GetObject()->SetActive(false);
    middleAddSprite->GetObject()->SetActive(false);
    if (now > from) SetBar(MiddleSprite, Length(now, from, to));
    middleTag->SetActive(now > from && now <= to);
    if (most >= from) SetBar(middleAddSprite, Length(most, from, to));
    ShowState(step, from, most);
}

// Goes by the best cups, so a later loss takes no claim away. Between 100 and 300, a best of 99
// keeps the normal state, 100 makes this the next target, and 300 makes it claimable or claimed.
void GrowthRoadItemPresenter::ShowState(const GrowthPrototype& step, std::int32_t from, std::int32_t most) {
    if (most < from && MyIndex > 0) return;
    normalStatus->SetActive(false);
    if (most < step.Cups) {
        NextTarget->SetActive(true);
    } else if (IsClaimed(step)) {
        HaveReaward->SetActive(true);
    } else {
        CanReward->SetActive(true);
        // Made when the cell first has something to claim and kept for later steps; creation may
        // yield none, hence the second test.
        if (!effectCanReward)
            effectCanReward = FXManager::Instance().CreateUIFX(effectCanRewardName, effectCanRewardParent);
        if (effectCanReward) effectCanReward->Play();
    }
}

// --- taps

void GrowthRoadItemPresenter::OnClickReward() {
    const Ptr<GrowthPrototype> step = Step();
    if (!step) return;
    const bool hasItem = !step->BasicRewards.empty();
    const Ptr<ItemPrototype> item =
        hasItem ? ConfigManager::Instance()->GetItem(step->BasicRewards[0].id()) : nullptr;
    if (CanReward->IsActive()) {
        // The mark may be older than the player's data, so the claim list is asked again before
        // anything is sent.
        if (IsClaimed(*step)) return;
        if (hasItem)
            Send("reward", step->RewardId, MyIndex, item);
        else
            Send("RewardMode", step->RewardId, MyIndex);
    } else if (hasItem) {
        Common::CommonItemTipUi::ShowCommonItemTip(item, Icon->GetObject()->Position(), 0);
    } else if (const Ptr<BattleModeSlotPrototype> mode = ModeOf(*step)) {
        // The description needs the battle that the player's own slot holds now; without such a
        // slot the tap does nothing.
        const Pb::PlayerModeSlot* const slot = FindSlot(*PlayerData::Instance().ExtraData, mode->Id);
        if (slot)
            BattlePatternUI::ModelInfoUIController::ShowModelInfoCtrl(
                ConfigManager::Instance()->GetBattle(slot->team_battle_id()));
    }
}

} // namespace Client::UI::GrowthRoad
