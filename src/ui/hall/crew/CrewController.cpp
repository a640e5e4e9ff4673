/*
 * Builds the list of crew members and keeps it in step with what the player has. Refresh puts the
 * work off to the end of the frame; CreateCrewIcon then reads the saved order, sorts owned and
 * missing crew members apart and hands them to the list view in rows. A tap opens the card that
 * CrewDataController shares between screens. A new level comes back as a notification, which
 * updates the one card at once and rebuilds the list a little later.
 */
#include "ui/hall/crew/CrewController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/core/Preferences.h"
#include "engine/tween/Tweens.h"
#include "foundation/effects/FXManager.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/crew/CrewDataController.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/hall/crew/CrewParentIconController.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/skills/UnlockTipController.h"

using Engine::Ref;

namespace Client::UI::Crew {

namespace {

// Has to match the number of values in SortType, because QualitySort wraps around at it.
constexpr std::int32_t kOrders = 5;

const CrewData& Own() { return *PlayerData::Instance().CrewData; }

std::int32_t LevelOf(const CrewPrototype& crew) {
    const Ptr<Pb::PlayerCrew> player = Own().GetPlayerCrewDataById(crew.Id);
    return player ? player->level() : 1;
}

// For the next level, or for the top level once it is reached. Below 0 when there is more than enough.
std::int32_t MaterialsMissing(const CrewPrototype& crew) {
    // A level without a cost entry counts as needing nothing, so the result is then minus the
    // amount held.
    const std::int32_t level = LevelOf(crew);
    const Ptr<ItemUpgradedCost> cost =
        crew.UpgradedConfig->GetConfig(level < crew.MaxLevel ? level + 1 : level);
    return (cost ? cost->ItemCount : 0) - Own().GetUpgradeMaterialCount(crew);
}

// The smallest key comes first. The chosen number counts in thousands and Order decides between
// equals: quality 3 with Order 12 gives 3012, or -3012 when high quality leads. This needs an
// Order from 0 to 999, or it would spill into the next quality. The minus sign also turns the ties
// around, so there the higher Order leads.
std::int32_t OrderOf(CrewController::SortType type, const CrewPrototype& crew, bool owned) {
    const auto after = [&](std::int32_t number) { return number * 1000 + crew.Order; };
    switch (type) {
    case CrewController::SortType::QualityLow: return after(crew.Quality);
    case CrewController::SortType::QualityHight: return -after(crew.Quality);
    case CrewController::SortType::Level: return owned ? -after(LevelOf(crew)) : crew.Order;
    // With 20 needed and 26 held, the number is -6 and the key -6000 plus Order, so those with the
    // most to spare lead. Missing crew members have no level to compare and go by Order alone.
    case CrewController::SortType::LevelUp: return owned ? after(MaterialsMissing(crew)) : crew.Order;
    case CrewController::SortType::CareerType: return after(static_cast<std::int32_t>(crew.Type()));
    }
    // Reached when the saved number is none of the sort types. Equal keys then leave the
    // configured order as it is.
    return 0;
}

bool IsGuided() {
    const auto tutorial = GameTutorialManager::Instance();
    return tutorial && tutorial->CurrentStepIsCrewUpgrade();
}

} // namespace

void CrewController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "UpgradeItemSuccess",
                                                    &CrewController::UpgradeItemSuccess);
}

// The crew member's card is a separate panel, so it has to be closed along with this menu.
void CrewController::OnDisable() { CrewDataController::Hide(); }

void CrewController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (!PlayerData::Instance().ItemEntities) return; // nobody has signed in
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::Crew, Own().GetCrewRedDot());
    // The new cards are not there yet when Refresh returns.
    StartRoutine(CreateCrewIconLater());
}

void CrewController::RefreshAgain() {
    Arguments none;
    Refresh(none);
}

void CrewController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<CrewController> commands{{"qualitysort", &CrewController::QualitySort}};
    commands.Run(*this, command, args);
}

void CrewController::QualitySort() {
    const std::int32_t next = static_cast<std::int32_t>(curSortType) + 1;
    // Only the preference is written here; CreateCrewIcon reads it back into curSortType. After
    // CareerType, which is 4, the next number would be 5 and becomes 0. While the guide runs, the
    // choice is saved but the list keeps its fixed order.
    Engine::Preferences::Current().SetInt(PreferenceKey::CrewSort, next >= kOrders ? 0 : next);
    CreateCrewIcon();
}

// --- the list

Engine::Routine CrewController::CreateCrewIconLater() {
    co_await Engine::EndOfFrame();
    CreateCrewIcon();
}

void CrewController::Sort(Crews& crews, bool owned) const {
    // The sort is stable, so crew members with equal keys don't change places from one build to
    // the next.
    std::ranges::stable_sort(crews, {}, [&](const auto& crew) { return OrderOf(curSortType, *crew, owned); });
}

