/*
 * Keeps the group screen in step with GroupData. Tab clicks and notifications lead to RefreshUI,
 * which records the page in curBtnType and rebuilds its list, and to FlushGroupInfo, which redraws
 * the group's details, member count and red dot. Refresh chooses the first page and starts the
 * polling of linked players, and Hide ends it. Notice lines move between NoticeList and
 * HideNoticeList, so they are reused instead of made anew.
 */
#include "ui/social/group/GroupOperateUIController.h"

#include <algorithm>

#include "session/player/LinkedPlayerMgr.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/group/GroupNoticeIconController.h"
#include "ui/social/group/GroupOffice.h"

using Client::UI::Friend::FriendIconController;
using Engine::Ref;

namespace Client::UI::ArmyGroup {

namespace {

constexpr std::int64_t kPollMilliseconds = 5000;

GroupData& Group() { return *PlayerData::Instance().GroupData; }

} // namespace

// Observes here, not in Initialize: answers may come before the panel's first frame.
void GroupOperateUIController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = GroupOperateUIController;
    events.AddObserver(this, "UpdateLinkedPlayers", &Self::UpdateLinkedPlayers);
    events.AddObserver(this, "FlushGroupNotice", &Self::FlushGroupNotice);
    events.AddObserver(this, "FlushGroupInfo", &Self::FlushGroupInfo);
    events.AddObserver(this, "GetGroupDetailSuccess", &Self::GetGroupDetailSuccess);
}

void GroupOperateUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (!PlayerData::Instance().Info()->has_joined_group()) {
        // The player was removed from the group on a screen that leads back here. The change to this menu has
        // to end first.
        CallLater("OpenGroupMain", 0, [] {
            MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::GroupMainUI);
        });
        return;
    }
    // Forgets the page of the last visit. If the details are still to come, GetGroupDetailSuccess
    // finds None here and opens the members; a leftover Notice would make it skip that.
    curBtnType = BtnType::None;
    if (!Group().CheckIsGetGroupDetail()) {
        // WayBack gives curBtnType as the first argument, so a player who left from the notices
        // returns to them. No argument, or another page, means the members.
        const bool isBack = !args.empty() && args[0].As<BtnType>() == BtnType::Notice;
        isBack ? ShowNotices() : ShowMembers();
        FlushGroupInfo();
    }
    PlayerData::Instance().LinkedPlayerMgr->InvokeRepeating(-1, kPollMilliseconds);
    MainUIMenuManager::Instance().OverrideBackAction = [] {
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
    };
}

// The back action and the polling belong to shared objects, so they would outlast this screen if
// they weren't ended here.
void GroupOperateUIController::Hide() {
    MenuBaseController::Hide();
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
    PlayerData::Instance().LinkedPlayerMgr->CancelInvoke();
}

bool GroupOperateUIController::IsShown() { return GetObject()->IsActive(); }

void GroupOperateUIController::UpdateLinkedPlayers() {
    if (curBtnType == BtnType::Member) ShowMembers();
    FlushGroupInfo(); // the player may have another post
}

void GroupOperateUIController::FlushGroupNotice() {
    // A hidden screen must not show notices, since that also clears the list of new ones before
    // the player has seen them. On the member page the red dot alone is updated, and the notices
    // stay new.
    if (IsShown()) curBtnType == BtnType::Notice ? ShowNotices() : FlushRedDot();
}

void GroupOperateUIController::GetGroupDetailSuccess() {
    // After a lost connection the details come again, and the player may be reading notices.
    if (curBtnType != BtnType::Notice) ShowMembers();
    FlushGroupInfo();
}

void GroupOperateUIController::RefreshUI(BtnType type) {
    curBtnType = type;
    Presenter().SelectTab(type);
    if (type == BtnType::Member) CreateMembers();
    if (type != BtnType::Notice) return;
    CreateNotices();
    // The lines are made first because GroupNoticeIconPresenter::Show asks whether its notice is
    // new; cleared earlier, the list would leave them unmarked. The red dot comes last, to count
    // what remains.
    Group().ClearNewNoticeList();
    FlushRedDot();
}

void GroupOperateUIController::FlushGroupInfo() {
    if (!IsShown() || !Group().PlayerGroupInfo()) return;
    Presenter().ShowGroup(*Group().PlayerGroupInfo(), GroupOffice::IsOfficer());
    FlushMemberCount();
    FlushRedDot();
}

void GroupOperateUIController::FlushMemberCount() {
    const Ptr<Pb::PbGroupInfo>& group = Group().PlayerGroupInfo();
    // Without a group record the limit is shown as 0.
    Presenter().ShowMemberCount(Group().PlayerInfoList().size(), group ? group->limit() : 0);
}

void GroupOperateUIController::FlushRedDot() {
    const std::int32_t count = Group().GetNewNoticeCount();
    Presenter().ShowNoticeCount(count);
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::GroupOperateUI, count);
}

void GroupOperateUIController::CreateMembers() {
    FlushMemberCount();
    listView->SetData(QRVListView::MakeListData(Group().PlayerInfoList()),
                      [this](const auto& cell, const Value& data, std::int32_t index) {
                          cell->template Get<FriendIconController>()->SetFriendIconData(
                              data.As<Ptr<Pb::PlayerInfo>>(), index, false,
                              [this](std::int64_t id, const auto& point) { OnIconClick(id, point); }, true);
                      });
}

void GroupOperateUIController::CreateNotices() {
    // The lines in use join the waiting ones, and NoticeList is emptied, so a line is never in
    // both lists. Those that no notice claims below stay hidden for a later call.
    HideNoticeList.insert(HideNoticeList.end(), NoticeList.begin(), NoticeList.end());
    NoticeList.clear();
    const RecordList<GroupNotice>& notices = Group().GetGroupNotices();
    Presenter().ShowNotices(!notices.empty());
    for (const Ref<BaseNotice>& waiting : HideNoticeList)
        waiting->HideUI();
    for (const Ptr<GroupNotice>& notice : notices) {
        const Ref<BaseNotice> line = NoticeFor(*notice);
        NoticeList.push_back(line);
        const Ref<Engine::Object> object = line->GetObject();
        object->SetActive(true);
        // A reused line still has its old place among the children, so each is moved to the end in
        // turn. With children X, Y and notices that take Y, then X, the moves to index 1 give X, Y
        // and then Y, X, which is the order of the notices.
        object->SetSiblingIndex(object->Parent()->ChildCount() - 1);
        line->RefreshUI(notice, &OnAcceptClick, &OnAuthorClick);
    }
}

Ref<BaseNotice> GroupOperateUIController::NoticeFor(const GroupNotice& notice) {
    // The two kinds of line are different objects, so a waiting one fits only if its last notice
    // had the same iconType. If none fits, a new line is made.
    const auto waiting = std::ranges::find_if(
        HideNoticeList, [&](const auto& line) { return line->gNoice->iconType == notice.iconType; });
    if (waiting == HideNoticeList.end())
        return notice.iconType == GroupNoticeIconType::Text
                   ? Presenter().AddNoticeTxt()
                   : GroupNoticeIconController::CreateGroupNoticeIcon(Presenter().NoticeParent());
    // Taken out before the erase, which destroys the list's element and makes the iterator
    // invalid.
    Ref<BaseNotice> line = std::move(*waiting);
    HideNoticeList.erase(waiting);
    return line;
}

} // namespace Client::UI::ArmyGroup
