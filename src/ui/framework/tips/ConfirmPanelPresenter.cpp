#include "ui/framework/tips/ConfirmPanelPresenter.h"

#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "ui/framework/widgets/InputLimit.h"

namespace Client::UI {

namespace {

std::string Localized(const std::string& key) { return key.empty() ? "" : Engine::Phrases::Get(key); }

} // namespace

void ConfirmPanelPresenter::SetTitle(const std::string& key) {
    panelName->SetText(Localized(key));
    panelName->GetObject()->SetActive(!key.empty());
}

void ConfirmPanelPresenter::ShowAction(const ActionView& view) {
    SetTitle(view.titleKey);
    deleteTipTxt->SetText(view.text);
    if (!view.warningKey.empty()) worningTxt->SetText(Localized(view.warningKey));
    worningObj->SetActive(!view.warningKey.empty());
    deleteTxt->SetText(Localized(view.buttonKey));
    iptFile->GetObject()->SetActive(false);
    deletdObj->SetActive(true);
    sendObj->SetActive(false);
    closeBtn->SetActive(view.canBeClosed);
}

void ConfirmPanelPresenter::ShowSend(const SendView& view) {
    SetTitle(view.titleKey);
    deleteTipTxt->SetText(view.text);
    worningObj->SetActive(false);
    sendTxt->SetText(Localized(view.sendKey));
    maxDesLenght = view.inputLimit;
    groupDes = Localized(view.inputKey);
    iptFile->GetObject()->SetActive(view.inputLimit > 0);
    iptFile->SetText(groupDes);
    deletdObj->SetActive(false);
    sendObj->SetActive(true);
    closeBtn->SetActive(true);
}

bool ConfirmPanelPresenter::CanBeClosed() const { return closeBtn->IsActive(); }

void ConfirmPanelPresenter::OnCloseClick() {
    if (CanBeClosed()) Send("close");
}

void ConfirmPanelPresenter::OnInputChanged() { KeepWithin(*iptFile, groupDes, maxDesLenght); }

} // namespace Client::UI
