/*
 * Offers the controller two parents to create tiles under, so that the final award's tile sits
 * apart from those of the days.
 */
#pragma once

#include "engine/scene/Object.h"
#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class ContinuityRechargePresenter : public ActivityPresenterBase {
public:
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParent; }
    const Engine::Ref<Engine::Object>& BigAwardParent() const { return bgiAwardTran; }

private:
    Engine::Ref<Engine::Object> iconParent;   // of the days
    Engine::Ref<Engine::Object> bgiAwardTran; // of the final award
};

} // namespace Client::UI::Activity
