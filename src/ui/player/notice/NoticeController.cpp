/*
 * Sorts the session's notices newest first, in place, and has them drawn each time the menu is
 * refreshed; when a cell reports a new size, the layout is rebuilt.
 */
#include "ui/player/notice/NoticeController.h"

#include <algorithm>
#include <functional>

#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"

namespace Client::UI::Notice {

void NoticeController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "FitNotceSize", &NoticeController::FitNotceSize);
}

void NoticeController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    const auto& notices = PlayerData::Instance().NoticeData;
    NoticeList = {notices, &notices->ShowNoticeList};
    std::ranges::stable_sort(*NoticeList, std::greater(),
                             [](const auto& notice) { return notice->create_at(); });
    // Asked before the cells are filled, because filling them marks unread notices as read.
    if (notices->unReadNoticeCount > 0) Presenter().ScrollToStart(); // where the new ones stand
    Presenter().CreateNoticeList(*NoticeList);
}

} // namespace Client::UI::Notice
