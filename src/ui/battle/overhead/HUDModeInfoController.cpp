/*
 * Decides what the line over a tank shows in the current battle mode and passes it to the
 * presenter. Points become batteries in survival and stars in the hunt; in other modes they are
 * dropped.
 */
#include "ui/battle/overhead/HUDModeInfoController.h"

#include "battle/session/BattleManager.h"
#include "data/records/battles/Survival.h"
#include "ui/battle/own/BuffGather.h"

namespace Client::UI::Battle {

std::int32_t HUDModeInfoController::Mode() {
    // 0 stands for a mode not known yet, so it is asked for again until another value comes.
    if (modeType == 0) modeType = BattleManager::Instance->GetModeId();
    return modeType;
}

void HUDModeInfoController::Initialize() { Presenter().ShowModeHUD(Mode()); }

void HUDModeInfoController::SetTankName(const std::string& name, bool ownSide, bool playerNameShown,
                                        std::int32_t level) {
    // The same colours as the player names in HUDBloodPresenter: 00ccff and fe4052.
    constexpr Engine::Color kOwn{0, 0.8f, 1}, kOther{254 / 255.0f, 64 / 255.0f, 82 / 255.0f};
    Presenter().SetTankName(name, ownSide ? kOwn : kOther, playerNameShown, level);
}

void HUDModeInfoController::SetTankPoint(std::int32_t points) {
    if (IsSurvival(Mode()))
        Presenter().SetTankBattery(points);
    else if (Mode() == BattleModeId::Hunt)
        SetTankStar(points);
}

void HUDModeInfoController::SetBuff(const OrderedMap<BuffId, Ptr<Buff>>& buffs,
                                    const BattlePlayer::PbBuffs* changed) {
    std::vector<Ptr<Buff>> shown;
    for (const auto& [id, buff] : buffs)
        if (buff->Prototype && !buff->Prototype->Icon.empty()) shown.push_back(buff);
    // Once the gater exists, an empty list must still reach it, or the last buffs would stay.
    if (shown.empty() && !gater) return;
    if (!gater)
        gater = BuffGather::ShowBuffGather(Presenter().BuffParentTran(), {0, 0.5f}, Engine::Vector3(0.7f));
    if (gater) gater->SetBuff(shown, false);
    if (changed) Presenter().SetBuffImg(*changed);
}

} // namespace Client::UI::Battle
