#pragma once

#include <vector>

#include "engine/scene/Object.h"
#include "ui/match/versus/BattleData.h"

namespace Client::UI::VS {

// The board that shows who fights whom, before and after a battle.
class VSUIController : public Engine::Component {
public:
    // Lies over the whole screen and stays when the scene changes; its maker destroys it.
    static Engine::Ref<VSUIController> CreateVSUI(const Engine::Ref<Engine::Object>& parent);

    // Without an MVP his id is 0.
    void SetData(std::int32_t mode, const std::vector<BattleData>& players, std::int64_t mvpId,
                 bool showProgress);
};

} // namespace Client::UI::VS
