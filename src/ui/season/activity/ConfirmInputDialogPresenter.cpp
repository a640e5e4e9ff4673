/*
 * Fills the dialog and reports its clicks. Each opening empties the input and grays the button;
 * the button's look is updated again when editing ends, not at each change.
 */
#include "ui/season/activity/ConfirmInputDialogPresenter.h"

#include "ui/framework/widgets/InputLimit.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Activity {

void ConfirmInputDialogPresenter::FlushUI(const std::string& title, const std::string& btnName,
                                          std::int32_t maxChara) {
    maxDesLenght = maxChara;
    titleTxt->SetText(title);
    btnTxt->SetText(btnName);
    FlushSendBtn("");
}

void ConfirmInputDialogPresenter::FlushSendBtn(const std::string& text) {
    iptFile->SetText(text);
    ClientExtensions::ChangeImageGray(btnImg, text.empty());
}

void ConfirmInputDialogPresenter::OnInputFileChanged() { KeepWithin(*iptFile, groupDes, maxDesLenght); }

void ConfirmInputDialogPresenter::OnSendClick() {
    // The gray image doesn't block clicks by itself, so an empty text is refused here.
    if (!iptFile->GetText().empty()) Send("send", iptFile->GetText());
}

} // namespace Client::UI::Activity
