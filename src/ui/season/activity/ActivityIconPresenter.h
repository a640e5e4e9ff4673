/*
 * Declares the view of a reward icon: it holds the widgets, takes item, state and title from the
 * controller, and sends clicks back as a command.
 */
#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "proto/item.pb.h"
#include "session/player/season/ActivityData.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Activity {

// Keeps neither the item nor the state, so a change of either needs another FlushItemIcon.
class ActivityIconPresenter : public PanelPresenter {
public:
    void FlushItemIcon(const Pb::PlayerItem& item, ActivityState activityState, const std::string& title);
    // Keys of the texts for each state.
    void SetItemIconStateDes(const std::string& canGet, const std::string& allReadGet,
                             const std::string& notFinish);
    // ProcessUserInput of ActivityIconController compares this text, so both must change together.
    void OnItemIconClick() { Send("IconClick"); }

private:
    Engine::Ref<Engine::Image> lightImg; // the glow
    Engine::Ref<Engine::Text> titleTxt;
    Engine::Ref<ImageScale> iconImg;
    Engine::Ref<Engine::Text> itemNumTxt;
    // Shown one at a time, or not at all for ActivityState::None.
    Engine::Ref<Engine::Object> allReadGetObj, canGetObj, notFinishObj;
    Engine::Ref<Engine::Text> cangetTxt, allreadGetTxt, notFinishTxt;
    Engine::Ref<Engine::Image> chipImg, qualityImg;
    std::string canGetEff; // an effect, while it can be claimed
    Engine::Ref<Engine::Object> effectParent;
    Engine::Ref<ParticleFX> freeFx;
};

} // namespace Client::UI::Activity
