/*
 * Shows one cell per notice, reusing cells from earlier fillings and making new ones only when
 * they run out. Filling a cell also marks an unread notice as read, so the loop has effects beyond
 * drawing.
 */
#include "ui/player/notice/NoticePresenter.h"

#include "engine/templates/Template.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "ui/player/notice/NoticeCellItemController.h"

using namespace Engine;

namespace Client::UI::Notice {

void NoticePresenter::CreateNoticeList(const RecordList<Pb::NoticeData>& notices) {
    emptyObj->SetActive(notices.empty());
    for (const Ref<Object>& cell : listCellMail)
        cell->SetActive(false);
    // A copy, as observers may change the list when they hear that a notice was read.
    const RecordList<Pb::NoticeData> shown = notices; // NOLINT(performance-unnecessary-copy-initialization)
    for (std::size_t i = 0; i < shown.size(); ++i) {
        // With 3 cells made and 5 notices, copies are made at i = 3 and 4; a later list of 2
        // leaves three hidden.
        if (i == listCellMail.size()) listCellMail.push_back(Instantiate(objCell, objCell->Parent()));
        listCellMail[i]->SetActive(true);
        listCellMail[i]->Get<NoticeCellItemController>()->SetData(shown[i]);
    }
}

void NoticePresenter::ScrollToStart() { objCell->GetInParents<ScrollView>()->SetVerticalPosition(1); }

void NoticePresenter::FitSize() { Rectangle::Need(*objCell->Parent()).RebuildLayout(); }

} // namespace Client::UI::Notice
