#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "foundation/effects/ParticleFX.h"

namespace Client::Battle {
class GameBuilder;
}

namespace Client::Tank {

// What can be seen of a base: its outline, the shield around it and its end. The shield is down while
// somebody stands in the base's circle, and stops shots while it is up.
class BuilderFXController : public Engine::Component {
public:
    void CreateBaseEffect(std::int32_t radius, bool isAlliance);
    void SetBaseEffectActive(const std::vector<std::int64_t>& playersInCircle);
    void ShowOutline(bool show) { SetOutlineVisible(show); }
    void OnBoom();

protected:
    void OnEnable() override;
    void OnStart() override;

private:
    using Effect = Engine::Ref<ParticleFX>;

    void SetOutlineVisible(bool visible);
    void ChangeLayer(bool enabledOnly);
    void InitializeAllMeshes();
    void CreateOpenCloseEf(bool isAlliance);
    void EndClosing();
    void EndOpening();
    void Announce(std::int64_t intruder) const;

    std::string selfSFName, enemySFName, BoomFXName;
    std::string selfShieldOpenSFName, selfShieldCloseSFName, enemyShieldOpenSFName, enemyShieldCloseSFName;
    Engine::Ref<Engine::Object> meshRoot;

    Effect boomFX, baseSF, shieldCloseEf, shieldOpenEf;
    bool outlineVisible = false;
    Engine::Ref<Battle::GameBuilder> builder;
    bool efActive = true;
    std::int64_t timer = 0;
};

} // namespace Client::Tank

using Client::Tank::BuilderFXController;
