/*
 * Draws one level of the pass as a cell, with standard rewards in a single row and premium ones in
 * pairs. FlushSeasonIcon stores the level and the selection, sizes the cell and then places the
 * icons, which depend on all of these. Both kinds of reward share iconList, standard ones first,
 * and the icons are kept for the next level that the cell shows. Taps go to the owner's callbacks;
 * only the purchase of levels is handled here.
 */
#include "ui/season/pass/SeasonIconController.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/pass/LevelPrice.h"

using namespace Engine;
using Assets::Scripts::Service::ServiceUtil;

namespace Client::UI::SeasonUI {

SeasonIconPresenter& SeasonIconController::Presenter() {
    if (!presenter) presenter = Get<SeasonIconPresenter>();
    return *presenter;
}

// Two premium rewards share a column, rounded up, and there is at least one column: 1 standard and
// 3 premium rewards need max(1, 2) = 2.
std::int32_t SeasonIconController::GetItemCount(const BattlePassLevel& row) {
    const int premiumColumns = std::max((row.PremiumRewards.size() + 1) / 2, 1);
    return std::max(row.NormalRewards.size(), premiumColumns);
}

// Uses the same count as FlushSeasonIcon, so the room that the list reserves fits the cell as
// drawn.
Vector2 SeasonIconController::GetItemSize(const Value& data) {
    const auto count = static_cast<float>(GetItemCount(*data.As<Ptr<BattlePassLevel>>()));
    return {InitSize.x * count, InitSize.y};
}

AwardType SeasonIconController::GetAwardType(std::int32_t playerLevel, std::int32_t rowLevel,
                                             bool isPremium) {
    const SeasonData& season = *PlayerData::Instance().SeasonData;
    // Asked first, so that a claimed reward counts as claimed whatever the level or premium say.
    if (isPremium ? season.IsGetPremiumPassRewards(rowLevel) : season.IsGetStandardPassRewards(rowLevel))
        return AwardType::AlreadyGet;
    if (playerLevel < rowLevel || (isPremium && !season.isBuyPremium())) return AwardType::NotGet;
    return AwardType::CanGet;
}

void SeasonIconController::FlushSeasonIcon(const Ptr<BattlePassLevel>& row, std::int32_t playerLevel,
                                           ItemCallback onItem, GroundCallback onGround,
                                           std::int32_t selectedLevel, std::int32_t selectedItem,
                                           IconCallback selected) {
    const std::int32_t columns = GetItemCount(*row);
    // Has to come before FlushIconData, which starts its row from the presenter's width.
    Presenter().SetRectTransSize(InitSize.x * static_cast<float>(columns), columns);
    OnItemClick = std::move(onItem);
    OnBgClick = std::move(onGround);
    awardFunc = std::move(selected);
    battlePass = row;
    level = row->Level;
    curLevel = playerLevel;
    selectLv = selectedLevel;
    selectid = selectedItem;

    const auto standard = static_cast<std::size_t>(row->NormalRewards.size());
    FlushIconData(row->NormalRewards, 0, false);
    FlushIconData(row->PremiumRewards, standard, true);
    const auto canGet = [&](const ItemList& rewards, bool isPremium) {
        return !rewards.empty() && GetAwardType(curLevel, level, isPremium) == AwardType::CanGet;
    };
    Presenter().SetCanGetActive(canGet(row->NormalRewards, false), canGet(row->PremiumRewards, true));
    Presenter().SetMaskActive(curLevel < level);
    Presenter().SetLevel(level, curLevel);
    // Hides icons left from a level with more rewards. With 1 standard and 3 premium rewards,
    // places 0 to 3 are in use, so a list of 6 hides 4 and 5.
    for (std::size_t i = standard + static_cast<std::size_t>(row->PremiumRewards.size()); i < iconList.size();
         ++i)
        iconList[i]->GetObject()->SetActive(false);
}

void SeasonIconController::FlushIconData(const ItemList& items, std::size_t start, bool isPremium) {
    const AwardType type = GetAwardType(curLevel, level, isPremium);
    // Each row begins again at the cell's left edge, measured from its middle.
    firstPos = -Presenter().Width() / 2;
    for (int i = 0; i < items.size(); ++i) {
        const Icon icon =
            GetAwardIconController(start + static_cast<std::size_t>(i), Presenter().Parent(isPremium),
                                   CalculateItemPos(i, isPremium));
        const bool isSelected = level == selectLv && items[i].id() == selectid;
        if (isSelected && awardFunc) awardFunc(icon);
        icon->SetAwardIconData(
            items[i], level, type, isPremium,
            [this](const Icon& tapped) {
                if (OnItemClick)
                    OnItemClick(tapped->Level(), tapped->PlayerItem(), tapped, tapped->IsPremium());
            },
            isSelected, type == AwardType::CanGet);
    }
}

// Moves firstPos along, so it must be called once for each place, in rising order. With a width of
// 200 and an itemSize of 100, firstPos starts at -100: premium places 0 and 1 both stand at -50,
// one above the other, and place 2 at 50.
Vector3 SeasonIconController::CalculateItemPos(int place, bool isPremium) {
    const bool beginsColumn = !isPremium || place % 2 == 0; // premium rewards stand in pairs
    if (beginsColumn) firstPos += place == 0 ? itemSize / 2 : itemSize;
    if (!isPremium) return {firstPos, -20, 0};
    return {firstPos, beginsColumn ? 110 : -110, 0};
}

SeasonIconController::Icon SeasonIconController::GetAwardIconController(std::size_t place,
                                                                        const Ref<Object>& parent,
                                                                        const Vector3& position) {
    // Grows the list up to the wanted place; icons are added but not removed.
    while (iconList.size() <= place)
        iconList.push_back(
            Instantiate(Presenter().Template()->GetObject(), parent)->Get<AwardIconController>());
    const Icon icon = iconList[place];
    const Ref<Object> object = icon->GetObject();
    object->SetActive(true);
    // The same place may hold a standard reward for one level and a premium one for the next, so
    // the parent is set on each use, and the position after it.
    ClientExtensions::ResetUI(object, parent);
    object->SetLocalPosition(position);
    object->SetSiblingIndex(0);
    return icon;
}

SeasonIconController::Icon SeasonIconController::GetAwardIconController(std::int32_t itemId) const {
    const auto found = std::ranges::find_if(iconList, [&](const Icon& icon) {
        // Hidden icons still carry the item of an earlier level and must not be found. Of several
        // matches the first counts; without one the result is null.
        return icon->GetObject()->IsActive() && icon->PlayerItem().id() == itemId;
    });
    return found == iconList.end() ? nullptr : *found;
}

void SeasonIconController::ProcessUserInput(const std::string& command, Arguments&) {
    // Buying levels needs no callback from the owner, unlike taps on the ground.
    if (command == "normallevelup") return ShowNormalLevelUp();
    if ((command == "premium" || command == "normal") && OnBgClick)
        OnBgClick(level, command == "premium", battlePass);
}

// Offers all levels up to this one. At level 7, the cell of level 10 asks for the price of 8, 9
// and 10 and buys 3 levels.
void SeasonIconController::ShowNormalLevelUp() const {
    if (!PlayerData::Instance().SeasonData->isCurrentSeason || curLevel >= level) return;
    const Pb::PlayerItem price = LevelPrice(curLevel, level);
    ConfirmPanelController::ShowWithSend(
        "L489-LvUp", "L323-SeasonLevelUp",
        [price, levels = level - curLevel](const std::string&) {
            if (ClientUtil::CheckItemIsEnought(&price, true)) ServiceUtil::BuyBattlePassLevel(levels);
        },
        Format(Phrases::Get("L490-LvUpDes"), price.value(), level));
}

} // namespace Client::UI::SeasonUI
