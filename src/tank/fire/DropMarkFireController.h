#pragma once

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires the gun of a drop mark down at the mark itself.
class DropMarkFireController : public TankBaseFireController {
protected:
    void OnStart() override;
    void OnFrame() override { TargetPosition(GetObject()->Position()); }
    int StageOrder() const override { return Engine::StageOrders::kFireControl; }

private:
    void Initialize();

    Engine::Ref<GameTank> master;
};

} // namespace Client::Tank

using Client::Tank::DropMarkFireController;
