#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/records/activities/ActivityRecords.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "session/player/season/ActivityData.h"
#include "ui/shop/offers/TankChipIconController.h"

namespace Client::UI::Activity {

// The card of a sign-in day, with its first reward. The large card shows a tank on the small stage.
class NewbieIconController : public Engine::Component, public Engine::DragHandler {
public:
    using ClickDay = std::function<void(std::int32_t activityId, const Ptr<ActivitySignPrototype>& day,
                                        const Engine::Ref<NewbieIconController>& card)>;

    static Engine::Ref<NewbieIconController> ShowNewbinIcon(const Engine::Ref<Engine::Object>& parent);

    // The day must have a reward.
    void SetIconData(const Ptr<ActivitySignPrototype>& day, ClickDay iconFunc, std::int32_t newActivityId);
    void SetIconSize(float xSize, float ySize); // makes it the large card; call it after each SetIconData
    void OnIconClick();

    void OnDragBegin(const Engine::Pointer& pointer) override;
    void OnDrag(const Engine::Pointer& pointer) override;
    void OnDragEnd(const Engine::Pointer& pointer) override;

protected:
    void OnDisable() override { isDrag = false; } // a hidden card isn't told that the drag ends

private:
    ActivityState GetActivityType() const;
    void CheckIsCanGetAward();
    void Show3DMode();
    void PlayEffect(Engine::Ref<ParticleFX>& effect, const std::string& name);

    std::string canGetEffect2, canGetEffect1; // of the large card, and of what can be claimed
    Engine::Ref<Engine::Object> effectParent; // only while it can be claimed
    Engine::Ref<Engine::Text> titleTxt;
    Engine::Ref<Engine::Image> iconImg;
    Engine::Ref<Engine::RawImage> rawImg; // the stage
    Engine::Ref<Engine::Text> awardTxt, numTxt;
    Engine::Ref<Engine::Image> flagImg, itemQualityImg;
    Engine::Ref<Engine::Image> lightImg; // the glow
    Engine::Ref<Engine::Rectangle> bgRect, topRect, bottomRect, iconRect;
    Engine::Ref<PopUpBox::TankChipIconController> chipCtrl;
    std::vector<Ptr<Engine::Sprite>> flagArr; // claimed, to be claimed, waiting
    Engine::Color waitGetAwardColor, allReadyAwardColor, replenishSignColor;

    Pb::PlayerItem item;
    ClickDay backFunc;
    Ptr<ActivitySignPrototype> activitySign;
    std::int32_t activityId = 0;
    float scale = 1; // of the picture
    Engine::Ref<ParticleFX> particleFX1, particleFX2;
    bool is3D = false;
    bool isDrag = false;
};

} // namespace Client::UI::Activity
