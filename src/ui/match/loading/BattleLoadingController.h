#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "ui/framework/PanelController.h"
#include "ui/match/loading/BattleLoadingPresenter.h"
#include "ui/match/loading/BattleScenes.h"
#include "ui/match/versus/VSUIController.h"

namespace Client::UI::BattleLoading {

// Covers the way into a battle: loads its map and scene below itself, and goes when the battle can begin.
class BattleLoadingController : public PanelController<BattleLoadingPresenter> {
public:
    void LoadGame();
    void RemoveSelf();
    void Initialize() override;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void SetModelData();
    std::vector<VS::BattleData> GetBattleData();
    std::int32_t GetTeamIndex(const Pb::PlayerInfo& player);

    Engine::Ref<VS::VSUIController> vsCral;
    std::unordered_map<std::int64_t, std::int32_t> teamDic; // number by team id
    std::optional<BattleScenes> scenes;                     // from the first frame on
};

} // namespace Client::UI::BattleLoading
