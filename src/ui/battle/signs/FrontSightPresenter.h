#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "data/records/Enumerations.h"
#include "engine/scene/Object.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// What stands in the middle of the screen, and the frame around whatever is locked.
class FrontSightPresenter : public PanelPresenter {
public:
    using Object = Engine::Object;
    enum class LockFrameType { Auto, Manual, Missile };

    void Initialize() override;

    void ShowSniperMarks(bool show);
    void SetFrontSinghtImg(Corvane::Ironvale::Common::WeaponType type);
    void ShowSight(bool show) { animImg->GetObject()->SetActive(show); }
    void ShowCrossHair(bool show) { crossHairObj->SetActive(show); }
    void FlashSight() { frontSigntTween->Restart(); }
    void SetAimDotColor(const Engine::Color& color) { aimDot->SetColor(color); }

    void SetLockFrameVisible(bool visible);
    // Puts the frame around a box in the world, given by its corners.
    void RefreshLockFrame(const std::array<Engine::Vector3, 8>& corners, LockFrameType type);

    void ShowMissileLockSigns(bool show);
    bool IsShowingMissileLockSigns() const { return showMissileLockSigns; }
    void RefreshMissileLockSigns(const std::vector<std::int64_t>& ids);

    void ShowReload(bool show) { reloadObj->SetActive(show); } // the button in the sniper view
    void OnManualReloadClick() { Send("manualReload"); }

private:
    Engine::Vector2 GetUIPosition(const Engine::Vector3& point) const;
    static void PlayMissileLockSignAnimation(const Engine::Ref<Engine::Rectangle>& sign);

    Engine::Ref<Object> lockFrame;
    std::vector<Engine::Ref<Engine::Rectangle>> lockFrameImages; // the upper two, then the lower two
    Engine::Ref<Object> leftRuleObj, rightRuleObj, ruleObj;      // of the sniper view
    Engine::Ref<Object> reloadObj;
    Engine::Ref<Engine::Image> animImg, aimDot;
    Engine::Ref<Object> crossHairObj, centerDot;
    Engine::Ref<Engine::TweenPlayer> frontSigntTween;
    Engine::Ref<Object> missileLockSignParent, missileLockSignProto, missileAim;
    std::vector<Engine::Ref<Engine::Rectangle>> missileLockSigns;
    Engine::Color lockFrameColor, manualLockFrameColor, missileLockFrameColor;
    LockFrameType lockType = LockFrameType::Auto;
    bool lockframeVisible = true;
    bool showMissileLockSigns = false;
    std::int64_t lastMissileLockTarget = -1;
};

} // namespace Client::UI::Battle
