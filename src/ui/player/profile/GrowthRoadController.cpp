/*
 * Runs the profile page: it draws the player's session data, and turns commands from the page into
 * a change of menu, a request to the server or the opening of a panel. Results come back as
 * notifications: a new name is written to the session's data and the page only then, while a new
 * season redraws the page if it is visible.
 */
#include "ui/player/profile/GrowthRoadController.h"

#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ChangeNameController.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/player/profile/DataStatisticsController.h"

namespace Client::UI::GrowthRoad {

void GrowthRoadController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    NotificationCenter::DefaultCenter().AddObserver(this, "ChangeNameSuccess",
                                                    &GrowthRoadController::ChangeNameSuccess);
    NotificationCenter::DefaultCenter().AddObserver(this, "OnRequestSeasonSuccess",
                                                    &GrowthRoadController::OnSeason);
    ShowAll();
}

void GrowthRoadController::ShowAll() {
    // The data goes in before Enter, so that the page is entered with current values.
    SetData();
    Presenter().Enter();
}

// A new season changes the player's cups, and opens steps again.
void GrowthRoadController::OnSeason() {
    // While the page is hidden nothing is drawn; the next Refresh calls ShowAll anyway.
    if (GetObject()->IsActiveInScene()) ShowAll();
}

void GrowthRoadController::SetData() { Presenter().SetPlayerData(*PlayerData::Instance().Data); }

void GrowthRoadController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = GrowthRoadController;
    static const Commands<Self> commands{{"avatar", &Self::OpenAvatars},
                                         {"moredata", &Self::OpenOwnProfile},
                                         {"statistics", &Self::OpenStatistics},
                                         {"changeName", &Self::AskForName},
                                         {"ensureChangeName", &Self::SendName}};
    commands.Run(*this, command, args);
}

void GrowthRoadController::OpenAvatars() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::AvatarUI);
}

void GrowthRoadController::BackFromAvatar() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
}

// Uses the request for friends with the player's own id.
void GrowthRoadController::OpenOwnProfile() { ServiceUtil::RequestFriendInfo(PlayerData::OwnId()); }

void GrowthRoadController::OpenStatistics() {
    DataStatisticsController::CreateDataStatistics(PlayerData::Instance().Data);
}

// Only asks; the shown name stays as it is until ChangeNameSuccess runs.
void GrowthRoadController::SendName(const std::string& name) { ServiceUtil::UpdateNickName(name); }

void GrowthRoadController::ChangeNameSuccess(NotificationArgs& args) {
    // The name is taken from the notification, not from the text that was sent.
    const std::string& name = args.at(0).As<std::string>();
    Common::ChangeNameCtr::CloseChangeNamePanel();
    TipsUIController::ShowTips(Engine::Phrases::Get("L650-ChangeNameSuccess"));
    PlayerData::Instance().Data->mutable_info()->set_name(name);
    Presenter().SetName(name);
}

} // namespace Client::UI::GrowthRoad
