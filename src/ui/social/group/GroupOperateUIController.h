#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "proto/player.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/group/GroupOperateUIPresenter.h"

namespace Client::UI::ArmyGroup {

// The player's own army group: its members, its notices, and what his post lets him do.
class GroupOperateUIController : public PanelController<GroupOperateUIPresenter, MenuBaseController> {
public:
    using BtnType = GroupOperateUIPresenter::BtnType;

    void Refresh(Arguments& args) override; // "args" may name the page
    std::optional<Arguments> WayBack() const override { return Arguments{curBtnType}; }
    void Hide() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    // --- what is shown

    bool IsShown();
    void RefreshUI(BtnType type);
    void FlushGroupInfo();
    void FlushMemberCount();
    void FlushRedDot();
    void CreateMembers();
    void CreateNotices();
    Engine::Ref<BaseNotice> NoticeFor(const GroupNotice& notice); // a hidden one, or a new one

    void UpdateLinkedPlayers();
    void FlushGroupNotice();
    void GetGroupDetailSuccess();

    // --- what the player does (GroupOperateUIActions.cpp)

    void ShowMembers() { RefreshUI(BtnType::Member); }
    void ShowNotices() { RefreshUI(BtnType::Notice); }
    void SendNotice();
    void Exit();
    void SearchGroup();
    void OpenSetting();
    static void OnAcceptClick(const GroupNotice& notice, bool accept);
    static void OnAuthorClick(const GroupNotice& notice, const Engine::Vector3& position);

    void OnIconClick(std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint);
    // These three ask first.
    void OnPromotionClick();
    void OnDemotionClick();
    void OnKickClick();
    // Asks the question, then does it unless the member has left or got another post meanwhile.
    static void Confirm(const std::string& question, const Pb::PlayerInfo& member,
                        void (*action)(const Pb::PlayerInfo& member));
    Ptr<Pb::PlayerInfo> Operated() const; // the member with operatePlayerId; none once he has left

    BtnType curBtnType = BtnType::None;
    Engine::Ref<QRVListView::IUListView> listView;
    std::vector<Engine::Ref<BaseNotice>> HideNoticeList; // wait to be used again
    std::vector<Engine::Ref<BaseNotice>> NoticeList;
    std::int64_t operatePlayerId = 0; // the member whose menu was opened last
};

} // namespace Client::UI::ArmyGroup
