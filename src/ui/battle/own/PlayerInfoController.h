/*
 * Binds notifications about the own tank to handlers, some of which only pass a value on to the
 * presenter. The fields remember what a single notification does not carry: the mode, the buffs at
 * work, the stars shown last and the gun with its limits.
 */
#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "data/records/Enumerations.h"
#include "ui/battle/own/PlayerInfoPresenter.h"
#include "ui/framework/PanelController.h"

class BuffGather;

namespace Client::Tank {
class Cannon_Fire_CS;
}

namespace Client::UI::Battle {

// Keeps the panel of the own tank up to date.
class PlayerInfoController : public PanelController<PlayerInfoPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    void InitPlayerHp(); // everything, at the begin and after a respawn

private:
    void ManualReload();

    void RefreshPlayerBuffIcon();
    void FlushPlayerData(Arguments& args);
    void FlushPlayerBattleData();
    void FlushPlayerBattery();
    void FlushPlayerStarNum();
    void FlushBattleStar(Arguments&) { FlushPlayerStarNum(); }
    void FlushPlayerHp() { Presenter().FlushPlayerHp(); }
    void FlushPlayerBuffData(Arguments& args);
    void RemovePlayerBuffData(Arguments& args);
    void SkillAddBlood(Arguments& args);
    void RefreshVelocity(Arguments& args) { Presenter().SetVelocity(args.at(0).As<std::string>()); }
    void RefreshMainWeapon(Arguments& args);
    void RefreshCurrentAmmuniton(const Tank::Cannon_Fire_CS& launcher);
    void PlayerFreshBombLoadNum(Arguments& args);
    void OnPlayerReloadTimeChanged(Arguments& args);
    void OnPlayerReduceReloadTimeOnce();
    void SetPlayerBuffIcon(const Pb::DamagePacket& hit);

    std::int32_t modeType = 0;                       // a BattleModeId
    std::set<std::int32_t> buffIdList, debuffIdList; // that change the health
    // How many stars the last refresh showed; those from this index on count as new.
    std::int32_t curStarNum = 0;
    std::vector<Engine::Ref<Engine::Object>> starObjList;
    // Null until the first buff with an icon.
    Engine::Ref<BuffGather> gater;
    // Null until RefreshMainWeapon names a gun. The three values below are copied from it, and
    // reloadTime can also change later on its own.
    Engine::Ref<Tank::Cannon_Fire_CS> mainWeapon;
    Corvane::Ironvale::Common::LoadingType loadingType{};
    std::int32_t totoalAmmunition = 0;
    float reloadTime = 0; // seconds
};

} // namespace Client::UI::Battle
