/*
 * Fills the panel from an activity's prototype: the base part first, then the background picture,
 * and last the web page, whose link is a format for the player's id and the server's.
 */
#include "ui/season/activity/web/WebActivityController.h"

#include "engine/core/Format.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::Activity {

void WebActivityController::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::FlushUI(activityPrototype);
    Presenter().SetActivityBgImg(*activityPrototype);
    webViewCtrl->Show(Engine::Format(activityPrototype->LinkUrl, PlayerData::Instance().Info()->id(),
                                     OnlineManager::ShareManager().UsingSeverId));
}

} // namespace Client::UI::Activity
