/*
 * Runs one expression icon in two modes. SetData prepares it for choosing and derives its status
 * from the tank and the player's items; SetBattleData prepares it for sending. A click then either
 * changes the status on the icon or sends a request to the battle, depending on which of the two
 * was called last.
 */
#include "ui/social/expression/ExpressionIconController.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "proto/battle_event.pb.h"
#include "session/player/PlayerData.h"
#include "ui/framework/Commands.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/expression/ExpressionUiController.h"

using Engine::EngineLog;

namespace Client::UI::Expression {

void ExpressionIconController::SetData(std::int32_t expressionId, const TankEntity& tank) {
    isInBattle = false;
    Presenter().ShowExpression(expressionId);
    // Being equipped is tested first, so such an expression shows as selected whatever the
    // inventory says.
    if (std::ranges::count(tank.BattleExpressions(), expressionId) > 0) {
        EngineLog::Error("已经装备:{0}", expressionId);
        Presenter().ShowStatus(ExpressionStatus::Select);
    } else if (PlayerData::Instance().ItemEntities->IsHasItem(expressionId)) {
        EngineLog::Error("已解锁且未装备:{0}", expressionId);
        Presenter().ShowStatus(ExpressionStatus::Normal);
    } else {
        EngineLog::Error("未解锁:{0}", expressionId);
        const Ptr<ItemPrototype> item = ConfigManager::Instance()->GetItem(expressionId);
        // Only the locked case passes a source; the other two use the empty default, which clears
        // text left by an earlier expression.
        Presenter().ShowStatus(ExpressionStatus::Unlock,
                               ClientUtil::GetOriginDescription(item->Origin, item->OriginValue));
    }
}

void ExpressionIconController::SetBattleData(std::int32_t expressionId) {
    isInBattle = true;
    // Sets no status, since a click in battle doesn't look at it.
    Presenter().ShowExpression(expressionId);
}

void ExpressionIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ExpressionIconController> commands{{"icon", &ExpressionIconController::OnIcon}};
    commands.Run(*this, command, args);
}

void ExpressionIconController::OnIcon() {
    if (isInBattle)
        SendExpression();
    else
        ChangeStatus();
}

void ExpressionIconController::SendExpression() {
    // Clicks during the cooldown are dropped without a tip. Sending doesn't start the cooldown;
    // that takes a call of SetCd.
    if (Presenter().IsInCd()) return;
    Pb::SendBattleExpressionRequest request;
    request.set_player_id(BattleManager::Instance->Player()->PlayerId());
    request.set_expression_id(ExpressionId());
    BattleManager::SendCustomPacket(VolleyPacket::Packet::SendBattleExpression, request);
}

// Changes only the icon. The choice reaches the server when the window closes and compares all
// selected icons with the tank's equipment.
void ExpressionIconController::ChangeStatus() {
    switch (Presenter().Status()) {
    // Deselecting is possible at any time, and it makes room for another expression.
    case ExpressionStatus::Select: Presenter().ShowStatus(ExpressionStatus::Normal); break;
    case ExpressionStatus::Unlock: ShowTip("L704-ExpressionUnlock"); break;
    case ExpressionStatus::Normal:
        // This icon isn't selected yet, so it isn't in the count: with three others selected it
        // may become the fourth, with four the player gets a tip instead.
        if (ExpressionUiController::IsRoomForAnother())
            Presenter().ShowStatus(ExpressionStatus::Select);
        else
            ShowTip("L705-ExpressionEnough");
    }
}

} // namespace Client::UI::Expression
