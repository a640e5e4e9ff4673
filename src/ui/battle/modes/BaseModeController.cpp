/*
 * Feeds the panel that shows both bases' health from notifications. InitBaseMaxHp supplies the
 * maximum of each side, and later health values are shown as a share of it, so it has to come
 * first. Health then arrives either for one side at a time or for both in one situation message.
 */
#include "ui/battle/modes/BaseModeController.h"

#include "battle/session/BattleManager.h"

namespace Client::UI::Battle {

void BaseModeController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "InitBaseMaxHp", &BaseModeController::InitBaseMaxHp);
    center.AddObserver(this, "FlushBaseModeHp", &BaseModeController::FlushBaseModeHp);
    center.AddObserver(this, "FlushBaseModeProgress", &BaseModeController::FlushBaseModeProgress);
    center.AddObserver(this, "OpenBaseProtectionCover", &BaseModeController::OpenBaseProtectionCover);
}

// Fills both bars when the mode's time is set, before any health value is passed on.
void BaseModeController::FlushModeDownTime(std::int64_t end) {
    ModeBase::FlushModeDownTime(end);
    Presenter().InitProcess();
}

void BaseModeController::InitBaseMaxHp(Arguments& args) {
    Presenter().SetMaxHp(args.at(0).As<bool>(), args.at(1).As<std::int32_t>());
}

void BaseModeController::FlushBaseModeHp(Arguments& args) {
    const auto health = args.at(1).As<std::int32_t>();
    if (args.at(0).As<bool>())
        Presenter().FlushSelfHp(health);
    else
        Presenter().FlushEnemyHp(health);
}

// A side's score is what is left of the other side's base.
void BaseModeController::FlushBaseModeProgress(Arguments& args) {
    const auto& situation = args.at(0).As<Ptr<Pb::PbSituation>>();
    if (!situation || situation->scores_size() < 2) return;
    // Scores are indexed from 0 and alliances from 1, and each side reads the other's score. For
    // alliance 1, own is 1: scores(1) fills its own bar and scores(0) the enemy's.
    const int own = BattleManager::Instance->PlayerAlliacne() == 1 ? 1 : 0;
    Presenter().FlushSelfHp(situation->scores(own));
    Presenter().FlushEnemyHp(situation->scores(1 - own));
}

void BaseModeController::OpenBaseProtectionCover(Arguments& args) {
    const auto& change = args.at(0).As<Ptr<Pb::PbBaseApertureSwitch>>();
    Presenter().SetBloodFlicker(change->npc_id(), {change->player_ids().begin(), change->player_ids().end()});
}

} // namespace Client::UI::Battle
