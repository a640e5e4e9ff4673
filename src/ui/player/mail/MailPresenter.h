#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/scene/Object.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/player/mail/UIMailItemInfo.h"

namespace Client::UI::Mail {

class MailPresenter : public PanelPresenter {
public:
    void CreateMailList(const std::vector<Ptr<UIMailItemInfo>>& mails, std::int32_t unread);
    void ScrollToStart();
    void ShowConfirmDeleteMail(UIMailItemInfo::MyEnclosureState state);

private:
    Engine::Ref<Engine::Object> objCell; // the one to copy, in the list
    Engine::Ref<Engine::Object> objNoMail;
    std::vector<Engine::Ref<Engine::Object>> listCellMail; // from top to bottom
};

} // namespace Client::UI::Mail
