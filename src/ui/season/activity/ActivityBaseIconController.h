#pragma once

#include <functional>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"
#include "session/player/season/ActivityData.h"
#include "ui/framework/ImageScale.h"

namespace Client::UI::Activity {

// A reward as a plain icon, also for what mails bring.
class ActivityBaseIconController : public Engine::Component {
public:
    using ClickItem = std::function<void(const Pb::PlayerItem& item, const Engine::Vector3& position)>;

    static Engine::Ref<ActivityBaseIconController>
    CreateActivityBaseIcon(const Engine::Ref<Engine::Object>& parent);

    // The icon glows when the reward can be claimed. The callback gets its world position, and may be empty.
    void FlushItemData(const Pb::PlayerItem& item, ActivityState activityState, ClickItem callback);
    void OnItemClick();

private:
    Engine::Ref<Engine::Image> lightImg; // the glow
    Engine::Ref<Engine::Image> itemQualityImg;
    Engine::Ref<ImageScale> img;
    Engine::Ref<Engine::Text> itemNumTxt;
    Engine::Ref<Engine::Image> chipImg;
    Pb::PlayerItem playerItem;
    ClickItem clickFunc;
};

} // namespace Client::UI::Activity
