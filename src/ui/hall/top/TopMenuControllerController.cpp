/*
 * Connects the bar above the secondary menus with the rest of the client. Events come in through
 * the notification centre and are turned into calls on the presenter, with counts taken from the
 * event or from PlayerData. Commands sent by the presenter go the other way, to the menu manager
 * or the chat. OnMainMenuChanged is the centre of it: it decides whether the bar is seen, whether
 * it has currencies and which tabs it holds.
 */
#include "ui/hall/top/TopMenuControllerController.h"

#include <algorithm>
#include <array>

#include "session/player/LinkedPlayerMgr.h"
#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/CommonFlyManager.h"
#include "ui/social/chat/ChatUIController.h"

namespace Client::UI {

void TopMenuControllerController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = TopMenuControllerController;
    events.AddObserver(this, "OnMainMenuChanged", &Self::OnMainMenuChanged);
    events.AddObserver(this, "CloseTop", &Self::Hide);
    events.AddObserver(this, "ShowTopMenu", &Self::Show);
    events.AddObserver(this, "SetRedPointCount", &Self::OnSetRedPointCount);
    events.AddObserver(this, "OnItemsChanged", [this](NotificationArgs&) { OnItemsChanged(); });
    for (const char* const change : {"UpdateLinkedPlayers", "GetGroupDetailSuccess"})
        events.AddObserver(this, change, &Self::OnLinkedPlayersChanged);
    // What these events carry is not needed, because ShowTabCounts reads the numbers anew from
    // PlayerData.
    for (const char* const change : {"FlushSocialRedDot", "HandleInvitation", "NoticeCount"})
        events.AddObserver(this, change, [this](NotificationArgs&) { ShowTabCounts(); });
    events.AddObserver(this, "NewMessageCount", &Self::OnNewMessageCount);
    events.AddObserver(this, "OnRefreshMailRedPoint", &Self::OnMailCount);

    // Events tell only of changes, so the present state is fetched once here. No group has been
    // announced yet, so the currencies start hidden.
    Presenter().ShowCurrency(showCurrency);
    OnLinkedPlayersChanged();
    Presenter().SetUnReadNewMessage(PlayerData::Instance().ChatData->AllNotReadNum());
    Presenter().SetMailReadCount(PlayerData::Instance().MailData->unReadMailCount);
}

// Some tasks are there for a day only. The counts follow once the service has told of the new ones.
void TopMenuControllerController::OnFrame() {
    const DateTime::DayOfWeek today = Date::LocalNow().GetDayOfWeek();
    // The exchange stores the new day while comparing the old one, so a change from Monday to
    // Tuesday starts one delayed refresh and not one in each frame.
    if (std::exchange(shownDay, today) != today) CallLater("ShowTabCounts", 2, [this] { ShowTabCounts(); });
}

void TopMenuControllerController::OnDestroy() {
    PanelController::OnDestroy();
    MainScene::CommonFlyManager::Instance().ClearList();
}

void TopMenuControllerController::OnMainMenuChanged(NotificationArgs& args) {
    // Both arguments are pointers and are dereferenced at once, so the sender must pass a group
    // and a menu that exist.
    const MainTabMenu& group = *args.at(0).As<const MainTabMenu*>();
    const MenuType& menu = *args.at(1).As<const MenuType*>();
    // Groups are told apart by address, so the event has to carry the MainTabMenu objects
    // themselves and not copies.
    static const std::array withoutBar{&MainTabMenu::Main, &MainTabMenu::BattleBox,
                                       &MainTabMenu::SeasonUnLock, &MainTabMenu::Hide};
    if (std::ranges::find(withoutBar, &group) != withoutBar.end()) {
        if (topMenu) topMenu->AnnounceRedPoint(PlayerData::Instance().NoticeData->unReadNoticeCount);
        Hide();
    } else {
        Show();
    }
    showCurrency = group.ShowGoldAndDiamond;
    Presenter().ShowCurrency(showCurrency);
    // The tabs are set even when the bar has just been hidden, so the presenter's group stays the
    // one last announced.
    Presenter().CreateTabButtons(group, menu);
}

