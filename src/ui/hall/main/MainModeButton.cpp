// The button that tells which battle the next start leads to, and the clock of new battles below it.

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/team/TeamData.h"
#include "session/service/ModeSlotRequests.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/TokenAwardController.h"
#include "ui/hall/main/MainController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;
using Assets::Scripts::Service::ModeSlotRequests;

namespace Client::UI::MainScene {

std::int32_t MainController::NextBattleId() {
    return Own::IsInTeam() ? Own::Team().BattleId() : PlayerData::Instance().CurrentBattleId();
}

// Settles slot and battle first, then lets the leader's choice and a due reward go to the server,
// and at last fills the button and restarts the clock.
void MainController::FlushModelBtnInfo() {
    const PlayerData& player = PlayerData::Instance();
    // A player without a team has at least slot 1, even if 0 is stored; the team's slot is taken
    // as it is.
    const std::int32_t slotId =
        Own::IsInTeam() ? player.TeamData->ModelSlotId() : std::max(player.ModelSlotId(), std::int32_t{1});
    const std::int32_t battleId = NextBattleId();
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(battleId);
    // The button then keeps what it showed before, and the clock isn't restarted.
    if (!battle) {
        EngineLog::Error("查找不到战斗数据:{0}", battleId);
        return;
    }
    SyncTeamMode(*battle);
    // May be null; ClaimRefreshReward and the medal mark below both allow for that.
    const Pb::PlayerModeSlot* const slot = FindSlot(*player.ExtraData, slotId);
    // One reading for the whole refresh, so the medal mark and the clock judge by the same moment.
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    ClaimRefreshReward(slot);

    const Ptr<BattleScenePrototype> map = tables.GetScene(battle->SceneId);
    Presenter().SetModeData(map ? tables.GetLocalization(map->I18NName) : "",
                            tables.GetLocalization(battle->ModePrototype->I18NName),
                            ClientUtil::GetSprite("modelSelect", battle->ModePrototype->Icon));
    Presenter().ShowBossMode(battle->ModeId() == BattleModeId::Boss);
    Presenter().SetBossModeData();
    // Strictly earlier: in the very second of the next gain the mark is still off.
    Presenter().ShowModeToken(slot && slot->star_token_next_gain_at() < now);
    ShowModeClock(now);
}

void MainController::SyncTeamMode(const BattlePrototype& battle) {
    const PlayerData& player = PlayerData::Instance();
    const TeamData& team = *player.TeamData;
    // Only a leader passes on his choice, and a team that is set to the boss mode keeps it.
    if (!Own::IsInTeam() || battle.ModeId() == BattleModeId::Boss || !team.IsLeader()) return;
    const std::int32_t slot = player.ModelSlotId(), chosen = player.CurrentBattleId();
    // Sent only on a difference. With the team on battle 10 and the leader's choice at 12 a
    // request goes out; once both are 12, further refreshes send nothing.
    if (slot != team.ModelSlotId() || chosen != team.BattleId()) ServiceUtil::ChangeTeamModel(slot, chosen);
}

// For members of a team who don't lead it: they can't open the mode choice, which claims the reward for
// everybody else.
void MainController::ClaimRefreshReward(const Pb::PlayerModeSlot* slot) {
    if (!slot || slot->battle_refresh_rewarded() || !Own::IsInTeam() || Own::Team().IsLeader()) {
        // Forgets an older claim, so that FlushModelSelectUI has no medals to show for it.
        awardNum = 0;
        return;
    }
    if (!OnlineManager::IsConnected()) return; // the hall is refreshed when the connection is back
    if (!ModeSlotRequests::Rewards().MayAsk(slot->mode_slot_id())) return; // the answer is on its way
    const auto row = ConfigManager::Instance()->GetModeSlotPrototype(slot->mode_slot_id());
    // Noted before the request is sent, for FlushModelSelectUI to show. A slot without a row or a
    // reward gives 0, but is still claimed.
    awardNum = row && row->RefreshReward ? row->RefreshReward->value() : 0;
    ServiceUtil::ModeSlotRewardRequest(slot->mode_slot_id());
}

void MainController::FlushModelSelectUI() {
    // Taken out before the refresh, because ClaimRefreshReward runs in it and may overwrite the
    // number. Setting it to 0 also keeps the same medals from flying twice; if another page is
    // active they don't fly at all.
    const std::int32_t claimed = std::exchange(awardNum, 0);
    FlushModelBtnInfo();
    if (claimed > 0 && MainUIMenuManager::Instance().CheckUIActive(MenuType::Main))
        TokenAwardController::PlayTokenFlyAnim(Presenter().ModeNamePosition(), claimed, 0, false, 0);
}

// --- The clock ---

void MainController::ShowModeClock(std::int64_t now) {
    // This method sets that call itself, so an older one is dropped to keep a single chain of
    // questions.
    CancelCalls("AskDueSlot");
    modeSlotIds.clear();
    Presenter().ShowNewMode(false);
    const PlayerData& player = PlayerData::Instance();
    std::int64_t next = 0;
    std::int32_t best = 0;
    struct Waiting {
        std::int32_t slot;
        std::int64_t at;
    };
    std::vector<Waiting> waiting;
    for (const Pb::PlayerModeSlot& slot : player.ExtraData->mode_slots().slots()) {
        const auto row = ConfigManager::Instance()->GetModeSlotPrototype(slot.mode_slot_id());
        if (!row) {
            EngineLog::Error("ModeSlotId数据查找不到:{0}", slot.mode_slot_id());
            continue;
        }
        if (!player.TeamData->ModelSlotIsDelock(row->Id)) continue;
        const std::int64_t at = slot.battle_next_refresh_at();
        // The first due slot ends the search: it is requested, and the others get their turn when
        // this runs again a second later.
        if (now >= at) {
            totalSecound = 0;
            Presenter().ShowNewMode(true);
            ServiceUtil::OpenNewModel(slot.mode_slot_id());
            // By the server's own clock the slot may not be due yet, so this asks again in a second.
            CallLater("AskDueSlot", 1, [this] { ShowModeClock(OnlineManager::ServerNowTimestamp()); });
            return;
        }
        if (!slot.battle_refresh_rewarded()) Presenter().ShowNewMode(true);
        const std::int32_t seconds = ClientUtil::GetEndSecond(at);
        // Zero means that nothing was found yet. Slots with 50, 30 and 30 seconds are all
        // collected, as each is no later than the best so far; the list can thus hold slots that
        // were beaten afterwards.
        if (best == 0 || best >= seconds) {
            waiting.push_back({slot.mode_slot_id(), at});
            next = at;
            best = seconds;
        }
    }
    CancelCalls("modelSelectDownTime");
    if (waiting.empty()) {
        totalSecound = 0;
        Presenter().SetModeClock("");
        return;
    }
    // Leaves out the beaten ones: of 50, 30 and 30 only slots with exactly the final time remain.
    for (const Waiting& one : waiting)
        if (one.at == next) modeSlotIds.push_back(one.slot);
    ModelSelectDownTime(next);
}

// Writes the remaining time and calls itself again after the step that GetNextStep gives, until
// the time is up.
void MainController::ModelSelectDownTime(std::int64_t next) {
    totalSecound = std::max(ClientUtil::GetEndSecond(next), 0);
    Presenter().SetModeClock(ClientUtil::ShowDownTime(next));
    if (totalSecound > 0) {
        CallLater("modelSelectDownTime", ClientUtil::GetNextStep(next),
                  [this, next] { ModelSelectDownTime(next); });
        return;
    }
    // The list is emptied before the requests go out, so the same slots aren't asked for twice. No
    // further call is set here; the clock starts again with the next ShowModeClock.
    for (const std::int32_t slot : std::exchange(modeSlotIds, {}))
        ServiceUtil::OpenNewModel(slot);
    Presenter().ShowNewMode(true);
}

} // namespace Client::UI::MainScene
