/*
 * Writes each request to the small stage to the log and changes no state, so the calls can come in
 * any order. Instance starts out empty, so callers have to check it first.
 */
#include "ui/hall/TankMiNiStage.h"

#include "engine/core/EngineLog.h"

namespace Client::UI {

Engine::Ref<TankMiNiStage> TankMiNiStage::Instance;

void TankMiNiStage::ShowTankMiNi(bool visible) {
    Engine::EngineLog::Normal("Small stage shown: {0}", visible);
}

void TankMiNiStage::CreateTank(std::int32_t tankId, std::int32_t level) {
    Engine::EngineLog::Normal("Small stage tank: {0}, level {1}", tankId, level);
}

void TankMiNiStage::SetTankDecoration(std::int32_t decorationId) {
    Engine::EngineLog::Normal("Small stage decoration: {0}", decorationId);
}

void TankMiNiStage::SetPlaneTransformAngle(float dragged) {
    Engine::EngineLog::Normal("Small stage turned by {0}", dragged);
}

} // namespace Client::UI
