/*
 * Draws the small card in three forms: a taken seat, an empty seat, or a place on the bench.
 * ShowAsSeat or ShowOnBench sets the frame and marks, ShowCrew fills in the crew member, and
 * ShowMaterial or ShowTop sets the bar. isEmpty and myIsUp remember the form, and OnIconClick uses
 * them to decide whether to answer and what to mark.
 */
#include "ui/hall/crew/CrewLittleIconPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/FXManager.h"
#include "foundation/timing/TimerManager.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Crew {

namespace {

constexpr Engine::Vector2 kFullBar{147.6934f, 13.7759f};

} // namespace

void CrewLittleIconPresenter::SetMarks(bool on) {
    objSelect->SetActive(on);
    objSelectUp->SetActive(on);
}

void CrewLittleIconPresenter::SetCareer(const std::string& key, const std::string& name) {
    // With no key the sprite stays as it was and only the name changes.
    if (!key.empty()) ImgCareerIcon->SetSprite(ClientUtil::GetSprite("crewcareer", key));
    ImgCareerIcon->SetNativeSize();
    careerName->SetText(name);
}

void CrewLittleIconPresenter::ShowAsSeat(const CrewPrototype& crew, bool isSelected) {
    myIsUp = true;
    objDown->SetActive(true);
    SetMarks(isSelected);
    const std::string career = CareerKey(crew);
    SetCareer(career, ConfigManager::Instance()->GetLocalization(career));
}

void CrewLittleIconPresenter::ShowOnBench() {
    myIsUp = false;
    objDown->SetActive(false);
    SetMarks(false);
}

void CrewLittleIconPresenter::ShowCrew(const CrewPrototype& crew, std::int32_t level, bool owned) {
    isEmpty = false;
    qualityBg->SetSprite(ClientUtil::GetQualitySprite(crew.Quality));
    qualityBg->GetObject()->SetActive(true);
    collectObj->SetActive(owned);
    notCollectObj->SetActive(!owned);
    objEmpty->SetActive(false);
    // Reset here and set again by SetProgress, so the bar has to be filled after this call.
    objFull->SetActive(false);
    iconImg->SetImageScale(ClientUtil::GetSprite("crew", crew.Icon));
    crewNameTxt->SetText(ConfigManager::Instance()->GetLocalization(crew.GetI18NName(level)));
    crewLevelTxt->SetText(std::to_string(level));
}

void CrewLittleIconPresenter::ShowMaterial(std::int32_t held, std::int32_t need) {
    // Comparing first caps the share at 1 and avoids dividing by a need of 0. Held 3 of 4 gives
    // 0.75 and a bar about 110.8 wide.
    SetProgress(held < need ? static_cast<float>(held) / static_cast<float>(need) : 1,
                Engine::Format("{0}/{1}", held, need));
}

void CrewLittleIconPresenter::ShowTop() { SetProgress(1, "max"); }

void CrewLittleIconPresenter::SetProgress(float share, const std::string& text) {
    slider->GetRectangle().SetSize({share * kFullBar.x, kFullBar.y});
    fragmentTxt->SetText(text);
    objFull->SetActive(share >= 1);
}

void CrewLittleIconPresenter::SetEmpty(std::int32_t career) {
    // Blocks clicks until ShowCrew clears it; ShowAsSeat alone doesn't.
    isEmpty = true;
    objEmpty->SetActive(true);
    objDown->SetActive(true);
    collectObj->SetActive(false);
    notCollectObj->SetActive(false);
    qualityBg->GetObject()->SetActive(false);

    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<ItemSubFamily> seat = tables.GetSubFamily(career);
    const std::string key = CareerKey(seat->Keyname);
    SetCareer(key, key.empty() ? seat->Name : tables.GetLocalization(key));
}

void CrewLittleIconPresenter::PlayLevelUp() {
    // Made at the first level-up and then reused. When it can't be made, the card simply goes
    // without it and the next call tries again.
    if (!particleFX) particleFX = FXManager::Instance().CreateUIFX(levelUpEffect, GetObject());
    if (!particleFX) return;
    particleFX->Play();
    TimerManager::Instance().Restart(hideTime, particleFX, 500, [effect = particleFX] { effect->Hide(); });
}

void CrewLittleIconPresenter::OnIconClick() {
    if (isEmpty) return;
    // Sent before marking, so that marks cleared while the command is handled don't undo the ones
    // set below.
    Send("icon");
    objSelect->SetActive(true);
    if (myIsUp) objSelectUp->SetActive(true);
}

} // namespace Client::UI::Crew
