/*
 * Runs the screen with three pages: friends, recommended players and requests for friendship. Both
 * the player's commands and the server's notifications end in CreateIcon, which rebuilds the list
 * of the page in curType from FriendData. A page is normally entered through InitFriendUI, which
 * may first have to ask the server for recommendations; the notification that follows then shows
 * the page. While curType is None no list is built, and the first UpdateLinkedPlayers opens the
 * friends. Refresh and Hide are a pair: what the one starts or installs, the other stops or
 * removes.
 */
#include "ui/social/friend/FriendUIController.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "session/player/FriendData.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/DoubleTap.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/social/friend/FriendIconCallBackFunc.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/friend/OperationUIController.h"

using QRVListView::MakeListData;

namespace Client::UI::Friend {

namespace {

FriendData& Friends() { return *PlayerData::Instance().FriendData; }

// The friends and the player himself, who isn't always among their records. Empty when he has no friends.
RecordList<Pb::PlayerInfo> RankedFriends() {
    // Without friends the player isn't added either, so that callers can take an empty list as the
    // sign to show the note in its place.
    if (Friends().FriendCnt() == 0) return {};
    RecordList<Pb::PlayerInfo> players = Friends().GetFriendInfoList();
    // If his own record is there already, the list is returned in the order in which it came.
    // Adding him regardless would give him two rows.
    if (Friends().GetPlayerInfoByPlayerId(PlayerData::OwnId())) return players;
    players.push_back(PlayerData::Instance().Info());
    // He was added at the end, and a row's index is shown as its place, so the list has to be
    // sorted again.
    SortByCups(players);
    return players;
}

} // namespace

void FriendUIController::OnCreate() {
    PanelController::OnCreate();
    using Me = FriendUIController;
    // Notifications can come before a page is chosen, so the handlers below must cope with a
    // curType of None.
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "UpdateLinkedPlayers", &Me::UpdateLinkedPlayers);
    events.AddObserver(this, "OnRecommondFriendSucess", &Me::OnRecommondFriendSucess);
    events.AddObserver(this, "HandleInvitation", &Me::HandleInvitation);
    events.AddObserver(this, "FlushSocialRedDot", &Me::FlushSocialRedDot);
    events.AddObserver(this, "RemoveFriendSuccess", &Me::RemoveFriendSuccess);
    events.AddObserver(this, "SendInvitationSuccess", &Me::SendInvitationSuccess);
}

void FriendUIController::Refresh(Arguments& args) {
    const auto page = args.empty() ? FriendBtnType::None : args[0].As<FriendBtnType>();
    // Opening the screen directly on the recommendations counts as having them: InitFriendUI then
    // shows the list that FriendData holds and sends no request.
    isGetRecomond = page == FriendBtnType::Recommond;
    // Forgets the page of the last visit. Otherwise InitFriendUI would take the same page for one
    // already shown and leave its old rows.
    curType = FriendBtnType::None;
    // Here the page is built at once. In the other case curType stays None until
    // UpdateLinkedPlayers arrives and opens the friends' page.
    if (!Friends().CheckIsInitFriendData()) {
        ShowRequestCount();
        InitFriendUI(page == FriendBtnType::None ? FriendBtnType::Friend : page);
    } else if (Friends().FriendCnt() >= 1) {
        PlayerData::Instance().LinkedPlayerMgr->InvokeRepeating(1, 5000);
    }
    Presenter().ShowContent();
    // The action captures this controller, so Hide has to take it away again.
    MainUIMenuManager::Instance().OverrideBackAction = [this] { OnBackClick(); };
}

void FriendUIController::Hide() {
    // Stops the repetition that Refresh may have started; Refresh doesn't start one on each path.
    PlayerData::Instance().LinkedPlayerMgr->CancelInvoke();
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
    MenuBaseController::Hide();
}

void FriendUIController::OnBackClick() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
}

