#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/player/mail/UIMailItemInfo.h"
#include "ui/season/activity/ActivityBaseIconController.h"

namespace Client::UI::Mail {

class MailCellItemPresenter : public PanelPresenter {
public:
    void SetData(const UIMailItemInfo& info);

    void OnRewardClick() { Send("Reward"); }
    void OnDeleteClick() { Send("Delete"); }

private:
    void ShowItems(const std::vector<Pb::PlayerItem>& items);
    void DownTime(std::int64_t expiredAt);
    void FitSize();

    Engine::Ref<Engine::Text> title, from, remainTime, content;
    Engine::Ref<Engine::Object> isNew, rewradButton, haveRewardButton;
    Engine::Ref<Engine::Object> fujianTitle, cellParent; // above the attachment's icons, and around them
    Engine::Ref<Engine::Rectangle> fitSize;              // the part whose height depends on the mail
    std::vector<Engine::Ref<Activity::ActivityBaseIconController>> activityBaseIcons;
    std::int32_t totalSecound = 0; // seconds until the mail expires
};

} // namespace Client::UI::Mail
