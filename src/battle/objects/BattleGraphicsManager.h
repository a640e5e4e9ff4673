#pragma once

#include <string>

#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// Holds the material of enemies that something covers. It looks plain, or as through a heat camera while the
// player has that skill.
class BattleGraphicsManager : public Engine::Component {
public:
    static Engine::Ref<BattleGraphicsManager> Instance;

    void RevertEnemyOcclusionToNormal();
    void ChangeEnemyOcclusionToHeatMap();

protected:
    void OnCreate() override { Instance = this; }
    void OnStart() override { RevertEnemyOcclusionToNormal(); }
    void OnDestroy() override { RevertEnemyOcclusionToNormal(); } // others use the material, too

private:
    // Set by the scene.
    Ptr<Engine::Material> enemyOcclusionMaterial;
    std::string occlusionShader, heatMapShader;
    Ptr<Engine::Texture> heatMapTex;
    Engine::Color enemyOcclusionColor;
};

} // namespace Client::Battle

using Client::Battle::BattleGraphicsManager;
