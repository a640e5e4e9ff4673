/*
 * Leads the player from scene to scene and sets the drawing quality. LaunchGame decides where to
 * go after a login and calls one of the Enter methods, which ask the world's Scenes for a scene by
 * its name. StartPVE instead starts a routine that loads two scenes one after the other over many
 * frames. The quality is remembered here, so that it can be applied again later.
 */
#include "program/GameManager.h"

#include "battle/session/BattleManager.h"
#include "data/db/DB.h"
#include "engine/device/Device.h"
#include "engine/draw/RenderWorld.h"
#include "engine/scene/KeepFirst.h"
#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/match/tutorial/PickUpNameController.h"

using namespace Engine;

namespace Client {

Ref<GameManager> GameManager::instance;

void GameManager::OnCreate() { KeepFirst(instance, *this); }

void GameManager::OnFrame() {
    // Acts only in the frame in which the key goes down, so holding it doesn't ask for the exit
    // again and again.
    if (!GetWorld().Part<TouchInput>().WentDown(Key::Back)) return;
    if (const auto channels = ChannelManager::Instance()) channels->Exit();
}

void GameManager::OnDestroy() {
    // A copy in a later scene is destroyed without closing the databases that the first one uses.
    if (!instance) Corvane::Db::DB::ReleaseAllDb();
}

// The scene is tested first because the battle manager is dereferenced after it.
bool GameManager::IsInBattle() { return IsInGameScene() && !Battle::BattleManager::Instance->GameEnd; }

bool GameManager::IsInGameScene() { return Battle::BattleManager::Instance != nullptr; }

bool GameManager::IsNetworkReachability() const { return Device::Current().IsOnline(); }

void GameManager::LaunchGame() {
    PlayerData& player = PlayerData::Instance();
    // The server's time is compared, so a wrong clock on the device doesn't matter. With an end at
    // 1000, a login at 999 returns to the battle; at 1000 it goes on to the tutorial test, as if
    // there were no battle.
    if (player.GameGo && OnlineManager::ServerNowTimestamp() < player.GameGo->channel().schedule().end_at()) {
        // Set before the scene is requested, so the battle's id is already in place when loading
        // begins.
        player.BattleId = player.GameGo->channel().battle_id();
        EnterBattle();
    } else if (GameTutorialManager::HasFinishBattleTutorial()) {
        EnterMainScene();
    } else {
        GameTutorialManager::EnterBattleTutorial();
    }
}

void GameManager::EnterBattle() { GetWorld().GetScenes().Load("BattleLoadingScene"); }

void GameManager::EnterMainScene() { GetWorld().GetScenes().Load("InterimScene"); }

void GameManager::EnterMainSceneWithoutInterim() { GetWorld().GetScenes().Load("MainUIScene"); }

void GameManager::TransferLoadMainScene() { GetWorld().GetScenes().LoadBeside("TransferLoading"); }

void GameManager::EnterBattleEndScene() { GetWorld().GetScenes().LoadBeside("BattleEndScene"); }

void GameManager::EnterBattleEndSceneSingle() { GetWorld().GetScenes().Load("BattleEndScene"); }

void GameManager::EnterNewbie() { UI::Newbie::PickUpNameController::Show(); }

void GameManager::StartPVE() { StartRoutine(StartPVEBattle()); }

// Loads the map first and the game's scene beside it. Each wait gives the frame back to the
// engine, so the program keeps running meanwhile.
Routine GameManager::StartPVEBattle() {
    Scenes& scenes = GetWorld().GetScenes();
    co_await Seconds(2);
    const auto map = scenes.Load("DesertTown", true);
    // Leaves as soon as the progress is above 0.89, and not at a finished load: the map is allowed
    // to activate only after this loop.
    while (map->Progress() <= 0.89f)
        co_await NextFrame();
    map->AllowActivation(true);
    co_await Seconds(1);
    const auto battle = scenes.LoadBeside("GameScene");
    // Unlike the map, this scene is awaited until it is done.
    while (!battle->IsDone())
        co_await NextFrame();
}

// Applies a level at once: the pipeline's settings are assigned to the RenderWorld, and Low alone
// also sets skippedDetail to 1.
void GameManager::SetQuality(GraphicsQuality quality) {
    RenderWorld& drawing = GetWorld().Part<RenderWorld>();
    switch (quality) {
    case GraphicsQuality::Low:
        drawing.settings = lowPipeline;
        drawing.skippedDetail = 1;
        break;
    case GraphicsQuality::Medium:
        drawing.settings = mediumPipeline;
        drawing.skippedDetail = 0;
        break;
    case GraphicsQuality::High:
        drawing.settings = highPipeline;
        drawing.skippedDetail = 0;
        break;
    }
    // RefreshCurrentQuality passes this value in again.
    currentQuality = quality;
    // Trees are drawn at Medium and High. The comparison relies on the order of the enum's values,
    // so a new level must be numbered by its rank.
    drawing.drawsTrees = quality > GraphicsQuality::Low;
}

} // namespace Client
