/*
 * Fills one list cell with a group from one of three sources: a group abstract, a leaderboard
 * entry or the player's own group. Each is turned into the same ShowGroup call, followed by the
 * choice between the view with a rank and the one without. The record and callback are kept in the
 * cell until a tap arrives as the iconclick command.
 */
#include "ui/social/group/GroupIconController.h"

#include "engine/core/Format.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"

namespace Client::UI::ArmyGroup {

void GroupIconController::Fill(QRVListView::IUListView& list, const RecordList<Pb::PbGroupAbstract>& groups) {
    list.SetData(QRVListView::MakeListData(groups), [](const auto& cell, const Value& data) {
        // The data has to hold exactly the Ptr type asked for here. The tap handler ignores the
        // place and requests the profile by group id.
        cell->template Get<GroupIconController>()->InitGroupIconData(
            data.As<Ptr<Pb::PbGroupAbstract>>(),
            [](const auto& group, const auto&) { ServiceUtil::GetGroupProfile(group->id()); });
    });
}

void GroupIconController::InitGroupIconData(const Ptr<Pb::PbGroupAbstract>& group, GroupClick callback) {
    groupAbstract = group;
    OnIconClick = std::move(callback);
    Presenter().ShowGroup(group->badge_id(), group->name(), group->detail(),
                          Engine::Format("{0}/{1}", group->member_count(), group->limit()), group->cups());
    Presenter().ShowWithoutRank();
}

void GroupIconController::SetGroupRankData(const Ptr<Rank::RankInfo>& entry, std::int32_t place,
                                           RankClick callback) {
    rank = entry;
    OnItemClick = std::move(callback);
    // A leaderboard entry has fields of its own: avatar serves as the badge id, playerName as the
    // group's name and Score as its cups. It brings no description, so that text is emptied.
    Presenter().ShowGroup(entry->avatar, entry->playerName, "",
                          Engine::Format("{0}/{1}", entry->curMember, entry->maxMember), entry->Score);
    Presenter().ShowRank(place);
}

void GroupIconController::FlushPlayerGroupData(std::int32_t place, const Pb::PbGroupInfo& group) {
    // The members are counted from the player's own list, not taken from the group message.
    const std::size_t members = PlayerData::Instance().GroupData->PlayerInfoList().size();
    Presenter().ShowGroup(group.badge_id(), group.name(), group.detail(),
                          Engine::Format("{0}/{1}", members, group.limit()), group.cups());
    Presenter().ShowRank(place);
}

void GroupIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GroupIconController> commands{{"iconclick", &GroupIconController::Click}};
    commands.Run(*this, command, args);
}

void GroupIconController::Click(Engine::Ref<Engine::Object> place) {
    // Calling an empty std::function throws, so both are tested. A cell filled by
    // FlushPlayerGroupData alone has neither, and a tap on it does nothing.
    if (OnIconClick) OnIconClick(groupAbstract, place);
    if (OnItemClick) OnItemClick(rank, place);
}

} // namespace Client::UI::ArmyGroup
