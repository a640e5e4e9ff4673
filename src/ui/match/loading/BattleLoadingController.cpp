/*
 * Runs the screen that is shown while a battle loads. OnCreate registers for the events that end
 * it, schedules LoadGame and fills the view and the board from PlayerData. Initialize makes the
 * BattleScenes object, which LoadGame and OnFrame dereference, so it must run before both. The
 * screen ends in RemoveSelf, called by one of two events or by OnFrame once the active scene is
 * neither the screen's own nor the map.
 */
#include "ui/match/loading/BattleLoadingController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/templates/Template.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::EngineLog;

namespace Client::UI::BattleLoading {

namespace {

std::int64_t Now() { return OnlineManager::ServerNowTimestamp(); }

} // namespace

void BattleLoadingController::OnCreate() {
    EngineLog::Error("Begin BattleLodingController {0}", Now());
    // LoadGame replaces the scene in which the screen was made, and the screen has to survive that
    // to cover the rest of the loading.
    GetObject()->Root()->KeepAcrossScenes();
    PanelController::OnCreate();
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "GameStart", [this](NotificationArgs&) { RemoveSelf(); });
    center.AddObserver(this, "RemoveBattleLoadingScene", &BattleLoadingController::RemoveSelf);
    CallLater("LoadGame", 1.5f, [this] { LoadGame(); }); // even if the board fails on the players' data
    SetModelData();
}

// BattleScenes notes the active scene as the screen's own when it is made, so this must happen
// before LoadGame changes the scene.
void BattleLoadingController::Initialize() { scenes.emplace(); }

void BattleLoadingController::OnFrame() {
    if (scenes->AreLeft()) RemoveSelf();
}

void BattleLoadingController::SetModelData() {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId);
    if (!battle) return; // LoadGame reports it
    // The emblem and the board follow this mapped mode, while the boss line below tests the
    // battle's own mode id.
    const std::int32_t mode = ClientUtil::GetSpproximateBattleModeId(battle->ModeId());
    const bool sides = mode != BattleModeId::Survival;

    BattleLoadingPresenter& view = Presenter();
    view.ShowBattle(tables.GetLocalization(battle->ModePrototype->I18NName),
                    ClientUtil::GetSprite("modelSelect", battle->ModePrototype->Icon),
                    tables.GetLocalization(tables.GetScene(battle->SceneId)->I18NName));
    const bool boss = battle->ModeId() == BattleModeId::Boss;
    view.ShowBossType(boss, boss ? ClientUtil::GetBossModeTypeLocalization() : "");
    view.ShowEmblem(sides);

    // The board is made on the first call and only gets new data on later ones.
    if (!vsCral) vsCral = VS::VSUIController::CreateVSUI(GetObject());
    vsCral->SetData(mode, GetBattleData(), 0, true);
    if (sides) view.FlyEmblemIn();
}

std::vector<VS::BattleData> BattleLoadingController::GetBattleData() {
    // Numbering starts again at 1 for each board; numbers kept from an earlier list would shift
    // those of new teams.
    teamDic.clear();
    std::vector<VS::BattleData> board;
    for (const Pb::PbBattlePlayer& player : PlayerData::Instance().GameGo->players()) {
        const Pb::PlayerInfo& info = player.info();
        const Pb::PlayerTank& tank = player.tank().player_tank();
        board.push_back({.playerId = info.id(),
                         .allience = player.seat().alliance(),
                         .playerName = info.name(),
                         .isRobot = player.is_robot(),
                         .tankId = tank.prototype_id(),
                         .tankLv = tank.level(),
                         .tankCups = tank.cups(),
                         .playerAvatar = info.avatar(),
                         .teamRole = info.joined_team().team_role(),
                         .teamIndex = GetTeamIndex(info)});
    }
    return board;
}

// Teams are numbered in the order in which their first members are listed.
std::int32_t BattleLoadingController::GetTeamIndex(const Pb::PlayerInfo& player) {
    const std::int64_t team = player.joined_team().team_id();
    // 0 marks a player without a team, so such players share no team number and use none up.
    if (team == 0) return 0;
    // The size is read before the insertion, and a known team keeps its stored number: team ids
    // 70, 0, 90, 70 give 1, 0, 2, 1.
    return teamDic.try_emplace(team, static_cast<std::int32_t>(teamDic.size()) + 1).first->second;
}

void BattleLoadingController::LoadGame() {
    const std::int64_t begin = Now();
    EngineLog::Error("Begin Load {0}", begin);
    scenes->Load();
    EngineLog::Error("End Load {0} {1}", Now() - begin, Now());
}

void BattleLoadingController::RemoveSelf() {
    const Engine::Ref<Engine::Object> screen = GetObject()->Root();
    // Two events and OnFrame can all lead here. The first call switches the root off, so a later
    // one returns before destroying it again.
    if (!screen->IsActive()) return;
    NotificationCenter::DefaultCenter().RemoveObserver(this); // more of these events may still come
    screen->SetActive(false);
    screen->Destroy();
    ClientUtil::UnloadBattleNotUsedAtlases();
}

void BattleLoadingController::OnDestroy() {
    // Null if SetModelData returned early because the tables lack the battle.
    if (vsCral) vsCral->GetObject()->Destroy();
    PanelController::OnDestroy();
    EngineLog::Error("End BattleLodingController {0}", Now());
}

} // namespace Client::UI::BattleLoading
