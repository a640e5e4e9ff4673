#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "proto/item.pb.h"
#include "session/player/season/ActivityData.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/shop/offers/TankChipIconController.h"

namespace Client::UI::Activity {

class ContinuityRechargeIconPresenter : public PanelPresenter {
public:
    void FlushItemIcon(const Pb::PlayerItem& item, std::int32_t index, ActivityState activityState);
    // Shows the final award, with finishCnt of totleCnt days done.
    void SetSpecialItemIcon(const Engine::Vector2& size, ActivityState activityState, std::int32_t finishCnt,
                            std::int32_t totleCnt);
    void OnItemClick() { Send("itemclick"); }

    const Engine::Ref<Engine::Object>& BigAwardParent() const { return bigAwardTran; }

protected:
    void OnStart() override;

private:
    void ShowItem(bool isShown);
    void SetIconStatu(ActivityState activityState);

    Engine::Ref<Engine::Image> lightImg; // the glow
    Engine::Ref<Engine::Text> titleTxt;
    Engine::Ref<Engine::Rectangle> iconRect, topBgRect;
    Engine::Ref<Engine::Rectangle> allReadGetRect, notFinishRect, canGetRect; // one of them is shown
    Engine::Ref<ImageScale> iconImg;
    Engine::Ref<Engine::Text> itemNumTxt, notFinishTxt;
    Engine::Ref<PopUpBox::TankChipIconController> tankChipIcon;
    Engine::Ref<Engine::Object> bigAwardTran; // of the final award's rewards
    Engine::Ref<Engine::Image> allReadyGetImg, qualityImg;
    Engine::Ref<Engine::Object> bgTran; // in place of the frame
    std::string canGetEff;              // an effect, while it can be claimed
    Engine::Ref<Engine::Object> effectParent;
    Engine::Ref<ParticleFX> freeFx;
};

} // namespace Client::UI::Activity
