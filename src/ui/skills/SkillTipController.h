#pragma once

#include "ui/framework/PanelController.h"
#include "ui/skills/SkillTipPresenter.h"

namespace Client::UI::Garage {

// A box that explains one skill of a tank. Its caller takes it away again.
class SkillTipController : public PanelController<SkillTipPresenter> {
public:
    static Engine::Ref<SkillTipController> skillTipInfo; // the one made last

    static Engine::Ref<SkillTipController> ShowSkillTipInfo(const Engine::Ref<Engine::Object>& parent);
    // The tank may be a record that was only made to be shown. "isBattlebox" is for the contents of a chest.
    void SetSkillTip(const UnlockableSkillInfo& skill, std::int32_t level, const Ptr<TankEntity>& tank,
                     bool isBattlebox) {
        Presenter().SetSkillTip(skill, level, tank, isBattlebox);
    }
};

} // namespace Client::UI::Garage
