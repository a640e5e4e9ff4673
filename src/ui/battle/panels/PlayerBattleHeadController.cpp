/*
 * Creates the heads of the player and his mates and keeps them current. CreatePlayerHead chooses
 * the players by mode, and CreatePlayerBattleHead assigns them to heads, which are kept in a list
 * for reuse and found by player id through a map. Notifications then work through that map: a
 * death starts the countdown on one head, while other changes refresh all of them. Until the heads
 * are created the map is empty and the notifications change nothing.
 */
#include "ui/battle/panels/PlayerBattleHeadController.h"

#include "battle/session/BattleManager.h"
#include "data/records/battles/Survival.h"
#include "session/player/PlayerData.h"
#include "ui/battle/panels/SurvivalHeadController.h"

using Engine::Ref;

namespace Client::UI::Battle {

void PlayerBattleHeadController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "PlayerDead", &PlayerBattleHeadController::WaitResurgence);
    center.AddObserver(this, "SurvivalModeTeamDead", &PlayerBattleHeadController::SurvivalModeTeamDead);
    // What these carry is ignored; each simply has all heads read their player's data anew.
    for (const char* const change : {"SurvivalModeTeamHurt", "FlushPlayerBuffData", "FlushPlayerBattleData",
                                     "FlushPlayerData", "PlayerRebirth", "FlushBattleStar"})
        center.AddObserver(this, change, [this](NotificationArgs&) { FlushSurvivalHeadData(); });
}

void PlayerBattleHeadController::CreatePlayerHead(std::int32_t mode) {
    const BattleManager& battle = *BattleManager::Instance;
    if (IsSurvival(mode))
        CreatePlayerBattleHead(battle.GetPlayerDataListByAllience(battle.PlayerAlliacne()));
    else
        CreatePlayerBattleHead({battle.Player()});
}

void PlayerBattleHeadController::CreatePlayerBattleHead(std::vector<Ptr<BattlePlayer>> players) {
    survivalHeadDic = {};
    if (players.empty()) return;
    const Ptr<BattlePlayer> own = BattleManager::Instance->Player();
    // The own player is taken out wherever he stands and put in front, so he gets the first head:
    // A, own, B becomes own, A, B. He is added even if the list lacks him.
    std::erase_if(players,
                  [&](const Ptr<BattlePlayer>& each) { return each->PlayerId() == own->PlayerId(); });
    players.insert(players.begin(), own);
    for (std::size_t i = 0; i < players.size(); ++i) {
        // A new head is made only when the earlier ones are used up. As i grows by one, a single
        // push is enough to make the index below valid.
        if (i == survivalHeads.size())
            survivalHeads.push_back(SurvivalHeadController::CreateSurvivalHead(GetObject()));
        const Ref<SurvivalHeadController>& head = survivalHeads[i];
        // A head that could not be made keeps its empty place, so that the later ones stay in step
        // with their players.
        if (!head) continue;
        const std::int64_t id = players[i]->PlayerId();
        survivalHeadDic.Set(id, head);
        head->GetObject()->SetActive(true);
        head->SetSurvivalHeadData(*players[i]);
        head->SetPlayerTeamFlag(id);
    }
}

void PlayerBattleHeadController::WaitResurgence(Arguments& args) {
    // "PlayerDead" concerns the own player and brings the respawn time first;
    // "SurvivalModeTeamDead" brings the id of the mate before the time.
    FlushSurvivalHeadData(PlayerData::OwnId(), args.at(0).As<std::int64_t>());
}

void PlayerBattleHeadController::SurvivalModeTeamDead(Arguments& args) {
    FlushSurvivalHeadData(args.at(0).As<std::int64_t>(), args.at(1).As<std::int64_t>());
}

void PlayerBattleHeadController::FlushSurvivalHeadData(std::int64_t playerId, std::int64_t respawnAt) {
    if (!GetObject()->IsActiveInScene()) return;
    // Null when the player has no head, as for somebody who is not on the list.
    const Ref<SurvivalHeadController>* const head = survivalHeadDic.Find(playerId);
    if (head && *head) (*head)->SetHeadDownTime(respawnAt);
}

void PlayerBattleHeadController::FlushSurvivalHeadData() {
    // A notification may come while there is no battle to read from.
    if (!BattleManager::Instance) return;
    for (const auto& [id, head] : survivalHeadDic)
        if (const Ptr<BattlePlayer> player = BattleManager::Instance->GetPlayerData(id); player && head)
            head->SetSurvivalHeadData(*player);
}

} // namespace Client::UI::Battle
