#pragma once

#include <vector>

#include "data/config/RecordLists.h"
#include "engine/scene/Object.h"
#include "proto/notice.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Notice {

class NoticePresenter : public PanelPresenter {
public:
    void CreateNoticeList(const RecordList<Pb::NoticeData>& notices);
    void ScrollToStart();
    void FitSize(); // after a cell's height has changed

private:
    Engine::Ref<Engine::Object> objCell; // the one to copy, in the list
    Engine::Ref<Engine::Object> emptyObj;
    std::vector<Engine::Ref<Engine::Object>> listCellMail; // from top to bottom
};

} // namespace Client::UI::Notice
