/*
 * Manages the choice between all players, friends and the army group. SetRankBtnActive shows the
 * buttons and names the board to begin with, and SetBtnActive marks a choice and opens its page. A
 * tap goes through Choose, which only sends a command: the choice itself changes when the
 * controller calls SetBtnActive in return.
 */
#include "ui/player/rank/RankBasePresenter.h"

#include <algorithm>
#include <array>
#include <optional>

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"

namespace {

// A layout may lack the widget, so an empty reference is passed over.
void Show(const Engine::Ref<Engine::Object>& widget, bool shown) {
    if (widget) widget->SetActive(shown);
}

} // namespace

std::int32_t RankBasePresenter::GlobalRanMinCups() {
    return ConfigManager::Instance()->GetOption("globalrank_mincups", 200);
}

Pb::RankObjectType RankBasePresenter::SetRankBtnActive(Pb::RankDataType kind, Pb::RankRefreshType refresh) {
    const auto boards =
        ConfigManager::Instance()->RankConfigMgr->GetRankPrototypeByRefreshTypeAndDataType(refresh, kind);
    std::optional<Pb::RankObjectType> first;
    // The order is that of preference for the first board. If the board of all needs 200 cups and
    // the player has 150, the tab begins with friends, provided that their board is displayed.
    const std::array choices{std::pair(Pb::GlobalType, fullSerBtnObj),
                             std::pair(Pb::FirendType, friendBtnObj), std::pair(Pb::GroupType, groupBtnObj)};
    for (const auto& [who, button] : choices) {
        const auto board = std::ranges::find(boards, who, [](const auto& each) { return each->ObjectType; });
        const bool isOpen =
            board != boards.end() && (*board)->isDisplay &&
            (who != Pb::GlobalType || PlayerData::Instance().Info()->cups() >= GlobalRanMinCups());
        // The flag keeps the button visible but doesn't make the board open, so the tab still
        // doesn't begin with it.
        Show(button, isOpen || (who == Pb::GlobalType && leadsToAll));
        if (isOpen && !first) first = who;
    }
    return first.value_or(Pb::GlobalType);
}

void RankBasePresenter::SetBtnActive(Pb::RankObjectType who) {
    selectRankType = who;
    // All three are set on each call, which also switches off the former choice.
    for (const auto& [type, picture, page] :
         {std::tuple(Pb::GlobalType, fullServiceImg, fullServiceParentObj),
          std::tuple(Pb::FirendType, friendImg, friendParentObj),
          std::tuple(Pb::GroupType, groupImg, groupParentObj)}) {
        if (picture) picture->SetEnabled(type == who);
        Show(page, type == who);
    }
}

void RankBasePresenter::ShowList(const Widget& list, const Widget& empty, std::size_t count) {
    Show(list, count > 0);
    Show(empty, count < 1);
}

void RankBasePresenter::HideLists() {
    for (const Widget& widget : {globeScroll, friendScroll, groupScroll, noGlobeObj, nofriendObj, noGroupObj})
        Show(widget, false);
}

void RankBasePresenter::Choose(Pb::RankObjectType who) {
    // A tap on what is already chosen sends nothing, so the list isn't built again.
    if (who == selectRankType) return;
    leadsToAll = leadsToAll || who == Pb::GlobalType; // a tank's page leads beginners there, too
    if (leadsToAll) Show(fullSerBtnObj, true);
    Send(who == Pb::GlobalType ? "FullService" : who == Pb::FirendType ? "Friend" : "Group");
}
