/*
 * Defines the static instance, which starts as none; IsStepProcessing then answers false.
 */
#include "startup/GameTutorialManager.h"

namespace Client::UI::Tutorial {

Engine::Ref<GameTutorialManager> GameTutorialManager::instance;

} // namespace Client::UI::Tutorial
