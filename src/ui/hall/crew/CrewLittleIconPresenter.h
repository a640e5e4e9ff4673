#pragma once

#include <cstdint>
#include <string>

#include "data/records/crews/CrewPrototype.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Crew {

class CrewLittleIconPresenter : public PanelPresenter {
public:
    void ShowAsSeat(const CrewPrototype& crew, bool isSelected);
    void ShowOnBench();
    void ShowCrew(const CrewPrototype& crew, std::int32_t level, bool owned);
    void ShowMaterial(std::int32_t held, std::int32_t need);
    void ShowTop(); // the crew member is at his top level
    void ShowOrigin(const std::string& origin) { colletTxt->SetText(origin); }
    void PlayLevelUp();
    void SetEmpty(std::int32_t career); // a seat that nobody has taken

    void SetNormal() { objSelect->SetActive(false); }
    void SetLittleNormal() { objSelectUp->SetActive(false); }

    void OnIconClick();

private:
    void SetMarks(bool on);
    void SetCareer(const std::string& key, const std::string& name);
    void SetProgress(float share, const std::string& text);

    Engine::Ref<ImageScale> iconImg;
    Engine::Ref<Engine::Image> qualityBg, slider, ImgCareerIcon;
    Engine::Ref<Engine::Image> ImgEmptyIcon; // on a seat that nobody has taken
    Engine::Ref<Engine::Text> crewNameTxt, crewLevelTxt, fragmentTxt, colletTxt, careerName;
    Engine::Ref<Engine::Object> collectObj, notCollectObj, objEmpty, objFull;
    Engine::Ref<Engine::Object> objSelect, objSelectUp; // marks of a chosen card, and of a chosen seat
    Engine::Ref<Engine::Object> objDown;                // only on a seat
    std::string levelUpEffect;

    bool isEmpty = false;
    bool myIsUp = false; // this card is a seat
    Engine::Ref<ParticleFX> particleFX;
    std::int64_t hideTime = 0; // the timer that ends the effect
};

} // namespace Client::UI::Crew
