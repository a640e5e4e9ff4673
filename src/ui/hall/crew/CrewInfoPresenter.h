#pragma once

#include <cstdint>
#include <vector>

#include "data/records/crews/CrewPrototype.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/hall/crew/PropertyIconController.h"

namespace Client::UI::Crew {

class CrewInfoPresenter : public PanelPresenter {
public:
    void SetBasicInfo(const CrewPrototype& crew, std::int32_t level);
    // "preview" also shows the next level beside it.
    void SetLevelInfo(std::int32_t level, bool preview);
    void SetSkillInfo(const CrewPrototype& crew, std::int32_t level);
    void SetSkillLevelInfo(const CrewPrototype& crew, std::int32_t level, bool preview);

    void SetBlocks(bool canRise, bool canChange, bool isAtTop);
    void SetChipInfo(const ItemUpgradedCost& next, std::int32_t held);
    void AskAgain(); // for a second tap, before the player pays

    Engine::Ref<PropertyIconController> AddPropertyRow() const { return AddRow(propertyParent); }
    Engine::Ref<PropertyIconController> AddSkillRow() const { return AddRow(skillProtParent); }
    void ShowSkillRows(bool on) { skillProtParent->SetActive(on); }

    void OnCloseUIClick() { Send("close"); }
    void OnLevelUpClick() { Send("levelUp"); }
    void OnChangeCrewClick() { Send("changecrew"); }

private:
    Engine::Ref<PropertyIconController> AddRow(const Engine::Ref<Engine::Object>& parent) const;

    Engine::Ref<Engine::Object> bgTran; // the whole card, for patches
    Engine::Ref<ImageScale> headIcon;
    Engine::Ref<Engine::Text> nameTxt, careerTxt, levelTxt, desTxt;
    Engine::Ref<Engine::Image> careerImg;
    Engine::Ref<Engine::Rectangle> levelBgRect;
    Engine::Ref<Engine::Object> nextLevelObj;
    Engine::Ref<Engine::Text> nextLevelTxt;

    Engine::Ref<Engine::Image> skillIcon;
    Engine::Ref<Engine::Text> skillNameTxt, skillDesTxt;
    Engine::Ref<Engine::Object> skillNotOpenObj; // the line under the skill: when it unlocks or gets better
    Engine::Ref<Engine::Text> skillNotOpenTxt;
    Engine::Ref<Engine::Rectangle> skillLevelBgRect;
    Engine::Ref<Engine::Object> nextSkillLevelObj;
    Engine::Ref<Engine::Text> curSkillLevelTxt, nextSkillLevelTxt;
    Engine::Ref<Engine::Object> skillLockObj, skillInfoObj;

    Engine::Ref<Engine::Object> propertyParent, propertyObj,
        skillProtParent; // rows are copies of propertyObj

    Engine::Ref<Engine::Slider> chipSld;
    Engine::Ref<Engine::Image> chipSlider; // its filled part
    Engine::Ref<Engine::Text> chipNumTxt, tipsTxt;
    Engine::Ref<Engine::Image> levelUpImg, costIcon;
    Engine::Ref<Engine::Text> costNumTxt;
    Engine::Ref<Engine::Object> chipObj, levelUpObj, maxLevelObj, changeObj, moveMentObj;
    std::vector<Ptr<Engine::Sprite>> slideBgArr; // for too few materials, for enough
    std::vector<Ptr<Engine::Sprite>> btnSpArr;   // for enough materials, for too few
};

} // namespace Client::UI::Crew
