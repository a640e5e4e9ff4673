#pragma once

#include <deque>
#include <vector>

#include "engine/core/Math.h"
#include "proto/battle_event.pb.h"
#include "ui/battle/signs/SourceIconController.h"

namespace Client::UI::Battle {

class DamageSourcePresenter : public PanelPresenter {};

// Shows around the middle of the screen from where the own tank was hit, also while the camera turns.
class DamageSourceController : public PanelController<DamageSourcePresenter> {
public:
    void Initialize() override;

protected:
    void OnFrame() override { UpdateRotation(); }

private:
    struct Source {
        Engine::Ref<SourceIconController> icon;
        Engine::Vector3 direction; // in the world, when it hit
    };

    void FlushPlayerData(Arguments& args);
    Engine::Ref<SourceIconController> ShowSources(const Pb::DamagePacket& hit);
    void UpdateRotation();

    std::size_t iconMaxCnt = 3;
    std::deque<Engine::Ref<SourceIconController>> sourceList; // icons that are free
    std::vector<Source> currentSources;                       // the oldest first
};

} // namespace Client::UI::Battle
