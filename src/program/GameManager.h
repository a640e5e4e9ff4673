#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Ref.h"
#include "engine/draw/RenderSettings.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scenes.h"

namespace Client {

enum class GraphicsQuality : std::int32_t { Low = 0, Medium = 1, High = 2 };

// Decides which scene follows, and loads it. The first instance stays for the whole run. Main thread only; a
// scene change is a request and never waits for the scene.
class GameManager : public Engine::Component {
public:
    // None before the first scene has made one.
    static Engine::Ref<GameManager> Instance() { return instance; }

    static bool IsInBattle();    // a battle that hasn't ended yet
    static bool IsInGameScene(); // the battle's scene is there
    bool IsNetworkReachability() const;

    // After a login: back into the running battle, to the hall, or to the first battle of a new player.
    void LaunchGame();

    void EnterBattle();
    void EnterMainScene(); // the hall, through "InterimScene"
    void EnterMainSceneWithoutInterim();
    void TransferLoadMainScene(); // the hall, under an overlay that covers the way
    void EnterBattleEndScene();   // over the battle
    void EnterBattleEndSceneSingle();
    void EnterNewbie();
    void StartPVE();

    void SetQuality(GraphicsQuality quality);
    void RefreshCurrentQuality() { SetQuality(currentQuality); }
    GraphicsQuality CurrentQuality() const { return currentQuality; }

    std::string JoystickStyle = "J1";
    bool ApplicationPaused = false; // the program is in the background

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void OnApplicationPause(bool paused) override { ApplicationPaused = paused; }

private:
    Engine::Routine StartPVEBattle();

    static Engine::Ref<GameManager> instance;
    GraphicsQuality currentQuality = GraphicsQuality::Low;
    Engine::RenderSettings lowPipeline{.mostHeight = 480, .shadowSize = 0, .smoothEdges = false};
    Engine::RenderSettings mediumPipeline{.mostHeight = 720, .shadowSize = 1024, .smoothEdges = false};
    Engine::RenderSettings highPipeline{.mostHeight = 1440, .shadowSize = 2048, .smoothEdges = true};
};

} // namespace Client
