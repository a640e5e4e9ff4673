#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "proto/match.pb.h"
#include "proto/team.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/match/matching/MatchTeamIconController.h"
#include "ui/match/matching/MatchUIPresenter.h"

namespace Client::UI::Match {

// The player, or his team, waits for a battle here. Going back means to leave the queue, so it asks first.
class MatchUIController : public PanelController<MatchUIPresenter, MenuBaseController> {
public:
    void Show() override;
    void Refresh(Arguments& args) override;
    std::optional<Arguments> WayBack() const override; // other menus can be opened over the queue
    void Initialize() override;
    void UpdateMatchStatistics(const Ptr<Pb::BattleMatchStatistics>& statistics); // a place for patches

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    using Members = RecordList<Pb::PbTeamMember>;

    void ProbeConnection();
    void SetBackActions();
    void OnBackClick();
    void Leave();
    void LeaveUnlessQueued();
    void BackToHall();
    void MatchSuccess();
    void CreateMatchIcon();
    void CreateTeamMatchIcon();
    static Members SortTeamMember(Members members); // the player stands in the middle
    void CreateOwnMatchIcon();
    static MatchedPlayer Self();
    void Place(std::size_t card, const MatchedPlayer& player, std::int32_t stand);
    Engine::Ref<MatchTeamIconController> GetMatchIcon(std::size_t index);

    bool isCanClick = true; // may still leave
    bool goesOn = false;    // back from another menu: the waiting time goes on
    std::vector<Engine::Ref<MatchTeamIconController>> matchIconList;
};

} // namespace Client::UI::Match
