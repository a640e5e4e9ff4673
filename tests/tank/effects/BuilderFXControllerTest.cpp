/*
 * Checks that a base's shield goes down a while after somebody enters its circle and comes back a
 * while after the last one has left. The tests report who stands inside through
 * SetBaseEffectActive, let time pass with Run and probe for the shield with a ray.
 */
#include "tank/effects/BuilderFXController.h"

#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/templates/Template.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/timing/TimerManager.h"

namespace Client::Tank {
namespace {

using namespace Engine;

class BaseEffects : public BattleFieldTest {
protected:
    BaseEffects() { base->Get<GameBuilder>()->SetData(field.battle->GetPlayerData(1), 0); }
    // Due timers are checked after the time has passed, and one more frame lets their effect reach
    // the physics. Run(0) therefore still gives a frame.
    void Run(float seconds) {
        field.Run(seconds);
        TimerManager::Instance().Check();
        field.Frame();
    }

    // Members are built in this order: the base needs the field, and effects is looked up on the
    // base.
    BattleField field{{{1, 1, 2000}, {2, 2, 2000}}};
    const Ref<Object> base =
        Instantiate(Template::Load("Foundry/Hulls/Hull/Prefab/Hull"), {300, 0, 300}, kNoRotation);
    const Ref<BuilderFXController> effects = base->Get<BuilderFXController>();

    bool IsShielded() {
        return field.world.Part<Physics>()
            .Ray({300, 3, 250}, kForward, 60, Layers::Mask({"BuildingProtectMask"}), Triggers::Ignore)
            .has_value();
    }
};

TEST_F(BaseEffects, ShieldIsDownWhileSomebodyStandsInTheCircle) {
    effects->CreateBaseEffect(20, true);
    field.Frame();
    EXPECT_TRUE(IsShielded());
    effects->SetBaseEffectActive({2});
    Run(0.7f);
    EXPECT_TRUE(IsShielded());
    Run(0.2f);
    EXPECT_FALSE(IsShielded());
    // Who stands inside may change; only an empty list starts the way back up.
    effects->SetBaseEffectActive({2, 1});
    effects->SetBaseEffectActive({1});
    EXPECT_FALSE(IsShielded());
    effects->SetBaseEffectActive({});
    Run(1.7f);
    EXPECT_FALSE(IsShielded());
    Run(0.2f);
    EXPECT_TRUE(IsShielded());
}

TEST_F(BaseEffects, ShieldStaysUpWhenTheIntruderLeavesAtOnce) {
    effects->CreateBaseEffect(20, false);
    effects->SetBaseEffectActive({1});
    Run(0.5f);
    effects->SetBaseEffectActive({});
    // Looking after each frame also catches a shield that drops for a moment because the lowering
    // was still pending.
    for (int i = 0; i < 70; ++i) {
        Run(0);
        ASSERT_TRUE(IsShielded());
    }
}

} // namespace
} // namespace Client::Tank