void FriendUIController::InitFriendUI(FriendBtnType page) {
    if (page == curType) return;
    // The old page and curType stay as they are until OnRecommondFriendSucess. Once
    // recommendations have come, later visits to the page go straight to SetBtnType.
    if (page == FriendBtnType::Recommond && !isGetRecomond)
        ServiceUtil::SendRecommendFriend(); // the answer shows the page
    else
        SetBtnType(page);
}

void FriendUIController::SetBtnType(FriendBtnType page) {
    // This must be set before CreateIcon, which picks the list by it.
    curType = page;
    Presenter().ShowPage(page);
    CreateIcon();
}

void FriendUIController::CreateIcon() {
    switch (curType) {
    case FriendBtnType::Friend: CreateFriendIcon(); break;
    case FriendBtnType::Recommond: CreateRecommondIcon(); break;
    case FriendBtnType::Request: CreateRequestIcon(); break;
    // HandleInvitation can get here before a page is chosen; then only the count of requests
    // changes.
    case FriendBtnType::None: break;
    }
}

void FriendUIController::CreateFriendIcon() {
    const RecordList<Pb::PlayerInfo> friends = RankedFriends();
    Presenter().ShowList(FriendBtnType::Friend, !friends.empty());
    // This comes before the return below, so that the count also falls to 0 when the last friend
    // is gone.
    ShowFriendCount();
    // The list view keeps its former rows, but ShowList has just hidden it.
    if (friends.empty()) return;
    friendListView->SetData(
        MakeListData(friends), [](const auto& cell, const Value& data, std::int32_t index) {
            const auto& player = data.As<Ptr<Pb::PlayerInfo>>();
            // An id that is listed more than once still marks the row as new.
            const bool isNew = std::ranges::count(Friends().NewPlayerId(), player->id()) > 0;
            cell->template Get<FriendIconController>()->SetFriendIconData(
                player, index, isNew,
                [](std::int64_t playerId, const Engine::Ref<Engine::Object>& clickPoint) {
                    FriendIconCallBackFunc::Instance().OnFriendIconClick(playerId, clickPoint);
                },
                false);
        });
}

void FriendUIController::CreateRecommondIcon() {
    const RecordList<Pb::PbRecommendFriend>& players = Friends().RecommendFriendList();
    Presenter().ShowList(FriendBtnType::Recommond, !players.empty());
    if (players.empty()) return;
    // The handlers given to the rows are static and take the player as an argument, so the rows
    // hold no pointer to this screen.
    recommondListView->SetData(MakeListData(players), [](const auto& cell, const Value& data) {
        cell->template Get<RequestIconController>()->SetRecommendData(*data.As<Ptr<Pb::PbRecommendFriend>>(),
                                                                      &OnSendRequest, &OnPlayerInfo);
    });
}

void FriendUIController::CreateRequestIcon() {
    RecordList<Pb::FriendInvitation> known;
    // A request whose record can't be looked up by the player's id is logged and gets no row; the
    // others are still shown.
    for (const auto& [playerId, invitation] : Friends().FriendInvitations())
        if (Friends().GetFriendInvitation(playerId))
            known.push_back(invitation);
        else
            Engine::EngineLog::Error("查找不到，好友申请的数据:" + std::to_string(playerId));
    // Tests the whole set and not "known", in keeping with ShowRequestCount, which counts the
    // whole set as well.
    const bool hasSome = !Friends().FriendInvitations().empty();
    Presenter().ShowList(FriendBtnType::Request, hasSome);
    if (!hasSome) return;
    requestListView->SetData(MakeListData(known), [](const auto& cell, const Value& data) {
        cell->template Get<RequestIconController>()->SetInvitationData(*data.As<Ptr<Pb::FriendInvitation>>(),
                                                                       &OnAnswer, &OnPlayerInfo);
    });
}

void FriendUIController::ShowFriendCount() {
    // Uses the same helper as the rows, so the number agrees with the length of the friends' list.
    Presenter().ShowFriendCount(static_cast<std::int32_t>(RankedFriends().size()), Friends().maxFriendCnt());
}

