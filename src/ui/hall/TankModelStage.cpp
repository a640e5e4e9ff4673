/*
 * Writes requests to the hall's stage to the log and keeps nothing of them, so no call depends on
 * an earlier one.
 */
#include "ui/hall/TankModelStage.h"

#include "engine/core/EngineLog.h"

namespace Client::UI {

Engine::Ref<TankModelStage> TankModelStage::Instance;

void TankModelStage::ShowMainBg(bool main) { Engine::EngineLog::Normal("Stage backdrop: {0}", main); }

void TankModelStage::Show(bool visible) { Engine::EngineLog::Normal("Stage shown: {0}", visible); }

// The last parameter has no name because the log line leaves out whether the tank falls.
void TankModelStage::CreateTank(int tankId, int level, bool) {
    Engine::EngineLog::Normal("Stage tank: {0}, level {1}", tankId, level);
}

void TankModelStage::SetTankDecoration(int decorationId) {
    Engine::EngineLog::Normal("Stage decoration: {0}", decorationId);
}

void TankModelStage::ChangeModelBackGround(int sceneId) {
    Engine::EngineLog::Normal("Stage scene: {0}", sceneId);
}

void TankModelStage::HideCurrentTank() { Engine::EngineLog::Normal("Stage tank hidden"); }
void TankModelStage::PlayTankAnimation() { Engine::EngineLog::Normal("Stage tank drives in"); }
// Does nothing, so it can be called whether or not the animation was started.
void TankModelStage::StopPlayTankAnimation() {}

} // namespace Client::UI
