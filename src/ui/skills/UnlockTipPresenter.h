/*
 * Declares the view of the unlock panel, which serves both a tank's skill and a crew member's. The
 * base class brings the name, the description and the kind, and this class adds the title, the
 * crew's pictures and the rows for its figures.
 */
#pragma once

#include "data/records/crews/CrewPrototype.h"
#include "ui/hall/crew/PropertyIconController.h"
#include "ui/skills/SkillTextPresenter.h"

namespace Client::UI::Garage {

class UnlockTipPresenter : public SkillTextPresenter {
public:
    void ShowSkillTips(const UnlockableSkillInfo& skill, const Ptr<TankEntity>& tank);
    void ShowCrewTip(const CrewPrototype& crew, std::int32_t level);
    void CloseTip();

private:
    void ShowParts(bool isCrew);
    void ShowCrewProperties(const std::vector<UISkillDes>& figures);

    Engine::Ref<Engine::Text> txtTitle;
    Engine::Ref<Engine::Image> imgCrew;
    Engine::Ref<Engine::Object> objSkillImg;
    Engine::Ref<Engine::Object> objAdd;
    Engine::Ref<Crew::PropertyIconController> propertyObj; // a row to copy
    // Row i shows figure i; missing rows are copied from propertyObj.
    std::vector<Engine::Ref<Crew::PropertyIconController>> skillProtList;
    Engine::Ref<ImageScale> imgskill;
};

} // namespace Client::UI::Garage
