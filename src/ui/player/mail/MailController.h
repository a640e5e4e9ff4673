#pragma once

#include <string>
#include <vector>

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/player/mail/MailPresenter.h"

namespace Client::UI::Mail {

// The mailbox. It asks for the mails' texts when some of them aren't known.
class MailController : public PanelController<MailPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void GetMailContentCallBack();
    void ConfirmDeleteMail(NotificationArgs& args);
    void DeleteMailSuccess(NotificationArgs& args);
    void RewardMailEnclosure(NotificationArgs& args);
    void RewardMailSuccess();

    void SortMails();
    void ShowMails();
    static void ShowRedPoint();
    void DeleteMail();

    std::vector<Ptr<UIMailItemInfo>> myMailItemInfoList;
    bool hasNews = false;   // mails that weren't shown yet; their texts may come after he has left
    std::string myDeleteId; // the mail that the player was asked about
};

} // namespace Client::UI::Mail
