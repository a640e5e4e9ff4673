#pragma once

#include <cstdint>

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// Lights up when the own tank is hit. The animation in its layout hides it again.
class HitFeedbackPresenter : public PanelPresenter {
public:
    void ShowDoubleHitNum(std::int32_t count);
    const Engine::Ref<Engine::Object>& HitTypeParent() const { return hitTypeTran; }
    const Engine::Ref<Engine::Object>& HitTypeObj() const { return hitTypeObj; }
    void Hide() { GetObject()->SetActive(false); }

protected:
    void OnFrame() override;

private:
    Engine::Ref<Engine::Object> killBgObj;
    Engine::Ref<Engine::Text> killNumTxt;
    Engine::Ref<Engine::Object> hitTypeTran, hitTypeObj;
    float showTime = 0; // seconds
};

} // namespace Client::UI::Battle
