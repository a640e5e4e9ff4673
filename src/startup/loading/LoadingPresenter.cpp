/*
 * Switches the first screen between the progress bar and the text in its place, and creates
 * further panels as children of its own object. Progress shows the bar; opening a sign-in hides
 * it.
 */
#include "startup/loading/LoadingPresenter.h"

#include <cmath>

#include "engine/core/Format.h"
#include "engine/ui/Rectangle.h"
#include "program/GameConstants.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Loading {

void LoadingPresenter::OnCreate() {
    HotfixHook();
    updateSlider->SetValue(0);
}

void LoadingPresenter::Initialize() {
    versionText->SetText(Format("{0} {1}({2}) ", GameConstants::Channel, GameConstants::AppVersion,
                                GameConstants::ProtocolVersion));
}

void LoadingPresenter::SetSliderValue(float value) {
    updateSlider->GetObject()->SetActive(true);
    objText->SetActive(false);
    updateSlider->SetValue(value);
    // Rounds to the nearest whole number: 0.996 shows 100%, not 99%.
    process->SetText(Format("{0}%", static_cast<int>(std::round(value * 100))));
}

void LoadingPresenter::NotShowSlider() {
    updateSlider->GetObject()->SetActive(false);
    objText->SetActive(true);
}

void LoadingPresenter::ShowBackground(bool on) { bgImage->GetObject()->SetActive(on); }

void LoadingPresenter::ShowSeverSelectionUI() {
    // A repeated call keeps the existing panel and what was chosen in it. If creation fails, the
    // Ref stays empty and the next call tries again.
    if (serverSelectionGo) return;
    serverSelectionGo = ClientUtil::Create("UI/Loading/ServerSelection", GetObject());
    if (serverSelectionGo) Rectangle::Need(*serverSelectionGo).Stretch();
}

void LoadingPresenter::ShowLogin(const char* path) {
    NotShowSlider();
    ClientUtil::Create(path, GetObject());
}

} // namespace Client::UI::Loading
