/*
 * Loads the scenes of the assigned battle and tells whether the player has ended up elsewhere. The
 * constructor and Load each note a scene name, and AreLeft compares the active scene with both.
 */
#include "ui/match/loading/BattleScenes.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::BattleLoading {

namespace {

Engine::Scenes& AllScenes() { return Engine::World::Current().GetScenes(); }

} // namespace

BattleScenes::BattleScenes() : ownScene(AllScenes().ActiveName()) {}

void BattleScenes::Load() {
    // The server may be ahead of this client's tables.
    const ConfigManager& tables = *ConfigManager::Instance();
    const Pb::ChannelItem& battle = PlayerData::Instance().GameGo->channel();
    // Only the battle's presence is tested here; the map comes from the scene id that the server
    // sent with it.
    if (!tables.GetBattle(battle.battle_id())) {
        Engine::EngineLog::Error("Unknown battle {0}", battle.battle_id());
        OnlineManager::ShowExit(tables.GetLocalization("Start-NewBattle"), "L17-Confirm");
        return;
    }
    const std::int32_t id = battle.battle_scene_id();
    const Ptr<BattleScenePrototype> map = tables.GetScene(id);
    if (!map) {
        Engine::EngineLog::Error("Unknown map {0}", id);
        GameManager::Instance()->EnterMainScene();
        return;
    }
    // Noted past both checks, so the hall entered after an unknown map counts as left and the
    // loading screen goes.
    mapScene = map->Map;
    AllScenes().Load(map->Map);
    // Loaded second, because a plain Load replaces the scenes that are open.
    AllScenes().LoadBeside("GameScene");
}

bool BattleScenes::AreLeft() const {
    const std::string& scene = AllScenes().ActiveName();
    return scene != ownScene && scene != mapScene;
}

} // namespace Client::UI::BattleLoading
