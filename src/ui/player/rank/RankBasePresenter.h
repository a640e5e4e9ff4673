#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "proto/rank.pb.h"
#include "ui/framework/PanelPresenter.h"

// What the tabs of players have in common: the choice between all, friends and the army group. A layout may
// leave out any of the widgets.
class RankBasePresenter : public Client::UI::PanelPresenter {
public:
    // Shows the buttons of the boards that are open, and returns the one to begin with.
    Pb::RankObjectType SetRankBtnActive(Pb::RankDataType kind, Pb::RankRefreshType refresh);
    void SetBtnActive(Pb::RankObjectType who);

    // Show the list, or what stands in place of an empty one.
    void SetGlobeCupsActive(std::size_t count) { ShowList(globeScroll, noGlobeObj, count); }
    void SetFriendCupsActive(std::size_t count) { ShowList(friendScroll, nofriendObj, count); }
    void SetGroupCupsActive(std::size_t count) { ShowList(groupScroll, noGroupObj, count); }
    void HideLists(); // until it is known what is in them

    void OnFullServiceClick() { Choose(Pb::GlobalType); }
    void OnFriendClick() { Choose(Pb::FirendType); }
    void OnGroupClick() { Choose(Pb::GroupType); }
    void Choose(Pb::RankObjectType who);
    Pb::RankObjectType Chosen() const { return selectRankType; }

protected:
    static std::int32_t GlobalRanMinCups(); // the board of all opens with so many cups

private:
    using Widget = Engine::Ref<Engine::Object>;

    static void ShowList(const Widget& list, const Widget& empty, std::size_t count);

    Widget fullSerBtnObj, friendBtnObj, groupBtnObj;
    Engine::Ref<Engine::Image> fullServiceImg, friendImg, groupImg; // behind the chosen button
    Widget fullServiceParentObj, friendParentObj, groupParentObj;   // the pages
    Widget globeScroll, friendScroll, groupScroll;
    Widget noGlobeObj, nofriendObj, noGroupObj;
    Pb::RankObjectType selectRankType = Pb::GlobalType;
    bool leadsToAll = false; // a tank's page has led to the board of all, which stays open with few cups, too
};
