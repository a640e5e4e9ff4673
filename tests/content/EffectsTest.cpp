/*
 * Loads templates of effects, projectiles, drops and circles by path and checks that each has the
 * name, child, layer and components listed for it in one table. The test splits each row's lists
 * at the spaces, instantiates each file below a switched-off object and looks its classes up in
 * the reflection registry. Everything shares one stage, whose error log has to be empty at the
 * end.
 */
#include <sstream>

#include "engine/physics/Layers.h"
#include "engine/reflect/Registry.h"
#include "engine/templates/Template.h"
#include "fixtures/InterfaceStage.h"

namespace {

using namespace Engine;

// The children and components that code looks for in the files of effects and pools.
struct Wanted {
    const char* folder;
    // File names with spaces between them; each is joined to the folder. The row with "P_jiguang
    // P_jiguang_red" and the child "line" loads FX/TankFX/P_jiguang and FX/TankFX/P_jiguang_red,
    // and wants a ParticleSystem on the "line" of both.
    const char* files;
    const char* child = ""; // none: the root
    // Also split at spaces. The object itself has to carry all of them; components on its children
    // don't count. Empty means that it only has to exist.
    const char* classes = "";
    const char* layer = "";
};

constexpr Wanted kWanted[] = {
    {"FX/TankFX",
     "BoostExhaust HotMuzzle Buff_Boost Buff_Decoy Buff_Fade Buff_Fortress Buff_Gain Buff_LastStand Buff_Oil "
     "Buff_Overdrive Buff_Rally Buff_Repair Buff_Sprint Buff_Stun Buff_Weakness P_protect_00 P_collide "
     "P_TankExplosion_00 P_Exhaust_Smoke_00 UI_upgrade_putong UI_upgrade_genghuan P_jiguang P_jiguang_red "
     "Boom Fire Muzzle TrackSlip WheelDust Exhaust ExhaustSmoke",
     "", "ParticleFX", "TransparentFX"},
    {"FX/TankFX", "P_jiguang P_jiguang_red", "line", "ParticleSystem"},
    {"FX/ProjectileFX",
     "P_Hit_stone P_protect_bomb P_protect_bomb02 Pierce Bounce Ricochet HitGround HitSnow HitWall Blast "
     "HardHit Smoke EnemySmoke",
     "", "ParticleFX", "TransparentFX"},
    {"FX/SceneFX",
     "border01 CameraEffect P_zhishi Shield ShieldOpen ShieldClose EnemyShield EnemyShieldOpen "
     "EnemyShieldClose BaseBoom",
     "", "ParticleFX", "TransparentFX"},
    {"FX/SceneFX", "P_zhishi", "energy"},
    {"FX/UIFX", "ui_skill1_nuqi ui_skill1_nuqi01", "", "ParticleFX ParticlePicture"},

    {"Pools/Projectiles", "Shell MachineGunRound SquashHead StunGrenade", "", "Bullet_Control_CS"},
    {"Pools/Projectiles", "Rocket", "", "Rocket Body"},
    {"Pools/Projectiles", "EMP", "", "EMP Body"},
    {"Pools/Projectiles", "Mortar", "", "Mortar Body"},
    {"Pools/Projectiles", "BallisticMissile", "", "BallisticMissile Body"},
    {"Pools/Projectiles", "Missile", "", "Missile Body"},
    {"Pools/Projectiles", "UraniumRound", "", "DepletedUraniumAmmunition"},
    {"Pools/Projectiles", "SmokeGrenade", "", "SmokeGrenade"},
    {"Projectiles", "Missile Rocket03 Rocket04", "", "ProjectileBase"},
    {"Pools/DropOut", "battery01tx", "", "DropOutTrigger CapsuleCollider ParticleSystem", "Volume"},
    {"Pools/DropOut", "battery01tx", "Plane01", "MeshRenderer"},
    {"Pools/DropOut", "AirdropBattery AirdropRepair AirdropDamage AirdropSpeed AirdropDefence", "",
     "ColorProperty RotateAnim"},
    {"Pools/CapturePool", "capture", "", "CapturePoint SphereCollider", "Volume"},
    {"Pools/CapturePool", "capture", "CaptureCircle", "MeshRenderer"},
    {"DropOutPool", "CapturePoolManager"},

    {"Effect", "Skidmarks", "", "Skidmarks"},
    {"Effect", "GeneralAimCircle BallisticMissleWarnCircle", "", "MeshRenderer"},
    {"Effect", "RocketCircle BallisticMissileAimCircle RocketWeaponRestrictedArea"},
};

// Tries the bare name first, then the two namespaces, so rows can use short names. The test
// dereferences the result, so a class in the table has to be registered under one of the three.
const Reflect::Class* ClassNamed(std::string_view name) {
    for (const char* space : {"", "Engine.", "Client.Battle."})
        if (const Reflect::Class* found = Reflect::FindClass(space + std::string(name))) return found;
    return nullptr;
}

// Goes by the component's dynamic type, so a row may name a base class.
bool Has(const Object& object, const Reflect::Class& wanted) {
    return std::ranges::any_of(object.Components(), [&](const auto& component) {
        return Reflect::FindClass(typeid(*component))->IsA(wanted);
    });
}

TEST(EffectFiles, HaveWhatCodeLooksFor) {
    InterfaceStage stage;
    const Ref<Object> off = stage.world.Create("Off"); // nothing runs below it
    off->SetActive(false);
    for (const Wanted& wanted : kWanted) {
        std::istringstream files(wanted.files);
        for (std::string file; files >> file;) {
            const std::string path = std::string(wanted.folder) + "/" + file;
            SCOPED_TRACE(path + " " + wanted.child);
            const Ref<Object> root = Instantiate(Template::Load(path), off);
            const Ref<Object> object = root && *wanted.child ? root->Descendant(wanted.child) : root;
            if (!object) {
                ADD_FAILURE() << "is missing";
                // Goes on with the next file, so one run reports everything that is missing.
                continue;
            }
            // Only a root has to be called like its file; a child was already found by its name.
            EXPECT_TRUE(*wanted.child || object->Name() == file) << "its root is called " << object->Name();
            EXPECT_TRUE(!*wanted.layer || object->Layer() == Layers::Number(wanted.layer));
            std::istringstream classes(wanted.classes);
            for (std::string name; classes >> name;)
                EXPECT_TRUE(Has(*object, *ClassNamed(name))) << "has no " << name;
        }
    }
    // Meshes, pictures and materials that aren't there, or are wrong.
    EXPECT_THAT(stage.log.Lines(LogChannel::Error), testing::IsEmpty());
}

} // namespace
