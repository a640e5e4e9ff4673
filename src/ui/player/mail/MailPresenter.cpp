/*
 * Shows the mails as a column of cells in a scroll view and asks before one is deleted. Cells are
 * copied from a template object and then reused: each filling first hides them, then shows and
 * refills as many as there are mails. A confirmed deletion is not carried out here but sent on as
 * a command.
 */
#include "ui/player/mail/MailPresenter.h"

#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/player/mail/MailCellItemController.h"

using namespace Engine;

namespace Client::UI::Mail {

void MailPresenter::CreateMailList(const std::vector<Ptr<UIMailItemInfo>>& mails, std::int32_t) {
    objNoMail->SetActive(mails.empty());
    for (const Ref<Object>& cell : listCellMail)
        cell->SetActive(false);
    for (std::size_t i = 0; i < mails.size(); ++i) {
        if (i == listCellMail.size()) listCellMail.push_back(Instantiate(objCell, objCell->Parent()));
        listCellMail[i]->SetActive(true);
        listCellMail[i]->Get<MailCellItemController>()->SetData(mails[i]);
    }
}

void MailPresenter::ScrollToStart() { objCell->GetInParents<ScrollView>()->SetVerticalPosition(1); }

void MailPresenter::ShowConfirmDeleteMail(UIMailItemInfo::MyEnclosureState state) {
    const auto confirm = [this] { Send("confirmDelete"); };
    const std::string question = Phrases::Get("L389-EnsureDeleteMail");
    // A mail whose enclosure is still to be taken gets the extra warning text; an empty or taken
    // one gets the plain question.
    if (state == UIMailItemInfo::MyEnclosureState::EnclosureStateNew)
        ConfirmPanelController::Show("L387-DeleteMail", "L388-HveEnclosure", question, "L204-Delete",
                                     confirm);
    else
        ConfirmPanelController::ShowWithoutWorning("L387-DeleteMail", question, "L204-Delete", confirm);
}

} // namespace Client::UI::Mail