void TopMenuControllerController::OnSetRedPointCount(NotificationArgs& args) {
    // If the menu has no tab in the shown group, GetButton gives null and the presenter drops the
    // count.
    Presenter().ShowRedPoint(Presenter().GetButton(*args.at(0).As<const MenuType*>()),
                             args.at(1).As<std::int32_t>());
}

void TopMenuControllerController::OnItemsChanged() {
    // A change that is skipped here is not lost: the next ShowCurrency(true) reads the totals
    // afresh, and a pending gain is still there to be counted up.
    if (showCurrency && Presenter().Panel()->IsActive()) Presenter().SetPlayerData();
}

void TopMenuControllerController::OnLinkedPlayersChanged() {
    Presenter().SetFriendCount(PlayerData::Instance().LinkedPlayerMgr->OnlinePlayerCount());
    ShowTabCounts();
}

void TopMenuControllerController::OnNewMessageCount(NotificationArgs& args) {
    Presenter().SetUnReadNewMessage(args.at(0).As<std::int32_t>());
}

void TopMenuControllerController::OnMailCount(NotificationArgs& args) {
    // Mail is counted in two places, on the mail button and on the mail tab, if the shown group
    // has one.
    Presenter().SetMailReadCount(args.at(0).As<std::int32_t>());
    ShowTabCounts();
}

void TopMenuControllerController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = TopMenuControllerController;
    // The names must match those that the presenter sends. The table holds member pointers and no
    // instance, so one table built on first use is enough.
    static const Commands<Self> commands{{"Back", &Self::Back},
                                         {"BackToMenu", &Self::BackToMenu},
                                         {"SwitchTab", &Self::SwitchTab},
                                         {"chat", &Self::OpenChat},
                                         {"ClickMail", &Self::OpenMail}};
    commands.Run(*this, command, args);
}

void TopMenuControllerController::Back() { MainUIMenuManager::Instance().Back(true); }

void TopMenuControllerController::BackToMenu() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    menus.OverrideBackAction = nullptr;
    // He may wait for a battle behind this menu. The queue asks before he leaves it.
    const bool isOverQueue =
        !menus.CheckUIActive(MenuType::MatchUI) && menus.IsActiveOrBehind(MenuType::MatchUI);
    // With MatchUI behind the present menu, the way leads to MatchUI first. If MatchUI is itself
    // the active one, or is not there, it leads straight to the main screen.
    menus.ChangeToMainTabMenu(isOverQueue ? MainTabMenu::MatchUI : MainTabMenu::Main);
}

void TopMenuControllerController::SwitchTab(Ptr<TabButton> tab) {
    // MakeTab names the button's object with the menu's ToString, and this turns the name back
    // into the menu. Both must keep to the same text.
    const MenuType* menu = MenuType::StringToMenu(tab->Btn->GetObject()->Name());
    MainUIMenuManager::Instance().ChangeToTab(*tab->TabMenu, *menu);
}

void TopMenuControllerController::OpenChat() {
    Chat::ChatUIController::ShowChatUI(Chat::ChatBtnType::OnLinePlayer);
}

void TopMenuControllerController::OpenMail() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (&menus.CurrentMenu() == &MenuType::MailUI) return; // the way back would lead here
    if (!menus.CheckUIIsOpen(&MenuType::MailUI, true)) return;
    menus.ChangeToMainTabMenu(MainTabMenu::Info, MenuType::MailUI);
    // This comes after the change of menu, because a count that arrives before its tab exists is
    // dropped.
    menus.SetRedPointCount(MenuType::MailUI, PlayerData::Instance().MailData->unReadMailCount);
}

} // namespace Client::UI
