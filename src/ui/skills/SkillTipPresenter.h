/*
 * Declares the view of the skill tip, which adds a background, an unlock condition and a box of
 * variable height to the shared skill texts.
 */
#pragma once

#include "ui/skills/SkillTextPresenter.h"

namespace Client::UI::Garage {

class SkillTipPresenter : public SkillTextPresenter {
public:
    void SetSkillTip(const UnlockableSkillInfo& skill, std::int32_t level, const Ptr<TankEntity>& tank,
                     bool isBattlebox);

private:
    // Measures the description, so its text must be set before.
    void FitBox();

    Engine::Ref<Engine::Text> unlockLevel;
    Engine::Ref<Engine::Object> objUnlockLevel;
    Engine::Ref<Engine::Image> imgbg;
    Ptr<Engine::Sprite> sprBattlebox;
    Ptr<Engine::Sprite> sprGarageInfo;
    Engine::Ref<Engine::Object> flowLight;
    Engine::Ref<Engine::Rectangle> rectBg;
};

} // namespace Client::UI::Garage
