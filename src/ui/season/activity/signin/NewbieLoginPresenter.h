#pragma once

#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class NewbieLoginPresenter : public ActivityPresenterBase {
public:
    const Engine::Ref<Engine::Object>& IconParent() const { return iconParent; }
    const Engine::Ref<Engine::Object>& BigAwardParent() const { return bigAwardParent; }

private:
    Engine::Ref<Engine::Object> iconParent;     // of all days but the last
    Engine::Ref<Engine::Object> bigAwardParent; // of that one
};

} // namespace Client::UI::Activity
