#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "proto/friend.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/friend/FriendUIPresenter.h"
#include "ui/social/friend/RequestIconController.h"

namespace Client::UI::Friend {

// The player's friends, the players recommended to him, and those who ask for his friendship.
class FriendUIController : public PanelController<FriendUIPresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override; // "args" may name the page
    std::optional<Arguments> WayBack() const override { return Arguments{curType}; }
    void Hide() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    void InitFriendUI(FriendBtnType page); // unless it is shown already
    void SetBtnType(FriendBtnType page);
    void CreateIcon(); // the list of the page
    void CreateFriendIcon();
    void CreateRecommondIcon();
    void CreateRequestIcon();

    void ShowFriendCount();
    void ShowRequestCount();

    void OnFriend() { InitFriendUI(FriendBtnType::Friend); }
    void OnRecommondFriend() { InitFriendUI(FriendBtnType::Recommond); }
    void OnFriendRequest() { InitFriendUI(FriendBtnType::Request); }
    void OnSearchFriend();
    void OnBackClick();

    void UpdateLinkedPlayers();
    void OnRecommondFriendSucess();
    void HandleInvitation();
    void FlushSocialRedDot();
    void RemoveFriendSuccess();
    void SendInvitationSuccess();

    static bool OnSendRequest(const Pb::PlayerInfo& player, std::int32_t source);
    static bool OnAnswer(const Pb::PlayerInfo& player, std::int32_t answer);
    static void OnPlayerInfo(const Pb::PlayerInfo& player, const Engine::Vector3& position);

    FriendBtnType curType = FriendBtnType::None;
    Engine::Ref<QRVListView::IUListView> friendListView, recommondListView, requestListView;
    bool isGetRecomond = false; // whether recommendations have come since the screen was opened
};

} // namespace Client::UI::Friend
