#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "data/records/skills/EffectPrototype.h"
#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/draw/LodGroup.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "foundation/effects/ParticleFX.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/buffs/Buff.h"

namespace Client::Tank {

class Cannon_Fire_CS;
class GameTank;
class TankEngineSoundController;

// What can be seen of a tank: on which layers, its dust and smoke, its fire and its end; its paint; and what
// buffs and skills do to it. Menus show the same models, where there is no battle.
class TankFXController : public Engine::Component {
public:
    virtual void OnTankBoom(std::int32_t reason); // a Pb::DeadReason
    virtual void Hide();                          // the wreck has lain long enough
    virtual void CreateTankMoveFX();

    // --- what cameras see

    // Sets which meshes of the tank are drawn, and for which cameras. To be called whenever the player's side
    // begins or ceases to see the tank.
    void ChangeTankMeshLayer();
    // Sets whether a part of the model is there. An emptied missile box isn't, nor a ruin before its time.
    void SetPartThere(const Engine::Object& part, bool there);
    bool IsSeen() const;       // by the player's side
    bool LooksThrough() const; // the player looks out from inside the tank
    // Creates an effect by its name on a part of a tank. It is seen only where that tank is.
    static Engine::Ref<ParticleFX> CreateFX(const std::string& name, const Engine::Ref<Engine::Object>& part);
    void ShowOutline(bool show);
    void SetOutlineVisible(bool visible);
    void ForceLOD0(); // the finest model, however far away

    // --- what happens to it

    void PlayMoveFX(bool moving);
    void OnCollisionOter(const Engine::Vector3& point);
    void OnCollisionTank(const Engine::Vector3& point);
    void OnTankFire(bool burning);
    void OnTrackBroken(const std::string& side) { ShowTrack(side, false); } // "L" or "R"
    void RepairTrack(const std::string& side) { ShowTrack(side, true); }
    void RepairTracks();
    // Ends the explosion, also when a respawn cuts it short: the tank looks as before and can move again.
    void EndBoom();
    void ShowBattleEndTank(); // clean, for the result
    void HideSkidmarks() const;

    // --- paint (TankPaint.cpp)

    void SetDecoration(const Ptr<ItemPrototype>& decoration);
    void SeGeneraltDecoration(const std::string& texture);
    void SetExclusiveDecoration(const std::string& texture);
    void InitializeMaterialDic();
    void ShowDeathDecal(bool dead);

    // --- buffs and skills (TankSkillEffects.cpp)

    void PlayGeneralFX(const std::string& name); // not on a tank that nobody sees
    void StopGeneralFX(const std::string& name);
    void ReplaceTankFXsByBuff(const Corvane::Ironvale::Common::Buff& buff);
    void RevertReplaceTankFXs(const Corvane::Ironvale::Common::Buff& buff);
    void PlayEffectFX(const EffectPrototype& effect);
    void HideAllGeneralFXs();
    void ShowProtectFX(); // after a respawn
    void HideProtectFX();
    const Engine::Ref<Engine::Object>& DevicePoint(); // where lasers begin and end
    void ShowDeviceLaser(const Engine::Ref<Engine::Object>& from, bool allianceLaser);
    void HideDeviceLaser();

    bool PlayerCanAim = false;
    // What a buff puts in the place of the impact effects of this tank's shells; empty without such a buff.
    std::string ReplaceHitGroundFX, ReplaceHitTankFX;

protected:
    using Effect = Engine::Ref<ParticleFX>;

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

    const Engine::Ref<GameTank>& Tank() const { return tank; }
    Engine::Ref<Engine::Object> Anchor(std::string_view name) const; // below this component
    // Creates an effect below an anchor; none when the model has no such anchor.
    Effect CreateAt(std::string_view anchor, const std::string& name) const;

    std::string BommFXName;
    std::string AmmobaysBommFXName = "P_TankExplosion_00";
    Effect boomFX;

private:
    void Initialize();
    void HotfixHook() {}
    void InitializeAllMeshes();
    void CreateSkidmarks();
    bool IsThere(const Engine::Ref<Engine::MeshRenderer>& mesh) const;
    int MeshLayer() const;
    bool HoldsCamera() const;
    int FilledSpots(const Engine::Camera& camera) const;
    static void LayerParticles(const Engine::Object& below,
                               bool seen); // unseen ones go where no camera looks
    void OnSinperModeChanged(NotificationArgs& args);
    void StopEffects();
    void UpdateMoving();
    void CheckHideMoveFX();
    void ShowTrack(const std::string& side, bool whole);
    void Substitute(const std::string& kind, const std::string& name, const Engine::Ref<Cannon_Fire_CS>& gun);
    void ReplaceExhaust(const std::string& name);
    void PlayAnchoredFX(std::vector<Effect>& effects, std::string_view anchor, const std::string& name);
    void PlayHitPentrationFX(const std::string& name);
    void RecovermodifyHitPentrationFX(const Effect& effect);

    std::string FireFXName, WheelSlipName, WheelDustName, ExhaustName, ExhaustSmokeName;
    std::string StaticSmokeName = "P_Exhaust_Smoke_00";
    Effect ammobaysBommFX, fireFX, collisionFX, collisionItemFX, staticSmokeFX;

    Engine::Ref<GameTank> tank;
    Engine::Ref<Engine::Object> model; // the tank's root
    Engine::Ref<TankEngineSoundController> tankEngineSoundController;
    Engine::Ref<Engine::LodGroup> rootLOD;
    Engine::Ref<Engine::Object> skidmarks;

    struct Painted {
        Engine::Ref<Engine::MeshRenderer> mesh;
        std::string material;
        Ptr<Engine::Texture> texture; // none until it has been painted
    };
    std::vector<Painted> allMeshMaterialsTexDic;
    static constexpr const char* kBurnt = "Camouflages/T_Camouflage_Damage";
    Ptr<Engine::Texture> keptBurnt; // kept for the whole battle, as making it takes half a frame

    std::vector<Engine::Ref<Engine::MeshRenderer>> allMeshes;
    std::vector<Engine::Ref<Engine::MeshRenderer>> missingMeshes; // of parts that aren't there
    bool showOutline = false;                                     // the outline is wanted
    bool outlineVisible = false;                                  // the outline is drawn
    bool sniper = false;
    bool holdsCamera = false;

    OrderedMap<std::string, Effect> tankMoveFXs; // by their anchors
    bool showMoveFX = false;
    bool hideMoveFX = false; // nobody would see them, or the graphics quality is low
    double updateTankMoveFXAt = 0;

    OrderedMap<std::string, Effect> skillEffectBuffFXs;
    // What buffs put in the place of the tank's own effects, the latest last.
    struct Substitution {
        BuffId buff;
        std::string kind, name;
        Engine::Ref<Cannon_Fire_CS> gun; // the main gun when the buff began
    };
    std::vector<Substitution> substitutions;
    Effect initialExhaustSmokeFX, replacedExhaustSmokeFX;
    bool isExhaustReplaced = false;
    std::vector<Effect> modifyHealthFXs, repairModulesFXs;
    std::vector<Effect> modifyHitPentrationFXs, allModifyHitPentrationFXs; // the free ones, and all
    Effect protectFX, laserFX, laserFXEnemy;
    Engine::Ref<Engine::Object> devicePoint;
};

} // namespace Client::Tank

using Client::Tank::TankFXController;
