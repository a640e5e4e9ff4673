/*
 * Takes notices from the queue and shows them in two seats. Each frame OnFrame peeks at the next
 * one, and CreateBattleTips renews a matching notice, fills a seat, drops the new one or leaves it
 * queued to be tried again. Ended widgets come back through OnTipsTimeEnd, which frees their seat
 * and keeps them in iconHideList for reuse. Hits are also counted and found by their breakdown
 * kind, so the seats, attackTimesDic and breakDownTypeDic must change together.
 */
#include "ui/battle/tips/BattleTipsController.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "foundation/events/NotificationCenter.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Battle {

using TipType = BattleTipsManager::TipType;

namespace {

bool IsHit(const BattleTipsManager::TipData& tip) {
    return tip.iconType == BattleTipsManager::IconType::TextIconNum;
}

Pb::BreakdownType KindOf(const BattleTipsManager::TipData& hit) {
    // Call this for hits only: it relies on the first data entry being the breakdown kind.
    return hit.data.at(0).As<Pb::BreakdownType>();
}

} // namespace

void BattleTipsController::Initialize() {
    BattleTipsManager::Instance().ClearQuene(); // of the last battle
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "PlayerDead", &BattleTipsController::PlayerDead);
    center.AddObserver(this, "PlayerRebirth", &BattleTipsController::PlayerRebirth);
}

void BattleTipsController::PlayerRebirth() {
    // Notices that piled up before the rebirth are dropped, so OnFrame starts with new ones.
    BattleTipsManager::Instance().ClearQuene();
    showTips = true;
}

void BattleTipsController::OnFrame() {
    if (!showTips) return;
    // Peek leaves the notice in the queue; CreateBattleTips removes it once it is shown or
    // dropped. One that waits therefore holds up those behind it.
    if (const Tip next = BattleTipsManager::Instance().Peek()) CreateBattleTips(next);
}

// A notice that is replaced sooner would only flicker.
bool BattleTipsController::IsRead(const Widget& widget) const {
    constexpr double kShortest = 0.5; // seconds
    return !widget || GetWorld().Time() - widget->ShownAt() >= kShortest;
}

// The next notice waits for the seat of the shown one. Only a hit is dropped instead when another hit is
// shown, since more will follow soon.
void BattleTipsController::Wait(TipType next, TipType shown) {
    if (next == TipType::WeaponType && shown == next) BattleTipsManager::Instance().DeQuene();
}

BattleTipsController::Widget BattleTipsController::FindShown(const Tip& tip) const {
    // For hits the kind alone decides, whatever the damage. Texts must match in type and wording,
    // and other notices are never taken as the same.
    if (IsHit(*tip)) {
        const auto shown = breakDownTypeDic.find(KindOf(*tip));
        return shown == breakDownTypeDic.end() ? nullptr : shown->second;
    }
    if (tip->iconType != BattleTipsManager::IconType::Text) return nullptr;
    for (const Widget& shown : {battleTips1, battleTips2})
        if (shown && shown->Tip()->Type == tip->Type && shown->Tip()->describe == tip->describe) return shown;
    return nullptr;
}

// A notice that is still shown doesn't get a second seat: a hit is counted in the first one, a text stays
// longer.
bool BattleTipsController::ShowAgain(const Tip& tip) {
    const Widget shown = FindShown(tip);
    if (!shown) return false;
    // A hit continues its kind's count, so the second one passes 2. A text has no count; its 2
    // only tells ShowTips that this is a repeat, which leaves ShownAt alone.
    const std::int32_t times = IsHit(*tip) ? ++attackTimesDic[KindOf(*tip)] : 2;
    shown->ShowTips(tip, [this](const Widget& ended) { OnTipsTimeEnd(ended); }, shown->Seat(), times);
    return true;
}

