#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/crews/CrewPrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Crew {

class CrewIconPresenter : public PanelPresenter {
public:
    void ShowCrew(const CrewPrototype& crew, std::int32_t level, bool owned);
    void ShowMaterial(std::int32_t held, std::int32_t need);
    void ShowTop();                             // the crew member is at his top level
    void ShowOrigin(const std::string& origin); // for a crew member whom the player doesn't have
    void HideMaterial();

    void OnIconClick() { Send("icon"); }

private:
    void ShowProgress(float share, bool isEnough);

    Engine::Ref<ImageScale> iconImg;
    Engine::Ref<Engine::Image> qualityImg, careerImg, career1Img;
    Engine::Ref<Engine::Text> crewNameTxt, crewLevelTxt, fragmentTxt, colletTxt;
    Engine::Ref<Engine::Slider> slider;
    Engine::Ref<Engine::Image> slideImg; // its filled part
    Engine::Ref<Engine::Object> collectObj, notCollectObj, sliderObj, chipObj;
    Engine::Ref<Engine::Object> moveTran; // shown when there is enough for the next level
    std::vector<Ptr<Engine::Sprite>> qualitySprite;
    std::vector<Ptr<Engine::Sprite>> slideBgArr; // for too few materials, for enough
};

} // namespace Client::UI::Crew
