#include "ui/match/loading/BattleScenes.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"

namespace Client::UI::BattleLoading {

namespace {

Engine::Scenes& AllScenes() { return Engine::World::Current().GetScenes(); }

} // namespace

BattleScenes::BattleScenes() : ownScene(AllScenes().ActiveName()) {}

void BattleScenes::Load() {
    const std::int32_t id = PlayerData::Instance().GameGo->channel().battle_scene_id();
    const Ptr<BattleScenePrototype> map = ConfigManager::Instance()->GetScene(id);
    if (!map) { // the server is ahead of this client's tables
        Engine::EngineLog::Error("Unknown map {0}", id);
        GameManager::Instance()->EnterMainScene();
        return;
    }
    mapScene = map->Map;
    AllScenes().Load(map->Map);
    AllScenes().LoadBeside("GameScene");
}

bool BattleScenes::AreLeft() const {
    const std::string& scene = AllScenes().ActiveName();
    return scene != ownScene && scene != mapScene;
}

} // namespace Client::UI::BattleLoading
