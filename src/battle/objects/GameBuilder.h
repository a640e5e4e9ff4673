#pragma once

#include <cstdint>
#include <vector>

#include "battle/objects/GameBaseObject.h"
#include "engine/scene/StageOrders.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::Tank {
class BuilderArmorController;
class BuilderFXController;
class NPCMiNiMapController;
} // namespace Client::Tank
namespace Client::UI::Battle {
class NPCHUDController;
}

namespace Client::Battle {

// The base of a side, with the circle around it. Its shield is down while tanks stand in there.
class GameBuilder : public GameBaseObject {
public:
    bool Spoted() const override { return true; }
    using GameBaseObject::Spoted;
    void ShowOutline(bool show) override;
    void IsLocked(bool /*locked*/) override {}

    bool isAlliance() const; // of the player's side
    // To be called once the base stands in its place.
    void SetBuilderData(const Ptr<BattlePlayer>& participant);

    const std::vector<std::int64_t>& CirclePlayers() const { return circlePlayers; }
    void SetCirclePlayers(std::vector<std::int64_t> players);
    void RemovePlayerId(std::int64_t id);
    void OpenBaseProtectionCover(NotificationArgs& args);

    void InitBuildHp(float health);
    void SetNpcReduceHp(float current, float reduction);
    void Dead();

    const Engine::Ref<UI::Battle::NPCHUDController>& HUD() const { return npcHud; }
    const Engine::Ref<Tank::NPCMiNiMapController>& NPCMiNiMap(); // added when there is none

    std::int32_t Radius = 0;

protected:
    void OnPicture() override;
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kOverheadWidgets; }

private:
    void Initialize();
    void CreateHud();
    void ShowCircle();
    void ShowCirclePlayers();

    std::vector<std::int64_t> circlePlayers; // as the battle server last said
    Engine::Ref<Tank::BuilderFXController> fXController;
    Engine::Ref<Tank::BuilderArmorController> armorCtrl;
    Engine::Ref<Tank::NPCMiNiMapController> npcMiNiMap;
    Engine::Ref<UI::Battle::NPCHUDController> npcHud;
};

} // namespace Client::Battle

using Client::Battle::GameBuilder;
