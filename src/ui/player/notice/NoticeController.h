#pragma once

#include "data/config/RecordLists.h"
#include "proto/notice.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/player/notice/NoticePresenter.h"

namespace Client::UI::Notice {

// The announcements, newest first. A notice counts as read once it was shown.
class NoticeController : public PanelController<NoticePresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string&, Arguments&) override {}

private:
    void FitNotceSize() { Presenter().FitSize(); }

    Ptr<RecordList<Pb::NoticeData>> NoticeList; // the list of NoticeData itself
};

} // namespace Client::UI::Notice
