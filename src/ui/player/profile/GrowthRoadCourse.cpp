#include <algorithm>
#include <cmath>

#include "data/config/ConfigManager.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/TouchInput.h"
#include "session/player/PlayerData.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/player/profile/GrowthRoadPresenter.h"
#include "ui/player/profile/GrowthSteps.h"

// The road of the screen: eight cells for any number of steps. They stand on the stations of a ring and slide
// along it. A cell that passes the far side, out of sight, comes back with another step.

using Engine::Ref;

namespace Client::UI::GrowthRoad {

namespace {

constexpr int kStations = 8;
constexpr int kNone = 9999;       // beyond every step: the road's end
constexpr float kMiddle = 1.5f;   // the curves' time in the middle of the screen
constexpr float kSeen = 0.99999f; // depth of a visible cell; the curve's 1 may be rounded

bool IsGuided() {
    const auto tutorial = GameTutorialManager::Instance();
    return tutorial && tutorial->InSystemTutorial();
}

} // namespace

void GrowthRoadPresenter::InitCurve() {
    mPosXCurve = {
        {{0, -873}, {1, -323}, {2, 227}, {3, 777}, {4, 1327}, {5, 1877}, {6, -1973}, {7, -1423}, {8, -873}},
        true};
    mDepthCurve = {{{0, 1}, {5, 1}, {5.5f, 0}, {6, 1}, {8, 1}}, true};
    fFactor = 0;
    const Ref<Engine::Object> original = singleItem->GetObject();
    original->SetActive(false);
    for (int i = 0; i < kStations; ++i) {
        const Ref<Engine::Object> cell = Engine::Instantiate(original, original->Parent());
        cell->SetActive(true);
        listItems.push_back(cell->Get<GrowthRoadItemPresenter>());
    }
}

void GrowthRoadPresenter::InitFactor() {
    const RecordList<GrowthPrototype>& steps = ConfigManager::Instance()->GrowthConfig;
    const std::int32_t cups = PlayerData::Instance().Info()->cups();
    const bool guided = IsGuided();
    int waiting = kNone; // a step whose reward can be claimed
    int next = kNone;
    for (int i = std::ssize(steps) - 1; i >= 0; --i) {
        const GrowthPrototype& step = *steps[static_cast<std::size_t>(i)];
        if (cups < step.Cups) next = i;
        if (step.Cups < cups && !IsClaimed(step) && (guided || waiting == kNone)) waiting = i;
    }
    minFactor = -(static_cast<float>(steps.size()) - 5 + kMiddle);
    myCurrentFactor = next == kNone ? minFactor : kMiddle - static_cast<float>(next);
    GlideTo(std::max(std::min(0.0f, kMiddle - static_cast<float>(std::min(waiting, next))), minFactor));
    for (const Ref<GrowthRoadItemPresenter>& cell : listItems)
        cell->Forget(); // cups and claims may have changed since the last visit
    SetItemInfo();
}

void GrowthRoadPresenter::GlideTo(float target) {
    mytime = 0;
    targetFactor = target;
}

void GrowthRoadPresenter::SetItemInfo() {
    bool isNew = false;
    for (int k = 0; k < std::ssize(listItems); ++k) {
        const float time = fFactor + static_cast<float>(k);
        const int step = k - kStations * static_cast<int>(std::floor((time + 2) / kStations));
        GrowthRoadItemPresenter& cell = *listItems[static_cast<std::size_t>(k)];
        cell.GetObject()->SetLocalPosition({mPosXCurve.At(time), 0, 0});
        cell.SetAlpha(mDepthCurve.At(time) > kSeen ? 1 : 0);
        if (cell.Index() == step) continue;
        cell.GetObject()->SetName(std::to_string(step));
        cell.ShowInfo(step);
        isNew = true;
    }
    if (!isNew) return;
    std::vector<Ref<GrowthRoadItemPresenter>> byStep = listItems; // later ones lie on top
    std::ranges::sort(byStep, {}, [](const auto& cell) { return cell->Index(); });
    for (const Ref<GrowthRoadItemPresenter>& cell : byStep)
        cell->GetObject()->SetSiblingIndex(cell->GetObject()->Parent()->ChildCount() - 1);
}

void GrowthRoadPresenter::OnFrame() {
    if (IsGuided()) {
        if (fFactor == targetFactor) return;
        fFactor = targetFactor;
        SetItemInfo();
        return;
    }
    if (openName) return;
    if (GetWorld().Part<Engine::TouchInput>().IsPointerDown()) objTip->SetActive(false);
    objPre->SetActive(fFactor < -0.5f);
    objNext->SetActive(fFactor > myCurrentFactor);
    if (fFactor == targetFactor) return;
    mytime += GetWorld().FrameSeconds();
    fFactor = mytime < 0.5f ? fFactor + (targetFactor - fFactor) * 2 * mytime : targetFactor;
    SetItemInfo();
}

void GrowthRoadPresenter::OnDrag(const Engine::Pointer& pointer) {
    if (!IsGuided() && !openName) Show(pointer.moved.x);
}

void GrowthRoadPresenter::Show(float pixels) {
    fFactor = std::max(std::min(fFactor + ncanshu * pixels, 0.0f), minFactor);
    targetFactor = fFactor;
    SetItemInfo();
}

} // namespace Client::UI::GrowthRoad
