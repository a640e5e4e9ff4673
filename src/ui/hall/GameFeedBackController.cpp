#include "ui/hall/GameFeedBackController.h"

#include "engine/core/EngineLog.h"

namespace Client::UI::Feedback {

void GameFeedBackController::CloseFeedBackUI() {
    Engine::EngineLog::Normal("The feedback was received: there is no form to close yet");
}

} // namespace Client::UI::Feedback
