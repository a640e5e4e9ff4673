/*
 * Passes a notice from the list on to the cell's presenter by dereferencing its pointer, so the
 * pointer must not be null.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/player/notice/NoticeCellItemPresenter.h"

namespace Client::UI::Notice {

// An announcement in the list.
class NoticeCellItemController : public PanelController<NoticeCellItemPresenter> {
public:
    void SetData(const Ptr<Pb::NoticeData>& notice) { Presenter().SetData(*notice); }
    void ProcessUserInput(const std::string&, Arguments&) override {}
};

} // namespace Client::UI::Notice
