/*
 * Ties a row of the scoreboard to one player. The first fill stores him and writes what stays
 * fixed, then the numbers; later flushes rewrite the numbers alone, using the stored player.
 */
#include "ui/battle/panels/BattleFieldIconController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Battle {

Engine::Ref<BattleFieldIconController>
BattleFieldIconController::CreateBattleFieldIcon(const Engine::Ref<Engine::Object>& parent) {
    const Engine::Ref<Engine::Object> row = ClientUtil::Create("UI/GameScene/BattleFieldIcon", parent);
    return row ? row->Get<BattleFieldIconController>() : nullptr;
}

void BattleFieldIconController::FlushBattleFieldIconData(const Ptr<BattlePlayer>& player, bool isTeam,
                                                         std::int32_t mode,
                                                         const Ptr<BattleFieldData>& score) {
    // Has to be stored before the numbers are written, because FlushBattleFiledData does nothing
    // without a player.
    battlePlayer = player;
    Presenter().SetBattleFieldData(*player, isTeam, mode);
    FlushBattleFiledData(score);
}

void BattleFieldIconController::FlushBattleFiledData(const Ptr<BattleFieldData>& score) {
    if (battlePlayer) Presenter().FlushFieldIconData(score ? *score : BattleFieldData(), *battlePlayer);
}

} // namespace Client::UI::Battle