void CrewController::CreateCrewIcon() {
    // The guide points at the first card, so it needs a fixed order.
    const std::int32_t order =
        IsGuided() ? 0 : Engine::Preferences::Current().GetInt(PreferenceKey::CrewSort);
    // Has to be set before the calls to Sort, which takes its keys from it.
    curSortType = static_cast<SortType>(order);
    Presenter().SetBtnTitle(order);

    const auto& all = ConfigManager::Instance()->Crews();
    Crews owned, missing;
    for (const Ptr<CrewPrototype>& crew : all)
        (Own().GetPlayerCrewDataById(crew->Id) ? owned : missing).push_back(crew);
    Sort(owned, true);
    Sort(missing, false);
    Presenter().SetTitle(owned.size(), all.size());

    // Each group starts on a row of its own: 14 owned crew members make rows of 6, 6 and 2, where
    // std::min ends the last one at the end of the group.
    const auto rows = MakePtr<std::vector<Value>>();
    const auto addRows = [&](const Crews& crews) {
        for (std::size_t i = 0; i < crews.size(); i += curCellNum)
            rows->emplace_back(
                CrewRow(crews.begin() + static_cast<std::ptrdiff_t>(i),
                        crews.begin() + static_cast<std::ptrdiff_t>(std::min(i + curCellNum, crews.size()))));
    };
    addRows(owned);
    // An empty value marks the border between the two groups, and is left out when nobody is
    // missing.
    if (!missing.empty()) rows->emplace_back();
    addRows(missing);
    listView->SetData(rows, [this](const Ref<QRVListView::IUListItemView>& row, const Value& data) {
        row->Get<CrewParentIconController>()->SetIconData(
            data, [this](const auto& crew, const auto& card) { OnCrewIconClick(crew, card); });
    });
}

void CrewController::OnCrewIconClick(const Ptr<CrewPrototype>& crew, const Ref<CrewIconController>& card) {
    crewProt = crew;
    curSelectCrewIcon = card;
    // LevelUp is only a wish: CrewInfoController offers the next level just for a crew member whom
    // the player has and who is below his top level.
    CrewDataController::ShowCrewInfo(crew, CrewBtnType::LevelUp);
}

// --- a new level

// Since the request, the list may have been sorted again, or another crew member tapped.
void CrewController::UpgradeItemSuccess(NotificationArgs& args) {
    // An upgrade can succeed while this menu is hidden, and then there is no card to update.
    if (!GetObject()->IsActiveInScene()) return;
    const auto id = args.at(0).As<std::int32_t>();
    if (!Own().GetPlayerCrewDataById(id)) return RefreshAgain(); // the item with the new level is a tank
    crewProt = ConfigManager::Instance()->GetCrew(id);
    const auto cards = listView->GetObject()->GetAllInChildren<CrewIconController>();
    // Cards are told apart by the name of their object, which has to be the crew member's id as
    // text. Without a match, the effect and the card's update are skipped, but the tip and the
    // rebuild still follow.
    const auto his = std::ranges::find(cards, std::to_string(id),
                                       [](const auto& card) { return card->GetObject()->Name(); });
    curSelectCrewIcon = his == cards.end() ? nullptr : *his;
    if (curSelectCrewIcon) {
        PlayLevelUpEffect();
        curSelectCrewIcon->FlushIconData(
            crewProt, [this](const auto& crew, const auto& card) { OnCrewIconClick(crew, card); });
    }
    const std::int32_t level = LevelOf(*crewProt);
    // Equality keeps the tip to the one level that unlocks the skill: with an unlock level of 5 it
    // appears on reaching 5, not again at 6.
    if (CrewSkill(*crewProt).unlockLevel == level) Garage::UnlockTipController::ShowCrewTip(*crewProt, level);
    // The new level can change the order, so an immediate rebuild could move the card away from
    // under the effect.
    Engine::Tweens::Later(Ref<CrewController>(this), 1.2f, [this] { RefreshAgain(); }, true);
}

// Needs curSelectCrewIcon, whose place the effect takes. The effect is made once and then reused;
// if it can't be made, the next upgrade tries again.
void CrewController::PlayLevelUpEffect() {
    if (!particleFX) particleFX = FXManager::Instance().CreateUIFX(levelUpEffect, GetObject());
    if (!particleFX) return;
    const Ref<Engine::Object> effect = particleFX->GetObject();
    ClientExtensions::ResetUI(effect, GetObject());
    effect->SetPosition(curSelectCrewIcon->GetObject()->Position());
    particleFX->Play();
    // The timer's id is kept, so another upgrade starts the same timer afresh instead of letting
    // the earlier one cut the new effect short.
    TimerManager::Instance().Restart(timer, particleFX, 1500, [effect = particleFX] { effect->Hide(); });
}

} // namespace Client::UI::Crew
