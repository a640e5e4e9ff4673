/*
 * Declares the controller of one mail cell, which shows a mail and passes on the wish to take its
 * attachment or delete it.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/player/mail/MailCellItemPresenter.h"

namespace Client::UI::Mail {

// A mail in the mailbox.
class MailCellItemController : public PanelController<MailCellItemPresenter> {
public:
    void SetData(const Ptr<UIMailItemInfo>& info);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Reward();
    void Delete();

    // Set by SetData, which must run before Reward or Delete.
    Ptr<UIMailItemInfo> myInfo;
};

} // namespace Client::UI::Mail
