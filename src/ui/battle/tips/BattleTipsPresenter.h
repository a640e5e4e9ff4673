#pragma once

#include "engine/ui/Image.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The strip of notices, and what they are copied from.
class BattleTipsPresenter : public PanelPresenter {
public:
    // What a notice of this look is copied from; none for a notice without a look.
    Engine::Ref<Engine::Object> TemplateOf(BattleTipsManager::IconType look) const;
    const Engine::Ref<Engine::Object>& TipsParent() const { return tipsParent; }
    const Engine::Ref<Engine::Image>& DeadTypeImg() const { return attackImg; }

private:
    Engine::Ref<Engine::Object> stowObj, skillTipObj, attackTypeObj, tipsParent;
    Engine::Ref<Engine::Image> attackImg;
};

} // namespace Client::UI::Battle
