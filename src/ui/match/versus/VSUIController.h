#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/scene/Object.h"
#include "ui/framework/PanelController.h"
#include "ui/match/versus/BattleData.h"
#include "ui/match/versus/TankIconController.h"
#include "ui/match/versus/VSIconController.h"
#include "ui/match/versus/VSUIPresenter.h"

namespace Client::UI::VS {

// The board that shows who fights whom, before and after a battle.
class VSUIController : public PanelController<VSUIPresenter> {
public:
    // Lies over the canvas of the parent and stays when the scene changes; its maker destroys it.
    static Engine::Ref<VSUIController> CreateVSUI(const Engine::Ref<Engine::Object>& parent);

    // To be called once. "mvpId" is 0 without an MVP. With progress the players are still loading, without it
    // the battle is over and their stars are shown.
    void SetData(std::int32_t mode, const std::vector<BattleData>& players, std::int64_t mvpId,
                 bool showProgress);
    // The mark flies to the player's card; nothing happens for a player without a card.
    void SetIconMvpAnim(std::int64_t playerId);

    void Initialize() override;

protected:
    void OnCreate() override;

private:
    using Players = std::vector<BattleData>;

    void CreateHuntModelData(std::int64_t mvpId, bool showProgress);
    void CreateTankIcons(const Players& side, bool isOwnSide, std::int64_t mvpId, bool showProgress);
    void CreateSurvialModeData();
    std::vector<std::int32_t> SortSurvialModeData() const; // each player's place; -1 when there is none left
    void CreateIcon(const BattleData& player, const Engine::Ref<Engine::Object>& place,
                    const VSIconPresenter::Look& look);
    void CreateBossModeIcon(bool showProgress);
    void FlushPlayerReady();
    std::int64_t PlayerAlliance() const;

    // The places of pairs: that of the first player, and his partner's.
    std::unordered_map<std::int32_t, std::int32_t> stateDic{{0, 5}, {1, 6}, {3, 8}, {4, 9}};
    std::vector<BattleData> playerDataList;
    std::int32_t modeType = 0; // a BattleModeId
    Engine::Ref<TankIconController> tankIcon;
    std::vector<Engine::Ref<VSIconController>> vsIconList;
    std::unordered_map<std::int64_t, Engine::Ref<VSIconController>> vsIconDic; // by player
};

} // namespace Client::UI::VS
