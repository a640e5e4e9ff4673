/*
 * Shows a base's state through layers and scene effects: its side and outline choose the layer of
 * its meshes, and players in its circle bring the shield down. CreateBaseEffect builds the shield
 * and its two transition effects. SetBaseEffectActive then compares the circle with efActive and
 * on a change plays a transition, whose timer ends in EndOpening or EndClosing, where the shield
 * itself is played or hidden. The names are to be read from the shield: opening puts it up,
 * closing takes it down.
 */
#include "tank/effects/BuilderFXController.h"

#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/physics/SphereCollider.h"
#include "foundation/effects/FXManager.h"
#include "foundation/timing/TimerManager.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/voice/BattleVoiceManager.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;
using Client::UI::Battle::BattleTipsManager;
using Client::UI::Battle::BattleVoiceManager;
using Client::UI::Battle::BattleVoiceType;

namespace Client::Tank {

void BuilderFXController::OnEnable() {
    if (boomFX) boomFX->Hide();
}

void BuilderFXController::OnStart() {
    builder = Get<Battle::GameBuilder>();
    InitializeAllMeshes();
}

// --- its meshes

void BuilderFXController::InitializeAllMeshes() { ChangeLayer(true); }

void BuilderFXController::SetOutlineVisible(bool visible) {
    if (outlineVisible == visible) return;
    // Set before the layers change, as ChangeLayer reads it. A call before OnStart has found the
    // builder only leaves this flag, and InitializeAllMeshes applies it later to the enabled
    // meshes.
    outlineVisible = visible;
    ChangeLayer(false);
}

void BuilderFXController::ChangeLayer(bool enabledOnly) {
    if (!meshRoot || !builder || !builder->Player()) return;
    const bool isFriend = builder->Alliance() == BattleManager::Instance->PlayerAlliacne();
    // For example, an outlined base of the other side goes to TankEnemyOutline, and one of the
    // player's own side without an outline to Tank.
    const int layer = Layers::Number(outlineVisible ? (isFriend ? "TankOutline" : "TankEnemyOutline")
                                                    : (isFriend ? "Tank" : "EnemyTank"));
    for (const auto& mesh : meshRoot->GetAllInChildren<MeshRenderer>(true)) {
        if (enabledOnly && !mesh->IsEnabled()) continue;
        mesh->GetObject()->SetLayer(layer);
        mesh->dynamicOcclusion = false;
    }
}

// --- its shield

void BuilderFXController::CreateBaseEffect(std::int32_t /*radius*/, bool isAlliance) {
    if (!baseSF)
        baseSF = FXManager::Instance().CreateSceneFX(isAlliance ? selfSFName : enemySFName, GetObject());
    if (baseSF) {
        baseSF->Play();
        const Ref<Object> shield = baseSF->GetObject();
        shield->SetLayer(Layers::Number("BuildingProtectMask"));
        // The effect's object is kept between calls, so a second call must find the old collider
        // rather than add another.
        Ref<SphereCollider> wall = shield->Get<SphereCollider>();
        if (!wall) wall = shield->Add<SphereCollider>();
        wall->SetRadius(7.5f);
        wall->SetCenter({0, 4.3f, 0});
        wall->SetTrigger(false);
    }
    CreateOpenCloseEf(isAlliance);
    efActive = true;
}

void BuilderFXController::CreateOpenCloseEf(bool isAlliance) {
    const FXManager& effects = FXManager::Instance();
    if (!shieldCloseEf)
        shieldCloseEf =
            effects.CreateSceneFX(isAlliance ? selfShieldCloseSFName : enemyShieldCloseSFName, GetObject());
    if (!shieldOpenEf)
        shieldOpenEf =
            effects.CreateSceneFX(isAlliance ? selfShieldOpenSFName : enemyShieldOpenSFName, GetObject());
    for (const Effect& effect : {shieldCloseEf, shieldOpenEf})
        if (effect) effect->Hide();
}

void BuilderFXController::SetBaseEffectActive(const std::vector<std::int64_t>& playersInCircle) {
    // efActive means that the shield is up, which goes with an empty circle. When a second
    // intruder joins the first, both sides of the comparison are false and differ from no earlier
    // state, so only the first one is announced.
    if (playersInCircle.empty() == efActive) return;
    efActive = playersInCircle.empty();
    if (efActive) {
        if (shieldOpenEf) shieldOpenEf->Play();
        // Both directions restart the same timer, so a quick change replaces the pending end.
        // Otherwise EndClosing could hide a shield that has just gone up again.
        TimerManager::Instance().Restart(timer, this, 1800, [this] { EndOpening(); });
    } else {
        if (shieldCloseEf) shieldCloseEf->Play();
        TimerManager::Instance().Restart(timer, this, 800, [this] { EndClosing(); });
        Announce(playersInCircle.front());
    }
}

void BuilderFXController::EndClosing() {
    if (baseSF) baseSF->Hide();
    if (shieldCloseEf) shieldCloseEf->Stop();
}

void BuilderFXController::EndOpening() {
    if (baseSF) baseSF->Play();
    if (shieldOpenEf) shieldOpenEf->Stop();
}

void BuilderFXController::Announce(std::int64_t intruder) const {
    using Tip = BattleTipsManager::TipType;
    const bool isFriend = builder && builder->Alliance() == BattleManager::Instance->PlayerAlliacne();
    // The tip for the player's own base names nobody, so the intruder is looked up only for the
    // other side's base. An unknown one gives an empty name.
    const Ptr<BattlePlayer> player = isFriend ? nullptr : BattleManager::Instance->GetPlayerData(intruder);
    const ConfigManager& texts = *ConfigManager::Instance();
    const std::string text =
        isFriend ? texts.GetLocalization("L416-SelfBaseOpen")
                 : UI::FormatLiteral(texts.GetLocalization("L417-EnemyBaseOpen"),
                                     player ? ClientUtil::GetPlayerName(*player) : std::string());
    BattleTipsManager::Instance().AddBattleTipsInQuene(isFriend ? Tip::SelfBaseOpen : Tip::EnemyBaseOpen,
                                                       {Value(text)});
    if (BattleVoiceManager::Instance)
        BattleVoiceManager::Instance->PlayBattleVoice(isFriend ? BattleVoiceType::OpenSelfBase
                                                               : BattleVoiceType::OpenEnemyBase);
}

void BuilderFXController::OnBoom() {
    if (!boomFX) boomFX = FXManager::Instance().CreateSceneFX(BoomFXName, GetObject());
    if (boomFX) boomFX->Play();
}

} // namespace Client::Tank