void FriendUIController::ShowRequestCount() {
    Presenter().ShowRequestCount(Friends().FriendInvitations().size());
}

// --- what the player does

void FriendUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    // The names must match those that FriendUIPresenter sends for its buttons. The table is
    // static, so it is built on the first command and then reused.
    static const Commands<FriendUIController> commands{
        {"Friend", &FriendUIController::OnFriend},
        {"RecommondFriend", &FriendUIController::OnRecommondFriend},
        {"FriendRequest", &FriendUIController::OnFriendRequest},
        {"SearchFriend", &FriendUIController::OnSearchFriend},
    };
    commands.Run(*this, command, args);
}

void FriendUIController::OnSearchFriend() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SearchFriendUI, {true});
}

bool FriendUIController::OnSendRequest(const Pb::PlayerInfo& player, std::int32_t source) {
    // The double tap is tested first, so a second tap sends nothing. The tip and the result true
    // depend on SendInvitation having returned true.
    if (DoubleTap::IsSecond() || !ServiceUtil::SendInvitation(player.id(), source)) return false;
    ShowTip("L160-RendyFriendRequest");
    return true;
}

bool FriendUIController::OnAnswer(const Pb::PlayerInfo& player, std::int32_t answer) {
    if (DoubleTap::IsSecond() || !ServiceUtil::SendHandleInvitation(player.id(), answer)) return false;
    // Any answer other than Accept gets the tip for a rejection.
    ShowTip(answer == Pb::Accept ? "L186-Accept" : "L187-Reject", player.name());
    return true;
}

void FriendUIController::OnPlayerInfo(const Pb::PlayerInfo& player, const Engine::Vector3& position) {
    // Shifts the menu from the given point, so (3, 2, 0) becomes (2, 2.3, 0). The action copies
    // the id, because it runs later, when the reference to the player may no longer be valid.
    OperationUIController::ShowOperationPlayerInfo(
        position + Engine::Vector3(-1, 0.3f, 0),
        [playerId = player.id()] { ServiceUtil::RequestFriendInfo(playerId); });
    // The texts can be set only after the menu is open. If the call above has closed it, as a
    // second opening at the same point does, this has no effect.
    OperationUIController::SetOperationUIBtnText("L148-SendRequest", "L149-Delete", "L255-Leave");
}

// --- what the server tells

void FriendUIController::UpdateLinkedPlayers() {
    ShowRequestCount();
    // Nothing is shown yet, so this is the data that Refresh was waiting for.
    if (curType == FriendBtnType::None) return InitFriendUI(FriendBtnType::Friend);
    // The lists are left alone while the screen isn't active; the count of requests above is
    // renewed in any case.
    if (!MainUIMenuManager::Instance().CheckUIActive(MenuType::FriendUI)) return;
    ShowFriendCount();
    CreateIcon();
}

void FriendUIController::OnRecommondFriendSucess() {
    isGetRecomond = true;
    // Calls SetBtnType directly, since InitFriendUI would return early if the page were already
    // open and the new players wouldn't appear.
    SetBtnType(FriendBtnType::Recommond);
}

void FriendUIController::HandleInvitation() {
    ShowRequestCount();
    // Rebuilds whichever page is open, not only the requests.
    CreateIcon();
}

void FriendUIController::FlushSocialRedDot() {
    ShowRequestCount();
    // Only the page of requests is rebuilt here; the other two just get the new count.
    if (curType == FriendBtnType::Request) CreateIcon();
}

void FriendUIController::RemoveFriendSuccess() {
    // On the friends' page CreateIcon renews the count too, through CreateFriendIcon. The other
    // pages need the count alone.
    if (curType == FriendBtnType::Friend)
        CreateIcon();
    else
        ShowFriendCount();
}

void FriendUIController::SendInvitationSuccess() {
    if (curType == FriendBtnType::Recommond) CreateIcon();
}

} // namespace Client::UI::Friend
