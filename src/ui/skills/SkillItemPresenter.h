/*
 * Declares the view of a skill icon, which draws what it is told and sends taps on as a command.
 */
#pragma once

#include "data/records/tanks/TankPrototype.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SkillItem {

class SkillItemPresenter : public PanelPresenter {
public:
    void SetSkillIcon(const UnlockableSkillInfo& skill, bool unlocked);
    void SetSelect(bool selected);
    // Reads the mark's own state; no separate flag is kept.
    bool SelectIsActive() const;

    void OnClickSkillIcon() { Send("ClickSkill"); }

private:
    Engine::Ref<ImageScale> imgIcon;
    Engine::Ref<Engine::Object> objSelect;
    Engine::Ref<Engine::Object> objLock;
};

} // namespace Client::UI::SkillItem
