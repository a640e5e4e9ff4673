// What the player does on the screen of his army group.

#include "engine/core/Text.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/DoubleTap.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/friend/FriendIconCallBackFunc.h"
#include "ui/social/friend/OperationUIController.h"
#include "ui/social/group/GroupOffice.h"
#include "ui/social/group/GroupOperateUIController.h"

using Client::UI::Friend::FriendIconCallBackFunc;
using Engine::Phrases;
using Menu = Client::UI::Friend::OperationUIController;

namespace Client::UI::ArmyGroup {

namespace {

constexpr int kLongestNotice = 200;

} // namespace

void GroupOperateUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = GroupOperateUIController;
    // Built once, at the first command. The keys are the strings that the click methods of
    // GroupOperateUIPresenter send, so a key renamed here has to be renamed there too.
    static const Commands<Self> commands{
        {"member", &Self::ShowMembers},      {"notice", &Self::ShowNotices},
        {"groupnotice", &Self::SendNotice},  {"exit", &Self::Exit},
        {"searchgroup", &Self::SearchGroup}, {"groupsetting", &Self::OpenSetting}};
    commands.Run(*this, command, args);
}

void GroupOperateUIController::SearchGroup() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SearchGroupUI);
}

void GroupOperateUIController::OpenSetting() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupSettingUI);
}

void GroupOperateUIController::SendNotice() {
    ConfirmPanelController::ShowWithIptFile(
        "L225-GroupNotice", "L226-GroupSend", kLongestNotice,
        [](const std::string& text) {
            // Trimming serves the test alone: blanks get a tip, and other text is sent as it was
            // typed, outer blanks included.
            if (Engine::Trimmed(text).empty()) return ShowTip("L378-PleaseInput");
            ServiceUtil::SendGroupNotice(text);
        },
        "");
}

void GroupOperateUIController::Exit() {
    const PlayerData& player = PlayerData::Instance();
    const bool isLeader = player.Info()->joined_group().role() == Pb::Leader;
    // A leader can't leave others behind. With two in the list he gets the tip and stays; with
    // one, the question follows.
    if (isLeader && player.GroupData->PlayerInfoList().size() > 1) return ShowTip("L254-GroupRole");
    ConfirmPanelController::ShowWithoutWorning(
        "L227-ExitGroup", Phrases::Get("L228-ExitGroupDes"), "L229-Exit", [] {
            // The group's id is read when the player confirms, not when the question opens.
            if (ServiceUtil::QuitGroup(PlayerData::Instance().GroupId())) ShowTip("GroupTips_7");
        });
}

// --- notices

void GroupOperateUIController::OnAcceptClick(const GroupNotice& notice, bool accept) {
    // Comes before the request, or a quick second tap could answer the same application twice.
    if (DoubleTap::IsSecond()) return;
    if (ServiceUtil::HandleGroupApply(PlayerData::Instance().GroupId(), notice.noticeId, notice.memberId,
                                      accept))
        ShowTip(accept ? "GroupTips_4" : "GroupTips_5", notice.memberName);
}

void GroupOperateUIController::OnAuthorClick(const GroupNotice& notice, const Engine::Vector3& position) {
    Menu::ShowOperationPlayerInfo(FriendIconCallBackFunc::MenuPlace(position),
                                  FriendIconCallBackFunc::ShowCard(notice.memberId));
}

// --- members

void GroupOperateUIController::OnIconClick(std::int64_t playerId,
                                           const Engine::Ref<Engine::Object>& clickPoint) {
    const Engine::Vector3 place = FriendIconCallBackFunc::MenuPlace(clickPoint->Position());
    // The player's own icon opens his card without a member menu, so he is never offered actions
    // on himself.
    if (playerId == PlayerData::OwnId())
        return Menu::ShowOperationPlayerInfo(place, FriendIconCallBackFunc::ShowCard(playerId));
    const Ptr<Pb::PlayerInfo> member = PlayerData::Instance().GroupData->GetPlayerInfobyId(playerId);
    if (!member) return;
    // Has to be set before the menu opens: its actions carry no id and find their member through
    // Operated().
    operatePlayerId = playerId;

    FriendIconCallBackFunc::MemberActions actions;
    // If this fails, the actions stay empty and the menu is shown without them.
    if (GroupOffice::CanAppoint(*member)) {
        actions.promote = [this] { OnPromotionClick(); };
        // The lowest post can't be lowered, so a plain member can be kicked where a higher one can
        // be demoted. To kick a deputy, the leader has to demote him first.
        if (member->joined_group().role() == Pb::Member)
            actions.kick = [this] { OnKickClick(); };
        else
            actions.demote = [this] { OnDemotionClick(); };
    }
    FriendIconCallBackFunc::ShowMemberMenu(place, playerId, actions);
}

// Searches GroupData again at each call, so a question is built from the member's present post
// even if the list changed while the menu was open.
Ptr<Pb::PlayerInfo> GroupOperateUIController::Operated() const {
    return PlayerData::Instance().GroupData->GetPlayerInfobyId(operatePlayerId);
}

void GroupOperateUIController::OnPromotionClick() {
    const Ptr<Pb::PlayerInfo> member = Operated();
    if (!member) return;
    const std::int32_t role = GroupOffice::Above(*member);
    const std::string post = ClientUtil::GetGroupPost(role);
    // Both phrases take a post and a name, but in opposite order: the leader's phrase has the post
    // first. The arguments have to follow the placeholders.
    Confirm(role == Pb::Leader ? FormatLiteral(Phrases::Get("L677-Promotion"), post, member->name())
                               : FormatLiteral(Phrases::Get("L676-Promotion"), member->name(), post),
            *member, &GroupOffice::Promote);
}

void GroupOperateUIController::OnDemotionClick() {
    if (const Ptr<Pb::PlayerInfo> member = Operated())
        Confirm(FormatLiteral(Phrases::Get("L675-Demotion"), member->name(),
                              ClientUtil::GetGroupPost(GroupOffice::Below(*member))),
                *member, &GroupOffice::Demote);
}

void GroupOperateUIController::OnKickClick() {
    if (const Ptr<Pb::PlayerInfo> member = Operated())
        Confirm(FormatLiteral(Phrases::Get("L678-Kick"), member->name()), *member, &GroupOffice::Kick);
}

void GroupOperateUIController::Confirm(const std::string& question, const Pb::PlayerInfo& member,
                                       void (*action)(const Pb::PlayerInfo&)) {
    // The question is answered later, when the reference may no longer be valid. The callback
    // therefore keeps copies of the id and role and looks the member up again.
    const std::int64_t id = member.id();
    const std::int32_t role = member.joined_group().role();
    ConfirmPanelController::ShowWithoutTitle(question, "L17-Confirm", [=] {
        const Ptr<Pb::PlayerInfo> present = PlayerData::Instance().GroupData->GetPlayerInfobyId(id);
        // Suppose the question was about raising a member from role n to n - 1, and another
        // officer has done that meanwhile. His role is now n - 1, not n, so nothing is sent.
        // Without the test, the action would start from n - 1 and move him a second step that
        // nobody confirmed.
        if (present && present->joined_group().role() == role) action(*present);
    });
}

} // namespace Client::UI::ArmyGroup