void BattleTipsController::CreateBattleTips(const Tip& tip) {
    if (ShowAgain(tip)) return BattleTipsManager::Instance().DeQuene();
    const auto typeOf = [](const Widget& widget) { return widget ? widget->Tip()->Type : TipType::None; };
    const auto hide = [](const Widget& widget) {
        if (widget) widget->HideTips();
    };
    // Types are compared by their enum value, and the lower value takes precedence, so their order
    // in the enum matters here.
    const TipType first = typeOf(battleTips1), second = typeOf(battleTips2), next = tip->Type;
    if (first == TipType::DeadReson || second == TipType::DeadReson) {
        // Dropped: nothing is shown beside the notice of a destroyed enemy.
    } else if (next == TipType::DeadReson) {
        if (first < next || second < next) return; // it waits
        // Hiding comes before showing: it runs OnTipsTimeEnd, which empties the seat and makes the
        // widget free for reuse. The other way round, the new notice could be cleared from its
        // seat.
        hide(battleTips1);
        hide(battleTips2);
        // Both seats hold the same widget, so neither counts as empty while this notice is up.
        battleTips1 = battleTips2 = ShowTipsInSeat(tip, eSeatType::None);
    } else if (second == TipType::None || first < next) {
        // A hit's notice doesn't keep the player from reading why he can't use a skill.
        const bool isAnswer = next == TipType::SkillError && second == TipType::WeaponType;
        // Returning without DeQuene keeps the notice for the next frame.
        if (second < next && !isAnswer) return;
        if (!IsRead(battleTips2)) return Wait(next, second);
        hide(battleTips2);
        battleTips2 = ShowTipsInSeat(tip, eSeatType::Seat2);
    } else {
        if (!IsRead(battleTips1)) return Wait(next, first);
        hide(battleTips1);
        battleTips1 = ShowTipsInSeat(tip, eSeatType::Seat1);
    }
    BattleTipsManager::Instance().DeQuene();
}

BattleTipsController::Widget BattleTipsController::ShowTipsInSeat(const Tip& tip, eSeatType seat) {
    if (!IsHit(*tip)) return TakeWidget(tip, seat, 0);
    const Pb::BreakdownType kind = KindOf(*tip);
    // The widget is stored under its kind so that FindShown meets it at the next hit. The count
    // was set to 0 when the last notice of the kind ended, so a new one starts at 1.
    return breakDownTypeDic[kind] = TakeWidget(tip, seat, ++attackTimesDic[kind]);
}

BattleTipsController::Widget BattleTipsController::TakeWidget(const Tip& tip, eSeatType seat,
                                                              std::int32_t times) {
    const auto original = Presenter().TemplateOf(tip->iconType);
    // Without a template the seat stays empty, and CreateBattleTips still takes the notice off the
    // queue.
    if (!original) return nullptr;
    Widget widget;
    // A hidden widget still holds its last tip, whose icon type tells which template it was made
    // from. Only a widget of the same template can show the new notice.
    const auto free = std::ranges::find_if(
        iconHideList, [&](const Widget& each) { return each && each->Tip()->iconType == tip->iconType; });
    if (free != iconHideList.end()) {
        widget = *free;
        // Taken off the list while in use, or a second notice could get the same widget.
        iconHideList.erase(free);
    } else {
        const auto made = Engine::Instantiate(original, Presenter().TipsParent());
        ClientExtensions::ResetUI(made, Presenter().TipsParent());
        widget = made->Get<BaseBattleTips>();
    }
    const auto object = widget->GetObject();
    object->SetActive(true);
    object->SetSiblingIndex(object->Parent()->ChildCount() - 1);
    widget->ShowTips(tip, [this](const Widget& ended) { OnTipsTimeEnd(ended); }, seat, times);
    return widget;
}

void BattleTipsController::OnTipsTimeEnd(const Widget& widget) {
    // A widget listed twice could be handed to two notices at once.
    if (std::ranges::count(iconHideList, widget) == 0) iconHideList.push_back(widget);
    if (widget->Tip()->Type == TipType::WeaponType) {
        const Pb::BreakdownType kind = KindOf(*widget->Tip());
        // Clearing count and entry together makes the next hit of this kind a new notice that
        // counts from 1.
        attackTimesDic[kind] = 0;
        breakDownTypeDic.erase(kind);
    }
    // Both seats are checked, since a DeadReson notice sits in both. A seat that already holds
    // another widget is left alone.
    for (Widget* seat : {&battleTips1, &battleTips2})
        if (*seat == widget) *seat = nullptr;
}

} // namespace Client::UI::Battle
