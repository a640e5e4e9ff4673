#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class BaseModePresenter : public PanelPresenter {
public:
    void Initialize() override;

    void InitProcess(); // shows both bases as whole
    void SetMaxHp(bool isOwnSide, std::int32_t health);
    void FlushSelfHp(std::int32_t health);
    void FlushEnemyHp(std::int32_t health);
    // The bar of a base glows while somebody holds its shield down.
    void SetBloodFlicker(std::int64_t baseId, const std::vector<std::int64_t>& playerIds);
    void SetReduceBlood(std::int32_t damage); // adds up while the number is shown

private:
    void InitReduceBlood();
    static Engine::Ref<ParticleFX> CreateEffect(const std::string& name,
                                                const Engine::Ref<Engine::Object>& parent, float side);

    Engine::Ref<Engine::Text> selfKillTxt, enemyKillTxt;
    Engine::Ref<Engine::Image> selfProImg, enemyProImg;
    Engine::Ref<Engine::Object> selfEffTran, enemyEffTran;
    Engine::Ref<Engine::Text> reduceHp;
    std::string selfEffName, enemyEffName;

    Engine::Vector3 reducePos{0};
    std::int32_t selfMaxHp = 0, enemyMaxHp = 0;
    std::int32_t reduceNum = 0;
    Engine::Ref<ParticleFX> selfEff, enemyEff;
};

} // namespace Client::UI::Battle
