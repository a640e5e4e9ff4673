#pragma once

#include <cstdint>
#include <functional>

#include "data/records/seasons/SeasonRecords.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ImageScale.h"

namespace Client::UI::SeasonUI {

// The first premium reward of a level that the season shows off.
class ExtraAwardIconController : public Engine::Component {
public:
    using Callback = std::function<void(const Pb::PlayerItem& item, std::int32_t level)>;

    static Engine::Ref<ExtraAwardIconController>
    ShowExtraAwardIcon(const Engine::Ref<Engine::Object>& parent);

    // Hides itself for a level without such a reward.
    void FlushExtraAwardIcon(const BattlePassLevel& row, Callback callback);

    void OnBoxClick();

protected:
    void OnCreate() override;

private:
    // 1 can be claimed, 2 is out of reach, 3 was claimed.
    std::int32_t GetAwardActive(std::int32_t seasonLevel, bool hasPremium, std::int32_t awardLevel,
                                bool isClaimed);

    Engine::Ref<Engine::Image> iconQuality, allReadyGetImg;
    Engine::Ref<ImageScale> iconImg;
    Engine::Ref<Engine::Text> lockDesTxt, awardNumTxt;
    Engine::Ref<Engine::Object> canGetObj, levelBgObj, allReadyGetObj;

    Pb::PlayerItem item;
    std::int32_t level = 0;
    Callback iconclick;
};

} // namespace Client::UI::SeasonUI
