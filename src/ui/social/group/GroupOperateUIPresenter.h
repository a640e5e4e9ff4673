/*
 * Declares the widgets of the group screen, the calls that fill them and the clicks that leave as
 * commands. GroupOperateUIController answers the commands and calls back here to show the result.
 */
#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/group.pb.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/social/group/NoticeTxtController.h"

namespace Client::UI::ArmyGroup {

class GroupOperateUIPresenter : public PanelPresenter {
public:
    // None marks neither tab; the controller uses it until a page is chosen. The value also
    // travels as a menu argument, to find the page again on the way back.
    enum class BtnType : std::int32_t { None = 0, Member = 1, Notice = 2 };

    void Initialize() override;
    void ShowGroup(const Pb::PbGroupInfo& group, bool isOfficer);
    void ShowMemberCount(std::size_t members, std::int32_t limit);
    void ShowNoticeCount(std::int32_t count); // the notices that wait for the player
    void SelectTab(BtnType type);
    void ShowNotices(bool hasAny);
    const Engine::Ref<Engine::Object>& NoticeParent() const { return noticeIconParent; }
    Engine::Ref<BaseNotice> AddNoticeTxt();

    void OnMemberClick();
    void OnNoticeClick();
    // The strings have to match the keys in GroupOperateUIController::ProcessUserInput.
    void OnSendNoticeClick() { Send("groupnotice"); }
    void OnExitClick() { Send("exit"); }
    void OnSearchClick() { Send("searchgroup"); }
    void OnSettingClick() { Send("groupsetting"); }

private:
    Engine::Ref<Engine::Image> groupIcon;
    Engine::Ref<Engine::Text> groupNameTxt, groupDesTxt, groupTypeTxt, groupCupsTxt, groupMenberTxt;
    Engine::Ref<Engine::Image> searchImg;
    Engine::Ref<Engine::Object> settingObj, voiceObj; // for officers: the settings, and to speak to all
    Engine::Ref<Engine::Image> memberImg, noticeImg;  // the chosen tab
    Engine::Ref<Engine::Object> memberMarkObj, noticeMarkObj;
    Engine::Ref<Engine::Object> noticeIconParent, noNoticeObj;
    Engine::Ref<NoticeTxtController> txtCtrl; // lines of text are copies of it
    Engine::Ref<Engine::Object> redDotObj;
    Engine::Ref<Engine::Text> redNumTxt;
    // Changed by SelectTab alone. While it is None, a click on either tab is sent.
    BtnType curType = BtnType::None;
};

} // namespace Client::UI::ArmyGroup
