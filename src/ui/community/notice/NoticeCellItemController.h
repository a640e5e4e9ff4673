/*
 * Hands a notice to its cell's presenter and ignores the commands that come back.
 */
#pragma once

#include "ui/community/notice/NoticeCellItemPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Notice {

// An announcement in the list.
class NoticeCellItemController : public PanelController<NoticeCellItemPresenter> {
public:
    // The notice is dereferenced here, so it must not be null.
    void SetData(const Ptr<Pb::NoticeData>& notice) { Presenter().SetData(*notice); }
    void ProcessUserInput(const std::string&, Arguments&) override {}
};

} // namespace Client::UI::Notice
