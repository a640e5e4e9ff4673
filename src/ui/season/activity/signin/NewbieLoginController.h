#pragma once

#include <cstdint>
#include <vector>

#include "program/screen/ResizeBackgroundImage.h"
#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/signin/NewbieIconController.h"
#include "ui/season/activity/signin/NewbieLoginPresenter.h"

namespace Client::UI::Activity {

// Signing in day by day: a card for each day, a large one for the last. The server does the signing in; its
// rewards are claimed here.
class NewbieLoginController : public PanelController<NewbieLoginPresenter, ActivityBase> {
public:
    void Initialize() override;
    void FlushUI(const Ptr<ActivityPrototype>& activityProt) override;
    void PopUpFlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;
    void OpenResizeBackground() override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    void FlushLoginUI();
    void OnIconClick(std::int32_t activityId, const Ptr<ActivitySignPrototype>& day,
                     const Engine::Ref<NewbieIconController>& card);
    void FlushActivityUI();
    void OnMenuChanged(NotificationArgs& args);

    Engine::Ref<ResizeBackgroundImage> resizeImg;
    std::vector<Engine::Ref<NewbieIconController>> newbieIcons; // those behind the last day are hidden
    Engine::Ref<NewbieIconController> newbieIcon;               // the large one
    std::uint32_t shownChanges = 0; // ActivityData::Changes() when the days were drawn
};

} // namespace Client::UI::Activity
