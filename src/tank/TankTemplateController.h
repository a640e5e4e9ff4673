#pragma once

#include "tank/TankControllerBase.h"

namespace Client::Tank {

// An empty part of a tank, for scripts to fill: no tank has it by itself.
class TankTemplateController : public TankControllerBase {
public:
    virtual void Initialize() {}

protected:
    void OnStart() override {
        Initialize();
        TankControllerBase::OnStart();
    }
    void OnFrame() override {}
};

} // namespace Client::Tank
