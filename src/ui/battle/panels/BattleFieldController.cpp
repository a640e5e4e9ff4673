/*
 * Builds the rows of the scoreboard once, from the battle's lists of players, and rewrites their
 * numbers when "UI_FlushBattleFieldData" is posted. Initialize prepares the panel for the mode,
 * creates the rows under the parents that the presenter hands out, and subscribes last, so that a
 * flush finds the rows in place. A row remembers its player, so a flush only has to look up the
 * score by the row's own id. Opening and closing switch the canvas alone and leave the rows as
 * they are.
 */
#include "ui/battle/panels/BattleFieldController.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "session/player/PlayerData.h"
#include "ui/battle/panels/BattleFieldIconController.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Battle {

namespace {

// Moves the own player to the front and keeps the order of the others: A, B, own, C becomes own,
// A, B, C. A list without him stays as it is.
void PutOwnFirst(std::vector<Ptr<BattlePlayer>>& players) {
    const auto own = std::ranges::find(players, PlayerData::OwnId(), &BattlePlayer::PlayerId);
    if (own != players.end()) std::rotate(players.begin(), own, own + 1);
}

} // namespace

void BattleFieldController::Initialize() {
    const std::int32_t mode = ClientUtil::GetModelType(PlayerData::Instance().BattleId);
    Presenter().SetUIActive(mode);
    CreateRows(mode);
    NotificationCenter::DefaultCenter().AddObserver(this, "UI_FlushBattleFieldData",
                                                    &BattleFieldController::FlushBattleFieldData);
}

void BattleFieldController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattleFieldController> commands{{"close", &BattleFieldController::Close}};
    commands.Run(*this, command, args);
}

void BattleFieldController::ShowGlance(bool show) {
    ShowBattleField(show);
    // Hiding the glance gives the touches back, so that the board can be used normally when it is
    // opened the next time.
    canvas->SetTakesTouches(!show);
}

void BattleFieldController::CreateRows(std::int32_t mode) {
    const BattleManager& battle = *BattleManager::Instance;
    const std::int64_t side = battle.PlayerAlliacne();
    const BattleFieldPresenter& view = Presenter();
    switch (mode) {
    case BattleModeId::Base:
    case BattleModeId::Hunt:
    case BattleModeId::Capture:
        CreateRows(battle.GetPlayerDataListByAllience(side), view.TeamParentTran(), true, mode);
        CreateRows(battle.GetPlayerDataListByDifferentAllience(side), view.OppentParentTran(), false, mode);
        break;
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival:
    case BattleModeId::Boss: {
        // Boss mode lists the own side only; the survival modes put both sides into one list.
        // Either way the rows get isTeam true, as a single list has no opposing half.
        std::vector<Ptr<BattlePlayer>> players = mode == BattleModeId::Boss
                                                     ? battle.GetPlayerDataListByAllience(side)
                                                     : battle.GetAllPlayerDataList();
        PutOwnFirst(players);
        CreateRows(players, view.BossParentTran(), true, mode);
        break;
    }
    default: break;
    }
}

void BattleFieldController::CreateRows(const std::vector<Ptr<BattlePlayer>>& players,
                                       const Ref<Engine::Object>& parent, bool isTeam, std::int32_t mode) {
    for (const Ptr<BattlePlayer>& player : players) {
        const Ref<BattleFieldIconController> row = BattleFieldIconController::CreateBattleFieldIcon(parent);
        // The rows share one template, so when one cannot be made the next would fail too.
        if (!row) return;
        battleFieldIcons.push_back(row);
        // The score may still be missing here; the row then shows a default one.
        row->FlushBattleFieldIconData(
            player, isTeam, mode,
            BattleFieldDataManager::Instance().GetBattleFieldDataById(player->PlayerId()));
    }
}

void BattleFieldController::FlushBattleFieldData() {
    if (!GetObject()->IsActiveInScene()) return;
    for (const Ref<BattleFieldIconController>& row : battleFieldIcons)
        if (row && row->GetObject()->IsActive())
            row->FlushBattleFiledData(
                BattleFieldDataManager::Instance().GetBattleFieldDataById(row->PlayerId()));
}

} // namespace Client::UI::Battle
