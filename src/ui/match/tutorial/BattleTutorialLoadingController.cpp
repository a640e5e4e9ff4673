/*
 * Keeps a panel over the screen while the training's battle is loaded. Initialize creates scenes,
 * which OnFrame reads without a test, so it has to run before the first frame. The presenter's
 * "writerFinish" command starts the music and the loading. The panel goes on either notification,
 * or as soon as the scenes report that they are left.
 */
#include "ui/match/tutorial/BattleTutorialLoadingController.h"

#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/GameSoundManager.h"

namespace Client::UI::Tutorial {

void BattleTutorialLoadingController::OnCreate() {
    PanelController::OnCreate();
    // The panel has to outlive the scene it was opened in.
    GetObject()->Root()->KeepAcrossScenes();
}

void BattleTutorialLoadingController::Initialize() {
    scenes.emplace();
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "GameStart", [this](NotificationArgs&) { RemoveSelf(); });
    center.AddObserver(this, "RemoveBattleLoadingScene", &BattleTutorialLoadingController::RemoveSelf);
    GetWorld().Part<Engine::Sounds>().Music("Bgm").Stop();
}

void BattleTutorialLoadingController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattleTutorialLoadingController> commands{
        {"writerFinish", &BattleTutorialLoadingController::LoadBattle}};
    commands.Run(*this, command, args);
}

void BattleTutorialLoadingController::LoadBattle() {
    GetWorld().Part<Engine::Sounds>().Music("Bgm").Play();
    GameSoundManager::Instance().SwitchBGM("BattleTutorial", 0);
    scenes->Load();
}

void BattleTutorialLoadingController::OnFrame() {
    if (scenes->AreLeft()) RemoveSelf();
}

} // namespace Client::UI::Tutorial
