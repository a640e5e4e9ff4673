#pragma once

#include <cstdint>
#include <functional>

#include "data/config/RecordLists.h"
#include "proto/group.pb.h"
#include "session/player/rank/RankInfo.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/group/GroupIconPresenter.h"

namespace Client::UI::ArmyGroup {

// An army group in a list: among those that may be joined, or on the leaderboard.
class GroupIconController : public PanelController<GroupIconPresenter, QRVListView::IUListItemView> {
public:
    using GroupClick =
        std::function<void(const Ptr<Pb::PbGroupAbstract>& group, const Engine::Ref<Engine::Object>& place)>;
    using RankClick =
        std::function<void(const Ptr<Rank::RankInfo>& rank, const Engine::Ref<Engine::Object>& place)>;

    // A list of groups; a tap on one opens its card.
    static void Fill(QRVListView::IUListView& list, const RecordList<Pb::PbGroupAbstract>& groups);

    void InitGroupIconData(const Ptr<Pb::PbGroupAbstract>& group, GroupClick callback);
    // Ranks count from 1; below 0 the group isn't on the board.
    void SetGroupRankData(const Ptr<Rank::RankInfo>& entry, std::int32_t place, RankClick callback);
    void FlushPlayerGroupData(std::int32_t place, const Pb::PbGroupInfo& group); // the player's own

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Click(Engine::Ref<Engine::Object> place);

    Ptr<Pb::PbGroupAbstract> groupAbstract;
    GroupClick OnIconClick;
    Ptr<Rank::RankInfo> rank;
    RankClick OnItemClick;
};

} // namespace Client::UI::ArmyGroup
