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
    RecordList<Pb::NoticeData>& notices = PlayerData::Instance().NoticeData->ShowNoticeList;
    std::ranges::stable_sort(notices, std::greater(), [](const auto& notice) { return notice->create_at(); });
    Presenter().CreateNoticeList(notices);
}

} // namespace Client::UI::Notice
