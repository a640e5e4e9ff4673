#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// Points at somebody who has hit the own tank, and says how hard.
class SourceIconPresenter : public PanelPresenter {
public:
    // Shows the number for a second, then fades it for the given time. Replaces what it showed before.
    void SetDamageNum(std::int32_t damage, float seconds, std::function<void()> atEnd,
                      std::int32_t breakdown);
    void HideNumber();
    void SetAngle(float degrees);
    const Ptr<Engine::Sprite>& GetSpriteByKillType(std::int32_t breakdown); // colours the shield, too

private:
    Engine::Ref<Engine::Text> damageNumTxt;
    Engine::Ref<Engine::Image> img, shieldImg;
    std::vector<Ptr<Engine::Sprite>> sourceImgArr; // ricochet, penetration, no penetration
};

} // namespace Client::UI::Battle
