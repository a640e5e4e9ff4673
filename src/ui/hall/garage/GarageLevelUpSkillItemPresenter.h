#pragma once

#include <string>
#include <vector>

#include "data/records/skills/SkillPrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/helpers/UISkillDes.h"

namespace Client::UI::Garage {

class GarageLevelUpSkillItemPresenter : public PanelPresenter {
public:
    void ShowTitle(const std::string& title, bool isNew);
    void ShowSkill(const SkillPrototype& skill, std::int32_t level);
    void SetJasonInfo(const std::vector<UISkillDes>& details); // the first six

private:
    Engine::Ref<Engine::Text> skillTitle;
    Engine::Ref<Engine::Image> skillTitleBg;
    std::vector<Ptr<Engine::Sprite>> titleSpr; // of a skill that the tank has, and of a new one
    Engine::Ref<Engine::Text> skillName, skillDes, skillType;
    Engine::Ref<Engine::Image> skillTypeBg;
    std::vector<Ptr<Engine::Sprite>> sprTypeBg; // by SkillColor, the first for White
    Engine::Ref<ImageScale> icon;
    std::vector<Engine::Ref<Engine::Object>> objDetail; // lines of details, each with the two texts below
    std::vector<Engine::Ref<Engine::Text>> txtDetailName, txtDetailValue;
};

} // namespace Client::UI::Garage
